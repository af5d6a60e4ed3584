/*
 * Runs the file dialog against a pretended desktop portal on a session bus, and checks both the
 * calls it makes and the answers it hands on. The portal replies to a question first and sends the
 * user's choice afterwards as a signal. The fixture's Ask turns this into a plain call by
 * processing events until the callback has come, so a dialog that never answered would hang the
 * test.
 */
#include "engine/FileDialog.h"
#include "engine/SessionBus.h"

#include <gtest/gtest.h>

#include <QCoreApplication>
#include <QDBusArgument>
#include <QDBusMessage>
#include <QDBusVariant>
#include <QDBusVirtualObject>

namespace Quenlow::Engine {
namespace {

constexpr char Root[] = "/org/freedesktop/portal/desktop";

/// A desktop's portal whose user always gives the same answer.
class Portal : public QDBusVirtualObject {
public:
    QString introspect(const QString&) const override { return {}; }
    bool handleMessage(const QDBusMessage& message, const QDBusConnection& bus) override {
        asked.push_back(message);
        if (message.member() == "Get")
            return bus.send(message.createReply(QVariant::fromValue(QDBusVariant(4u))));
        if (refuses)
            return bus.send(message.createErrorReply(QDBusError::AccessDenied, "no"));
        const QVariantMap options = qdbus_cast<QVariantMap>(message.arguments().at(2));
        // The asker can work out this path beforehand and listen there before the choice is sent:
        // the name :1.42 and the token t give /org/freedesktop/portal/desktop/request/1_42/t.
        const QString request =
            QStringLiteral("%1/request/%2/%3")
                .arg(Root, message.service().mid(1).replace('.', '_'), options["handle_token"].toString());
        bus.send(message.createReply(QVariant::fromValue(QDBusObjectPath(request))));
        QDBusMessage response = QDBusMessage::createTargetedSignal(message.service(), request,
                                                                   "org.freedesktop.portal.Request", "Response");
        response << outcome << QVariantMap{{"uris", QStringList{"file:///media/stick/Ann%20B.png"}}};
        return bus.send(response);
    }

    std::vector<QDBusMessage> asked;
    // Turns the question down before there is a request; outcome matters only when this is false,
    // with 0 for a choice and 1 for a cancelled dialog.
    bool refuses = false;
    uint outcome = 0;
};

struct FileDialogTest : testing::Test {
    void OpenPortal() {
        QDBusConnection bus = session.Desktop();
        ASSERT_TRUE(bus.registerVirtualObject(Root, &portal, QDBusConnection::SubPath));
        // The name comes last, so whoever sees it finds the object already in place.
        ASSERT_TRUE(bus.registerService("org.freedesktop.portal.Desktop"));
    }
    /// What the question brings, once it has brought it.
    QString Ask(FileDialog& dialog, const FileQuestion& question) {
        // An empty string is an answer too, so the optional is needed to tell whether one has
        // come.
        std::optional<QString> answer;
        dialog.Ask(question, [&](const QString& file) { answer = file; });
        while (!answer)
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
        return *answer;
    }

    SessionBus session;
    Portal portal;
};

TEST_F(FileDialogTest, AsksThePortalAsItWantsToBeAsked) {
    OpenPortal();
    FileDialog dialog(session.Program());
    bool found = false;
    dialog.WhenFound([&] { found = true; });
    while (!found)
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);

    using enum FileQuestion::Kind;
    // Each case checks the option that its kind of question depends on. The folder goes as bytes
    // with a closing zero, hence length 7 for six characters. "letter" gets the ending of its
    // filter, and the %20 in the portal's URI comes back as a space.
    const struct {
        FileQuestion question;
        const char* member;
        QString option;
        QVariant value;
    } cases[] = {
        {{File, "Image Files|*.jpg;*.png", "/media", ""}, "OpenFile", "current_folder", QByteArray("/media\0", 7)},
        {{Folder, "", "", ""}, "OpenFile", "directory", true},
        {{Save, "Text|*.txt", "", "letter"}, "SaveFile", "current_name", "letter.txt"},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(Ask(dialog, c.question), "/media/stick/Ann B.png");
        const QDBusMessage& asked = portal.asked.back();
        EXPECT_EQ(asked.member(), c.member);
        EXPECT_EQ(asked.signature(), "ssa{sv}");
        const QVariantMap options = qdbus_cast<QVariantMap>(asked.arguments().at(2));
        EXPECT_EQ(options[c.option], c.value) << c.member;
        if (c.question.kind != Folder) {
            EXPECT_EQ(options["filters"].value<QDBusArgument>().currentSignature(), "a(sa(us))");
        }
    }
}

TEST_F(FileDialogTest, AlwaysAnswers) {
    // The same dialog is asked before and after the portal appears, so it has to cope with both.
    FileDialog dialog(session.Program());
    const FileQuestion question{FileQuestion::Kind::File, "Any|*.*", "", ""};
    EXPECT_EQ(Ask(dialog, question), "") << "no portal";
    FileDialog lonely(QDBusConnection("nowhere"));
    EXPECT_EQ(Ask(lonely, question), "") << "no bus";
    OpenPortal();
    portal.outcome = 1;
    EXPECT_EQ(Ask(dialog, question), "") << "cancelled";
    portal.refuses = true;
    EXPECT_EQ(Ask(dialog, question), "") << "refused";
}

}
}
