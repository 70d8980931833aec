/*
 * Draws a ring of wedges, puts an item's nodes into each, and turns the angle of the stick into
 * the index of the selected one. `details` and `wedges` run in parallel by index: Init clips the
 * items, redraws the wedges only if their count or the ring's size changed, fills them and then
 * selects one. SelectItem takes back the old selection and shows the new one, both through
 * ShowSelected, which reads `selected`. Clear empties both lists and takes the holder off the
 * screen.
 */
#include "engine/ui/gamepad/gamepad_selector_wheel.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/display/shape_drawer.h"
#include "engine/ui/dialogs/dialog_blocker.h"
#include "engine/ui/dialogs/dialog_manager.h"

#include <numbers>

namespace engine
{

namespace
{

// With 60 items a slot has six sections, of which a gap of four leaves two, and the masks are
// numbered 8 to 67.
constexpr std::size_t mostItems = 60; // each needs a few degrees, and a mask
constexpr std::int32_t firstMask = 8;

}

GamepadSelectorWheelDetails::GamepadSelectorWheelDetails(Ref<Drawable> centerItem, Ref<Drawable> wheelItem,
    std::int32_t id, bool enabled, bool isDefaultItem, std::optional<Color> highlight)
    : CenterItem(std::move(centerItem)),
      WheelItem(std::move(wheelItem)),
      ID(id),
      Enabled(enabled),
      IsDefaultItem(isDefaultItem),
      HighlightColor(highlight.value_or(GamepadSelectorWheelColors::Black))
{
}

// Replaces all three, so a callback left out here is emptied. Call it before Init, which copies
// the details and calls OnLayoutComplete at once.
void GamepadSelectorWheelDetails::SetCallbacks(Callback<void(std::int32_t id, GamepadButton)> onActivate,
    Callback<void(bool)> onSelectionChange, Callback<void(Vector2 direction, float thickness)> onLayoutComplete)
{
    OnActivate = std::move(onActivate);
    OnSelectionChange = std::move(onSelectionChange);
    OnLayoutComplete = std::move(onLayoutComplete);
}

GamepadSelectorWheel::GamepadSelectorWheel()
    : holder(New<Drawable>()),
      screenBlocker(New<DialogBlocker>()),
      disc(New<Drawable>()),
      arc(New<Drawable>())
{
    holder->SetName("Selection Wheel");
    for (Drawable* const node : {static_cast<Drawable*>(screenBlocker), disc.Get(), arc.Get()})
        holder->addChild(node);
    disc->SetTint(Color::Black);
    disc->SetAlpha(0.1f);
    arc->SetTint(Color{0.85f, 0.85f, 0.85f, 1});
    arc->SetAlpha(0.75f);
}

// --- Showing

void GamepadSelectorWheel::Init(Vector2 position, std::int32_t outerRadius, std::int32_t ringThickness,
    std::span<const GamepadSelectorWheelDetails> items)
{
    // Items past the limit are dropped. The span must not point into `details`, which is emptied
    // before the items are copied.
    items = items.first(std::min(items.size(), mostItems));
    DialogManager::Instance().OverLayer()->addChild(holder);
    holder->SetPosition(position);
    screenBlocker->DrawFullScreen();
    screenBlocker->SetPosition(-position);

    // Without the reset, SelectItem would take a kept index for already selected and show nothing.
    const std::int32_t before = std::exchange(selected, -1);
    RemoveItems();
    const bool isSame = items.size() == wedges.size() && outerRadius == radius && ringThickness == thickness;
    if (!isSame) {
        radius = outerRadius;
        thickness = ringThickness;
        DrawWedges(std::int32_t(items.size()));
    }
    details.assign(items.begin(), items.end());
    for (std::size_t i = 0; i < details.size(); ++i) {
        const GamepadSelectorWheelDetails& shown = details[i];
        const Wedge& wedge = wedges[i];
        wedge.item->SetGreyscale(!shown.Enabled);
        if (shown.WheelItem)
            wedge.item->addChild(shown.WheelItem);
        wedge.edge->SetTint(shown.HighlightColor);
        // An offset, not a unit vector: 160 long for a radius of 200 and a thickness of 80.
        shown.OnLayoutComplete(wedge.middle, float(thickness));
    }
    const auto standard = std::ranges::find(details, true, &GamepadSelectorWheelDetails::IsDefaultItem);
    const auto first = standard == details.end() ? 0 : std::int32_t(standard - details.begin());
    // The place is kept by index, not by ID; that wedge is still enlarged from before. Without
    // items, 0 is out of range and nothing gets selected.
    SelectItem(isSame && before >= 0 ? before : first);
    Active = true;
}

void GamepadSelectorWheel::Refresh(std::span<const GamepadSelectorWheelDetails> items)
{
    // Size and place are the last ones, so the ring is redrawn only if the number of items
    // differs.
    Init(holder->Position(), radius, thickness, items);
}

void GamepadSelectorWheel::Clear()
{
    RemoveItems();
    RemoveWedges();
    selected = -1;
    holder->RemoveFromParent();
    Active = false;
}

void GamepadSelectorWheel::RemoveItems()
{
    for (const GamepadSelectorWheelDetails& shown : details)
        for (Drawable* const node : {shown.WheelItem.Get(), shown.CenterItem.Get()})
            if (node)
                node->RemoveFromParent();
    details.clear();
}

void GamepadSelectorWheel::RemoveWedges()
{
    for (const Wedge& wedge : wedges)
        for (Drawable* const node : {wedge.edge.Get(), wedge.ground.Get(), wedge.mask.Get(), wedge.item.Get()})
            holder->removeChild(node);
    wedges.clear();
}

// The angles of nodes grow against the clock. A step is one section of the ring; the gaps between the wedges are as
// wide as a few of them.
void GamepadSelectorWheel::DrawWedges(std::int32_t count)
{
    RemoveWedges();
    if (count < 1)
        return;
    // The largest multiple of the count up to 360, so that each slot has whole sections: 7 items
    // give 7 * 51 = 357.
    const std::int32_t sections = count * (360 / count);
    const bool single = count == 1;
    const std::int32_t gap = single ? 2 : 4;
    const auto outer = float(radius), width = float(thickness);
    ShapeDrawer::DrawCircle(*disc, outer, outer, sections);
    ShapeDrawer::DrawWedge(*arc, outer - width, 8, sections, count, gap);
    const float slot = 360 / float(count);
    // Starts at nine o'clock plus about one section. With eight items this is -88.99 and the inset
    // 1, so the first edge is turned by 88.99 and its ground by 87.99, one section further
    // clockwise to fit the wider gap.
    const float begin = 360 / float(single ? sections : sections - 2) - 90;
    const float inset = 360 / float(single ? sections + 2 : sections);
    for (std::int32_t i = 0; i < count; ++i) {
        const float angle = begin + slot * float(i);
        const auto add = [&](const Color& tint) {
            const auto node = New<Drawable>();
            node->SetTint(tint);
            holder->addChild(node);
            return node;
        };
        // Braces evaluate from left to right, so the children are added as edge, ground, mask,
        // item; another order of the fields in Wedge would change that.
        Wedge wedge{add(GamepadSelectorWheelColors::Black), add(WedgeColor), add(Color::White), add(Color::White), {}};
        ShapeDrawer::DrawWedge(*wedge.edge, outer, width, sections, count, single ? 0 : 2);
        wedge.edge->SetRotation(-angle);
        for (Drawable* const inner : {wedge.ground.Get(), wedge.mask.Get()}) {
            ShapeDrawer::DrawWedge(*inner, outer - 4, width - 8, sections, count, gap);
            inner->SetRotation(-angle - inset);
        }
        wedge.mask->SetMask(firstMask + i);
        wedge.item->SetMaskedBy(wedge.mask);
        // For the first of eight, 22.5 - 90 = -67.5 degrees: x is -0.92 and y -0.38, so left and a
        // little up.
        const float middle = (slot * (float(i) + 0.5f) - 90) * (std::numbers::pi_v<float> / 180); // from twelve o'clock
        wedge.middle = Vector2{std::sin(middle), -std::cos(middle)} * (outer - width / 2);
        wedge.item->SetPosition(wedge.middle);
        wedges.push_back(std::move(wedge));
    }
}

// --- Selection

void GamepadSelectorWheel::AnalogStickMoved(Vector2 stick)
{
    // A stick near its middle changes nothing, so letting go keeps the selection.
    if (stick.Length() < 0.7f || wedges.empty())
        return;
    const auto count = std::int32_t(wedges.size());
    const float fromNine = GamepadUtils::GetDegreesClockwise({-1, 0}, stick);
    // Straight up is 90 degrees from nine: with eight items 90 * 8 / 360 = 2. The bound catches an
    // angle that rounds to 360.
    SelectItem(std::min(std::int32_t(fromNine * float(count) / 360), count - 1));
}

void GamepadSelectorWheel::SelectItem(std::int32_t index)
{
    if (index == selected || index < 0 || std::size_t(index) >= details.size())
        return;
    // Must come before the new index is stored, since it works on `selected`; the old item's
    // callback still sees itself as the selected one.
    ShowSelected(false);
    selected = index;
    ShowSelected(true);
}

void GamepadSelectorWheel::ShowSelected(bool isSelected)
{
    const GamepadSelectorWheelDetails* const shown = GetSelectedWedgeDetails();
    if (!shown)
        return;
    const Wedge& wedge = wedges[std::size_t(selected)];
    const float scale = isSelected ? 1.025f : 1;
    for (Drawable* const node : {wedge.edge.Get(), wedge.ground.Get(), wedge.mask.Get(), wedge.item.Get()})
        node->SetScale(scale);
    // The other nodes grow from the middle of the wheel; the item has its own position, which must
    // move outwards with them, say from 160 to 164.
    wedge.item->SetPosition(wedge.middle * scale);
    arc->SetScale(1.025f);
    arc->SetRotation(wedge.ground->Rotation());
    if (shown->CenterItem && isSelected)
        holder->addChild(shown->CenterItem);
    else if (shown->CenterItem)
        holder->removeChild(shown->CenterItem);
    shown->OnSelectionChange(isSelected);
}

void GamepadSelectorWheel::ActivateItem(GamepadButton button)
{
    const GamepadSelectorWheelDetails* const shown = GetSelectedWedgeDetails();
    if (!shown || !shown->Enabled)
        return;
    base::Log::Info(base::Concat("Activated item #", selected));
    Callback<void(std::int32_t, GamepadButton)>(shown->OnActivate)(
        shown->ID, button); // a copy: the callback may clear the wheel
}

// The pointer leads into `details`, so it holds only until the next Init or Clear.
const GamepadSelectorWheelDetails* GamepadSelectorWheel::GetSelectedWedgeDetails() const
{
    return selected >= 0 && std::size_t(selected) < details.size() ? &details[std::size_t(selected)] : nullptr;
}

}
