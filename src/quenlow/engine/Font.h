#pragma once

#include "core/Ref.h"

#include <QFont>
#include <QString>

namespace Quenlow::Engine {

/// A typeface, from a packaged file or of the system.
class Font : public Object {
public:
    void Init(const QString& family) { _family = family; }

    const QString& Family() const { return _family; }
    /// The size is that of the letters' box in logical units.
    QFont At(double size, bool bold, bool italic) const;

private:
    QString _family;
};

}
