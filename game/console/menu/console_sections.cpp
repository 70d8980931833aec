/*
 * Scrolls a column of sections and moves the gamepad's selection through it. OnAxis splits the
 * input: the right stick scrolls freely, and the left one goes to the next element, section or
 * stretch of the column. `current` is where the stick goes on without a selection, and `next` is a
 * section on the way: LeaveSection sets it and starts the scroll, Arrived turns it into `current`
 * and selects in it. Other scrolls run without `next`, so their end selects nothing.
 */
#include "game/console/menu/console_sections.h"

#include "base/scoped.h"
#include "engine/core/i_gamepad_element.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/gamepad/gamepad_utils.h"

namespace game
{

namespace
{

constexpr float gap = 40;
constexpr std::int32_t step = 300;

}

ConsoleSections::ConsoleSections() : list(New<List>())
{
    // The list shows the sections themselves and holds plain pointers to them; the Refs in
    // `sections` keep them alive.
    list->DisplayItemSource = Bind(this, [](ConsoleSection* const& section) { return Ref(section); });
    list->DisplayItemReturn = Bind(this, [](ConsoleSection*) { }); // sections aren't pooled
    list->ScrollPane().OnScrollFinished.Add(Bind<&ConsoleSections::Arrived>(this));
    addChild(list);
}

void ConsoleSections::SetSections(std::vector<Ref<ConsoleSection>> shown)
{
    // A scroll that is still running must not end in a section of the old column.
    next = nullptr;
    // The old sections may live on elsewhere and must no longer call Measure here.
    for (const Ref<ConsoleSection>& section : sections)
        section->OnResized = nullptr;
    sections = std::move(shown);
    current = sections.empty() ? nullptr : sections.front();
    for (const Ref<ConsoleSection>& section : sections)
        section->OnResized = Bind<&ConsoleSections::Measure>(this);
    FillList();
    list->SetScrollPercent(0, true);
}

void ConsoleSections::Layout(std::int32_t newWidth, std::int32_t height)
{
    width = newWidth;
    list->Layout(width, height, 1, {0, gap}, false);
    FillList();
}

void ConsoleSections::FillList()
{
    list->Clear();
    // Without a width the sections can't choose a height; the first Layout fills the list.
    if (width == 0)
        return;
    for (const Ref<ConsoleSection>& section : sections) {
        // Comes first, because the section's height follows from the width. The height is rounded
        // up so that no part of a pixel is cut off.
        section->Layout(width);
        list->AddItem(section, width, std::int32_t(std::ceil(section->Height())));
    }
    list->Refresh();
    // The new column may be too short for the old scroll position.
    list->ScrollPane().EnsureScrollPositionValid();
}

void ConsoleSections::Measure()
{
    // Changes just the heights, without clearing the list as FillList does, so a section can grow
    // while the player is in it.
    for (auto* const item : list->ScrollPane().Items())
        item->SetHeight(std::ceil(item->Data()->Height()));
    list->Refresh();
}

// A section that isn't in the column becomes `current`, too, but nothing scrolls.
void ConsoleSections::ScrollTo(ConsoleSection& section, bool instant)
{
    next = nullptr;
    current = &section;
    const auto place = std::ranges::find(sections, &section, &Ref<ConsoleSection>::Get);
    if (place != sections.end())
        list->ScrollPane().ScrollToIndex(std::int32_t(place - sections.begin()), instant);
}

// --- Gamepad

engine::GamepadElements ConsoleSections::Elements() const
{
    // Follows the order of the column; SelectInView relies on that to tell the first from the
    // last.
    engine::GamepadElements all;
    for (const Ref<ConsoleSection>& section : sections)
        if (section->AttachedToRoot())
            std::ranges::copy(
                engine::GamepadManager::Instance().GetAllChildrenElements(*section), std::back_inserter(all));
    return all;
}

bool ConsoleSections::OnAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    engine::GamepadManager& gamepads = engine::GamepadManager::Instance();
    if (axis == engine::GamepadAxis::RightStick && mode == engine::GamepadAxisMode::Sustain) {
        // Free scrolling gives up the way to a section. The elements are gathered before the
        // scroll, as a section that leaves the view is detached and Elements would then leave it
        // out.
        next = current = nullptr;
        const engine::GamepadElements own = Elements(); // the selected one may stand beside the column
        const bool moved = list->ScrollByGamepad(stick);
        engine::IGamepadElement* const selected = gamepads.SelectedElement();
        if (std::ranges::find(own, selected) != own.end() && !IsInView(selected))
            gamepads.DeselectElement();
        return moved;
    }
    // A push up or down tries in turn the section's end, the next row and a scrolled step, until
    // one of them has an effect. A diagonal with equal parts counts as sideways.
    if (axis != engine::GamepadAxis::LeftStick || mode != engine::GamepadAxisMode::Impulse)
        return false;
    if (const engine::GamepadElements all = Elements(); std::ranges::find(all, gamepads.SelectedElement()) == all.end())
        gamepads.DeselectElement(); // the selected element is hidden now
    // A push on the way ends it at once instead of starting another. The second argument is the
    // `down` of the push that began it, as in LeaveSection.
    if (next) // on the way there
        list->ScrollPane().ScrollToPercent(list->ScrollPane().GetItemScrollPercent(next, !comesFromBelow), true);
    else if (std::abs(stick.y) <= std::abs(stick.x))
        gamepads.Moved(stick, true); // only along the row: beside its end lie other sections
    else if (const bool down = stick.y < 0;
        !(StopsAtSections && LeaveSection(down)) && !gamepads.SelectInNextRow(Elements(), down))
        GoOn(down);
    // On the way to a section nothing is selected yet, and another scroll would disturb it.
    if (StopsAtSections && !next)
        CenterSelection(false);
    return true;
}

