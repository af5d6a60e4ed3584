#include "hub/HubDialogs.h"

#include "host/Dialogs.h"
#include "host/Window.h"
#include "hub/Updater.h"
#include "resources/SystemLanguage.h"
#include "results/HubResults.h"
#include "results/PrintResults.h"
#include "results/Results.h"
#include "results/ViewResultsDialog.h"

namespace Quenlow {

namespace {

using Texts = SystemLanguage::Teacher;

Ref<ModalDialog> OpenViewer(Window& window, HubResult& row, bool forTeacher) {
    const Ref<Results> results = HubResults::Read(row);
    const Ref<ViewResultsDialog> opened = Make<ViewResultsDialog>(window, *results, forTeacher);
    opened->ShowMessage(Texts::LoadingResults());
    HubResults::Fetch(row, *results, [waiting = Weak<ViewResultsDialog>(opened)](bool isThere) {
        const Ref<ViewResultsDialog> dialog = waiting.Live();
        if (dialog && isThere)
            dialog->ShowResults();
        else if (dialog)
            dialog->ShowMessage(Texts::ConnectionFailed());
    });
    return opened;
}

Ref<Object> StartPrinting(Window& window, HubResult& row) {
    const Ref<Results> results = HubResults::Read(row);
    return HubResults::Fetch(row, *results, [waiting = Weak<Window>(&window), results](bool isThere) {
        const Ref<Window> open = waiting.Live();
        if (open && isThere)
            Make<PrintResults>(*open, *results);
        else if (open)
            Make<MessageBox>(*open, Texts::Print(), Texts::ConnectionFailed());
    });
}

}

void AddHubDialogs(Dialogs& dialogs) {
    dialogs.ViewHubResults = OpenViewer;
    dialogs.PrintHubResults = StartPrinting;
    dialogs.CheckForUpdate = Updater::CheckForUpdate;
    dialogs.DownloadUpdate = [](Window& window, Object* update) {
        if (auto* info = dynamic_cast<UpdaterInfo*>(update))
            Make<Updater>(window, *info);
    };
}

}
