/*
 * Looks in an S3 bucket for the newest package of this program, offers it in a message box, and on
 * Ok downloads, checks and opens it. The search runs as a routine and hands its find, with notes,
 * signature and key, to the window as a queued command; the dialog gets the same record in `Init`.
 * The download arrives piece by piece in `OnData`, which writes a file in a temporary folder and
 * closes the dialog at the end or on a failure. `_progress` marks that a download was started, and
 * the open `_package` that pieces are still welcome.
 */
#include "hub/Updater.h"

#include "controls/Button.h"
#include "engine/FileSharing.h"
#include "files/Error.h"
#include "framework/LookAndFeel.h"
#include "framework/PlacementUtils.h"
#include "framework/ProgressBar.h"
#include "framework/Text.h"
#include "host/Window.h"
#include "resources/SystemLanguage.h"
#include "users/Deployment.h"

#include <QFileInfo>
#include <QRegularExpression>

#include <openssl/evp.h>

namespace Quenlow {

namespace {

using Texts = SystemLanguage::Teacher;

constexpr int ExtraHeight = 40, PartZ = 32668;
constexpr double BarHeight = 30, LabelGap = 12;

/// Null for a text that is none.
QVersionNumber VersionOf(const QString& text) {
    static const QRegularExpression form("^\\d+(\\.\\d+){1,3}$");
    return form.match(text).hasMatch() ? QVersionNumber::fromString(text) : QVersionNumber();
}

// With the prefix "app-" and the extension ".zip", "app-1.4.2.zip" leaves 13 - 4 - 4 = 5
// characters, "1.4.2". The key must have both, without overlap, as `FindUpdater` checks
// beforehand.
QVersionNumber VersionOf(const QString& key, const UpdateChannel& channel) {
    return VersionOf(key.mid(channel.prefix.size(), key.size() - channel.prefix.size() - channel.extension.size()));
}

QString ValueOf(const std::vector<S3Tag>& tags, const QString& key) {
    const auto tag = std::ranges::find(tags, key, &S3Tag::Key);
    return tag == tags.end() ? QString() : tag->Value;
}

Ref<TextResource> TitleOf(const UpdaterInfo& info) {
    return Make<TextResource>(Texts::NeedsUpdateTitle()->Text() + ": " + info.Version.toString());
}

Ref<TextResource> PromptOf(const UpdaterInfo& info) {
    const Ref<TextResource> prompt = Texts::NeedsUpdatePrompt();
    return info.Notes.isEmpty() ? prompt : Make<TextResource>(prompt->Text() + "\n\nWhat's new: " + info.Notes);
}

/// The signature covers the name, too, or an old package could come back as a new version.
bool IsSigned(const QString& name, QFile& package, const QByteArray& signature, const QByteArray& key) {
    const auto bytes = [](const QByteArray& array) { return reinterpret_cast<const unsigned char*>(array.data()); };
    // OpenSSL verifies Ed25519 in one call, not in pieces, so name, line break and the whole
    // package have to stand in one buffer.
    QByteArray content = name.toUtf8() + '\n';
    const qsizetype begin = content.size();
    content.resize(begin + package.size());
    // Writing has left the position at the end of the file.
    const bool isRead = package.seek(0) && package.read(content.data() + begin, package.size()) == package.size();
    // Null for a key of the wrong length, which then counts as not signed.
    const std::unique_ptr<EVP_PKEY, void (*)(EVP_PKEY*)> maker(
        EVP_PKEY_new_raw_public_key(EVP_PKEY_ED25519, nullptr, bytes(key), size_t(key.size())), EVP_PKEY_free);
    const std::unique_ptr<EVP_MD_CTX, void (*)(EVP_MD_CTX*)> check(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    // Ed25519 brings its own hash, so no digest may be named here. Errors can be negative as well
    // as 0, hence the comparison with 1.
    return maker && isRead && EVP_DigestVerifyInit(check.get(), nullptr, nullptr, nullptr, maker.get()) == 1 &&
           EVP_DigestVerify(check.get(), bytes(signature), size_t(signature.size()), bytes(content),
                            size_t(content.size())) == 1;
}

}

UpdateChannel UpdateChannel::OfThisProgram() {
    return {KOPARI_UPDATE_PREFIX, KOPARI_UPDATE_EXTENSION, QByteArray::fromBase64(KOPARI_UPDATE_KEY)};
}

// The search

void Updater::CheckForUpdate(Quenlow::Window& window, bool messageOnNoUpdate) {
    // A build with an empty prefix doesn't search, and gives no message either.
    if (const UpdateChannel channel = UpdateChannel::OfThisProgram(); !channel.prefix.isEmpty())
        Quenlow::Window::RunRoutine(FindUpdater(&window, channel, messageOnNoUpdate));
}

Engine::Routine Updater::FindUpdater(Ref<Quenlow::Window> window, UpdateChannel channel, bool messageOnNoUpdate) {
    using Quenlow::Window;
    const auto found = std::make_shared<S3Object>();
    const S3::ListObjectsDelegate choose = [found, channel](const S3Object* object) {
        // The extension is looked for behind the prefix, so that the two can't share characters in
        // a short key.
        const bool isOurs = object && object->Key.startsWith(channel.prefix) &&
                            object->Key.mid(channel.prefix.size()).endsWith(channel.extension);
        // Versions compare by number, so 1.10 beats 1.9. A first find with an unreadable version
        // is null, which is less than any real one, and gives way.
        if (isOurs && (found->Key.isEmpty() || VersionOf(found->Key, channel) < VersionOf(object->Key, channel)))
            *found = *object;
    };
    const S3::Handle listing = S3::ListObjects(Bucket, choose);
    co_await Engine::FinishTogether(listing);
    if (found->Key.isEmpty())
        co_return;

    const QVersionNumber version = VersionOf(found->Key, channel), own = VersionOf(Window::ProgramVersion());
    // Unless both versions can be read, nothing is offered.
    if (!version.isNull() && !own.isNull() && own < version) {
        const Ref<UpdaterInfo> info = Make<UpdaterInfo>(*found, version);
        info->Key = channel.key;
        // Without tags the update is still offered, but `IsGenuine` has no signature from them to
        // go by.
        const S3::GetObjectTaggingDelegate read = [info](const S3ObjectRequest&, const std::vector<S3Tag>* tags) {
            if (!tags)
                return;
            info->Notes = ValueOf(*tags, "notes");
            info->Signature = QByteArray::fromBase64(ValueOf(*tags, "signature").toLatin1());
        };
        const S3ObjectRequest package{{found->Bucket}, found->Key};
        const S3::Handle reading = S3::GetObjectTagging(package, read);
        co_await Engine::FinishTogether(reading);
        window->QueueCommand(Window::Command::UpdateAvailableS3().SubCommand(info.Get()));
    } else if (messageOnNoUpdate) {
        window->QueueCommand(Window::Command::NoUpdateAvailableS3());
    }
    window->OnUpdateChecked();
}

// The offer

Updater::~Updater() = default;

void Updater::Init(Quenlow::Window& window, UpdaterInfo& info) {
    _info = &info;
    MessageBox::Init(window, TitleOf(info), PromptOf(info), CommandInfo::Create(), CommandInfo::Create(),
                     Wording::OkCancel, ExtraHeight);
}

bool Updater::HandleCommand(const CommandInfo& info) {
    if (info != Ok()->Command())
        return MessageBox::HandleCommand(info);
    // A second Ok is swallowed, as another `Download` would replace the folder under the running
    // one.
    if (!_progress) {
        ShowProgress();
        Download();
    }
    return true;
}

void Updater::ShowProgress() {
    Ok()->SetActive(false);
    // The prompt makes room for the bar and its label, which are placed over it.
    SetTextColor(Colors::Transparent());
    _progress = Make<ProgressBar>(*this, 0.75 * Width(), BarHeight);
    _progress->Bar = Colors::Green();
    _progress->ShowText(false);
    const Rect client = ClientBounds();
    PlacementUtils::PlaceCentered(*_progress, client);
    _progress->SetZ(PartZ);
    const Ref<Text> label =
        Make<Text>(*this, Make<TextResource>("Downloading…"), LookAndFeel::Fonts::Buttons::Small(), Colors::White());
    PlacementUtils::PlaceXCentered(*label, client, _progress->Y() - LabelGap - label->Height(), PartZ);
}

void Updater::Download() {
    _folder.emplace();
    // Just the last part of the key, so "kits/app-1.4.2.zip" needs no subfolder.
    _package.setFileName(_folder->filePath(QFileInfo(_info->S3.Key).fileName()));
    // Also for reading, because the signature is checked through the same open file.
    if (!_package.open(QFile::ReadWrite)) {
        Error::WriteLine("Update: " + _package.errorString());
        return Close();
    }
    // The callback holds the dialog weakly: a piece that comes after its end is dropped.
    _download = _info->S3.GetFile(
        [waiting = Weak<Updater>(this)](const S3ObjectRequest&, const QByteArray& data, int percentage) {
            if (const Ref<Updater> updater = waiting.Live())
                updater->OnData(data, percentage);
        });
}

void Updater::OnData(const QByteArray& data, int percentage) {
    // Pieces after the end or a failure find the file closed.
    if (!_package.isOpen())
        return;
    const bool isWritten = _package.write(data) == data.size();
    // From 0 to 99 more is to come. A negative number or a failed write falls through to the end,
    // as 100 does.
    if (isWritten && percentage >= 0 && percentage < 100)
        return _progress->SetValue(percentage);
    const bool isGenuine = isWritten && percentage == 100 && _package.flush() && IsGenuine();
    // Closed before it is opened elsewhere, so that this handle doesn't get in the way.
    _package.close();
    // Whoever installs it needs the file for longer than this dialog lasts.
    if (isGenuine && Engine::FileSharing::Open(_package.fileName()))
        _folder->setAutoRemove(false);
    else
        Error::WriteLine("Update: " + _info->S3.Key + (isGenuine ? " can't be opened" : " isn't what was promised"));
    Close();
}

bool Updater::IsGenuine() {
    // The size is compared first, which spares reading an incomplete package into memory.
    return _package.size() == _info->S3.Size && IsSigned(_info->S3.Key, _package, _info->Signature, _info->Key);
}

void Updater::Purge() {
    // The download ends before its file, and the file is closed before its folder goes, since
    // Windows doesn't delete open files. After a successful opening the folder stays on the disk.
    S3::Cancel(_download);
    _package.close();
    _folder.reset();
    MessageBox::Purge();
}

}