ConsoleSection* ConsoleSections::SelectedSection() const
{
    const engine::GamepadManager& gamepads = engine::GamepadManager::Instance();
    engine::IGamepadElement* const selected = gamepads.SelectedElement();
    if (!selected)
        return current;
    for (const Ref<ConsoleSection>& section : sections) {
        const engine::GamepadElements own = gamepads.GetAllChildrenElements(*section);
        if (std::ranges::find(own, selected) != own.end())
            return section;
    }
    return nullptr;
}

// The manager doesn't mind other sections. They show only below one that is lower than the view.
void ConsoleSections::CenterSelection(bool instant)
{
    engine::IGamepadElement* const selected = engine::GamepadManager::Instance().SelectedElement();
    const auto* const entry = list->ScrollPane().FindItem(SelectedSection());
    if (!entry || !selected)
        return;
    const Rect view = list->Mask().ScreenBounds();
    // Screen bounds are scaled, scroll amounts aren't: with a mask 800 high that takes 400 on the
    // screen, 50 off the middle becomes 100 to scroll.
    const float off = engine::GamepadUtils::GetElementRect(*selected).Center().y - view.Center().y;
    const float top = list->ScrollPane().CurrentScrollAmount();
    const float middle = top + off * list->Mask().Height() / view.height; // the menu may be scaled
    // The scroll position at which the section's end meets the view's. In a view of 800, a section
    // at 500 that is 1000 high can be scrolled from 500 to 700. For one that is lower than the
    // view, this lies above its top, and the max below settles on the top.
    const float last = entry->Y() + entry->Height() - float(list->ScrollPane().VisibleHeight());
    const base::Scoped glide(list->GlidesToSelection, !instant);
    list->BringToMiddle(std::max(std::min(middle, last), entry->Y()) - top);
}

bool ConsoleSections::LeaveSection(bool down)
{
    engine::GamepadManager& gamepads = engine::GamepadManager::Instance();
    engine::IGamepadElement* const selected = gamepads.SelectedElement();
    const auto here = std::ranges::find(sections, SelectedSection(), &Ref<ConsoleSection>::Get);
    if (here == sections.end())
        return false;
    if (selected) {
        // Another row in this section is left to SelectInNextRow in OnAxis.
        if (engine::GamepadUtils::FindInNextRow(gamepads.GetAllChildrenElements(**here), *selected, down))
            return false;
    } else if (const float hidden = HiddenPart(**here, down); hidden > gap) {
        // Without a selection the rest of the section is shown first. With 500 below the view,
        // pushes scroll 300 and then 200, and the third leaves.
        list->ScrollPixelAmount(std::int32_t(down ? hidden : -hidden), false);
        return true;
    }
    // Skips sections without anything to select if the column is at its end: nothing would move.
    const float from = std::round(list->GetScrollPercent() * ScrollRange());
    // Compared in whole pixels: with a range of 1000 and the column at its end, a place of 1.2 is
    // clamped to 1, and 1000 equals 1000, so a section without elements is passed over.
    auto there = here;
    float place = 0;
    do {
        // At the column's end a push without a selection is used up; with one, OnAxis still tries
        // the next row and GoOn.
        if (down ? there + 1 == sections.end() : there == sections.begin())
            return !selected;
        there += down ? 1 : -1;
        place = std::clamp(list->ScrollPane().GetItemScrollPercent(*there, down), 0.f, 1.f);
    } while (std::round(place * ScrollRange()) == from && gamepads.GetAllChildrenElements(**there).empty());
    gamepads.DeselectElement();
    // Both are set before the scroll, since Arrived reads them when it ends.
    next = *there;
    comesFromBelow = !down;
    list->ScrollPane().ScrollToPercent(place);
    return true;
}

