#pragma once

#include "core/Ref.h"
#include "engine/FileQuestion.h"

#include <QByteArray>
#include <QString>

#include <functional>

namespace Quenlow {

namespace Engine {
class FileDialog;
}

/// Asks the system for a file or a folder. The answer comes in a later frame; it is empty when the user has cancelled
/// or the device has nothing to choose with. Until then the program hears no keys: they belong to the system's dialog.
class FileChooser {
public:
    /// Takes the chosen name. It isn't called when the listener is gone by then.
    using ChooseFileDelegate = std::function<void(const QString& filename)>;

    // A description, then the patterns.
    static constexpr const char* ImageFilter = "Image Files (*.jpg, *.png)|*.jpg;*.jpeg;*.png";
    static constexpr const char* TextFilter = "Text Files (*.txt)|*.txt";
    static constexpr const char* AllFilter = "Any File (*.*)|*.*";

    static void GetFile(const QString& filter, Object* listener, ChooseFileDelegate handler,
                        const QString& initialDirectory = {});
    static void GetImageFile(Object* listener, ChooseFileDelegate handler, const QString& initialDirectory = {});
    static void GetAnyFile(Object* listener, ChooseFileDelegate handler, const QString& initialDirectory = {});
    static void GetFolder(Object* listener, ChooseFileDelegate handler, const QString& initialDirectory = {});
    /// The file is written before the answer comes; the name is empty when that has failed.
    static void SaveFile(const QString& descriptor, const QString& extension, const QString& filename,
                         const QString& text, Object* listener, ChooseFileDelegate handler,
                         const QString& initialDirectory = {});
    static void SaveFileBytes(const QString& descriptor, const QString& extension, const QString& filename,
                              const QByteArray& data, Object* listener, ChooseFileDelegate handler,
                              const QString& initialDirectory = {});

    using Question = Engine::FileQuestion;
    /// Opens the system's dialog, which reports to `OnFileChooser`; false when there is none. Set by the program for
    /// the device it runs on.
    static std::function<bool(const Question&)>& SystemDialog();
    static void OnFileChooser(const QString& filename);
    /// Has the desktop's dialog opened, once it is known that there is one.
    static void UseSystemDialog(Engine::FileDialog& dialog);

private:
    static void Ask(const Question& question, Object* listener, ChooseFileDelegate handler,
                    const QByteArray& data = {});
};

}
