#pragma once

#include "results/ResultItem.h"

namespace Quenlow {

/// An answer, with the points that it earned.
class ResultResponse : public ResultItem {
public:
    void Init() {}
    void Init(const QString& text, int partial, int total);

    /// Points earned, and points that could be earned.
    qint64 Partial = 0, Total = 0;
    bool IsCorrect() const { return Partial == Total; }

    const char* Tag() const override { return "responses"; }
    pugi::xml_node Serialize(pugi::xml_node parent) const override;
    void Deserialize(const pugi::xml_node& element) override;
};

}
