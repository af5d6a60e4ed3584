/*
 * Plays the whole path of an update against a test hub: a test stores a package with its tags,
 * Search runs the updater until it has its answer, and a click on OK starts the download, after
 * which the package is either opened or dropped. Maker holds a fresh key pair; its public half
 * goes into the channel to search, its private half signs the tags. The fixture points TMPDIR to a
 * folder of its own, so that Files shows what a download leaves behind. The search has to come
 * before the click, because the hub's content may change between the two.
 */
#include "hub/Updater.h"
#include "Network.h"
#include "controls/DialogTest.h"
#include "hub/HubDialogs.h"
#include "hub/TestHub.h"
#include "users/SystemPreferences.h"

#include <QDir>
#include <QUrl>

#include <openssl/evp.h>

namespace Quenlow {

namespace {

/// Signs packages.
class Maker {
public:
    // Each Maker draws a new key, so the signatures of two of them never fit each other's public
    // key.
    Maker() : _key(EVP_PKEY_Q_keygen(nullptr, nullptr, "ED25519"), EVP_PKEY_free) {}

    QByteArray PublicKey() const {
        // A raw Ed25519 public key has 32 bytes; size goes in as the room there is.
        QByteArray key(32, '\0');
        size_t size = 32;
        EVP_PKEY_get_raw_public_key(_key.get(), reinterpret_cast<uchar*>(key.data()), &size);
        return key;
    }
    // The signature covers the file name, a line break and the content, so one made for another
    // name does not fit even if the package is the same.
    QJsonArray Tags(const QByteArray& package, const QByteArray& name = "kopari-99.1.deb") const {
        const QByteArray content = name + '\n' + package;
        QByteArray signature(64, '\0');
        size_t size = 64;
        const std::unique_ptr<EVP_MD_CTX, void (*)(EVP_MD_CTX*)> signing(EVP_MD_CTX_new(), EVP_MD_CTX_free);
        // Ed25519 hashes by itself, so no digest is named, and the content has to be signed in one
        // call.
        EVP_DigestSignInit(signing.get(), nullptr, nullptr, nullptr, _key.get());
        EVP_DigestSign(signing.get(), reinterpret_cast<uchar*>(signature.data()), &size,
                       reinterpret_cast<const uchar*>(content.data()), size_t(content.size()));
        return {QJsonObject{{"Key", "notes"}, {"Value", "Coins from Canada"}},
                QJsonObject{{"Key", "signature"}, {"Value", QString(signature.toBase64())}}};
    }

private:
    std::unique_ptr<EVP_PKEY, void (*)(EVP_PKEY*)> _key;
};

/// A hub with packages, and a folder of its own for what is downloaded.
struct UpdaterTest : DialogTest {
    // The members are set up before this body runs: before has read the old TMPDIR by now, and
    // folder was created there.
    UpdaterTest() {
        AddHubDialogs(window->Dialogs());
        qputenv("TMPDIR", folder.path().toUtf8());
    }
    // A null value means that the variable did not exist, which is not the same as an empty one.
    ~UpdaterTest() override { before.isNull() ? qunsetenv("TMPDIR") : qputenv("TMPDIR", before); }

    void Search(const QString& prefix = "kopari-") {
        const UpdateChannel channel{prefix, ".deb", maker.PublicKey()};
        const Ref<Engine::RunningRoutine> search = Window::RunRoutine(Updater::FindUpdater(window, channel, true));
        ASSERT_TRUE(RunWithNetwork(stage, [&] { return search->Finished(); }));
        stage.Run(1s);
    }
    QStringList Files() { return QDir(folder.path()).entryList(QDir::AllEntries | QDir::NoDotAndDotDot); }

