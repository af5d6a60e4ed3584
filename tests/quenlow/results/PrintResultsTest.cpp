/*
 * Checks the size of the paper and how results are laid out on it. Vending() makes runs of a
 * chosen length, LayOut() splits them into pages of placed lines, and the test compares the joined
 * lines with the items of the run. The parameter is the device's culture, which decides the paper,
 * so the layout is tested on both sizes.
 */
#include "results/PrintResults.h"
#include "Stage.h"
#include "engine/PdfPrinter.h"
#include "framework/FontDef.h"
#include "resources/FontResource.h"
#include "resources/PrintPage.h"
#include "results/Results.h"
#include "suite/KopWindow.h"
#include "users/UserManager.h"

#include <gtest/gtest.h>

namespace Quenlow {

namespace {

/// Prints for both sizes of paper.
class PrintResultsTest : public testing::TestWithParam<const char*> {
protected:
    // The members below are ready before this body runs, so the window has already started; the
    // culture counts for the printers made later.
    PrintResultsTest() { stage.Device().culture = GetParam(); }

    Ref<Results> Vending(int problems) {
        const Ref<Results> results = Make<Results>(ann, "Kopari", "Lumbrey", "Vending");
        for (int problem = 1; problem <= problems; ++problem) {
            const Ref<ResultGroup> group = Make<ResultGroup>();
            group->AddItem(QStringLiteral("Problem: %1").arg(problem));
            // Long enough to make wrapping likely; the short line after it begins anew.
            group->AddResponse(QStringLiteral("$%1.35 paid with").arg(problem) + QString(" Quarter,").repeated(5) +
                                   " Dime",
                               problem % 3 > 0);
            group->AddResponse(QStringLiteral("%1 right").arg(problem), true);
            stage.Device().now += 5s;
            results->Add(*group);
        }
        return results;
    }

    Stage stage;
    // Needs the stage, as `ann` needs the window: the order of these members matters.
    Ref<Kopari::KopWindow> window = stage.Start<Kopari::KopWindow>(Kopari::KopWindow::Activities{});
    Ref<UserIcon> ann = window->UserManager()->AddUser("Ann");
};

/// In hundredths of an inch, without the margins.
TEST(Paper, IsWhatTheCountrysPrintersHold) {
    // Letter is 850 x 1100 and A4 about 827 x 1169; an inch less each way and rounded down gives
    // these sizes.
    const QSizeF letter(750, 1000), a4(726, 1069);
    const std::pair<const char*, QSizeF> countries[] = {
        {"en-US", letter}, {"en-CA", letter}, {"fr-CA", letter}, {"en-GB", a4}, {"de-DE", a4}};
    Stage stage;
    for (const auto& [culture, size] : countries) {
        stage.Device().culture = culture;
        EXPECT_EQ(Make<Engine::PdfPrinter>("", false)->PrintableSize(), size) << culture;
    }
}

INSTANTIATE_TEST_SUITE_P(Paper, PrintResultsTest, testing::Values("en-US", "de-DE"));

}

TEST_P(PrintResultsTest, EveryLineStandsOnAPageOnce) {
    const Ref<Engine::PdfPrinter> printer = Make<Engine::PdfPrinter>("", false);
    const Ref<PrintPage> paper = Make<PrintPage>(*printer);
    // From an empty run to one that needs several pages: 40 problems have 120 items, and the group
    // below adds 80 more.
    for (const int problems : {0, 1, 7, 40}) {
        const Ref<Results> results = Vending(problems);
        const Ref<ResultGroup> endless = Make<ResultGroup>();
        for (int line = 0; line < problems * 2; ++line)
            endless->AddItem("a long text that goes on and on ");
        results->Add(*endless);

        // Wrapped pieces are joined with a blank again, so the comparison finds a line that is
        // lost, doubled, out of order or broken inside a word.
        QString printed;
        for (const PrintResults::Page& page : PrintResults::LayOut(*results, *paper)) {
            // Starts again on each page, as y counts from the top of the page.
            double below = 0;
            for (const PrintResults::Line& line : page) {
                printed += line.text.trimmed() + ' ';
                EXPECT_GE(line.y, below) << "lines lie on each other";
                below = line.y + 1;
                // Measured with the font that is printed, so a line may touch the right or lower
                // edge but not cross it.
                EXPECT_LE(line.x + paper->GetStringWidth(line.text, *PrintResults::FontFor(*paper)), paper->Width());
                EXPECT_LE(line.y + paper->GetStringHeight(line.text, *PrintResults::FontFor(*paper)), paper->Height());
            }
        }
        QString expected;
        // Items lie two levels deep, in groups; an empty group adds nothing.
        for (const Ref<ResultItem>& group : results->Items())
            for (const Ref<ResultItem>& item : group.As<ResultGroup>()->Items())
                expected += item->Text.trimmed() + ' ';
        EXPECT_EQ(printed, expected);
    }
}

}
