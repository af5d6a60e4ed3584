/*
 * Makes the shared resource file on first use and keeps it.
 */
#include "lumbrey/LuResources.h"

namespace Lumbrey {

Ref<LuResources> LuResources::Instance() {
    static const Ref<LuResources> instance = Make<LuResources>("Assets//Lumbrey//Resources");
    return instance;
}

}
