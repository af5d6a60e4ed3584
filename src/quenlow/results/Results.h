#pragma once

#include "engine/Routine.h"
#include "host/CommandInfo.h"
#include "results/ResultGroup.h"

namespace Quenlow {

class UserIcon;

/// All that a student answered in one run of an activity. The activity makes it when the run begins, adds each answer,
/// or a group for each problem, and saves it at the end:
///
///     _results = Make<Results>(window.User(), programTitle, activity, category);
///     _results->AddResponse("$ 1.50", correct);
///     _results->Save(true);
///
/// What is read from the student's log has no answers until `Load`.
class Results : public ResultGroup {
public:
    enum class DataType { General, Voice };

    /// Without a user, which is how a guest works, nothing is ever stored. The category is the game within the
    /// activity; it may be empty.
    void Init(UserIcon* user, const QString& programTitle, const QString& activity, const QString& category = {});
    void Init() { Init(nullptr, {}, {}); }

    DataType ResultType = DataType::General;
    QString ProgramTitle;
    /// Shown in place of the program's title, if it isn't empty.
    QString DisplayTitle;
    QString Activity, Category;
    Ref<UserIcon> User;
    /// Names its file; empty until it is stored.
    QString Id;
    bool Hub_AllUploaded = false;
    /// What was sent before has changed: the next upload puts this in its place.
    void Hub_ResaveAll() {
        Hub_AllUploaded = false;
        Hub_ReplacesOld = true;
    }
    bool Hub_ReplacesOld = false;

    /// How many answers and problems there are; plain texts don't count.
    int Problems = 0;
    /// Percent of the points that could be earned.
    double Score = 0;
    /// Never rounded up.
    int WholeScore() const { return int(std::clamp(Score, 0.0, 100.0)); }
    /// "66%"
    QString GetScoreString() const { return QString::number(WholeScore()) + '%'; }
    /// When it began: "3/2/26", or "3/2/26 1:07 PM".
    QString GetDateString(bool withTime) const;
    /// Sort runs by time, or by activity and category.
    QString GetSortDateString() const { return StartTime.toString("yyyy/MM/dd HH:mm"); }
    QString GetSortString() const { return (Activity + ' ' + Category).trimmed(); }

    void Add(ResultItem& item) override;
    /// A line of its own between the answers.
    void AddHeader(const QString& text);

    /// Ends the run: stores it and sends it to the hub. With `setTime` it ends now, otherwise with the last answer.
    /// What can't be stored, as on a full disk, waits in memory.
    void Save(bool setTime);
    /// Tries once more to store what waits. Done with every answer, whenever somebody comes or goes, and when the
    /// device is put away. False when a run that has ended still waits.
    static bool SaveWaiting();
    /// Only stores what there is so far. Each time takes the place of the last. False when nothing was stored.
    bool Store();
    /// The same for a run that goes on, after each answer: should the program be killed, it's found at the next start.
    void StoreAnswers();
    /// Reads the answers, unless they are there already.
    void Load();
    /// Adds what other devices have sent to the hub since, and stores it.
    Engine::Routine UpdateFromHub();
    /// Writes everything into the error log.
    void DebugOutput() const;

    const char* Tag() const override { return "result"; }
    pugi::xml_node Serialize(pugi::xml_node parent) const override;
    void Deserialize(const pugi::xml_node& element) override;

    /// Asks for the `ResultSound` it is about to be played.
    static const CommandInfo& PlayResults();
    /// As the device writes dates, and "1:07 PM".
    static QString ShortDateString(const QDateTime& date);
    static QString ShortTimeString(const QDateTime& time);

protected:
    ~Results() override;

private:
    /// Points may have come into a group after it was added.
    void UpdateScore();
};

}
