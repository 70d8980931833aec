/*
 * Lays the sort picker and the filter pickers in a centred row on a panel. On a console it adds a
 * bumper prompt at either end and a mode, inUse, in which the gamepad works on the pickers. A
 * bumper enters that mode and then steps along the row; B or a push of the left stick leaves it.
 * The prompts are visible just while the mode is on.
 */
#include "engine/ui/lists/filter_box.h"

#include "engine/core/gamepad_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "engine/ui/lists/titled_filter_sort_item.h"

namespace engine
{

static constexpr std::int32_t pickerWidth = 150, gap = 10, edge = 6;
static constexpr float pickerScale = 0.7f;
static constexpr std::int32_t promptHeight = 24;

FilterBox::FilterBox(const FilterGroups& groups, const SortKeys& sorts, Callback<void(TitledFilterItem*)> onFilter,
    Callback<void(TitledFilterSortItem*)> onSort)
    : FilterDisplayItem(groups, sorts, std::move(onFilter), std::move(onSort)),
      background(AddPanel(*this, "circle_16"))
{
    IsGamepadTraversible = true;
    // The base class has added its pickers by now, so the panel has to go behind them.
    setChildIndex(background, 0);
    background->SetTint(Color::FromHex(0x241a38));
    if (!IsConsole())
        return;
    // Left comes first: Layout takes the front prompt for the left end and the back one for the
    // right.
    for (const GamepadButton button : {GamepadButton::LeftBump, GamepadButton::RightBump}) {
        prompts.push_back(New<ConsoleButton>());
        prompts.back()->Init(ConsoleButtonData(button, "$", "Zhavarr20", promptHeight));
        prompts.back()->Layout();
        prompts.back()->SetVisible(false);
        addChild(prompts.back());
    }
}

void FilterBox::SetBackgroundColour(const Color& to)
{
    background->SetTint(to);
}

std::int32_t FilterBox::ContentWidth() const
{
    return std::int32_t(background->Width());
}

// The height passed in is ignored, as the panel takes that of the tallest picker.
void FilterBox::Layout(std::int32_t width, std::int32_t)
{
    lastWidth = width;
    // Two filters make a row of 150 + 2 * 160 = 470. In a width of 800 it starts at 165 and leaves
    // 165 on the right.
    const std::int32_t row = pickerWidth + std::int32_t(filterItems.size()) * (pickerWidth + gap);
    float x = float((width - row - 2 * edge) / 2 + edge), height = 0;
    const auto place = [&](TitledFilterItem& picker) {
        picker.Layout(pickerWidth, pickerScale);
        picker.SetPosition({x, edge});
        x += pickerWidth + gap;
        height = std::max(height, picker.Height());
    };
    place(*sortItem);
    for (const Ref<TitledFilterItem>& picker : filterItems)
        place(*picker);
    background->SetWidth(float(width));
    background->SetHeight(height + 2 * edge);
    if (prompts.empty())
        return;
    const float promptTop = std::floor(edge + (height - prompts.front()->Height()) / 2);
    prompts.front()->SetPosition({sortItem->X() - gap - prompts.front()->Width(), promptTop});
    // After the last picker x is already one gap past the row, at 645 in a width of 800 with two
    // filters.
    prompts.back()->SetPosition({x, promptTop});
}

// --- Gamepad

GamepadElements FilterBox::GetAllGamepadElements() const
{
    GamepadElements all;
    if (HasSort())
        all.push_back(sortItem);
    all.insert(all.end(), filterItems.begin(), filterItems.end());
    return all;
}

// Ends the mode without the RefreshOwner() that SetInUse makes.
void FilterBox::Leave()
{
    inUse = false;
    ShowPrompts();
}

void FilterBox::ShowPrompts()
{
    for (const Ref<ConsoleButton>& prompt : prompts)
        prompt->SetVisible(inUse);
}

void FilterBox::SetInUse(bool to)
{
    inUse = to;
    ShowPrompts();
    GamepadManager::Instance().RefreshOwner();
}

bool FilterBox::OnGamepadOwnerButton(GamepadButton button, GamepadButtonMode mode)
{
    const bool isBumper = button == GamepadButton::LeftBump || button == GamepadButton::RightBump;
    if (mode != GamepadButtonMode::Down || (!isBumper && !(inUse && button == GamepadButton::B)))
        return false;
    // Past the check above, this is either the bumper that enters the mode or the B that leaves
    // it, so flipping inUse serves both.
    if (!inUse || !isBumper) {
        SetInUse(!inUse);
        return true;
    }
    const GamepadElements all = GetAllGamepadElements();
    GamepadManager& gamepad = GamepadManager::Instance();
    // If the selected element isn't among them, the search ends at all.size(): the left bumper
    // then selects the last picker and the right one nothing.
    const auto to = std::ranges::find(all, gamepad.SelectedElement()) - all.begin()
        + (button == GamepadButton::RightBump ? 1 : -1);
    // No wrapping: with three pickers the right bumper on number 2 gives 3 and selects nothing,
    // yet the press counts as used.
    if (to >= 0 && std::size_t(to) < all.size())
        gamepad.SelectElement(all[std::size_t(to)]);
    return true;
}

// A push in any direction leaves the mode; the direction itself isn't read.
bool FilterBox::OnGamepadOwnerAxis(GamepadAxis axis, GamepadAxisMode mode, Vector2)
{
    if (!inUse || axis != GamepadAxis::LeftStick || mode != GamepadAxisMode::Impulse)
        return false;
    SetInUse(false);
    return true;
}

}
