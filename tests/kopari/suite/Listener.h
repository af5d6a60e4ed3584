#pragma once

#include "core/Random.h"
#include "engine/Texture.h"
#include "suite/ActivityTest.h"
#include "velloro/InvType.h"

#include <QRegularExpression>

namespace Kopari {

/// How a student uses switches.
struct Switches {
    const char* name;
    ScanType type;
    /// From one step by hand to the next, in milliseconds.
    int fastest, slowest;
};
constexpr Switches OneSwitch{"OneSwitch", ScanType::SingleSwitch, 0, 0},
    TwoSwitches{"TwoSwitches", ScanType::DoubleSwitch, 1200, 1200},
    TwoHastySwitches{"TwoHastySwitches", ScanType::DoubleSwitch, 300, 1200};

/// Somebody who can't read. Coins, notes and goods are known by their pictures, all else is what was heard: no letter,
/// no digit, and nothing that the program keeps to itself.
class Listener {
public:
    /// What the frame stands on, as far as it is known.
    struct Thing {
        /// Of money.
        int cents = 0;
        /// What a shopping list calls it; of goods.
        QString goods;
        /// Of anything else.
        QString name;

        bool IsKnown() const { return cents > 0 || !goods.isEmpty() || !name.isEmpty(); }
    };
    using Reaction = std::function<void(const Thing&)>;

    Listener(Stage& stage, KopWindow& window, const Switches& switches)
        : _stage(stage), _window(window), _switches(switches) {}

    // --- Eyes ---

    static constexpr Rect Everywhere{0, 0, 1368, 768};

    /// What a coin or a note is worth that the picture shows; 0 for anything else.
    static int Worth(const NativeElement& element) {
        static const QRegularExpression money("/(Reg)?(Usa|Can)([CD])(\\d+)$");
        const QRegularExpressionMatch match = money.match(PictureOf(element));
        return match.captured(4).toInt() * (match.captured(3) == "D" ? 100 : 1);
    }
    static QString Goods(const NativeElement& element) {
        static const std::map<QString, QString> known = [] {
            std::map<QString, QString> goods;
            for (const Ref<Velloro::InvType>& item : Velloro::InvType::Items())
                goods[item->Image->AssetPath()] = item->ListLabel();
            return goods;
        }();
        const auto found = known.find(PictureOf(element));
        return found == known.end() ? QString() : found->second;
    }
    /// All that can be seen in this part of the page.
    static std::vector<Ref<NativeElement>> Seen(const View& page, const Rect& part = Everywhere) {
        std::vector<Ref<NativeElement>> seen;
        const std::function<void(const NativeElement&)> look = [&](const NativeElement& element) {
            for (const Ref<NativeElement>& child : element.ChildElements()) {
                if (!child->Visible())
                    continue;
                if (part.Contains(child->ActualBounds().Center()))
                    seen.push_back(child);
                look(*child);
            }
        };
        look(page);
        return seen;
    }
    static std::vector<int> SeenMoney(const View& page, const Rect& part = Everywhere) {
        std::vector<int> money;
        for (const Ref<NativeElement>& element : Seen(page, part))
            if (const int cents = Worth(*element))
                money.push_back(cents);
        return money;
    }

    // --- Ears ---

    /// Reads "2 dollars and 45 cents" wherever it stands in what was said.
    static std::optional<int> Cents(const QString& words) {
        static const QRegularExpression dollars("(\\d+) dollar"), cents("(\\d+) cent");
        const QRegularExpressionMatch whole = dollars.match(words), rest = cents.match(words);
        if (!whole.hasMatch() && !rest.hasMatch())
            return {};
        return 100 * whole.captured(1).toInt() + rest.captured(1).toInt();
    }
    /// All that the program has said to its end since then, without names.
    QStringList Told(TimeSpan since) const {
        QStringList told;
        for (const Utterance& said : _stage.Heard())
            if (said.began >= since && !said.isCue && said.ended && !said.wasCut)
                told += said.words;
        return told;
    }
    /// The last amount that was told since then, after these words.
    std::optional<int> Told(const QString& lead, TimeSpan since) const {
        const QStringList told = Told(since);
        for (qsizetype i = told.size() - 1; i > 0; --i)
            if (told[i - 1] == lead && Cents(told[i]))
                return Cents(told[i]);
        return {};
    }
    /// Nobody has said anything for a while.
    bool IsQuiet() const {
        constexpr TimeSpan While = 1s;
        const std::vector<Utterance>& heard = _stage.Heard();
        const auto last =
            std::ranges::find_if(heard.rbegin(), heard.rend(), [](const auto& said) { return !said.isCue; });
        return last == heard.rend() || (last->ended && *last->ended + While < Now());
    }
    /// What the program was saying when a step cut it off. A step can have a name said, and nothing else.
    QStringList CutOffBySteps() const {
        QStringList cut;
        const std::vector<Utterance>& heard = _stage.Heard();
        for (size_t i = 0; i < heard.size(); ++i) {
            const Utterance& said = heard[i];
            const bool isAnswered = i + 1 < heard.size() && !heard[i + 1].isCue && said.cutBy == heard[i + 1].words;
            if (said.wasCut && !said.isCue && !isAnswered &&
                std::ranges::any_of(_steps, [&](TimeSpan step) { return std::chrono::abs(*said.ended - step) < 50ms; }))
                cut += said.words + " | " + said.cutBy;
        }
        return cut;
    }
    /// What was heard last, for whoever has to find out why somebody is stuck.
    QString Transcript(size_t count = 40) const {
        QString transcript;
        const std::vector<Utterance>& heard = _stage.Heard();
        for (size_t i = heard.size() - std::min(count, heard.size()); i < heard.size(); ++i) {
            const Utterance& said = heard[i];
            transcript += QStringLiteral("%1 %2%3%4\n")
                              .arg(ToSeconds(said.began), 7, 'f', 2)
                              .arg(said.isCue ? "      " : "", said.words,
                                   said.wasCut ? QStringLiteral(" – cut off after %1 s by \"%2\"")
                                                     .arg(ToSeconds(*said.ended - said.began), 0, 'f', 2)
                                                     .arg(said.cutBy)
                                               : QString());
        }
        return transcript;
    }

