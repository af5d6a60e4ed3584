#include "hub/SimpleDbItem.h"

#include <QJsonDocument>
#include <QLocale>
#include <QRegularExpression>

namespace Quenlow {

namespace {

/// A value as it stands in the store.
QString PlainText(const QJsonValue& value) {
    return value.toVariant().toString();
}

}

void SimpleDbItem::Init(const QString& domain, const QString& name) {
    _domainName = domain;
    _name = name;
}

void SimpleDbItem::Tell(const UpdateResult& result, const QString& error) {
    static const QString exception = QStringLiteral("Exception:");
    _errorMessage = error.startsWith(exception) ? error.mid(exception.size()).trimmed() : error;
    if (result)
        result(_errorMessage);
}

SimpleDb::Handle SimpleDbItem::Load(UpdateResult result) {
    _attributes = {};
    const Ref<SimpleDbItem> item = this;
    return SimpleDb::GetAttributes({_domainName, _name, {}, true},
                                   [item, result](const QString& text, const QString& error) {
                                       item->_attributes = QJsonDocument::fromJson(text.toUtf8()).object();
                                       item->Tell(result, error);
                                   });
}

SimpleDb::Handle SimpleDbItem::Delete(UpdateResult result) {
    _attributes = {};
    _added.clear();
    _replaced.clear();
    const Ref<SimpleDbItem> item = this;
    return SimpleDb::DeleteAttributes({_domainName, _name},
                                      [item, result](const QString& error) { item->Tell(result, error); });
}

SimpleDb::Handle SimpleDbItem::UpdateValues(UpdateResult result) {
    // What is changed while these are on their way belongs to the next save.
    const QStringList added = std::exchange(_added, {}), replaced = std::exchange(_replaced, {});
    PutAttributesRequest request{_domainName, _name, {}};
    for (const QString& name : replaced + added)
        if (_attributes.contains(name))
            request.Attributes[name] = {_attributes[name],
                                        replaced.contains(name) ? std::optional(true) : std::nullopt};
    if (request.Attributes.isEmpty()) {
        Tell(result, {});
        return nullptr;
    }
    const Ref<SimpleDbItem> item = this;
    return SimpleDb::PutAttributes(request, [=](const QString& error) {
        if (!error.isEmpty()) {
            for (const QString& name : replaced)
                item->MarkChanged(name, true);
            for (const QString& name : added)
                item->MarkChanged(name, false);
        }
        item->Tell(result, error);
    });
}

void SimpleDbItem::MarkChanged(const QString& attribute, bool replaced) {
    if (!_added.contains(attribute) && !_replaced.contains(attribute))
        (replaced ? _replaced : _added) += attribute;
}

QString SimpleDbItem::GetAttributeValueAsText(const QString& attribute) const {
    static const QRegularExpression date(R"(^\d{4}-\d\d-\d\dT\d\d:\d\d)");
    const QJsonValue value = _attributes.value(attribute);
    if (value.isArray()) {
        QStringList texts;
        for (const QJsonValue& item : value.toArray())
            texts += PlainText(item);
        return texts.join('|');
    }
    if (date.match(value.toString()).hasMatch()) {
        const QDateTime time = QDateTime::fromString(value.toString(), Qt::ISODate).toLocalTime();
        return QLocale().toString(time.date(), QLocale::ShortFormat) + ' ' +
               QLocale().toString(time.time(), QLocale::LongFormat);
    }
    return value.isString() || value.isUndefined() ? value.toString() : UnknownAttribute;
}

void SimpleDbItem::SetAttributeValue(const QString& attribute, const QString& value, bool append) {
    const QJsonValue old = _attributes.value(attribute);
    const bool isNew = old.isUndefined();
    if (isNew || !append) {
        _attributes[attribute] = value;
    } else {
        QJsonArray values = old.isArray() ? old.toArray() : QJsonArray{PlainText(old)};
        values += value;
        _attributes[attribute] = values;
    }
    MarkChanged(attribute, !isNew && !append);
}

}
