/*
 * Hands a file to another program in one of two ways, chosen when the program is built. On
 * Android, `Open` and `Share` each fill an intent through JNI with the file's shared address and
 * its MIME type, and both end in `StartChooser`, which adds the right to read and shows the
 * system's list of apps. Elsewhere the file's path becomes a URL that the current scene's device
 * opens, and `Share` comes down to `Open`, without its message.
 */
#include "engine/FileSharing.h"

#include "engine/Scene.h"

#include <QUrl>

#ifdef Q_OS_ANDROID
#include <QCoreApplication>
#include <QJniEnvironment>
#include <QJniObject>
#include <QMimeDatabase>
#endif

namespace Quenlow::Engine {

#ifdef Q_OS_ANDROID

namespace {

// The reference that `object()` gives lasts only as long as this wrapper. A temporary lives until
// the end of the whole call, so it can stand among the arguments, but its bare reference must not
// be stored.
QJniObject Java(const QString& text) {
    return QJniObject::fromString(text);
}

// Java has many overloads of `putExtra`; the signature picks one and has to fit the class of the
// value.
void PutExtra(QJniObject& intent, const char* signature, const QString& name, const QJniObject& value) {
    intent.callObjectMethod("putExtra", signature, Java(name).object<jstring>(), value.object());
}

/// Other apps may not read the program's own files, so they get an address that lets them read this one.
QJniObject SharedAddress(const QJniObject& activity, const QString& filename) {
    const QString package = activity.callObjectMethod<jstring>("getPackageName").toString();
    const QJniObject file("java/io/File", "(Ljava/lang/String;)V", Java(filename).object<jstring>());
    // The authority has to match a provider that the app's manifest declares: for the package
    // "org.example.app" it is "org.example.app.qtprovider".
    return QJniObject::callStaticObjectMethod(
        "androidx/core/content/FileProvider", "getUriForFile",
        "(Landroid/content/Context;Ljava/lang/String;Ljava/io/File;)Landroid/net/Uri;", activity.object(),
        Java(package + ".qtprovider").object<jstring>(), file.object());
}

bool StartChooser(const QJniObject& activity, const QJniObject& intent) {
    constexpr jint MayRead = 1;
    // Goes on the intent before the chooser wraps it. Without the flag the receiving app could not
    // read the shared address.
    intent.callObjectMethod("addFlags", "(I)Landroid/content/Intent;", MayRead);
    const QJniObject chooser =
        QJniObject::callStaticObjectMethod("android/content/Intent", "createChooser",
                                           "(Landroid/content/Intent;Ljava/lang/CharSequence;)Landroid/content/Intent;",
                                           intent.object(), Java("Select sharing app").object<jstring>());
    activity.callMethod<void>("startActivity", "(Landroid/content/Intent;)V", chooser.object());
    // Java exceptions don't unwind C++ code. One still pending here means failure, and is cleared
    // because JNI calls must not go on with it.
    return !QJniEnvironment().checkAndClearExceptions();
}

QJniObject MakeIntent(const QString& action) {
    return QJniObject("android/content/Intent", "(Ljava/lang/String;)V", Java(action).object<jstring>());
}

QString MimeType(const QString& filename) {
    return QMimeDatabase().mimeTypeForFile(filename).name();
}

}

bool FileSharing::Open(const QString& filename) {
    const QJniObject activity = QNativeInterface::QAndroidApplication::context();
    const QJniObject intent = MakeIntent("android.intent.action.VIEW");
    // Address and type go in by one call, since an intent's `setData` and `setType` each erase
    // what the other has set.
    intent.callObjectMethod("setDataAndType", "(Landroid/net/Uri;Ljava/lang/String;)Landroid/content/Intent;",
                            SharedAddress(activity, filename).object(), Java(MimeType(filename)).object<jstring>());
    return StartChooser(activity, intent);
}

bool FileSharing::Share(const QString& filename, const QString& message) {
    const QJniObject activity = QNativeInterface::QAndroidApplication::context();
    QJniObject intent = MakeIntent("android.intent.action.SEND");
    intent.callObjectMethod("setType", "(Ljava/lang/String;)Landroid/content/Intent;",
                            Java(MimeType(filename)).object<jstring>());
    PutExtra(intent, "(Ljava/lang/String;Ljava/lang/String;)Landroid/content/Intent;", "android.intent.extra.SUBJECT",
             Java(message));
    // The address travels as an extra, not as the intent's data, which is where receivers of SEND
    // look for it. A Uri is a Parcelable, hence the other signature.
    PutExtra(intent, "(Ljava/lang/String;Landroid/os/Parcelable;)Landroid/content/Intent;",
             "android.intent.extra.STREAM", SharedAddress(activity, filename));
    return StartChooser(activity, intent);
}

#else

bool FileSharing::Open(const QString& filename) {
    return Scene::Current()->Device().OpenUrl(QUrl::fromLocalFile(filename).toString(QUrl::FullyEncoded));
}

bool FileSharing::Share(const QString& filename, const QString&) {
    // A desktop has no list of programs to send a file to; the one that opens it can.
    return Open(filename);
}

#endif

}
