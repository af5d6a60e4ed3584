/*
 * Draws a report page by page into a PDF, writes it to a file and has another program open it, all
 * before Init returns. The overload for a window wraps its command in a callback, calls the other
 * overload and then reads _isOk to decide whether to show a message.
 */
#include "resources/Print.h"

#include "controls/MessageBox.h"
#include "engine/FileSharing.h"
#include "engine/PdfPrinter.h"
#include "files/Error.h"
#include "files/FilePath.h"
#include "host/Window.h"
#include "resources/SystemLanguage.h"

#include <stdexcept>

namespace Quenlow {

void Print::Init(Window* owner, TextResource* title, PrintMode mode, const PrintingDelegate& handler,
                 const CommandInfo& onFinish, int numberOfPages) {
    // Capturing by reference is enough here, because the callback is called before this method
    // returns, or not at all.
    const auto finish = [&] {
        if (owner)
            owner->QueueCommand(onFinish);
    };
    Init(title->Text(), mode, handler, finish, numberOfPages);
    if (!_isOk && owner)
        Make<MessageBox>(*owner, SystemLanguage::Teacher::Print(), SystemLanguage::Teacher::PrintFailed());
}

void Print::Init(const QString& title, PrintMode mode, const PrintingDelegate& handler,
                 const PrintFinishDelegate& onFinish, int numberOfPages) {
    // Always the same file, so that no results of students pile up on the device.
    const QString filename = FilePath::GetPath("", "Print.pdf", true);
    try {
        const Ref<Engine::PdfPrinter> printer = Make<Engine::PdfPrinter>(title, mode == PrintMode::Landscape);
        for (int index = 0; index < numberOfPages; ++index) {
            // The document already begins with a page, so only the later ones ask for a new one.
            if (index > 0)
                printer->NextPage();
            handler(*Make<PrintPage>(*printer), index);
        }
        FilePath::Write(filename, printer->Finish());
        if (!Engine::FileSharing::Open(filename))
            throw std::runtime_error("no program on this device opens " + filename.toStdString());
        // Reached only when drawing, writing and opening have all worked; an exception from the
        // handler also leaves it false.
        _isOk = true;
    } catch (const std::exception& exception) {
        Error::WriteLine("Print failed: " + title, exception);
        return;
    }
    // Outside the try block, so that an exception from the callback isn't logged as a failed
    // print.
    if (onFinish)
        onFinish();
}

}
