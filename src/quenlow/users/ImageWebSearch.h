#pragma once

#include "engine/Http.h"
#include "users/ImageChooserBase.h"

namespace Quenlow {

class TextBox;

/// Lets people look for a picture on the web and take one.
class ImageWebSearch : public ImageChooserBase {
public:
    /// Searches at once when there is a keyword.
    void Init(Quenlow::Window& window, const QString& keyword = {}, bool fullThumbFrame = true);

    bool HandleCommand(const CommandInfo& info) override;
    void Purge() override;

protected:
    ~ImageWebSearch() override;

    void LoadPage(int page) override;

private:
    static Engine::Routine Search(Ref<ImageWebSearch> dialog, QString keyword, int page);
    void ShowError(const Engine::HttpRequest& request);

    Ref<TextBox> _input;
    Ref<Button> _search;
    Weak<Engine::RunningRoutine> _searching;
};

}
