#include "hub/HubConnect.h"

#include "controls/GelButton.h"
#include "engine/Scene.h"
#include "files/Error.h"
#include "framework/PlacementUtils.h"
#include "framework/Text.h"
#include "host/ScanGroup.h"
#include "host/Window.h"
#include "hub/Hub.h"
#include "hub/HubRecords.h"
#include "hub/StudentSync.h"
#include "resources/Embedded.h"
#include "resources/Sound.h"
#include "resources/SpeechResource.h"
#include "resources/SystemLanguage.h"
#include "users/EncryptedPreference.h"
#include "users/LoginSwitches.h"
#include "users/SystemPreferences.h"
#include "users/UserIcon.h"
#include "users/UserManager.h"

namespace Quenlow {

namespace {

using Texts = SystemLanguage::Teacher;

constexpr Size ConnectSize(450, 250);
constexpr double Margin = 20;
constexpr int PartZ = 100;
constexpr int LongestProductCode = 8;

/// Whether the account that is stored here still exists under the same password.
AuroraRequest FindAccount(const SystemPreferences& device) {
    const QString name = device.Hub_Username(), password = device.Hub_Password();
    if (const QString home = device.Hub_HomeStudentId(); !home.isEmpty()) {
        const QVariantList values{home, password};
        return {AuroraRequest::Software,
                "select hub_id from students where student_id = ? and home_password = ? limit 1", values};
    }
    const QVariantList values{name, name, password, EncryptedPreference::EncryptString(password)};
    return {AuroraRequest::Hub,
            "select user_id from users where ((username = ?) or (email = ?)) and ((password = ?) or (password = ?)) "
            "limit 1",
            values};
}

/// An account that has changed is left alone until somebody logs in to it again.
Engine::Routine VerifyAndSync(Ref<HubConnect> dialog, Ref<HubRun> run) {
    const Ref<SystemPreferences> device = dialog->Window()->SystemPreferences();
    const QString home = device->Hub_HomeStudentId();
    const AuroraRequest find = FindAccount(*device);
    const HubReply account = co_await HubRequest(find);
    if (!run->Check(account, "HubConnect: "))
        run->SetLost();
    if (!account.Found())
        run->SetFailed();
    if (!account.Found() || run->Lost())
        co_return;
    // A family's student may have changed class, but nobody else is in another account than yesterday.
    if (home.isEmpty() && account.rows.front()["user_id"].toVariant().toString() != device->Hub_Id()) {
        run->SetFailed();
        co_return;
    }
    const Ref<Engine::RunningRoutine> sync = Window::RunRoutine(StudentSync::Run(dialog, run));
    co_await Engine::Finish(sync);
}

bool HasProductCode(const Window& window) {
    const QString product = window.HubId();
    if (!product.isEmpty() && product.size() <= LongestProductCode)
        return true;
    Error::WriteLine("Needs Window.HubId (8 char max) to interface with Quenlow Hub results.");
    Error::WriteLine("The product's window has to answer its code there.");
    return false;
}

}

void HubConnect::Build(Quenlow::Window& window, const CommandInfo& finished) {
    ModalDialog::Init(window, Texts::QuenlowHub(), ConnectSize.Width, ConnectSize.Height);
    _finished = finished;
    _user = window.User() ? window.User()->ToString() : QString();
    _switches = Make<LoginSwitches>(*this);
    _label = Make<Text>(*this, Texts::Connecting());
    const Rect client = ClientBounds();
    PlacementUtils::PlaceXCentered(*_label, client, client.Y + (client.Height - _label->Height()) / 4, PartZ);
    double x = client.Right() - Margin;
    const auto add = [&](GelColor color, const Ref<TextResource>& caption, const char* speech) {
        const Ref<Button> button = Make<GelButton>(*this, color, ButtonStyle::Pill, caption);
        button->SetScanSpeakSound(Embedded::GetEmbeddedSpeech(speech));
        x -= button->Width();
        button->Place(x, client.Bottom() - Margin - button->Height(), PartZ);
        button->SetVisible(false);
        x -= Margin;
        return button;
    };
    _retry = add(GelColor::Yellow, Texts::Retry(), "retry");
    _skip = add(GelColor::Blue, Texts::Skip(), "skip");
    Scanning()->Add(_skip);
    Scanning()->Add(_retry);
}

void HubConnect::Init(Quenlow::Window& window, const CommandInfo& finished) {
    Build(window, finished);
    _work = StudentSync::SendNews;
    if (!Hub::HasNews(window)) {
        const Ref<UserIcon> child = window.SystemPreferences()->Hub_SingleUser;
        if (!child || !UserIcon::Same(child, window.User()))
            return Finish();
        _work = StudentSync::MeetHomeStudent;
        _unfinished = finished;
    }
    Start();
}

void HubConnect::Init(Quenlow::Window& window, const CommandInfo& finished, bool verified) {
    Build(window, finished);
    if (!window.UsesHub())
        return Finish();
    _work = verified ? StudentSync::Run : VerifyAndSync;
    Start();
}

void HubConnect::Init(Quenlow::Window& window, const Work& work, const CommandInfo& finished,
                      const CommandInfo& unfinished) {
    Build(window, finished);
    _unfinished = unfinished;
    _work = work;
    Start();
}

void HubConnect::SetMessage(TextResource& message) {
    _label->SetValue(&message);
    PlacementUtils::PlaceXCentered(*_label, ClientBounds(), _label->Y(), PartZ);
}

void HubConnect::Finish() {
    if (const Ref<Quenlow::Window> window = Window(); window && !Destroyed() && _finished) {
        StudentSync::FindHomeStudent(*window);
        window->SetUser(window->UserManager()->UserIconFromString(_user));
        window->QueueCommand(_finished);
    }
    Close();
}

void HubConnect::Purge() {
    if (_run)
        _run->SetLost();
    ModalDialog::Purge();
}

void HubConnect::Start() {
    if (!HasProductCode(*Window()))
        return Skip();
    SetMessage(*Texts::Connecting());
    _skip->SetVisible(false);
    _retry->SetVisible(false);
    if (Engine::Scene::Current()->Device().HasNetwork())
        Quenlow::Window::RunRoutine(Follow(this, _work));
    else
        OnFailure();
}

Engine::Routine HubConnect::Follow(Ref<HubConnect> dialog, Work work) {
    const Ref<HubRun> run = Make<HubRun>();
    dialog->_run = run;
    const Ref<Engine::RunningRoutine> running = Window::RunRoutine(work(dialog, run));
    co_await Engine::FinishWithin(running, Hub::Patience);
    if (!running->Finished())
        dialog->_skip->SetVisible(true);
    co_await Engine::Finish(running);
    if (dialog->Destroyed())
        co_return;
    if (!run->Failed())
        Hub::NoteAllSent(*dialog->Window());
    if (run->Lost() || (run->Failed() && dialog->_unfinished))
        dialog->OnFailure();
    else
        dialog->Finish();
}

void HubConnect::Retry() {
    // Nothing else would show that the press was heard.
    if (!Engine::Scene::Current()->Device().HasNetwork())
        Sound::Beep()->Play();
    Start();
}

void HubConnect::OnFailure() {
    if (_unfinished)
        return Skip();
    SetMessage(*Texts::CannotConnectToInternet());
    _skip->SetVisible(true);
    _retry->SetVisible(true);
}

void HubConnect::Skip() {
    if (_unfinished)
        _finished = _unfinished;
    Finish();
}

bool HubConnect::HandleCommand(const CommandInfo& info) {
    if (info == _skip->Command())
        Skip();
    else if (info == _retry->Command())
        Retry();
    else
        return ModalDialog::HandleCommand(info);
    return true;
}

}
