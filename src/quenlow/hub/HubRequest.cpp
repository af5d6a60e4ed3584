/*
 * Gathers the hub's answers, which come row by row through a callback, into one HubReply that a
 * routine can co_await. An awaiter shares its reply with the code that fills it in, and
 * await_resume moves it out, so each awaiter gives its answer once. HubFindOrInsert runs a routine
 * of its own that sends up to three requests in turn: find, insert, and find again.
 */
#include "hub/HubRequest.h"

#include "engine/Scene.h"

#include <QRegularExpression>

namespace Quenlow {

namespace {

/// Fills in the reply. Until the end of the answer has come, it stands there as failed.
Aurora::QueryResult Gather(std::shared_ptr<HubReply> reply) {
    reply->error = QStringLiteral("No answer");
    // An empty row without an error marks the end and clears "No answer". After the first error
    // the rows so far are dropped and later calls are ignored, so a late end can't turn the
    // failure into a success.
    return [reply, failed = false](const AuroraRequest&, const QJsonObject& row, const QString& error) mutable {
        if (failed)
            return;
        if (!error.isEmpty()) {
            failed = true;
            reply->rows.clear();
            reply->error = error;
        } else if (!row.isEmpty()) {
            reply->rows.push_back(row);
        } else {
            reply->error.clear();
        }
    };
}

/// The insert, which now does nothing when the row is there already: another device may have been faster, or the hub
/// may have had it all the time and given an empty answer.
AuroraRequest OnlyOnce(const AuroraRequest& insert, const AuroraRequest& find) {
    static const QRegularExpression values("values \\((.*)\\)$");
    const QString query = insert.Query();
    const QRegularExpressionMatch match = values.match(query);
    if (!match.hasMatch())
        return insert;
    // "insert into t (a, b) values (?, ?)" becomes "insert into t (a, b) select ?, ? from dual
    // where not exists (...)". The insert's marks stand first in the text, so its parameters must
    // come first too.
    return {insert.Database(),
            query.left(match.capturedStart()) + "select " + match.captured(1) + " from dual where not exists (" +
                find.Query() + ')',
            insert.ParamList() + find.ParamList()};
}

Engine::Routine FindOrInsert(AuroraRequest find, AuroraRequest insert, std::shared_ptr<HubReply> result) {
    const HubReply found = co_await HubRequest(find);
    *result = found;
    if (!found.FoundNothing())
        co_return;
    // The empty reply just copied would read as "nothing there" if the routine ended before the
    // second search.
    result->error = QStringLiteral("No answer");
    const AuroraRequest insertOnce = OnlyOnce(insert, find);
    const HubReply inserted = co_await HubRequest(insertOnce);
    const HubReply entered = co_await HubRequest(find);
    *result = entered;
    // An error of the insert counts only when the row is still missing. If the second search
    // itself fails, its own error stays.
    if (entered.FoundNothing())
        result->error = inserted.Failed() ? inserted.error : QStringLiteral("The new row can't be found");
}

Engine::Routine Answer(AuroraRequest request, std::function<void(const HubReply&)> result) {
    const HubReply reply = co_await HubRequest(request);
    if (result)
        result(reply);
}

}

std::optional<int> HubReply::Count() const {
    bool isNumber = false;
    // Gather keeps no empty row, so a row that it found has a first value to read.
    const int count = Found() ? rows.front().begin()->toVariant().toInt(&isNumber) : 0;
    return isNumber ? std::optional(count) : std::nullopt;
}

HubRequest::HubRequest(AuroraRequest request) : _request(std::move(request)) {}

HubRequest::HubRequest(const QString& database, const QString& query, const QVariantList& values)
    : _request(database, query, values) {}

Ref<Engine::RunningRoutine> HubRequest::Start(AuroraRequest request, std::function<void(const HubReply&)> result) {
    return Engine::Scene::RunRoutine(Answer(std::move(request), std::move(result)));
}

void HubRequest::await_suspend(Engine::Routine::Handle handle) {
    Engine::FinishTogether(Aurora::Query(_request, Gather(_reply))).await_suspend(handle);
}

HubFindOrInsert::HubFindOrInsert(AuroraRequest find, AuroraRequest insert)
    : _find(std::move(find)), _insert(std::move(insert)) {}

void HubFindOrInsert::await_suspend(Engine::Routine::Handle handle) {
    _reply->error = QStringLiteral("No answer");
    Engine::FinishTogether(Engine::Scene::RunRoutine(FindOrInsert(_find, _insert, _reply))).await_suspend(handle);
}

}
