/*
 * Collects answers as a tree of items and keeps the time and points of the whole. Each added item
 * moves the end of the group to now and adds its points, if it has some, to the sums. Points that
 * come into a nested group later don't reach its parent until FixScore. Reading adds each item
 * through the virtual Add, so a derived class can count along.
 */
#include "results/ResultGroup.h"

#include "engine/Scene.h"
#include "files/XmlUtils.h"
#include "results/ResultSound.h"

namespace Quenlow {

void ResultGroup::Init() {
    Engine::Platform& device = Engine::Scene::Current()->Device();
    StartTime = device.Today();
    _begin = device.Now();
}

void ResultGroup::End() {
    const TimeSpan time = Engine::Scene::Current()->Device().Now() - _begin;
    _timeTaken = std::chrono::duration_cast<std::chrono::milliseconds>(time).count();
}

void ResultGroup::Add(ResultItem& item) {
    End();
    if (const auto* response = dynamic_cast<ResultResponse*>(&item)) {
        Partial += response->Partial;
        Total += response->Total;
    }
    _items.push_back(&item);
}

void ResultGroup::AddSound(const QString& text, Sound* sound) {
    Add(*Make<ResultSound>(text, sound));
}

// A nested group is a response too: it is summed first, then its fresh points are added like an
// answer's. A group added at 0 of 0 and answered since with 1 of 2 now brings 1 of 2.
void ResultGroup::FixScore() {
    Partial = Total = 0;
    for (const Ref<ResultItem>& item : _items) {
        if (const Ref<ResultGroup> group = item.As<ResultGroup>())
            group->FixScore();
        if (const Ref<ResultResponse> response = item.As<ResultResponse>()) {
            Partial += response->Partial;
            Total += response->Total;
        }
    }
}

QString ResultGroup::ItemLines() const {
    QString lines;
    for (const Ref<ResultItem>& item : _items)
        for (const QString& line : item->ToString().split('\n', Qt::SkipEmptyParts))
            lines += "   " + line + '\n';
    return lines;
}

QString ResultGroup::ToString() const {
    // Whole-number division rounds down: 2 of 3 gives 66%.
    const QString score = Total > 0 ? QStringLiteral("Score: %1%\n").arg(Partial * 100 / Total) : QString();
    return QStringLiteral("Time: %1ms\n").arg(TimeTaken()) + score + ItemLines();
}

pugi::xml_node ResultGroup::Serialize(pugi::xml_node parent) const {
    const pugi::xml_node element = ResultResponse::Serialize(parent);
    if (TimeTaken() > 0)
        XmlUtils::SetAttribute(element, "timeTaken", QString::number(TimeTaken()));
    for (const Ref<ResultItem>& item : _items)
        item->Serialize(element);
    return element;
}

void ResultGroup::Deserialize(const pugi::xml_node& element) {
    _items.clear();
    Partial = Total = 0;
    for (const pugi::xml_node& child : element)
        if (const Ref<ResultItem> item = GetItem(child))
            Add(*item);
    // Must follow the loop, as each Add calls End and overwrites the time. The stored score then
    // replaces the sums in the same way.
    SetTimeTaken(XmlUtils::GetLongAttribute(element, "timeTaken", 0));
    ResultResponse::Deserialize(element);
    Text.clear();
}

}
