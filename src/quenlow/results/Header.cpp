/*
 * Turns a run into the texts of its header and sets them in three columns. HeaderLines gathers the
 * texts on its own, without a view, so printing can use them too; Header only arranges them. The
 * run must be loaded before the lines are made, because the time for each problem is worked out
 * from its items.
 */
#include "results/Header.h"

#include "framework/LookAndFeel.h"
#include "framework/Text.h"
#include "framework/View.h"
#include "host/Window.h"
#include "resources/SystemLanguage.h"
#include "results/Results.h"
#include "users/UserIcon.h"

#include <algorithm>

namespace Quenlow {

namespace {

using Texts = SystemLanguage::Teacher;

constexpr double Gap = 4;
constexpr int TitleFontSize = 20;
/// A shorter time isn't told.
constexpr qint64 LeastTime = 1000;

QString Line(TextResource* caption, const QString& value) {
    return caption->Text() + ": " + value;
}

// The display title goes before the program title. If the result is the native title of the
// running program, that program's Text() is shown instead; the titles of other programs stay as
// they are stored.
QString TitleOf(const Results& results) {
    const QString title = results.DisplayTitle.isEmpty() ? results.ProgramTitle : results.DisplayTitle;
    const Ref<TextResource> program = Window::MainWindow()->ProgramTitle();
    return program && program->NativeText() == title ? program->Text() : title;
}

QString ActivityOf(const Results& results) {
    if (results.Category.isEmpty())
        return results.Activity;
    return results.Activity.trimmed() + " - " + results.Category.trimmed();
}

/// The time for each problem; 0 unless that of every single one is known.
qint64 AverageTime(const Results& results) {
    qint64 sum = 0;
    for (const Ref<ResultItem>& item : results.Items()) {
        // One item that is no group, or has no time, makes the average meaningless, so the whole
        // result is 0.
        const Ref<ResultGroup> problem = item.As<ResultGroup>();
        if (!problem || problem->TimeTaken() == 0)
            return 0;
        sum += problem->TimeTaken();
    }
    // The divisor is at least 1, so a run without items gives 0. Times of 4000, 5000 and 6000 give
    // 5000.
    return sum / std::max<qint64>(1, qint64(results.Items().size()));
}

}

HeaderLines::HeaderLines(const Results& results) {
    const Ref<TextResource> ownCaption = LookAndFeel::Reports::HeaderProblems();
    // A caption of its own counts only if it has text; otherwise the usual one is taken.
    const bool hasCaption = ownCaption && !ownCaption->Text().isEmpty();
    user = Line(Texts::HeaderUser(), results.User ? results.User->ToString() : QString());
    problems = Line(hasCaption ? ownCaption : Texts::HeaderProblems(), QString::number(results.Problems));
    timeTaken = Header::GetTimeLine(results);
    title = TitleOf(results);
    activity = ActivityOf(results);
    score = Line(Texts::HeaderScore(), results.GetScoreString());
    date = Line(Texts::HeaderDate(), results.GetDateString(false));
    time = Line(Texts::HeaderTime(), Results::ShortTimeString(results.StartTime));
}

void Header::Init(View& view, Results& results, double width) {
    StackPanel::Init(view, StackDirection::Horizontal, Gap, {}, false);
    results.Load();
    const HeaderLines lines(results);
    // Two gaps lie between three columns: a width of 308 leaves (308 - 8) / 3 = 100 for each.
    const double columnWidth = (width - 2 * Gap) / 3;
    const auto addColumn = [&](TextJustify justify, FontDef& font, std::initializer_list<QString> texts) {
        const Ref<StackPanel> column = Make<StackPanel>(view, StackDirection::Vertical, Gap);
        // Empty lines are left out, so those below move up.
        for (const QString& text : texts)
            if (!text.isEmpty())
                column->Add(Make<Text>(view, Make<TextResource>(text), columnWidth, justify, &font));
        // Set even for a column with few or no lines, so that the others keep their places.
        column->SetPreferredWidth(columnWidth);
        Add(column);
    };
    FontDef& font = *LookAndFeel::Fonts::Print();
    addColumn(TextJustify::Left, font, {lines.user, lines.problems, lines.timeTaken});
    addColumn(TextJustify::Center, *Make<FontDef>(font, TitleFontSize), {lines.title, lines.activity});
    addColumn(TextJustify::Right, font, {lines.score, lines.date, lines.time});
}

// Both parts are cut, not rounded: 59,999 gives 59 seconds, and 90,500 gives 1 minute and 30
// seconds. Minutes never turn into hours.
QString Header::GetTimeString(qint64 milliseconds) {
    const QString minutes = QString::number(milliseconds / 60'000);
    const QString seconds = QString::number(milliseconds / 1000 % 60);
    if (milliseconds <= 0)
        return {};
    if (milliseconds < 60'000)
        return Texts::HeaderTimeS()->ReplaceText("{0}", seconds)->Text();
    return Texts::HeaderTimeMs()->ReplaceText("{0}", minutes)->ReplaceText("{1}", seconds)->Text();
}

QString Header::GetTimeLine(const Results& results) {
    // Exactly 1000 is still too short. If the average is 800 but the run took 2400, the total is
    // told instead.
    if (const qint64 average = AverageTime(results); average > LeastTime)
        return Line(Texts::HeaderTimeAve(), GetTimeString(average));
    if (results.TimeTaken() > LeastTime)
        return Line(Texts::HeaderTimeTaken(), GetTimeString(results.TimeTaken()));
    return {};
}

}
