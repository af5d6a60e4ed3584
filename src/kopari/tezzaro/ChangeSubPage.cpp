/*
 * Ties a step to its view weakly, so Init must precede Screen.
 */
#include "tezzaro/ChangeSubPage.h"

#include "tezzaro/ChangeView.h"

namespace Tezzaro {

void ChangeSubPage::Init(ChangeView& screen) {
    _screen = &screen;
}

ChangeView& ChangeSubPage::Screen() const {
    return *_screen.Lock();
}

}
