/*
 * Checks where ScanOrder::Next leads in nested ScanGroups and how a ScanGroup keeps its members in
 * order. Nest parses a short text into groups and items, starts an order on the outermost group
 * and writes the stops back as text, so a case fits on one line. The order remembers its place
 * between calls, so what a step returns depends on the steps and changes before it. One test grows
 * random nests and compares what a walk reaches with what was noted as reachable during growth.
 */
#include "host/ScanOrder.h"

#include "core/Random.h"
#include "framework/NativeSprite.h"

#include <gtest/gtest.h>

#include <set>

namespace Quenlow {

namespace {

class Item : public Object, public IScannable {
public:
    void Init(const QString& itemName) { name = itemName; }

    Rect ActualBounds() const override { return {}; }
    Ref<ScanGroup> ScanParent() const override { return parent.Lock(); }
    void SetScanParent(ScanGroup* group) override { parent = group; }
    std::vector<Ref<SoundResource>> ScanSpeakSounds() const override { return {}; }
    void ScanSelect() override {}
    bool WantsToScan() const override { return wants; }
    Ref<NativeSprite> CreateHighlight(Color) override { return nullptr; }
    void OnScanStateChanged(bool) override {}
    bool Destroyed() const override { return destroyed; }

    QString name;
    Weak<ScanGroup> parent;
    bool wants = true, destroyed = false;
};

/// A group that stands in no view.
class Group : public ScanGroup {
public:
    void Init(ScanGroupStyle style) { Style = style; }
};

/// Reads "[a (b c-) d]": square brackets for groups scanned individually, round ones for those in a frame. A minus
/// marks what can't be chosen.
struct Nest {
    // Reads the text once with a stack of open groups. In "[a (b c-) d]" the round group joins the
    // square one when it opens, the minus acts on c, the item read last, and d joins the square
    // group again because ")" has popped the round one. The text has to begin with a bracket,
    // since an item goes into open.back().
    explicit Nest(const QString& text) {
        std::vector<Ref<Group>> open;
        for (const QChar c : text) {
            if (c == '[' || c == '(') {
                const auto group = Make<Group>(c == '[' ? ScanGroupStyle::Individually : ScanGroupStyle::ShowBox);
                if (open.empty())
                    all = group;
                else
                    open.back()->Add(group);
                open.push_back(group);
            } else if (c == ']' || c == ')') {
                open.pop_back();
            } else if (c == '-') {
                items.back()->wants = false;
            } else if (c != ' ') {
                items.push_back(Make<Item>(QString(c)));
                open.back()->Add(items.back());
            }
        }
        order.Start(all);
    }

    // Calls itself for the members, so a group in a group gives "(a(bc))". Brackets come out round
    // whatever the style, and members are named even if they can't be chosen.
    static QString NameOf(const Ref<IScannable>& stop) {
        if (const auto item = stop.As<Item>())
            return item->name;
        QString name = stop ? "(" : "none";
        if (const auto group = stop.As<ScanGroup>()) {
            for (const auto& member : group->List())
                name += NameOf(member);
            name += ")";
        }
        return name;
    }

    /// Where the next steps lead. "!" enters the group that was reached last.
    QString Steps(const QString& pattern) {
        QStringList names;
        for (const QChar step : pattern) {
            if (step == '!') {
                order.Enter(*last.As<ScanGroup>());
                continue;
            }
            // With 3, an entered (b c) gives b c b c b c before the order moves on.
            last = order.Next(3);
            names += NameOf(last);
        }
        return names.join(' ');
    }

    Ref<Item> Find(const QString& name) const {
        for (const auto& item : items)
            if (item->name == name)
                return item;
        return nullptr;
    }

