/*
 * Fills a table of callbacks that open the result windows, print a run and note use, so callers
 * need only the table and not the classes behind it.
 */
#include "results/ResultDialogs.h"

#include "host/Dialogs.h"
#include "results/PrintResults.h"
#include "results/Results.h"
#include "results/ResultsBrowser.h"
#include "results/Usage.h"
#include "results/UsageDialog.h"
#include "results/ViewResultsDialog.h"

namespace Quenlow {

void AddResultDialogs(Dialogs& dialogs) {
    dialogs.ViewResults = [](Window& window, Results& results, bool forTeacher) -> Ref<ModalDialog> {
        return Make<ViewResultsDialog>(window, results, forTeacher);
    };
    dialogs.PrintResults = [](Window& window, Results& results) -> Ref<Object> {
        return Make<PrintResults>(window, results);
    };
    dialogs.ResultsBrowser = [](Window& window) { Make<ResultsBrowser>(window); };
    dialogs.UsageReport = [](Window& window) { Make<UsageDialog>(window); };
    dialogs.HasUsage = Usage::HasUsageData;
    dialogs.NoteSession = [](UsageEvent event, const QString& user) {
        // Runs left in memory get another try at every session event; what fails again can wait
        // on.
        Results::SaveWaiting();
        Usage::HandleEvent(event, user);
    };
}

}
