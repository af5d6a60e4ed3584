#pragma once

#include "controls/MessageBox.h"
#include "hub/S3.h"

#include <QFile>
#include <QTemporaryDir>
#include <QVersionNumber>

namespace Quenlow {

class ProgressBar;

/// Which packages on the hub are new versions of this program, and who has made them.
struct UpdateChannel {
    /// What stands before and behind the version, as in "kopari-1.2.deb".
    QString prefix, extension;
    /// The public half of the key with which they are signed: 32 bytes.
    QByteArray key;

    /// What the program was built with; empty when it isn't updated from the hub.
    static UpdateChannel OfThisProgram();
};

/// A package that was found on the hub.
class UpdaterInfo : public Object {
public:
    void Init(const S3Object& package, const QVersionNumber& version) {
        S3 = package;
        Version = version;
    }

    S3Object S3;
    QVersionNumber Version;
    /// What is new in it; may be empty.
    QString Notes;
    QByteArray Signature, Key;
};

/// Offers a new version of the program, fetches it and has the device install it. Only a package that has come whole,
/// and from the program's own maker, is ever opened; nothing stays of any other.
class Updater : public MessageBox {
public:
    static constexpr auto Bucket = "quenlowhub";

    /// Does nothing in a program that isn't updated from the hub.
    static void CheckForUpdate(Quenlow::Window& window, bool messageOnNoUpdate);
    /// Looks for the newest package, and if it is newer than the program, tells the window about it. Without one the
    /// window is told only on demand.
    static Engine::Routine FindUpdater(Ref<Quenlow::Window> window, UpdateChannel channel, bool messageOnNoUpdate);

    void Init(Quenlow::Window& window, UpdaterInfo& info);

    const Ref<UpdaterInfo>& Info() const { return _info; }
    bool HandleCommand(const CommandInfo& info) override;
    void Purge() override;

protected:
    ~Updater() override;

private:
    void ShowProgress();
    void Download();
    void OnData(const QByteArray& data, int percentage);
    bool IsGenuine();

    Ref<UpdaterInfo> _info;
    Ref<ProgressBar> _progress;
    S3::Handle _download;
    /// Only this user can read or change what lies there. It goes with the dialog, unless the package is being opened.
    std::optional<QTemporaryDir> _folder;
    QFile _package;
};

}
