/*
 * Shows the header of one run above a list of its answers, with OK and, for the teacher, a print
 * button at the bottom. Init makes the buttons and settles the visual factory before the first
 * layout, which measures from OK. ShowResults and ShowMessage both begin with LayOut, which
 * replaces header and list, so neither leaves rows of the other behind. Commands of buttons and
 * sounds arrive in HandleCommand, and closing stops the playback.
 */
#include "results/ViewResultsDialog.h"

#include "controls/GelButton.h"
#include "controls/ScrollList.h"
#include "controls/ScrollListItem.h"
#include "framework/LookAndFeel.h"
#include "host/ScanGroup.h"
#include "host/Window.h"
#include "resources/SystemLanguage.h"
#include "results/DefaultVisualFactory.h"
#include "results/Header.h"
#include "results/PlaybackManager.h"
#include "results/ResultSound.h"
#include "results/Results.h"

namespace Quenlow {

namespace {

constexpr Size DialogSize(960, 700);
constexpr int PartZ = 1;

}

ViewResultsDialog::~ViewResultsDialog() = default;

void ViewResultsDialog::Init(Quenlow::Window& window, Results& results, bool forTeacher, IVisualFactory* visualFactory,
                             const CommandInfo& okCommand) {
    const Ref<TextResource> title = forTeacher ? SystemLanguage::Teacher::Results() : SystemLanguage::User::Results();
    ModalDialog::Init(window, title, DialogSize.Width, DialogSize.Height);
    _results = &results;
    _okCommand = okCommand;
    SetCloseButton(!okCommand);

    const double padding = LookAndFeel::Reports::Padding();
    const Rect client = ClientBounds();
    _ok = CreateAnswerButton(Answer::Ok);
    _ok->Place(client.Right() - padding - _ok->Width(), client.Bottom() - padding - _ok->Height(), PartZ);
    if (forTeacher) {
        _print = Make<GelButton>(*this, GelColor::Blue, ButtonStyle::Pill, SystemLanguage::Teacher::Print());
        _print->SetRolloverHelp(SystemLanguage::Teacher::HelpText::PrintHelp());
        _print->Place(_ok->X() - padding - _print->Width(), _ok->Y(), PartZ);
    } else {
        Scanning()->Add(_ok);
    }
    _playback = Make<PlaybackManager>(*this);
    _visualFactory = visualFactory;
    if (!_visualFactory)
        _visualFactory = Make<DefaultVisualFactory>(*this);
    // Comes last: LayOut needs the place of OK, and the rows need the factory.
    ShowResults();
}

void ViewResultsDialog::LayOut() {
    // Header and list are made together, so one test serves for both; on the first call there is
    // nothing to purge.
    if (_header) {
        _header->Purge();
        _list->Purge();
    }
    const double padding = LookAndFeel::Reports::Padding();
    const Rect client = ClientBounds();
    const double width = client.Width - 2 * padding;
    _header = Make<Header>(*this, *_results, width);
    _header->Place(client.X + padding, client.Y + padding, PartZ);
    const double top = _header->Bounds().Bottom() + padding;
    // Reaches down to one padding above OK, so a taller header leaves less height for the list.
    _list = Make<ScrollList>(*this, LookAndFeel::Fonts::DialogText(), width, _ok->Y() - padding - top);
    _list->Place(_header->X(), top, PartZ);
}

void ViewResultsDialog::ShowResults() {
    LayOut();
    _visualFactory->Set(*_results, *_list);
    // Null for a student. An earlier ShowMessage may have switched it off, so it must be switched
    // on again here.
    if (_print)
        _print->SetActive(true);
}

void ViewResultsDialog::ShowMessage(TextResource* message) {
    LayOut();
    Make<ScrollListItem>(*_list, message);
    _list->SetWantsSelection(false);
    if (_print)
        _print->SetActive(false);
}

bool ViewResultsDialog::HandleCommand(const CommandInfo& info) {
    // The command of OK is queued ahead of Close(), which queues the finishing one.
    if (info == _ok->Command()) {
        Window()->QueueCommand(_okCommand);
        Close();
        return true;
    }
    if (info == Results::PlayResults()) {
        _playback->Play(info.As<ResultSound>());
        return true;
    }
    if (_print && info == _print->Command()) {
        PrintResults();
        return true;
    }
    return ModalDialog::HandleCommand(info);
}

void ViewResultsDialog::PrintResults() {
    Window()->PrintResults(*_results);
}

void ViewResultsDialog::Close() {
    _playback->Stop();
    // Taken out while it is queued, so that a second call of Close() finds an empty command
    // instead of queueing the same one again.
    QueueCommand(std::exchange(_finishCommand, {}));
    ModalDialog::Close();
}

}
