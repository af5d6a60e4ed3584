#include "hub/SimpleDb.h"

#include "engine/Scene.h"

namespace Quenlow {

namespace {

QString Expression(const QString& what, const QString& domain, const QString& where, const QString& orderBy,
                   int limit) {
    return "select " + what + " from " + domain + (where.isEmpty() ? where : " where " + where) +
           (orderBy.isEmpty() ? orderBy : " order by " + orderBy) +
           (limit < 1 ? QString() : " limit " + QString::number(limit));
}

SimpleDb::Handle Lines(const QString& function, const QString& expression, HubScript::Result result) {
    const Engine::HttpForm form = HubScript::Function(function, HubJson::Write(SimpleDbSelectRequest{expression}));
    return Engine::Scene::RunRoutine(
        HubScript::Lines(SimpleDb::Script, form, std::move(result), HubScript::ErrorText::PageOnly));
}

}

SimpleDb::Handle SimpleDb::SelectWithExpression(const QString& domain, HubScript::Result result, const QString& where,
                                                const QString& orderBy, int limit) {
    return Select(Expression("*", domain, where, orderBy, limit), std::move(result));
}

SimpleDb::Handle SimpleDb::SelectNamesWithExpression(const QString& domain, HubScript::Result result,
                                                     const QString& where, const QString& orderBy, int limit) {
    return Lines("SelectNames", Expression("itemName()", domain, where, orderBy, limit), std::move(result));
}

SimpleDb::Handle SimpleDb::Select(const QString& expression, HubScript::Result result) {
    return Lines("Select", expression, std::move(result));
}

SimpleDb::Handle SimpleDb::GetAttributes(const GetAttributesRequest& request, HubScript::Result result) {
    const Engine::HttpForm form = HubScript::Function("GetAttributes", HubJson::Write(request));
    return Engine::Scene::RunRoutine(HubScript::Text(Script, form, std::move(result), HubScript::ErrorText::PageOnly));
}

SimpleDb::Handle SimpleDb::PutAttributes(const PutAttributesRequest& request, HubScript::SuccessResult result) {
    return HubScript::Do(Script, HubScript::Function("PutAttributes", HubJson::Write(request)), std::move(result));
}

SimpleDb::Handle SimpleDb::DeleteAttributes(const DeleteAttributesRequest& request, HubScript::SuccessResult result) {
    return HubScript::Do(Script, HubScript::Function("DeleteAttributes", HubJson::Write(request)), std::move(result));
}

}