    // --- Hands ---

    TimeSpan Now() const { return _stage.Device().now; }
    /// Goes from thing to thing, and does something about each that is known, until all is done.
    void Work(const Reaction& react, const std::function<bool()>& isDone) {
        constexpr TimeSpan Patience = 10min, LongestName = 8s;
        const TimeSpan end = Now() + Patience;
        while (!isDone()) {
            ASSERT_LT(Now(), end) << "can't go on, after having heard\n" << qPrintable(Transcript());
            if (_switches.type == ScanType::DoubleSwitch) {
                Step();
                // Whoever is in a hurry doesn't wait for each name.
                const bool listens = _switches.fastest == _switches.slowest || Random::Next(2) == 0;
                while (listens && Current() && !Look().IsKnown() && Now() < _arrived + LongestName && !isDone())
                    Watch(100ms);
            } else {
                Watch(100ms);
            }
            if (const Thing thing = Look(); thing.IsKnown())
                react(thing);
        }
    }
    /// Chooses what the frame stands on. False when it has gone on meanwhile.
    bool Press() {
        const Ref<IScannable> meant = Current();
        Watch(200ms);
        if (!meant || Current() != meant)
            return false;
        _pressed = Now();
        _stage.Press(_switches.type == ScanType::DoubleSwitch ? Engine::KeyReturn : Engine::KeySpace);
        Watch(100ms);
        return true;
    }
    TimeSpan PressedAt() const { return _pressed; }
    /// Things with the same look have other names from now on.
    void Forget() { _names.clear(); }

private:
    static QString PictureOf(const NativeElement& element) {
        const Ref<Engine::Image> image = element.Native().As<Engine::Image>();
        return image && image->Source() ? image->Source()->Source()->Name() : QString();
    }
    Ref<IScannable> Current() const { return _window.ScanManager()->CurrentScannable(); }

    void Watch(TimeSpan time) {
        for (const TimeSpan end = Now() + time; Now() < end;) {
            _stage.Frame();
            if (Current() == _at.Live())
                continue;
            _at = Current();
            _arrived = Now();
            if (Current())
                _steps.push_back(Now());
        }
    }
    void Step() {
        Watch(std::chrono::milliseconds(_switches.fastest + Random::Next(_switches.slowest - _switches.fastest + 1)));
        _arrived = Now();
        _steps.push_back(Now());
        _stage.Press(Engine::KeySpace);
        _at = Current();
    }
    /// A name may have several words, and begin anew when the program had something to say.
    QString HeardName() const {
        QStringList words;
        for (const Utterance& said : _stage.Heard()) {
            if (!said.isCue || said.began < _arrived)
                continue;
            if (!said.ended || *said.ended + 50ms > Now())
                return {};
            if (said.wasCut)
                words.clear();
            else
                words += said.words;
        }
        return words.join(' ');
    }
    Thing Look() {
        const Ref<IScannable> item = Current();
        if (!item)
            return {};
        Thing thing;
        if (const Ref<NativeElement> element = item.As<NativeElement>()) {
            thing.cents = Worth(*element);
            thing.goods = Goods(*element);
        }
        if (thing.IsKnown())
            return thing;
        const auto known = std::ranges::find(_names, item, [](const auto& entry) { return entry.first.Live(); });
        if (known != _names.end()) {
            thing.name = known->second;
        } else if (thing.name = HeardName(); thing.IsKnown()) {
            _names.emplace_back(item, thing.name);
        }
        return thing;
    }

    Stage& _stage;
    KopWindow& _window;
    Switches _switches;
    Weak<IScannable> _at;
    TimeSpan _arrived{}, _pressed{};
    std::vector<TimeSpan> _steps;
    std::vector<std::pair<Weak<IScannable>, QString>> _names;
};

}
