#pragma once

#include "controls/TabView.h"
#include "host/ICommandHandler.h"

namespace Quenlow {

class AvatarColorPreference;
class AvatarPreference;
class Button;
class NativeSprite;
class Preference;
class ScanGroup;
class SpriteResource;
class StringPreference;
class TextResource;

/// One page of the avatar editor. At the left there are the choices for one part of the avatar, at the right those for
/// another one or the colours. Whatever is pressed shows on the figure at once.
class AvatarTab : public TabView, public ICommandHandler {
public:
    /// What a part can look like, each choice as a picture on a button.
    struct Grid {
        Ref<AvatarPreference> part;
        Ref<TextResource> help;
        /// How large the pictures are.
        double scale;
        /// The part can also be missing.
        bool allowNone = false;
    };
    struct Palette {
        Ref<AvatarColorPreference> preference;
        std::vector<Color> colors;
        Ref<TextResource> help;
    };

    void Init(Quenlow::TabControl& tabs, const Grid& left, const std::optional<Palette>& palette = {},
              const std::optional<Grid>& right = {});

    /// For buttons that the page's owner adds: with one of these commands and a key they set the preference.
    const CommandInfo CommandHat = CommandInfo::Create(), CommandTransportation = CommandInfo::Create();
    Ref<StringPreference> HatPref, TransportationPref;

    bool OnOk() override { return true; }
    bool HandleCommand(const CommandInfo& info) override;

private:
    /// Buttons of which one is pressed: that with the value of now.
    struct Options {
        CommandInfo command = CommandInfo::Create();
        std::vector<Ref<Button>> buttons;
    };

    void ShowChoices(const Grid& grid, double x, Options& options);
    void ShowColors(const Palette& palette, bool alone);
    template <class Value>
    Ref<Button> AddButton(Options& options, Point place, TextResource* help, const QString& speech, const Value& value,
                          bool selected);
    /// A group of buttons that scanning visits as one, and calls by what they are about.
    Ref<ScanGroup> AddGroup(const Preference& about);
    /// A choice's picture in the middle of its button.
    void AddPicture(Button& button, const Grid& grid, const QString& key);
    /// A crossed circle.
    void AddNone(Button& button);
    Color SampleColor(const Grid& grid) const;
    /// Sets the value that came with the command, and shows that its button holds now.
    template <class Value>
    bool Choose(const Options& options, const CommandInfo& command, const CommandInfo& info,
                const std::function<void(const Value&)>& set);

    Ref<AvatarPreference> _part, _part2;
    Ref<AvatarColorPreference> _color;
    Options _options, _options2, _colors;
};

}