// At most a step.
float ConsoleSections::HiddenPart(ConsoleSection& section, bool below) const
{
    // Zero or less means that this side of the section is in view. In a view from 200 to 1000, a
    // section ending at 1150 gives 150, and one ending at 1600 gives 300.
    const auto* const entry = list->ScrollPane().FindItem(&section);
    const float top = list->GetScrollPercent() * ScrollRange(); // where it scrolls to
    const float bottom = top + float(list->ScrollPane().VisibleHeight());
    return !entry ? 0 : std::min<float>(step, below ? entry->Y() + entry->Height() - bottom : top - entry->Y());
}

void ConsoleSections::Arrived()
{
    if (!next)
        return;
    current = std::exchange(next, nullptr);
    engine::GamepadManager& gamepads = engine::GamepadManager::Instance();
    engine::IGamepadElement* first = nullptr; // of its row
    // From above, the first element wins. From below, another replaces it if its top is under the
    // centre of the one held: with rows at 0 and 100, each 60 high, 100 is more than 30, but the
    // next in that row fails against 130, so the first of the last row stays.
    for (engine::IGamepadElement* const element : gamepads.GetAllChildrenElements(*current))
        if (!first
            || (comesFromBelow
                && engine::GamepadUtils::GetElementRect(*element).y
                    > engine::GamepadUtils::GetElementRect(*first).Center().y))
            first = element;
    const float place = list->GetScrollPercent();
    gamepads.AddElement(first);
    gamepads.SelectElement(first);
    list->ScrollPane().ScrollToPercent(place, true); // the manager has put the selection into the middle
}

// Scrolls a step, and selects the first element that comes into view.
void ConsoleSections::GoOn(bool down)
{
    engine::GamepadManager& gamepads = engine::GamepadManager::Instance();
    if (!gamepads.SelectedElement() && SelectInView(down))
        return;
    // The max avoids a division by zero when the whole column fits into the view.
    const float from = list->ScrollPane().CurrentScrollAmount() / std::max(1.f, ScrollRange());
    // Jumps first, as IsInView needs the final position to tell what will be visible. If no other
    // element gets selected, the jump is taken back below and repeated as a glide.
    list->ScrollPixelAmount(down ? step : -step, true);
    if (!IsInView(gamepads.SelectedElement())) {
        if (SelectInView(down))
            return;
        gamepads.DeselectElement();
    }
    const float to = list->GetScrollPercent();
    list->SetScrollPercent(from, true);
    list->SetScrollPercent(to, false);
}

bool ConsoleSections::SelectInView(bool first)
{
    engine::GamepadElements shown = Elements();
    std::erase_if(shown, [this](engine::IGamepadElement* element) { return !IsInView(element); });
    if (shown.empty())
        return false;
    // Going down starts at the top of the view, going up at the bottom.
    engine::IGamepadElement* const next = first ? shown.front() : shown.back();
    engine::GamepadManager::Instance().AddElement(next);
    return engine::GamepadManager::Instance().SelectElement(next);
}

bool ConsoleSections::IsInView(engine::IGamepadElement* element) const
{
    // A null element gives a null node, so GoOn may ask without a selection. The centre decides,
    // so an element that is partly cut off can still count as in view.
    const auto* const node = dynamic_cast<engine::Drawable*>(element);
    return node && node->AttachedToRoot() // sections out of view aren't
        && list->Mask().ScreenBounds().Contains(node->ScreenBounds().Center());
}

}
