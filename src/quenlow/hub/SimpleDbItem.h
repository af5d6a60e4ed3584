#pragma once

#include "core/Ref.h"
#include "hub/SimpleDb.h"

#include <QJsonObject>
#include <QStringList>

namespace Quenlow {

/// One item of the hub's store: it is loaded, changed here, and what was changed is saved.
class SimpleDbItem : public Object {
public:
    /// Called once with an empty text when all went well.
    using UpdateResult = HubScript::SuccessResult;

    static inline const QString UnknownAttribute = QStringLiteral("SimpleDbItem.Unknown");

    void Init(const QString& domain, const QString& name);

    const QString& DomainName() const { return _domainName; }
    const QString& Name() const { return _name; }
    QStringList AttributesKeys() const { return _attributes.keys(); }
    /// Of the last load or save; empty when all went well.
    const QString& ErrorMessage() const { return _errorMessage; }

    // To wait for one of them in a routine, use `Engine::Finish` and ask for the `ErrorMessage`.
    SimpleDb::Handle Load(UpdateResult result = {});
    SimpleDb::Handle Delete(UpdateResult result = {});
    /// Saves what was changed. Null when nothing was.
    SimpleDb::Handle UpdateValues(UpdateResult result = {});

    /// Several texts have a "|" in between, dates are written as this device writes them. Empty for an attribute that
    /// the item lacks.
    QString GetAttributeValueAsText(const QString& attribute) const;
    /// Replaces the value, or appends another one to it.
    void SetAttributeValue(const QString& attribute, const QString& value, bool append);

private:
    void MarkChanged(const QString& attribute, bool replaced);
    void Tell(const UpdateResult& result, const QString& error);

    QString _domainName, _name, _errorMessage;
    QJsonObject _attributes;
    /// What was changed since the last save; each name once.
    QStringList _added, _replaced;
};

}
