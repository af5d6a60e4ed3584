/*
 * Builds the box in one of two forms: framed, with a separate sprite as its inner area, or plain.
 * Whether that sprite exists decides if the inner area can be coloured and follows later changes
 * of size.
 */
#include "controls/Popup.h"

#include "files/Error.h"
#include "framework/NativeSprite.h"
#include "host/Window.h"
#include "resources/DialogResource.h"
#include "resources/Embedded.h"

namespace Quenlow {

void Popup::Init(Quenlow::Window& window, const Rect& bounds, DialogResource& frame, Color backColor, Color clientColor,
                 Color defaultFontColor) {
    View::Init(window, bounds);
    SetBackground(frame.Background());
    SetBackColor(backColor);
    _clickBounds = bounds;
    _padding = frame.Padding;
    // In the popup's own coordinates: 400 by 300 with a padding of 20 all round gives 20, 20, 360,
    // 260.
    SetClientBounds(Rect(bounds.Size()).PaddedBounds(_padding));
    if (const Ref<SpriteResource> client = frame.Client()) {
        _client = Make<NativeSprite>(*this, *client->CreateNative());
        _client->SetName("client");
        // Presses on the inner area go to the popup, not to this sprite.
        _client->SetIgnoreMouse(true);
        _client->SetBounds(ClientBounds());
        _client->SetZ(-1);
        SetClientFill(clientColor);
    }
    SetDefaultFontColor(defaultFontColor);
}

void Popup::Init(Quenlow::Window& window, double x, double y, double width, double height) {
    // The box is 3 larger than asked for at the right and bottom, and the client bounds leave that
    // strip out.
    View::Init(window, Rect(x, y, width + 3, height + 3));
    SetBackground(Embedded::WindowPopup());
    SetClientBounds(Rect(0, 0, width, height));
    _clickBounds = Bounds();
}

void Popup::OnBoundsChanged() {
    View::OnBoundsChanged();
    if (!_client)
        return;
    SetClientBounds(Rect(Size()).PaddedBounds(_padding));
    _client->SetBounds(ClientBounds());
}

void Popup::SetClientFill(Color color) {
    if (_client)
        _client->SetBackColor(color);
    else
        Error::WriteLine("Popup.SetClientColor client is null!");
}

}
