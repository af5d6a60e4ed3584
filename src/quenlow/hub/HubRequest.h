#pragma once

#include "hub/Aurora.h"
#include "hub/HubFields.h"

#include <memory>
#include <vector>

namespace Quenlow {

/// What came of a statement: all its rows, or what went wrong. After an error there are no rows, so whoever is about to
/// enter what seems to be missing asks `FoundNothing`, which a failure never answers with yes.
class HubReply {
public:
    std::vector<QJsonObject> rows;
    /// The first error; empty when all went well.
    QString error;

    bool Failed() const { return !error.isEmpty(); }
    bool Found() const { return !Failed() && !rows.empty(); }
    bool FoundNothing() const { return !Failed() && rows.empty(); }
    /// What a "select count(*)" counted. Without a row it's nothing, not 0: a script that breaks off on the hub leaves
    /// an empty answer, too. So this is what to ask before something is deleted.
    std::optional<int> Count() const;

    /// The first row, or an empty record.
    template <HubRecord Record>
    Record First() const {
        return rows.empty() ? Record() : HubJson::To<Record>(rows.front());
    }
    template <HubRecord Record>
    std::vector<Record> All() const {
        std::vector<Record> records;
        for (const QJsonObject& row : rows)
            records.push_back(HubJson::To<Record>(row));
        return records;
    }
};

/// Waits inside a routine for the hub's answer:
///
///     const QVariantList values{studentId, productId};
///     const HubReply reply = co_await HubRequest(AuroraRequest::Software, query, values);
///     if (reply.Failed())
///
/// It always ends: a hub that keeps silent is an error after half a minute. When the waiting routine is stopped, so is
/// the request. Make the list of values in a line of its own, as here: g++ 12 loses lists that are written into the
/// operand of co_await.
class HubRequest {
public:
    explicit HubRequest(AuroraRequest request);
    HubRequest(const QString& database, const QString& query, const QVariantList& values);

    /// Outside of routines: starts the request on the window, and calls back once.
    static Ref<Engine::RunningRoutine> Start(AuroraRequest request, std::function<void(const HubReply&)> result);

    bool await_ready() const { return false; }
    void await_suspend(Engine::Routine::Handle handle);
    HubReply await_resume() { return std::move(*_reply); }

private:
    AuroraRequest _request;
    std::shared_ptr<HubReply> _reply = std::make_shared<HubReply>();
};

/// Finds a row; where there is none, enters it and looks again. With an error nothing is entered, and never a second
/// row. The answer is the row as it stands on the hub.
class HubFindOrInsert {
public:
    HubFindOrInsert(AuroraRequest find, AuroraRequest insert);

    bool await_ready() const { return false; }
    void await_suspend(Engine::Routine::Handle handle);
    HubReply await_resume() { return std::move(*_reply); }

private:
    AuroraRequest _find, _insert;
    std::shared_ptr<HubReply> _reply = std::make_shared<HubReply>();
};

}
