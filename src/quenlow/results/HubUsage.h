#pragma once

#include "hub/HubRecords.h"
#include "results/UsageSource.h"

#include <map>

namespace Quenlow {

/// How long the students of an account use its programs, on all devices, as the hub has it.
class HubUsage : public UsageSource {
public:
    void Init(const QString& account) { _account = account; }

    void GetMonths(std::function<void(const std::vector<QDate>*)> result) override;
    void GetData(QDate month, std::function<void(const std::vector<Record>*)> result) override;
    void Delete(QDate month, std::function<void(bool)> finished) override;

private:
    static Engine::Routine Load(Ref<HubUsage> source, std::function<void(const std::vector<QDate>*)> result);

    QString _account;
    /// By their ids, as on the devices. Students whom the account doesn't have any more count as guests.
    std::map<QString, QString> _names;
};

}
