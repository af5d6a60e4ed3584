/*
 * Creates the shared VlResources on the first call and returns that same one afterwards.
 */
#include "velloro/VlResources.h"

namespace Velloro {

Ref<VlResources> VlResources::Instance() {
    static const Ref<VlResources> instance = Make<VlResources>("Assets//Velloro//Resources");
    return instance;
}

}
