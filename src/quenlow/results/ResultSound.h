#pragma once

#include "results/ResultItem.h"

namespace Quenlow {

class Sound;
class View;

/// An answer that was spoken and recorded.
class ResultSound : public ResultItem {
public:
    void Init() {}

    /// Names the recording; empty when there is none.
    QString FileIdentifier;
    /// The recording, ready to be played; null when there is none.
    Ref<Sound> Load(View& view) const;

    const char* Tag() const override { return "sound"; }
    pugi::xml_node Serialize(pugi::xml_node parent) const override;
    void Deserialize(const pugi::xml_node& element) override;
};

}
