/*
 * Keeps one pending file request in the window's state and carries its answer back to whoever
 * asked. The public calls build a question and hand it to `Ask`, which stores the request, turns
 * keys off and starts the dialog. `OnFileChooser` ends the round: it takes the request out,
 * restores the keys, writes the file for a save and calls the handler.
 */
#include "controls/FileChooser.h"

#include "engine/FileDialog.h"
#include "files/Error.h"
#include "files/FilePath.h"
#include "host/Window.h"

namespace Quenlow {

namespace {

/// The request that waits for its answer.
struct Request {
    bool open = false;
    bool save = false;
    QByteArray data;
    Weak<Object> listener;
    FileChooser::ChooseFileDelegate handler;
    /// Whether keys were off before.
    bool keysWereDisabled = false;
};

// Turns a failed write into a logged line and false, so that `OnFileChooser` can still answer.
// Exceptions that don't derive from `std::exception` pass through.
bool Write(const QString& filename, const QByteArray& data) {
    try {
        FilePath::Write(filename, data);
        return true;
    } catch (const std::exception& failure) {
        Error::WriteLine("FileChooser.SaveFile " + filename, failure);
        return false;
    }
}

}

std::function<bool(const FileChooser::Question&)>& FileChooser::SystemDialog() {
    static std::function<bool(const Question&)> dialog;
    return dialog;
}

void FileChooser::Ask(const Question& question, Object* listener, ChooseFileDelegate handler, const QByteArray& data) {
    Request& request = Window::State<Request>();
    // A new question replaces one that is still open, whose handler is then never called. The key
    // state is carried over in that case: `Ask` itself has set it to true by now, so reading it
    // again would leave the keys off for good.
    const bool keysWereDisabled = request.open ? request.keysWereDisabled : Window::DisableKeyEvents();
    request = {true, question.kind == Question::Kind::Save, data, listener, std::move(handler), keysWereDisabled};
    Window::SetDisableKeyEvents(true);
    // With no dialog, or one that refuses, an empty answer is queued instead of given at once, so
    // the handler doesn't run inside the caller's own call.
    if (!SystemDialog() || !SystemDialog()(question))
        Window::EnqueueOnMainThread([] { OnFileChooser({}); });
}

void FileChooser::OnFileChooser(const QString& filename) {
    // Taken out first: the handler may ask for another file.
    const Request request = std::exchange(Window::State<Request>(), {});
    // An answer that no request waits for, such as a second one to the same question, is dropped.
    if (!request.open)
        return;
    // Restored before the handler runs: if that asks again, `Ask` must read the state from before
    // the first question.
    Window::SetDisableKeyEvents(request.keysWereDisabled);
    // A cancelled save has an empty name and writes nothing. The write doesn't depend on the
    // listener still being there.
    const bool failed = request.save && !filename.isEmpty() && !Write(filename, request.data);
    if (const Ref<Object> listener = request.listener.Live(); listener && request.handler)
        request.handler(failed ? QString() : filename);
}

void FileChooser::UseSystemDialog(Engine::FileDialog& dialog) {
    // Both inner functions hold `dialog` by reference, so it must outlive every later question.
    dialog.WhenFound([&dialog] {
        SystemDialog() = [&dialog](const Question& question) {
            dialog.Ask(question,
                       [](const QString& file) { Window::EnqueueOnMainThread([file] { OnFileChooser(file); }); });
            return true;
        };
    });
}

void FileChooser::GetFile(const QString& filter, Object* listener, ChooseFileDelegate handler,
                          const QString& initialDirectory) {
    Ask({Question::Kind::File, filter, initialDirectory, {}}, listener, std::move(handler));
}

void FileChooser::GetImageFile(Object* listener, ChooseFileDelegate handler, const QString& initialDirectory) {
    GetFile(ImageFilter, listener, std::move(handler), initialDirectory);
}

void FileChooser::GetAnyFile(Object* listener, ChooseFileDelegate handler, const QString& initialDirectory) {
    GetFile(AllFilter, listener, std::move(handler), initialDirectory);
}

void FileChooser::GetFolder(Object* listener, ChooseFileDelegate handler, const QString& initialDirectory) {
    Ask({Question::Kind::Folder, {}, initialDirectory, {}}, listener, std::move(handler));
}

void FileChooser::SaveFile(const QString& descriptor, const QString& extension, const QString& filename,
                           const QString& text, Object* listener, ChooseFileDelegate handler,
                           const QString& initialDirectory) {
    SaveFileBytes(descriptor, extension, filename, text.toUtf8(), listener, std::move(handler), initialDirectory);
}

void FileChooser::SaveFileBytes(const QString& descriptor, const QString& extension, const QString& filename,
                                const QByteArray& data, Object* listener, ChooseFileDelegate handler,
                                const QString& initialDirectory) {
    // "Text Files" and "txt" give "Text Files|*.txt"; the extension comes without its dot.
    const QString filter = descriptor + "|*." + extension;
    Ask({Question::Kind::Save, filter, initialDirectory, filename}, listener, std::move(handler), data);
}

}
