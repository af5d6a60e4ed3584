#pragma once

#include "results/Results.h"

#include <optional>
#include <vector>

namespace Quenlow {

class Sound;
class View;
class XmlDocument;

/// Keeps what the students did. In each student's folder there is a file for every run of an activity, and a log that
/// lists them, by activity, the last one first. Recordings lie in one folder for all students. A log that was lost or
/// damaged is made anew from the runs.
class XmlDataRepository {
public:
    /// Stores the run and its line in the log, in place of those that are there already. Neither a student nor a run
    /// comes back that was deleted in the meantime. False when it wasn't stored; the log is as it was then.
    static bool Save(Results& results);
    /// The same for a run that goes on. The log isn't written: whoever reads it finds the run's file.
    static bool SaveAnswers(Results& results);
    /// False for a guest's run, and when it or its student was deleted since it was begun.
    static bool MayBeStored(const Results& results);
    /// With its recordings.
    static void Delete(Results& results) { Delete(std::vector{Ref<Results>(&results)}); }
    /// Runs of one student.
    static void Delete(const std::vector<Ref<Results>>& runs);

    /// All runs of a student, or those of one kind or day, without their answers.
    static std::vector<Ref<Results>> GetResults(UserIcon& user, std::optional<Results::DataType> type = {},
                                                std::optional<QDate> day = {});
    /// Finds one run, on this device or else on the hub, with all that any device has sent there. Null when there is
    /// none.
    using GetResultDelegate = std::function<void(Results* result)>;
    static Engine::Routine GetResult(Ref<UserIcon> user, QString id, GetResultDelegate result);
    static bool ResultsExist(const Results& results);
    /// The run's file; a document without content when there is none or it can't be understood.
    static Ref<XmlDocument> LoadResultsXml(const Results& results);

    /// Keeps any other document in a folder of the student's, under a new name when it has none yet. Answers the name,
    /// which is empty when the document wasn't stored. A student who was deleted doesn't come back by it.
    static QString SaveData(const XmlDocument& document, const QString& fileId, const QString& folder,
                            const QString& user);
    static void DeleteData(const QString& fileId, const QString& folder, const QString& user);

    /// Names a recording that is to be kept. What students say isn't kept: the name is always empty.
    static QString SaveSound(const Sound&) { return {}; }
    /// A recording, ready to be played; null when there is none, or it can't be read.
    static Ref<Sound> LoadSound(View& view, const QString& fileIdentifier);
    static void DeleteSound(const QString& fileIdentifier);
};

}
