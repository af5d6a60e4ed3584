/*
 * Asks for files and folders and checks what the delegate gets back and when key events return. A
 * function put into the static SystemDialog takes the system's place, and the tests answer for it
 * by calling OnFileChooser; the fixture keeps the answers in the order in which they come.
 */
#include "DialogTest.h"

#include "controls/FileChooser.h"
#include "files/FilePath.h"

namespace Quenlow {

namespace {

struct FileChooserTest : DialogTest {
    // Static, so it would outlive this test and reach the next one.
    ~FileChooserTest() override { FileChooser::SystemDialog() = nullptr; }

    FileChooser::ChooseFileDelegate Note() {
        return [this](const QString& name) { answers.push_back(name); };
    }
    QStringList answers;
};

}

TEST_F(FileChooserTest, WithoutASystemDialogTheAnswerIsEmpty) {
    FileChooser::GetImageFile(page, Note());
    EXPECT_TRUE(answers.isEmpty());
    EXPECT_TRUE(Window::DisableKeyEvents());
    // The empty answer comes with the frames, not from within GetImageFile; until then the keys
    // are held back.
    stage.Frame(2);
    EXPECT_EQ(answers, QStringList{""});
    EXPECT_FALSE(Window::DisableKeyEvents());
}

TEST_F(FileChooserTest, KeysComeBackHoweverManyRequestsThereAre) {
    FileChooser::SystemDialog() = [](const FileChooser::Question&) { return true; };
    FileChooser::GetFolder(page, Note());
    FileChooser::GetAnyFile(page, [this](const QString& name) {
        answers.push_back(name);
        FileChooser::GetFolder(page, Note());
    });
    stage.Frame(5);
    FileChooser::OnFileChooser("first");
    // The delegate that took "first" has asked again, so the keys stay held back for one more
    // answer.
    EXPECT_TRUE(Window::DisableKeyEvents());
    FileChooser::OnFileChooser("second");
    FileChooser::OnFileChooser("nobody asked");
    EXPECT_EQ(answers, (QStringList{"first", "second"}));
    EXPECT_FALSE(Window::DisableKeyEvents());
}

TEST_F(FileChooserTest, AFileIsWrittenBeforeTheAnswer) {
    FileChooser::SystemDialog() = [](const FileChooser::Question&) { return true; };
    const QString path = FilePath::GetPath("", "letter.txt", true);
    FileChooser::SaveFile("Text", "txt", "letter", "Grüße", page, Note());
    FileChooser::OnFileChooser(path);
    EXPECT_EQ(FilePath::Read(path), QByteArray("Grüße"));
    FileChooser::SaveFile("Text", "txt", "letter", "x", page, Note());
    // letter.txt is a file, so nothing can be written below it, and the answer is empty instead of
    // the path.
    FileChooser::OnFileChooser(path + "/no/such/folder");
    EXPECT_EQ(answers, (QStringList{path, ""}));
}

}
