/*
 * Wraps the id of the new language in an event: Init stores a copy of the info, and Info hands it
 * out read-only.
 */
#pragma once

#include "host/BaseEvent.h"
#include "resources/LanguageId.h"

namespace Quenlow {

struct LanguageChangeInfo {
    Quenlow::LanguageId LanguageId;
};

/// The program speaks another language from now on.
class LanguageEvent : public BaseEvent {
public:
    void Init(const LanguageChangeInfo& info) {
        BaseEvent::Init();
        _info = info;
    }

    const LanguageChangeInfo& Info() const { return _info; }

private:
    LanguageChangeInfo _info{};
};

}
