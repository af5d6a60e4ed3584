/// Draws the users' guide as the program shows it: a picture for each part that begins with a heading.
/// Usage: guide GUIDE.md OUTPUT-FOLDER

#include <QDir>
#include <QFile>
#include <QFileInfo>
#include <QFontDatabase>
#include <QGuiApplication>
#include <QImage>
#include <QPainter>
#include <QTextBlock>
#include <QTextCursor>
#include <QTextDocument>
#include <QUrl>

#include <cstdio>

namespace {

// Layout and drawing use these units; the painter enlarges them by `Scale`, so a picture has 1600
// x 2070 pixels.
constexpr QSizeF PageSize(1000, 1294);
/// A tablet shows a page enlarged, and letters must stay sharp.
constexpr double Scale = 1.6;
constexpr double Margin = 80, HeaderHeight = 120, FooterHeight = 70;
constexpr int TextSize = 25, TitleSize = 44, FooterSize = 18;
constexpr double PictureWidth = 640, IndentWidth = 46;
constexpr QColor Green(6, 73, 59), Ink(32, 32, 32), Gray(110, 110, 110);

struct Page {
    QString title, text;
};

// Lines before the first "# " are dropped. A "## " heading doesn't match and stays in the text of
// its page.
QList<Page> ReadPages(QFile& guide) {
    QList<Page> pages;
    for (const QString& line : QString::fromUtf8(guide.readAll()).split('\n')) {
        if (line.startsWith("# "))
            pages.append({line.mid(2), {}});
        else if (!pages.isEmpty())
            pages.last().text += line + '\n';
    }
    return pages;
}

QFont FontOf(int size, bool bold = false) {
    QFont font("Andika");
    // Sizes are in pixels, so that the layout doesn't depend on the resolution of a screen.
    font.setPixelSize(size);
    font.setBold(bold);
    return font;
}

// Widens and centres the first picture of a block, then returns, since the change alters the
// fragments that the loop walks through.
void SetPictureWidth(const QTextBlock& block) {
    for (auto part = block.begin(); !part.atEnd(); ++part) {
        QTextImageFormat picture = part.fragment().charFormat().toImageFormat();
        if (!picture.isValid())
            continue;
        // No height is set, so Qt derives it from the picture's proportions.
        picture.setWidth(PictureWidth);
        QTextCursor cursor(block);
        // Selects the block's first character, which is where the picture must stand.
        cursor.movePosition(QTextCursor::NextCharacter, QTextCursor::KeepAnchor);
        cursor.setCharFormat(picture);
        QTextBlockFormat centered = block.blockFormat();
        centered.setAlignment(Qt::AlignHCenter);
        cursor.setBlockFormat(centered);
        return;
    }
}

/// A number or dot stands just before a list's text. Puts a space between them, and tells how wide it is: by so much
/// the first line begins further left, to stand above the others.
double MoveFromMarker(const QTextBlock& block) {
    const QString space(QChar(0x2002));
    const QFont font = FontOf(TextSize);
    QTextCharFormat plain;
    plain.setFont(font);
    // Inserted at the start of the block, in the same font that measures it below, so that the
    // indent matches the space exactly.
    QTextCursor(block).insertText(space, plain);
    return QFontMetricsF(font).horizontalAdvance(space);
}

void LayOut(QTextDocument& document, const QString& text) {
    document.setDefaultFont(FontOf(TextSize));
    document.setDocumentMargin(0);
    document.setIndentWidth(IndentWidth);
    // Fills the document, so the loop over its blocks has to follow.
    document.setMarkdown(text);
    document.setTextWidth(PageSize.width() - 2 * Margin);
    for (QTextBlock block = document.begin(); block.isValid(); block = block.next()) {
        QTextBlockFormat format = block.blockFormat();
        format.setTopMargin(0);
        // List items stand 8 apart; the last item and other blocks get 18. After the last block
        // `next()` is invalid and has no list, which gives 18 too.
        format.setBottomMargin(block.textList() && block.next().textList() ? 8 : 18);
        if (block.textList())
            format.setTextIndent(-MoveFromMarker(block));
        // Must come before `SetPictureWidth`: this format was read earlier and would undo the
        // centring.
        QTextCursor(block).setBlockFormat(format);
        SetPictureWidth(block);
    }
}

void Draw(QPainter& painter, const Page& page, QTextDocument& document, const QString& footer) {
    painter.fillRect(QRectF(0, 0, PageSize.width(), HeaderHeight - 30), Green);
    painter.setPen(Qt::white);
    painter.setFont(FontOf(TitleSize, true));
    painter.drawText(QRectF(Margin, 0, PageSize.width(), HeaderHeight - 30), Qt::AlignVCenter, page.title);
    painter.setPen(Gray);
    painter.setFont(FontOf(FooterSize));
    painter.drawText(QRectF(Margin, PageSize.height() - FooterHeight, PageSize.width() - 2 * Margin, FooterHeight),
                     Qt::AlignCenter, footer);
    // Moves the origin for good, so the header and footer, which count from the page's corner, are
    // drawn before it.
    painter.translate(Margin, HeaderHeight);
    document.drawContents(&painter);
}

}

int main(int argc, char** argv) {
    qputenv("QT_QPA_PLATFORM", "offscreen");
    QGuiApplication app(argc, argv);
    const QStringList arguments = app.arguments();
    // `value` gives an empty string when the argument is missing, so the count can be checked
    // afterwards.
    QFile guide(arguments.value(1));
    if (arguments.size() != 3 || !guide.open(QFile::ReadOnly)) {
        std::fprintf(stderr, "usage: guide GUIDE.md OUTPUT-FOLDER\n");
        return 2;
    }
    const QDir folder(arguments[2]);
    folder.mkpath(".");
    const QString name = QFileInfo(guide).baseName() + '_';
    // Pictures of an earlier run go first, or a guide that has become shorter would keep its
    // former last pages.
    for (const QString& old : folder.entryList({name + "*.png"}))
        QFile::remove(folder.filePath(old));
    const QList<Page> pages = ReadPages(guide);
    for (int number = 1; number <= pages.size(); ++number) {
        const Page& page = pages[number - 1];
        QTextDocument document;
        // Relative picture paths in the guide are resolved against the guide's own place, not the
        // working folder.
        document.setBaseUrl(QUrl::fromLocalFile(QFileInfo(guide).absoluteFilePath()));
        LayOut(document, page.text);
        // 1294 - 120 - 70 = 1104 units for the text. A longer page ends the run with an error
        // instead of being cut off; the pages before it are already written.
        const double room = PageSize.height() - HeaderHeight - FooterHeight;
        if (document.size().height() > room) {
            std::fprintf(stderr, "\"%s\" is too long for a page: %g of %g\n", qPrintable(page.title),
                         document.size().height(), room);
            return 1;
        }
        QImage picture((PageSize * Scale).toSize(), QImage::Format_RGB32);
        picture.fill(Qt::white);
        QPainter painter(&picture);
        painter.setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
        painter.scale(Scale, Scale);
        Draw(painter, page, document, QStringLiteral("%1 / %2").arg(number).arg(pages.size()));
        painter.end();
        // Two digits keep the files in order by name: page 3 of `Guide.md` becomes `Guide_03.png`.
        const QString file = folder.filePath(QStringLiteral("%1%2.png").arg(name).arg(number, 2, 10, QChar('0')));
        if (!picture.save(file)) {
            std::fprintf(stderr, "%s cannot be written\n", qPrintable(file));
            return 1;
        }
    }
    return 0;
}
