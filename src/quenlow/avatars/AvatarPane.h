#pragma once

#include "framework/View.h"
#include "host/ICommandHandler.h"

namespace Quenlow {

class Avatar;
class Button;
class XmlDocument;

/// Eight ready-made avatars. A guest, or the teacher for a new student, picks the one that looks most like them; the
/// others fade then.
class AvatarPane : public View, public ICommandHandler {
public:
    /// Without a name it asks about "this user".
    void Init(View& dialog, const Rect& bounds, const QString& student = {});

    /// The picked figure's settings; null while none is picked.
    const Ref<XmlDocument>& Look() const { return _look; }
    /// Another figure was picked.
    Event<> Changed;

    bool HandleCommand(const CommandInfo& info) override;

private:
    /// A figure under a button that can't be seen.
    struct Choice {
        Ref<Avatar> figure;
        Ref<XmlDocument> look;
        Ref<Button> button;
    };

    /// Figures show down to their legs.
    double FigureScale() const;
    void AddFigure(int number);
    void Pick(const Choice& picked);

    std::vector<Choice> _choices;
    Ref<XmlDocument> _look;
};

}