    TestHub hub;
    const QByteArray before = qgetenv("TMPDIR");
    QTemporaryDir folder;
    Maker maker;
    // 14 bytes 100,000 times over, 1.4 MB.
    const QByteArray package = QByteArray("a new version ").repeated(100'000);
};

}

TEST_F(UpdaterTest, FindsWhatIsNewer) {
    const QString own = Window::ProgramVersion();
    // Versions are compared number by number, so 99.12 beats 99.2. The program's own version is
    // not newer, but the same with ".1" behind it is. "new" and a bare "99" are passed over, and a
    // package with another ending brings up no text.
    const struct {
        QStringList packages;
        const char* shown;
    } cases[] = {
        {{"99.1.deb", "99.12.deb", "99.2.deb"}, "New Version Available: 99.12"},
        {{own + ".1.deb"}, "New Version Available: "},
        {{own + ".deb"}, "No Updates"},
        {{"0.0.1.deb", "new.deb", "99.1.deb"}, "New Version Available: 99.1"},
        {{"new.deb"}, "No Updates"},
        {{"99.deb"}, "No Updates"},
        {{"99.1.apk"}, ""},
    };
    QString program = "kopari-";
    for (const auto& [packages, shown] : cases) {
        // Packages of earlier cases stay in the hub. One more "x" for each case keeps them out of
        // the search, as "xkopari-" and "xxkopari-" do not begin alike.
        program.prepend("x");
        for (const QString& each : packages)
            hub.PutObject(Updater::Bucket, program + each, package);
        // Back to zero, so that the check below sees what this search has stored.
        window->SystemPreferences()->SetLastUpdate(0);
        Search(program);
        const QStringList texts = stage.Texts();
        EXPECT_TRUE(texts.isEmpty() ? !*shown : texts.join('|').contains(shown))
            << packages.join(' ').toStdString() << ": " << texts.join(" | ").toStdString();
        // The time is also stored when the answer is "No Updates".
        EXPECT_EQ(window->SystemPreferences()->LastUpdate() > 0, *shown != '\0');
        if (const Ref<View> dialog = window->TopView(); dialog != page)
            dialog->Close();
        stage.Run(1s);
    }
}

TEST_F(UpdaterTest, OpensOnlyWhatIsWholeAndSigned) {
    const Maker somebodyElse;
    // The tags are there from the start, while sent replaces the package after the offer. For
    // "another length" the signature fits the shortened package, so nothing but the length found
    // by the search can give it away. A failAt of 0 means that no request fails.
    const struct {
        const char* what;
        QJsonArray tags;
        QByteArray sent;
        HubFailure failure;
        int failAt;
        bool isOpened;
    } cases[] = {
        {"as promised", maker.Tags(package), package, {}, 0, true},
        {"signed by somebody else", somebodyElse.Tags(package), package, {}, 0, false},
        {"not signed", {}, package, {}, 0, false},
        {"signed as an older version", maker.Tags(package, "kopari-1.0.1.deb"), package, {}, 0, false},
        {"another length", maker.Tags(package.chopped(1)), package.chopped(1), {}, 0, false},
        {"another content", maker.Tags(package), QByteArray(package.size(), 'x'), {}, 0, false},
        {"nothing", maker.Tags({}), {}, {}, 0, false},
        {"cut off", maker.Tags(package), package, HubFailure::Cut, 2, false},
        {"an error page", maker.Tags(package), package, HubFailure::ErrorPage, 2, false},
        {"no address", maker.Tags(package), package, HubFailure::Exception, 1, false},
    };
    for (const auto& [what, tags, sent, failure, failAt, isOpened] : cases) {
        hub.PutObject(Updater::Bucket, "kopari-99.1.deb", package, tags);
        Search();
        stage.Save("update.png");
        // The offer is on the screen by now; the download meets this content instead.
        hub.PutObject(Updater::Bucket, "kopari-99.1.deb", sent, tags);
        if (failAt > 0)
            hub.FailAt(failAt, failure);
        stage.Device().opened.clear();
        stage.Click("OK");
        ASSERT_TRUE(RunWithNetwork(stage, [&] { return window->TopView() == page; })) << what;
        // Has to stop here on a mismatch, as opened[0] is read below.
        ASSERT_EQ(stage.Device().opened.size(), isOpened ? 1u : 0u) << what;
        if (isOpened) {
            QFile file(QUrl(stage.Device().opened[0]).toLocalFile());
            ASSERT_TRUE(file.open(QFile::ReadOnly));
            EXPECT_TRUE(file.readAll() == package);
            // An opened package stays on the disk for whoever opens it. The test removes it with
            // the folder around it, so that afterwards Files has to be empty in every case.
            QDir(QFileInfo(file).path()).removeRecursively();
        }
        EXPECT_EQ(Files().join(' ').toStdString(), "") << what;
        stage.Run(1s);
    }
}

TEST_F(UpdaterTest, LeavesNothingWhenItIsCancelled) {
    hub.PutObject(Updater::Bucket, "kopari-99.1.deb", package, maker.Tags(package));
    Search();
    // Set before the click, which starts the requests. The silent one keeps the download under way
    // until it is cancelled.
    hub.FailAt(2, HubFailure::Silence);
    stage.Click("OK");
    stage.Run(1s);
    stage.Save("update-downloading.png");
    EXPECT_TRUE(stage.Shows("Downloading…"));
    EXPECT_EQ(Files().size(), 1);
    stage.Click("Cancel");
    stage.Run(1s);
    EXPECT_TRUE(window->TopView() == page);
    EXPECT_EQ(Files().size(), 0);
    // Asks for the offer once more: after the cancelling, no dialog may come up.
    window->QueueCommand(Window::Command::UpdateAvailableS3());
    stage.Run(1s);
    EXPECT_TRUE(window->TopView() == page) << "there is nothing to offer";
    EXPECT_EQ(stage.ErrorLog(), "");
}

}
