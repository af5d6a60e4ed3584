#pragma once

#include "framework/Sprite.h"

namespace Quenlow {

class Sound;

/// The maker's logo, which swings into place when a program starts.
class QuenlowLogo : public Sprite {
public:
    // For screens that match the logo.
    static constexpr Quenlow::Color PreferredBackgroundColor{130, 28, 49};
    static constexpr Quenlow::Color QuenlowColor{186, 187, 199};
    static constexpr Quenlow::Color CompanyColor{113, 154, 175};
    static constexpr Quenlow::Color AColor{237, 25, 67};

    /// Starts at once, in the middle of the view unless a centre is given. `finish` is queued on the view at the end.
    void Init(View& owner, const CommandInfo& finish, std::optional<Point> centeredAt, double scale, bool music);

    void Purge() override;

private:
    void FadeInHand();
    void PushUpLogo();
    void ShowQuenlowCompany();
    void Finished();

    Ref<Sprite> _hand, _quenlow, _company;
    Ref<Sound> _music;
    CommandInfo _finish;
};

}
