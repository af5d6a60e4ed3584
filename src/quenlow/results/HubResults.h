#pragma once

#include "hub/HubRecords.h"
#include "results/ResultsSource.h"

namespace Quenlow {

/// What a student has done on all devices and in all programs, as the hub has it. Its rows become the same trees that
/// students' folders hold, so that the same dialogs and pages show them.
class HubResults : public ResultsSource {
public:
    void Init(const HubResultStudent& student) { _student = student; }

    void Load(Loaded loaded) override;
    void Delete(const std::vector<Ref<Results>>& runs, Deleted deleted) override;
    void View(Window& window, Results& results) override;
    void Print(Window& window, Results& results) override;
    bool HasPrograms() const override { return true; }

    // --- A single run ---

    /// All that its row tells. Names and answers stand in other tables.
    static Ref<Results> Read(const HubResult& row);
    /// Fetches names and answers, too. Calls back once: with false when there are no answers to be had.
    static Ref<Engine::RunningRoutine> Fetch(const HubResult& row, Results& results, std::function<void(bool)> fetched);
    static AuroraRequest ItemsOf(const QString& resultsId);
    /// Adds the answers that aren't there yet, each to the group whose number it carries.
    static void Add(Results& results, std::vector<HubResultItem> items);

private:
    static Engine::Routine LoadAll(Ref<HubResults> source, Loaded loaded);
    /// The run's row as it came.
    HubResult RowOf(const Results& results) const;

    HubResultStudent _student;
    std::vector<HubResult> _rows;
};

}
