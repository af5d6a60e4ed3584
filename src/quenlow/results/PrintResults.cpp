/*
 * Lays out a run as pages of lines and prints them. Init loads the run, makes the header's texts
 * and has LayOut place every line before printing starts, since the number of pages must be known
 * by then. Drawing then only follows the stored places. Layout and drawing take their sizes from
 * Measures, so a change there affects both.
 */
#include "results/PrintResults.h"

#include "engine/PdfPrinter.h"
#include "framework/FontDef.h"
#include "resources/FontResource.h"
#include "resources/Print.h"
#include "resources/TextResource.h"
#include "results/Header.h"
#include "results/ResultSound.h"
#include "results/Results.h"

#include <utility>

namespace Quenlow {

namespace {

/// How many lines the header takes.
constexpr int HeaderHeight = 5;
constexpr Color BoxBorder(82, 121, 156), BoxFill(239, 235, 239);

/// The measures of a page. All that is laid out or drawn is measured with these.
struct Measures {
    // The order of the members matters: right and bottom need the margin, and the line height
    // needs the font. Paper of 600 by 800 has a margin of 30, an indent of 18, and ends at 570 and
    // 770.
    explicit Measures(const PrintPage& paper)
        : margin(0.05 * paper.Width()), indent(0.03 * paper.Width()), right(paper.Width() - margin),
          bottom(paper.Height() - margin), font(PrintResults::FontFor(paper)), line(paper.GetStringHeight("X", *font)) {
    }

