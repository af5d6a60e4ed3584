/*
 * Keeps one run of an activity with its score, and brings it to disk and to the hub. Save puts an
 * ended run into a queue, StoreAnswers remembers the one that goes on, and both call SaveWaiting,
 * which writes what it can and keeps the rest for the next try. Only a run that was stored is
 * handed on for upload. In the other direction, UpdateFromHub fetches answers from the hub and
 * Load reads them from the file.
 */
#include "results/Results.h"

#include "engine/Scene.h"
#include "files/Error.h"
#include "files/XmlDocument.h"
#include "files/XmlUtils.h"
#include "host/Window.h"
#include "hub/HubRequest.h"
#include "results/HubResults.h"
#include "results/XmlDataRepository.h"
#include "users/HubSync.h"
#include "users/UserIcon.h"

#include <QLocale>

#include <algorithm>
#include <string_view>

namespace Quenlow {

namespace {

/// What couldn't be stored yet: runs that have ended, and answers of the one that goes on.
struct Waiting {
    // Strong references keep ended runs alive until they are stored; the weak one lets a run that
    // is given up simply vanish.
    std::vector<Ref<Results>> runs;
    Weak<Results> answers;
};

// Takes the reference by value, so the run lives while the routine waits for the hub.
Engine::Routine Update(Ref<Results> results) {
    const QString student = results->User ? results->User->HubStudentId : QString();
    if (student.isEmpty() || Window::MainWindow()->HubId().isEmpty())
        co_return;
    HubResult run;
    run.results_id = results->Id;
    const AuroraRequest findRun = HubRows::Find(run, {"results_id"});
    const HubReply found = co_await HubRequest(findRun);
    run = found.First<HubResult>();
    // The same number of problems and starts less than a second apart count as current. A run
    // without items, as it comes from the log, is fetched even so.
    const bool isCurrent = !results->Items().empty() && run.problems == results->Problems &&
                           run.date.secsTo(results->StartTime.toUTC()) == 0;
    if (found.Failed())
        Error::WriteLine("Results.UpdateFromHub failed: " + found.error);
    if (!found.Found() || isCurrent)
        co_return;
    const AuroraRequest findItems = HubResults::ItemsOf(run.results_id);
    const HubReply items = co_await HubRequest(findItems);
    if (items.Failed()) {
        Error::WriteLine("Results.UpdateFromHub failed: " + items.error);
        co_return;
    }
    HubResults::Add(*results, items.All<HubResultItem>());
    results->Store();
}

}

Results::~Results() = default;

void Results::Init(UserIcon* user, const QString& programTitle, const QString& activity, const QString& category) {
    ResultGroup::Init();
    User = user;
    ProgramTitle = programTitle;
    Activity = activity;
    Category = category;
}

const CommandInfo& Results::PlayResults() {
    // Made once, so every caller compares with the same command.
    static const CommandInfo command = CommandInfo::Create();
    return command;
}

void Results::Add(ResultItem& item) {
    ResultGroup::Add(item);
    // Plain texts stop here: they bring no points and are no problem.
    if (std::string_view(item.Tag()) == ResultItem::Tag())
        return;
    if (Total != 0)
        Score = Partial * 100.0 / Total;
    const auto* results = dynamic_cast<Results*>(&item);
    // A nested run brings its own count; a group counts as one problem however many answers it
    // has.
    Problems += results ? results->Problems : 1;
}

void Results::AddHeader(const QString& text) {
    for (const QString& line : {QString(), text, QString()})
        AddItem(line);
}

// On disk

void Results::Save(bool setTime) {
    if (setTime)
        End();
    Waiting& waiting = Window::State<Waiting>();
    // SaveWaiting ends the run that it finds here, which would move this one's end to now even
    // without setTime.
    waiting.answers = nullptr;
    if (!std::ranges::count(waiting.runs, this, &Ref<Results>::Get))
        waiting.runs.push_back(this);
    SaveWaiting();
}

bool Results::SaveWaiting() {
    Weak<Results>& answers = Window::State<Waiting>().answers;
    if (const Ref<Results> goingOn = answers.Lock()) {
        goingOn->End();
        goingOn->UpdateScore();
        // Once written, it isn't written again until the next StoreAnswers; after a failure it
        // stays for another try.
        if (XmlDataRepository::SaveAnswers(*goingOn))
            answers = nullptr;
    }
    std::vector<Ref<Results>>& waiting = Window::State<Waiting>().runs;
    // The queue is emptied before the loop, so runs that fail can go back into it without
    // disturbing the iteration.
    for (const Ref<Results>& results : std::exchange(waiting, {})) {
        const bool isStored = results->Store();
        if (const Ref<HubSync> hub = HubSync::Current(); hub && isStored)
            hub->UploadResults(*results);
        // A run for which MayBeStored says no is dropped instead of waiting on.
        if (!isStored && XmlDataRepository::MayBeStored(*results))
            waiting.push_back(results);
    }
    return waiting.empty();
}

void Results::UpdateScore() {
    FixScore();
    if (Total != 0)
        Score = Partial * 100.0 / Total;
}

bool Results::Store() {
    UpdateScore();
    return XmlDataRepository::Save(*this);
}

void Results::StoreAnswers() {
    Window::State<Waiting>().answers = this;
    SaveWaiting();
}

void Results::Load() {
    if (!Items().empty())
        return;
    // What can't be read leaves the numbers of the log as they are.
    const Ref<XmlDocument> file = XmlDataRepository::LoadResultsXml(*this);
    if (file->Root())
        Deserialize(file->Root());
}

pugi::xml_node Results::Serialize(pugi::xml_node parent) const {
    const pugi::xml_node element = ResultGroup::Serialize(parent);
    XmlUtils::SetAttribute(element, "activity", Activity);
    XmlUtils::SetAttribute(element, "Hub_AllUploaded", Hub_AllUploaded ? "true" : "false");
    return element;
}

void Results::Deserialize(const pugi::xml_node& element) {
    // Add counts the items as they are read, so the count must start at 0.
    Problems = 0;
    Activity = XmlUtils::GetAttribute(element, "activity", Activity);
    Hub_AllUploaded = XmlUtils::GetBoolAttribute(element, "Hub_AllUploaded", false);
    ResultGroup::Deserialize(element);
}

// On the hub

Engine::Routine Results::UpdateFromHub() {
    return Update(this);
}

// As people read it

QString Results::GetDateString(bool withTime) const {
    const QString date = ShortDateString(StartTime);
    return withTime ? date + ' ' + ShortTimeString(StartTime) : date;
}

void Results::DebugOutput() const {
    const QStringList lines{"Results:", Activity, "Date: " + GetDateString(true), "Score: " + GetScoreString(),
                            "Problems: " + QString::number(Problems)};
    // ToString would repeat the score that stands above.
    Error::WriteLine(lines.join("\n   ") + '\n' + ItemLines());
}

QString Results::ShortDateString(const QDateTime& date) {
    return QLocale(Engine::Scene::Current()->Device().Culture()).toString(date.date(), QLocale::ShortFormat);
}

QString Results::ShortTimeString(const QDateTime& time) {
    const int hour = time.time().hour();
    return QStringLiteral("%1:%2 %3")
        .arg(hour > 12 ? hour - 12 : hour)
        .arg(time.toString("mm"), hour < 12 ? "AM" : "PM");
}

}
