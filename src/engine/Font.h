#pragma once

#include "core/Ref.h"

#include <QFont>
#include <QString>

namespace Quenlow::Engine {

/// A typeface, from a packaged file or of the system.
class Font : public Object {
public:
    /// Takes the typeface out of a font file's bytes; throws when there is none.
    void Init(const QByteArray& file, const QString& name);
    void Init(const QString& systemFamily);

    const QString& Family() const { return _family; }
    bool IsOfSystem() const { return _ofSystem; }
    /// The size is that of the letters' box in logical units.
    QFont At(double size, bool bold, bool italic) const;

private:
    QString _family;
    bool _ofSystem = false;
};

}
