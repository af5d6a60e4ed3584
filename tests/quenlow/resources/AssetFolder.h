#pragma once

#include "engine/Assets.h"

#include <QBuffer>
#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QIODevice>
#include <QTemporaryDir>

namespace Quenlow {

/// A package of a test's own; what the program brings along is there, too, but comes second.
class AssetFolder {
public:
    ~AssetFolder() { Engine::Assets::SetRoots(Engine::Assets::DefaultRoots()); }

    void Add(const QString& path, const QByteArray& content) {
        const QString filename = _folder.filePath(path);
        QDir().mkpath(QFileInfo(filename).path());
        QFile file(filename);
        file.open(QIODevice::WriteOnly);
        file.write(content);
    }
    /// An opaque picture of one colour.
    void AddPicture(const QString& path, int width, int height) {
        QImage picture(width, height, QImage::Format_RGB32);
        picture.fill(Qt::red);
        QBuffer buffer;
        picture.save(&buffer, "PNG");
        Add(path, buffer.data());
    }
    /// Takes in what was added.
    void Open() { Engine::Assets::SetRoots(QStringList(_folder.path()) + Engine::Assets::DefaultRoots()); }
    QString Path(const QString& path) const { return _folder.filePath(path); }

private:
    QTemporaryDir _folder;
};

}