    double margin, indent, right, bottom;
    Ref<FontDef> font;
    /// How high a line is, and the box before an answer.
    double line;
    // Room for the box, which is as wide as a line is high, and a gap of 6 before the text.
    double AnswerIndent() const { return line + 6; }
};

/// The words of a text in lines that are no wider than that. A word that is wider has a line of its own.
QStringList Wrap(const QString& text, double width, const Measures& page, const PrintPage& paper) {
    QStringList lines;
    for (const QString& paragraph : text.split('\n')) {
        QString line;
        for (const QString& word : paragraph.split(' ')) {
            const QString longer = line.isEmpty() ? word : line + ' ' + word;
            // An empty line takes any word, however wide, so no word is lost. Two spaces within a
            // line survive, because the empty word between them is joined like any other.
            if (line.isEmpty() || paper.GetStringWidth(longer, *page.font) <= width) {
                line = longer;
            } else {
                lines.append(line);
                line = word;
            }
        }
        // Also adds an empty paragraph, which keeps blank lines in the text.
        lines.append(line);
    }
    return lines;
}

/// The lines of an item and all below it, which have no place on a page yet.
void AddLines(PrintResults::Page& lines, const ResultItem& item, int level, const Measures& page,
              const PrintPage& paper) {
    // A group has no line of its own; it only moves its parts one indent to the right.
    if (const auto* group = dynamic_cast<const ResultGroup*>(&item)) {
        for (const Ref<ResultItem>& part : group->Items())
            AddLines(lines, *part, level + 1, page, paper);
        return;
    }
    const auto* response = dynamic_cast<const ResultResponse*>(&item);
    // Every response starts further right, even a correct one without a box, so that answers line
    // up.
    const double x = page.margin + page.indent * level + (response ? page.AnswerIndent() : 0);
    const QString text = dynamic_cast<const ResultSound*>(&item) ? "(recording)" : item.Text;
    bool isWrong = response && !response->IsCorrect();
    // Only the first line of a wrapped answer carries the mark; the exchange clears it for the
    // rest.
    for (const QString& line : Wrap(text, page.right - x, page, paper))
        lines.push_back({line, x, 0, std::exchange(isWrong, false)});
}

void DrawHeader(PrintPage& paper, const Measures& page, const HeaderLines& header) {
    // Empty texts still take up a line here, unlike on the screen, so the lines of both columns
    // stay level.
    const auto draw = [&](double x, std::initializer_list<QString> lines) {
        double y = page.margin;
        for (const QString& line : lines)
            paper.DrawString(line, *page.font, Colors::Black(), x, std::exchange(y, y + page.line));
    };
    draw(page.margin, {header.user, header.date, header.title, header.activity});
    draw(0.6 * paper.Width(), {header.time, header.score, header.problems, header.timeTaken});
}

/// Above the answers of all other pages: loose sheets must tell whose they are.
void DrawMargin(PrintPage& paper, const Measures& page, const HeaderLines& header, const QString& pageNumber) {
    // Drawn at the very top, above the margin where the answers of these pages begin.
    paper.DrawString(header.user + "     " + header.date, *page.font, Colors::Gray(), page.margin, 0);
    paper.DrawString(pageNumber, *page.font, Colors::Gray(), page.right - paper.GetStringWidth(pageNumber, *page.font),
                     0);
}

void DrawLine(PrintPage& paper, const Measures& page, const PrintResults::Line& line) {
    paper.DrawString(line.text, *page.font, Colors::Black(), line.x, line.y);
    if (!line.isWrong)
        return;
    // The box stands to the left of the text. A line height of 20 gives a box of 19, set in by
    // half a unit.
    const Rect box(line.x - page.AnswerIndent() + 0.5, line.y + 0.5, page.line - 1, page.line - 1);
    const Rect cross = box.InflateRect(-0.3 * page.line);
    paper.DrawRectangle(box, BoxBorder, 1, BoxFill);
    paper.DrawLine(cross.Left(), cross.Top(), cross.Right(), cross.Bottom(), Colors::Red(), 2);
    paper.DrawLine(cross.Left(), cross.Bottom(), cross.Right(), cross.Top(), Colors::Red(), 2);
}

}

Ref<FontDef> PrintResults::FontFor(const PrintPage& paper) {
    // The height between the margins is divided by 45. Paper of 600 by 800 gives (800 - 60) / 45,
    // cut to 16.
    return Make<FontDef>(*FontResource::LucidaSans(), int((paper.Height() - 0.1 * paper.Width()) / 45),
                         FontDefStyles::Regular);
}

std::vector<PrintResults::Page> PrintResults::LayOut(const ResultGroup& results, const PrintPage& paper) {
    const Measures page(paper);
    // There is one page even without any items, so the header is always printed.
    std::vector<Page> pages(1);
    // The header draws four lines; the fifth stays free below it.
    double y = page.margin + HeaderHeight * page.line;
    const auto turnPage = [&] {
        pages.emplace_back();
        y = page.margin;
    };
    for (const Ref<ResultItem>& item : results.Items()) {
        Page lines;
        AddLines(lines, *item, 1, page, paper);
        const double height = page.line * double(lines.size());
        // An item moves on as a whole only if this page has lines already and an empty page could
        // hold it. With a bottom of 770, a margin of 30 and lines of 20, five lines at 700 would
        // end at 800, so they move. An item higher than 740 starts here and is split below. The
        // first item also stays under the header, even if it must be split.
        const bool fitsLater = !pages.back().empty() && page.margin + height <= page.bottom;
        if (y + height > page.bottom && fitsLater)
            turnPage();
        for (Line& line : lines) {
            // Splits items that didn't move as a whole.
            if (y + page.line > page.bottom)
                turnPage();
            line.y = std::exchange(y, y + page.line);
            pages.back().push_back(line);
        }
    }
    return pages;
}

void PrintResults::Init(Window& window, Results& results, const CommandInfo& finish) {
    // Must come first: the header's times and the layout both go through the items.
    results.Load();
    const HeaderLines header(results);
    // Serves only to give a page to measure with; nothing is drawn on it.
    const Ref<Engine::PdfPrinter> unused = Make<Engine::PdfPrinter>(header.title, false);
    const std::vector<Page> pages = LayOut(results, *Make<PrintPage>(*unused));
    // Refers to the header and pages of this call, so it may only run before Init returns.
    const auto draw = [&](PrintPage& paper, int index) {
        const Measures page(paper);
        // The first page has the full header and no number; the second of three is marked "2 / 3".
        if (index == 0)
            DrawHeader(paper, page, header);
        else
            DrawMargin(paper, page, header, QStringLiteral("%1 / %2").arg(index + 1).arg(pages.size()));
        for (const Line& line : pages[size_t(index)])
            DrawLine(paper, page, line);
    };
    Make<Print>(&window, Make<TextResource>(header.title), PrintMode::Portrait, draw, finish, int(pages.size()));
}

}
