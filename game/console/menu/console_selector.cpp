/*
 * Shows pooled rows in a scrolling list and keeps one entry selected. SetRows stores a callback
 * with which FillRow fills a row when it is lent out or refreshed. Select and a row's own focus
 * meet in Focused, which reports a change through OnSelected and then updates the rows in view.
 * `selected` is an index, so it holds while its row is out of view.
 */
#include "game/console/menu/console_selector.h"

#include "engine/ui/gamepad/gamepad_manager.h"

#include <numeric>

namespace game
{

using State = ConsoleSelectorRow::State;

namespace
{

constexpr float gap = 10, glow = 9; // room for the ring round the first and last one

}

ConsoleSelector::ConsoleSelector(std::int32_t rowHeight, std::int32_t maskLayer)
    : rowHeight(rowHeight),
      list(New<List>(maskLayer))
{
    list->LendFromPool(Bind<&ConsoleSelector::FillRow>(this), [](ConsoleSelectorRow& row) { row.Clear(); });
    list->MaskExpand = {glow, glow, 0, 0};
    addChild(list);
}

void ConsoleSelector::Layout(std::int32_t newWidth, std::int32_t height)
{
    list->Layout(newWidth, height, 1, {0, gap}, false);
    // A new height needs no refill, but the rows are laid out for one width. Select then brings
    // the selected row back into view; as the index is the same, OnSelected isn't called again.
    if (std::exchange(width, newWidth) == newWidth)
        return;
    FillList();
    if (selected >= 0)
        Select(selected, true);
}

// --- Rows

void ConsoleSelector::SetRows(std::int32_t newCount, Callback<void(ConsoleSelectorRow&, std::int32_t)> newFill)
{
    count = newCount;
    fill = std::move(newFill);
    selected = count > 0 ? 0 : -1;
    FillList();
    list->SetScrollPercent(0, true);
    if (selected < 0)
        return;
    // Called directly, since `selected` is set already and Focused would see no change. It comes
    // before ShowStates, because MayEnter answers for the row just reported.
    OnSelected(selected);
    ShowStates();
}

void ConsoleSelector::FillList()
{
    // There are no rows until the width is known; Layout adds them then.
    std::vector<std::int32_t> indices(std::size_t(width > 0 ? count : 0));
    std::iota(indices.begin(), indices.end(), 0);
    list->SetItems(indices, width, rowHeight);
    list->Refresh();
}

void ConsoleSelector::FillRow(ConsoleSelectorRow& row, const std::int32_t& index)
{
    row.Layout(width, rowHeight); // `fill` may put marks on the picture
    fill(row, index);
    // A lent row may have stood for another index before, so its callback is replaced.
    row.OnFocused = Bind(this, [this, index] { Focused(index); });
    row.Layout(width, rowHeight);
    ShowState(row, index);
}

void ConsoleSelector::Refresh()
{
    // Items out of view have no clip; they are filled when they are lent one.
    for (auto* const item : list->ScrollPane().Items())
        if (item->Clip())
            FillRow(*item->Clip(), item->Data());
    ShowStates();
}

ConsoleSelectorRow* ConsoleSelector::SelectedRow() const
{
    for (auto* const item : list->ScrollPane().Items())
        if (item->Data() == selected)
            return item->Clip();
    return nullptr;
}

// --- Selection

void ConsoleSelector::Select(std::int32_t row, bool instant)
{
    engine::GamepadManager& gamepads = engine::GamepadManager::Instance();
    const engine::GamepadElements rows = GetAllGamepadElements();
    // Asked before the scroll, which may take the focused row out of view. The focus moves along
    // only if it was in this list, so selecting from code doesn't draw it away from elsewhere.
    const bool hasFocus = std::ranges::find(rows, gamepads.SelectedElement()) != rows.end();
    if (row < 0 || row >= count)
        return;
    list->CenterItem(row, instant);
    Focused(row);
    if (ConsoleSelectorRow* const shown = SelectedRow(); shown && hasFocus) {
        gamepads.AddElement(shown);
        gamepads.SelectElement(shown);
    }
}

void ConsoleSelector::Focused(std::int32_t row)
{
    // Select may come back here through OnFocused when it moves the focus; the same index ends
    // that.
    if (std::exchange(selected, row) == row)
        return;
    OnSelected(row);
    ShowStates();
}

void ConsoleSelector::SetEntered(bool to)
{
    isEntered = to;
    ShowStates();
}

void ConsoleSelector::ShowStates()
{
    mayEnter = selected < 0 || !MayEnter || MayEnter();
    for (auto* const item : list->ScrollPane().Items())
        if (item->Clip())
            ShowState(*item->Clip(), item->Data());
}

void ConsoleSelector::ShowState(ConsoleSelectorRow& row, std::int32_t index) const
{
    row.SetState(index != selected ? State::Plain : isEntered ? State::Entered : State::Selected);
    // An entered row keeps its prompt enabled whatever MayEnter says, as the prompt then shows the
    // way out.
    if (index == selected) // the last one's prompt still fades out
        row.SetPromptEnabled(isEntered || mayEnter);
}

engine::GamepadElements ConsoleSelector::GetAllGamepadElements() const
{
    const std::vector<ConsoleSelectorRow*> rows = list->ShownRows();
    return {rows.begin(), rows.end()};
}

}
