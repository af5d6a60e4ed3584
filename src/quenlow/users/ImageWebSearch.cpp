#include "users/ImageWebSearch.h"

#include "controls/Alert.h"
#include "controls/GelButton.h"
#include "controls/TextBox.h"
#include "files/Error.h"
#include "framework/PlacementUtils.h"
#include "framework/Sprite.h"
#include "host/Window.h"
#include "resources/Embedded.h"
#include "resources/SystemLanguage.h"
#include "users/Deployment.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

namespace Quenlow {

namespace {

using Engine::HttpRequest;
using Texts = SystemLanguage::Teacher;

constexpr double TextBoxWidth = 450;
constexpr int PartZ = 100;

/// After a search that failed the next one takes the other key.
struct SearchKey {
    bool isSecond = false;
};

Ref<HttpRequest> Ask(const QString& keyword, int count, int page) {
    const QByteArray address = qEnvironmentVariable("KOPARI_IMAGE_SEARCH", KOPARI_IMAGE_SEARCH).toUtf8() +
                               "/bing/v5.0/images/search?q=" + QUrl::toPercentEncoding(keyword) +
                               "&count=" + QByteArray::number(count) + "&offset=" + QByteArray::number(page * count) +
                               "&mkt=en-us&aspect=Square&size=Medium&safeSearch=Moderate";
    const QString key = Window::State<SearchKey>().isSecond
                            ? qEnvironmentVariable("KOPARI_IMAGE_SEARCH_KEY_2", KOPARI_IMAGE_SEARCH_KEY_2)
                            : qEnvironmentVariable("KOPARI_IMAGE_SEARCH_KEY_1", KOPARI_IMAGE_SEARCH_KEY_1);
    Engine::HttpForm form;
    form.headers = {{"Ocp-Apim-Subscription-Key", key.toLatin1()},
                    {"Content-Type", "application/json"},
                    {"Accept", "application/json"}};
    return Make<HttpRequest>(QUrl::fromEncoded(address), form);
}

Engine::Routine Receive(Ref<HttpRequest> request, std::shared_ptr<QByteArray> answer) {
    while (request->State() == HttpRequest::Outcome::Running) {
        co_await Engine::News(request);
        *answer += request->Take();
    }
}

/// Null for what is no picture.
Ref<SpriteResource> PictureOf(const HttpRequest& request, const QByteArray& file, const QString& address) {
    if (request.State() != HttpRequest::Outcome::Success)
        return nullptr;
    try {
        return Make<SpriteResource>(*Make<Engine::Texture>(file, address), address);
    } catch (const std::exception&) {
        return nullptr;
    }
}

}

ImageWebSearch::~ImageWebSearch() = default;

void ImageWebSearch::Init(Quenlow::Window& window, const QString& keyword, bool fullThumbFrame) {
    ImageChooserBase::Init(window, Texts::ImageWebSearch(), true, fullThumbFrame);
    const Rect top = TopBounds();
    _input = Make<TextBox>(*this, TextBoxWidth, TextBoxType::AlphaNumeric);
    PlacementUtils::PlaceCentered(*_input, top);
    _input->SetZ(PartZ);
    const Rect box = _input->Bounds();
    const auto placeBetween = [&](NativeElement& element, double left, double right) {
        PlacementUtils::PlaceCentered(element, {left, top.Y, right - left, top.Height});
        element.SetZ(PartZ);
    };
    placeBetween(*Make<Sprite>(*this, *Embedded::GetEmbeddedSprite("bing.png")), top.Left(), box.Left());
    _search = Make<GelButton>(*this, GelColor::Blue, ButtonStyle::PillMini, Texts::Search());
    _search->SetKeyCommand(KeyInfo::Enter());
    placeBetween(*_search, box.Right(), top.Right());
    _input->SetKeyboardAcceptWord(Texts::Search());
    _input->KeyboardAcceptHandler.Add(this, [this](TextBox& input) {
        if (!input.Text().isEmpty())
            QueueCommand(_search->Command());
    });

    _input->SetText(keyword);
    _search->SetActive(!keyword.isEmpty());
    if (!keyword.isEmpty())
        QueueCommand(_search->Command());
}

bool ImageWebSearch::HandleCommand(const CommandInfo& info) {
    if (info == _input->UpdateCommand())
        _search->SetActive(!_input->Text().isEmpty());
    else if (info == _search->Command())
        Reload();
    else
        return ImageChooserBase::HandleCommand(info);
    return true;
}

void ImageWebSearch::LoadPage(int page) {
    ImageChooserBase::LoadPage(page);
    Window::StopRoutine(_searching);
    _searching = Window::RunRoutine(Search(this, _input->Text(), page));
}

Engine::Routine ImageWebSearch::Search(Ref<ImageWebSearch> dialog, QString keyword, int page) {
    const int count = dialog->ThumbCount();
    const Ref<HttpRequest> search = Ask(keyword, count, page);
    const auto answer = std::make_shared<QByteArray>();
    const Ref<Engine::RunningRoutine> receiving = Window::RunRoutine(Receive(search, answer));
    co_await Engine::FinishTogether(receiving);
    if (search->State() != HttpRequest::Outcome::Success) {
        dialog->ShowError(*search);
        co_return;
    }
    const QJsonDocument json = QJsonDocument::fromJson(*answer);
    if (!json.isObject()) {
        Error::WriteLine("The search for pictures has answered with something else");
        co_return;
    }

    dialog->OnPageLoad(page, json["totalEstimatedMatches"].toInt() / count + 1);
    const QJsonArray found = json["value"].toArray();
    if (found.isEmpty())
        Make<MessageBox>(*dialog->Window(), Texts::ImageWebSearch(), Texts::NoResults());
    for (int position = 0; position < found.size(); ++position)
        for (const char* size : {"thumbnailUrl", "contentUrl"}) {
            const QString address = found[position][QLatin1String(size)].toString();
            const Ref<HttpRequest> download = Make<HttpRequest>(QUrl(address));
            const auto file = std::make_shared<QByteArray>();
            const Ref<Engine::RunningRoutine> downloading = Window::RunRoutine(Receive(download, file));
            co_await Engine::FinishTogether(downloading);
            if (const Ref<SpriteResource> picture = PictureOf(*download, *file, address)) {
                dialog->AddImage(*picture, position);
                break;
            }
        }
}

void ImageWebSearch::ShowError(const HttpRequest& request) {
    bool& isSecond = Window::State<SearchKey>().isSecond;
    isSecond = !isSecond;
    Make<Alert>(*Window(), Texts::InternetError(),
                Texts::SearchResultError()->ReplaceText("[ErrorCode]", request.ErrorText()), CommandInfo::Create(),
                CommandInfo(), MessageBox::Wording::OkCancel);
}

void ImageWebSearch::Purge() {
    Window::StopRoutine(_searching);
    ImageChooserBase::Purge();
}

}
