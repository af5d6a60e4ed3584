#pragma once

#include "results/ResultResponse.h"

#include "core/TimeSpan.h"

#include <QDateTime>

#include <algorithm>
#include <vector>

namespace Quenlow {

class Sound;

/// What belongs together, such as a problem with all that the student answered to it. Its points are the sum of theirs.
class ResultGroup : public ResultResponse {
public:
    /// Begins now.
    void Init();

    QDateTime StartTime;
    /// From its beginning to the last answer, in milliseconds. The program's own clock tells: what the computer slept
    /// meanwhile doesn't count, and nobody sets it.
    qint64 TimeTaken() const { return _timeTaken; }
    void SetTimeTaken(qint64 milliseconds) { _timeTaken = std::max<qint64>(0, milliseconds); }
    /// It lasts until now.
    void End();

    const std::vector<Ref<ResultItem>>& Items() const { return _items; }
    virtual void Add(ResultItem& item);
    void AddItem(const QString& text) { Add(*Make<ResultItem>(text)); }
    void AddResponse(const QString& text, bool correct) { AddResponse(text, correct ? 1 : 0, 1); }
    void AddResponse(const QString& text, int partial, int total) { Add(*Make<ResultResponse>(text, partial, total)); }
    void AddSound(const QString& text, Sound* sound);
    QString ToString() const override;

    const char* Tag() const override { return "data"; }
    pugi::xml_node Serialize(pugi::xml_node parent) const override;
    void Deserialize(const pugi::xml_node& element) override;

protected:
    /// Adds up the points anew, also those that came into a group after it was added.
    void FixScore();
    /// What all items say, indented.
    QString ItemLines() const;

private:
    std::vector<Ref<ResultItem>> _items;
    TimeSpan _begin{};
    qint64 _timeTaken = 0;
};

}
