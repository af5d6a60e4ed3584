/*
 * Gives a test a platform whose data folder is a temporary directory, so that settings files can
 * be written as raw text, loaded through BasePreferences and read back. SetUp comes before any of
 * this: it points the platform at the folder, makes the scene current and creates Users.
 */
#pragma once

#include "Stage.h"
#include "files/FilePath.h"
#include "users/BasePreferences.h"
#include "users/UserIcon.h"

#include <QFile>
#include <QTemporaryDir>

#include <gtest/gtest.h>

namespace Quenlow {

/// A device with an empty data folder, without a window.
class SettingsTest : public testing::Test {
protected:
    void SetUp() override {
        device->dataFolder = folder.path();
        scene->MakeCurrent();
        FilePath::ExistsCreate(Path("Users"));
    }

    QString Path(const QString& file) const { return folder.filePath(file); }
    QString Content(const QString& file) const { return QString::fromUtf8(FilePath::Read(Path(file))); }
    void Put(const QString& file, const QString& content) { FilePath::Write(Path(file), content.toUtf8()); }
    /// A settings file that holds these keys.
    void PutKeys(const QString& file, const QString& keys) {
        Put(file, "<Data><Preferences>" + keys + "</Preferences></Data>");
    }
    QString Log() const { return QFile::exists(Path("error log.txt")) ? Content("error log.txt") : QString(); }

    Ref<BasePreferences> Settings(const QString& file = "prefs.xml") { return Make<BasePreferences>(nullptr, file); }

    // Declared first and so destroyed last, after the scene and the device that were given its
    // path.
    QTemporaryDir folder;
    Ref<TestPlatform> device = Make<TestPlatform>();
    Ref<Engine::Scene> scene = Make<Engine::Scene>(*device, QSizeF(1368, 768));
};

}
