#pragma once

namespace Quenlow {

struct LanguageChangeInfo;

/// Is told that the program speaks another language from now on.
class ILanguageHandler {
public:
    virtual ~ILanguageHandler() = default;
    virtual void HandleLanguageChange(const LanguageChangeInfo& language) = 0;
};

}