    Ref<Group> all;
    std::vector<Ref<Item>> items;
    ScanOrder order;
    Ref<IScannable> last;
};

}

TEST(ScanOrder, VisitsWhatStudentsCanChoose) {
    // Square groups dissolve into their members, while a round one is a single stop: "[1 [2 3] [4
    // 5] 6 (7 8 9)]" gives six single items, then (789), then 1 again.
    const struct {
        const char *nest, *pattern, *stops;
    } cases[] = {
        {"[a b c]", "....", "a b c a"},
        {"[a b- c]", "...", "a c a"},
        {"[1 [2 3] [4 5] 6 (7 8 9)]", "........", "1 2 3 4 5 6 (789) 1"},
        {"[[a b] [[x y]] z]", "......", "a b x y z a"},
        {"[[[p q]] o]", "....", "p q o p"},
        {"[((a b) (c d)) e]", "..", "((ab)(cd)) e"},
        // What holds one choice only leads straight to it.
        {"[(a b- c-) d]", "...", "a d a"},
        {"[((a b-)) d]", "...", "a d a"},
        {"[(a b)]", "...", "a b a"},
        // An entered group is gone through three times, then scanning goes on behind it.
        {"[a (b c) d]", "..!........", "a (bc) b c b c b c d a"},
        {"[(a (b c)) d]", ".!..!........", "(a(bc)) a (bc) b c b c b c a (bc)"},
        {"[a- (b- c-) []]", "..", "none none"},
        {"[]", ".", "none"},
    };
    for (const auto& c : cases) {
        Nest nest(c.nest);
        const QString stops = nest.Steps(c.pattern);
        // Stops beyond those that a case lists are not compared.
        EXPECT_EQ(stops.left(QString(c.stops).size()), c.stops) << c.nest;
    }
}

TEST(ScanOrder, GoesOnWhenThingsChange) {
    Nest nest("[a b c (d e) f]");
    EXPECT_EQ(nest.Steps(".."), "a b");
    // The order stands on b at this moment and still has to find c, not begin again with a.
    nest.Find("b")->destroyed = true;
    EXPECT_EQ(nest.Steps(".."), "c (de)");
    nest.Steps("!");
    EXPECT_EQ(nest.Steps("."), "d");
    // The student is in a group that disappears.
    nest.all->Remove(nest.Find("d")->parent);
    // The place inside the removed group is lost, so the order goes on behind where that group
    // stood, with f, and then starts over with a.
    EXPECT_EQ(nest.Steps(".."), "f a");
    for (const auto& item : nest.items)
        item->wants = false;
    EXPECT_EQ(nest.Steps("."), "none");
    nest.Find("f")->wants = true;
    // Having found nothing doesn't end the order.
    EXPECT_EQ(nest.Steps("."), "f");
    // Something comes to a page that held nothing but one group.
    Nest page("[(a b)]");
    EXPECT_EQ(page.Steps(".."), "a b");
    const auto late = Make<Item>("z");
    page.all->Add(late);
    // Alone on the page, the group was passed through to a and b. With z beside it there is a
    // choice, so it becomes a stop of its own.
    EXPECT_EQ(page.Steps(".."), "z (ab)");
}

TEST(ScanOrder, ReachesEveryItemOfAnyNest) {
    Random::Seed(7);
    for (int round = 0; round < 3000; ++round) {
        // Keeps the items alive, because the sets hold bare pointers to them.
        std::vector<Ref<Item>> items;
        std::set<const Item*> reachable;
        // A std::function, because it calls itself. The flag open says whether all groups further
        // out want to be scanned; an item is reachable if they, its own group and the item itself
        // do.
        const std::function<Ref<Group>(int, bool)> grow = [&](int depth, bool open) {
            const auto group = Make<Group>(ScanGroupStyle(Random::Next(3)));
            const bool enabled = Random::Next(10) > 0;
            group->SetWantsToScan(enabled);
            for (int members = Random::Next(5); members > 0; --members) {
                if (depth > 0 && Random::Next(2)) {
                    group->Add(grow(depth - 1, open && enabled));
                    continue;
                }
                items.push_back(Make<Item>("item"));
                items.back()->wants = Random::Next(3) > 0;
                group->Add(items.back());
                if (open && enabled && items.back()->wants)
                    reachable.insert(items.back());
            }
            return group;
        };
        const Ref<Group> all = grow(4, true);

        // A student who looks into every group once.
        ScanOrder order;
        order.Start(all);
        std::set<const Item*> reached;
        std::set<const ScanGroup*> entered;
        // The limit ends the walk if some item never comes up. If nothing is reachable, the loop
        // doesn't run at all and the check after it expects no stop.
        for (int step = 0; step < 5000 && reached.size() < reachable.size(); ++step) {
            const Ref<IScannable> stop = order.Next(3);
            ASSERT_TRUE(stop && stop->WantsToScan());
            // A group is entered at its first visit only. Later ones pass it by, as insert reports
            // it as known, so the walk gets on to the rest.
            if (const auto group = stop.As<ScanGroup>(); group && entered.insert(group).second)
                order.Enter(*group);
            else if (const auto item = stop.As<Item>())
                reached.insert(item);
        }
        EXPECT_EQ(reached, reachable) << "nest " << round;
        EXPECT_EQ(bool(order.Next(3)), !reachable.empty());
    }
}

TEST(ScanGroup, KeepsItsOrder) {
    Nest nest("[a b c]");
    ScanGroup& all = *nest.all;
    const auto names = [&] { return Nest::NameOf(nest.all.As<IScannable>()); };
    const auto a = nest.Find("a"), b = nest.Find("b"), x = Make<Item>("x");
    // Adding a member again moves it to the end instead of listing it twice.
    all.Add(a);
    EXPECT_EQ(names(), "(bca)");
    EXPECT_TRUE(all.AddAfter(b, x));
    EXPECT_EQ(names(), "(bxca)");
    EXPECT_EQ(x->ScanParent(), nest.all);
    all.AddFirst(a);
    // An index beyond the end means the last place.
    all.Insert(99, b);
    EXPECT_EQ(names(), "(axcb)");
    EXPECT_FALSE(all.AddBefore(Make<Item>("stranger"), x));
    all.Remove(x);
    EXPECT_FALSE(x->ScanParent());
    EXPECT_EQ(all.Count(), 3);

    // Whoever puts a group into itself gets no endless page.
    const auto inner = Make<Group>(ScanGroupStyle::Individually);
    all.Add(inner);
    inner->Add(nest.all);
    EXPECT_TRUE(inner->IsEmpty());

    nest.items.clear();
    // The locals a and b still hold their items, but c does not have such a holder, so the count
    // has to drop without a call of Remove.
    EXPECT_EQ(all.Count(), 2);
}

}
