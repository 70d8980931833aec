#include "base/log.h"
#include "base/scoped.h"
#include "base/text.h"
#include "engine/core/i_gamepad_element.h"
#include "engine/core/util/utils_geometry.h"
#include "engine/display/node/drawable.h"
#include "engine/display/pan_zoom_container.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/gamepad/gamepad_utils.h"
#include "engine/ui/kit.h"
#include "engine/ui/scroll/scroll_window_base.h"

namespace engine
{

namespace
{

constexpr float widestAngle = 45;

// The point at which the line from the rectangle's middle to `from` crosses its edge.
Vector2 EdgeTowards(const Rect& rect, Vector2 from)
{
    const Vector2 way = from - rect.Center();
    const auto part = [](float length, float size) { return length == 0 ? HUGE_VALF : size / 2 / std::abs(length); };
    const float toEdge = std::min(part(way.x, rect.width), part(way.y, rect.height));
    return way == Vector2() ? rect.Center() : rect.Center() + way * toEdge;
}

// Whether they stand in one column, or in one row. The angle between their middles doesn't tell: one may be much wider.
bool ShareLane(const Rect& a, const Rect& b, bool vertical)
{
    return vertical ? a.x < b.Right() && b.x < a.Right() && !a.Overlaps(b)
                    : a.y < b.Bottom() && b.y < a.Bottom() && !a.Overlaps(b);
}

bool Surrounds(const Drawable* list, const IGamepadElement& row)
{
    const auto* node = dynamic_cast<const Drawable*>(&row);
    while (node && node != list)
        node = node->Parent();
    return node;
}

// A list that is an element, like its rows: nobody looks for it beside one of them.
bool Surrounds(const IGamepadElement& list, const IGamepadElement& row)
{
    return Surrounds(dynamic_cast<const Drawable*>(&list), row);
}

void BringToMiddle(ScrollWindowBase& list, const Rect& place)
{
    const Rect view = list.Mask().ScreenBounds();
    const Vector2 off = place.Center() - view.Center();
    const float scale = view.height / list.Mask().Height(); // the list may be part of something scaled
    list.BringToMiddle((list.Horz() ? off.x : off.y) / scale);
}

struct Relation {
    AxisDirection direction = AxisDirection::None; // of a vector with y up
    float extent = 0; // from the far edge of one to the far edge of the other
};

// How much of the shorter one lies beside the other, from 0 to 1. Below 0 they are apart.
float SharedPart(float a, float lengthA, float b, float lengthB)
{
    return (std::min(a + lengthA, b + lengthB) - std::max(a, b)) / std::max(1.f, std::min(lengthA, lengthB));
}

// The direction from `from` to `to` if they share a row or column. Tiles reach a little into all others around them, as
// far as they glow, so half of the shorter one must lie beside the other.
Relation Relate(const Rect& from, const Rect& to)
{
    const Vector2 way = to.Center() - from.Center();
    const float column = SharedPart(from.x, from.width, to.x, to.width),
                row = SharedPart(from.y, from.height, to.y, to.height);
    if (std::max(column, row) < 0.5f)
        return {};
    if (column >= row) {
        if (way.y >= 0)
            return {AxisDirection::Up, to.Bottom() - from.y};
        return {AxisDirection::Down, from.Bottom() - to.y};
    }
    if (way.x > 0)
        return {AxisDirection::Right, to.Right() - from.x};
    return {AxisDirection::Left, from.Right() - to.x};
}

}

bool GamepadManager::IsShown(IGamepadElement& element)
{
    const auto* const node = dynamic_cast<Drawable*>(&element);
    for (const Drawable* n = node; n; n = n->Parent())
        if (!n->Visible())
            return false;
    return !node || node->AttachedToRoot();
}

// Into the middle of the list that it is in, so that the rows behind it come into view, too; on a map only if it must.
void GamepadManager::ScrollTo(const IGamepadElement& element)
{
    const auto* const node = dynamic_cast<const Drawable*>(&element);
    for (Drawable* above = node ? node->Parent() : nullptr; above; above = above->Parent()) {
        const Rect place = node->ScreenBounds();
        if (auto* const list = dynamic_cast<ScrollWindowBase*>(above))
            BringToMiddle(*list, place);
        else if (auto* const map = dynamic_cast<PanZoomContainer*>(above)) {
            if (map->ShowsAll(place))
                continue;
            const Vector2 distance = place.Center() - map->Mask().ScreenBounds().Center();
            if (map->GlidesToSelection)
                map->TweenByDistance(distance);
            else
                map->MoveByDistance(distance);
        }
    }
}

// Only rows in view exist. If the selected one was scrolled to the edge of its list, the next ones are there once it is
// back in the middle. True if that was needed, since `next` isn't in the list.
bool GamepadManager::RevealRowsBeside(const IGamepadElement& selected, const IGamepadElement* next, bool horizontal)
{
    const auto* const node = dynamic_cast<const Drawable*>(&selected);
    for (Drawable* above = node ? node->Parent() : nullptr; above; above = above->Parent()) {
        auto* const list = dynamic_cast<ScrollWindowBase*>(above);
        if (!list || list->Horz() != horizontal)
            continue;
        if (next && next != &selected && Surrounds(list, *next))
            return false;
        const base::Scoped atOnce(list->GlidesToSelection, false);
        BringToMiddle(*list, node->ScreenBounds());
        FindNewElements();
        return true;
    }
    return false;
}

// Rows that have come into view, buttons that appeared.
void GamepadManager::FindNewElements()
{
    const std::vector<Weak<IGamepadElement>> known = elements; // includes elements that were added by hand
    CollectElements();
    for (const Weak<IGamepadElement>& element : known)
        AddElement(element);
}

// --- Lists

GamepadElements GamepadManager::GetAllChildrenElements(Drawable& root) const
{
    std::vector<Drawable*> children = root.GetAllChildren();
    std::ranges::stable_sort(
        children, {}, [](const Drawable* node) { return std::pair(std::int32_t(node->Y()), std::int32_t(node->X())); });
    GamepadElements found;
    for (Drawable* const child : children) {
        if (!child->Visible())
            continue;
        if (child->IsGamepadTraversible || dynamic_cast<IGamepadElementOwner*>(child))
            std::ranges::copy(GetAllChildrenElements(*child), std::back_inserter(found));
        if (auto* const element = dynamic_cast<IGamepadElement*>(child); element && element->CanBeSelected())
            found.push_back(element);
    }
    return found;
}

void GamepadManager::ShiftElement(std::int32_t shift, bool canLoop)
{
    FindNewElements();
    IGamepadElement* next = FindByPlace(shift, canLoop);
    if (const IGamepadElement* const selected = SelectedElement(); selected && RevealRowsBeside(*selected, next, false))
        next = FindByPlace(shift, canLoop);
    if (next)
        SelectElement(next);
}

IGamepadElement* GamepadManager::FindByPlace(std::int32_t shift, bool canLoop) const
{
    GamepadElements shown;
    for (const Weak<IGamepadElement>& element : elements)
        if (element && (IsShown(*element) || element == SelectedElement()))
            shown.push_back(element);
    const auto count = std::int32_t(shown.size());
    if (count == 0)
        return nullptr;
    const auto selected = std::ranges::find(shown, SelectedElement());
    const std::int32_t from = selected == shown.end() ? -1 : std::int32_t(selected - shown.begin());
    const std::int32_t to = canLoop ? ((from + shift) % count + count) % count : std::clamp(from + shift, 0, count - 1);
    return shown[std::size_t(to)];
}

// --- The closest

IGamepadElement* GamepadManager::GetNearestElement(Vector2 place, const IGamepadElement* list) const
{
    IGamepadElement* nearest = nullptr;
    float least = 0;
    for (const Weak<IGamepadElement>& element : elements) {
        if (!element || element == SelectedElement() || !IsShown(*element))
            continue;
        if (list && (element == list || !Surrounds(*list, *element)))
            continue;
        const float distance = (GamepadUtils::GetElementRect(*element).Center() - place).SquareLength();
        if (!nearest || distance < least) {
            nearest = element;
            least = distance;
        }
    }
    return nearest;
}

// Selects the element closest to the place of the last one. Lists don't scroll to it: the last one may have gone
// because its list scrolls.
void GamepadManager::SelectClosestElement()
{
    const base::Scoped stay(scrollsToSelection, false);
    SelectElement(GetNearestElement(selectedPlace));
}

// The selected one may be hidden, or given back to its pool, without a word to the manager; and what a dialog shows may
// come late.
void GamepadManager::KeepSelectionShown()
{
    const Waiting* const active = FindWaiting(ActiveOwner());
    if (active && active->awaitsElements) {
        const base::Scoped stay(scrollsToSelection, false);
        CollectElements();
        if (!elements.empty())
            SelectStartingElement();
        return;
    }
    if (!active || !active->hasSelection)
        return;
    if (active->selected && IsShown(*active->selected)) {
        const Vector2 place = GamepadUtils::GetElementRect(*active->selected).Center();
        const Vector2 before = std::exchange(selectedPlace, place);
        if (place != before)
            EventDispatcher.SelectedElementMoved(place - before);
        return;
    }
    FindNewElements();
    if (GetNearestElement(selectedPlace))
        SelectClosestElement();
}

// --- The next in a direction

bool GamepadManager::Moved(Vector2 stick, bool useBoundingBoxes)
{
    if (stick == Vector2())
        return false;
    FindNewElements();
    const Vector2 onScreen{stick.x, -stick.y};
    IGamepadElement* next = FindNextAlongDirection(onScreen, useBoundingBoxes);
    if (const IGamepadElement* const selected = SelectedElement();
        selected && RevealRowsBeside(*selected, next, std::abs(stick.x) > std::abs(stick.y)))
        next = FindNextAlongDirection(onScreen, useBoundingBoxes);
    return next && next != SelectedElement() && SelectElement(next);
}

bool GamepadManager::SelectInNextRow(std::span<IGamepadElement* const> among, bool down)
{
    IGamepadElement* const selected = SelectedElement();
    IGamepadElement* const next = selected ? GamepadUtils::FindInNextRow(among, *selected, down) : nullptr;
    AddElement(next);
    return next && SelectElement(next);
}

// The direction has y down, like places on the screen. So its "up" is further down.
IGamepadElement* GamepadManager::FindNextAlongDirection(Vector2 onScreen, bool useBoundingBoxes)
{
    IGamepadElement* const selected = SelectedElement();
    if (!selected)
        return nullptr;
    const Rect from = GamepadUtils::GetElementRect(*selected);
    const Vector2 middle = from.Center();
    const bool vertical = std::abs(onScreen.y) > std::abs(onScreen.x);
    bool anyAhead = false;
    float farthest = 0;
    candidates.clear();
    for (const Weak<IGamepadElement>& element : elements) {
        if (!element || element == selected || !IsShown(*element) || Surrounds(*element, *selected))
            continue;
        const Rect area = GamepadUtils::GetElementRect(*element);
        if (useBoundingBoxes) {
            const Relation relation = Relate(from, area);
            if (relation.direction != GamepadUtils::GetDirectionFromVector(onScreen))
                continue;
            if (relation.extent > 0) {
                farthest = std::max(farthest, relation.extent);
                candidates.push_back({element, area, relation.extent, 0});
                continue;
            }
        }
        const Vector2 way = area.Center() - middle;
        const float angle = GamepadUtils::GetDegreesBetween(onScreen, way);
        const bool ahead = ShareLane(from, area, vertical);
        if (angle > widestAngle && (angle >= 90 || !ahead))
            continue;
        anyAhead |= ahead;
        const float distance = Distance(EdgeTowards(area, middle), middle);
        farthest = std::max(farthest, distance);
        // Elements above count as twice as well aligned.
        candidates.push_back({element, area, distance, std::min(angle, widestAngle) / (way.y < 0 ? 2 : 1)});
    }

    IGamepadElement* best = selected;
    float bestWeight = -1;
    for (Candidate& candidate : candidates) {
        if (anyAhead && ShareLane(from, candidate.area, !vertical))
            continue; // a push along the other axis reaches it
        candidate.weight = 1
            - (0.75f * Utils::GetRatio(candidate.distance, 0, farthest)
                + 0.25f * Utils::GetRatio(candidate.angle, 0, widestAngle));
        if (candidate.weight > bestWeight) {
            bestWeight = candidate.weight;
            best = candidate.element;
        }
    }
    DrawSearch(from);
    // From outside a list whose rows are elements, too, the stick leads to a row.
    if (best != selected && dynamic_cast<const ScrollWindowBase*>(best))
        if (IGamepadElement* const row = GetNearestElement(middle, best))
            return row;
    return best;
}

// The better an element fits, the greener it is.
void GamepadManager::DrawSearch(const Rect& from)
{
    if (searchDrawing)
        searchDrawing->RemoveFromParent();
    searchDrawing = nullptr;
    if (!DebugLayer || !base::Log::Wants("gamepad_search"_sym))
        return;
    searchDrawing = New<Drawable>();
    searchDrawing->SetAlpha(0.5f);
    searchDrawing->SetMouseEnabled(false);
    searchDrawing->SetMouseChildren(false);
    DebugLayer->addChild(searchDrawing);
    const auto draw = [&](Rect area, const Color& color, std::string_view text) {
        const Vector2 at = searchDrawing->GlobalToLocal(area.Position());
        AddBox(*searchDrawing, {at.x, at.y, area.width, area.height}, color);
        AddLabel(*searchDrawing, text, "Verdana14", {.at = at, .color = Color::Black});
    };
    draw(from, {1, 0, 1, 1}, "Origin");
    for (const Candidate& c : candidates)
        draw(c.area, {1 - c.weight, c.weight, 0, 1},
            base::Concat("W: ", std::round(c.weight * 1000) / 1000, "\nD: ", std::round(c.distance),
                "\nA: ", std::round(c.angle)));
}

}
