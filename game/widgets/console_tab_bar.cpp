/*
 * A row of tabs between two bumper prompts. Clicks and bumpers both end in SelectTab, which moves
 * the highlight and calls the tab's callback. Positions are set only in Layout, so it has to run
 * after tabs are added, shown or hidden.
 */
#include "game/widgets/console_tab_bar.h"

#include "engine/core/gamepad_button.h"
#include "engine/ui/gamepad/console_button.h"
#include "game/console/menu/console_hover_button.h"

namespace game
{

using engine::GamepadButton;

ConsoleTabBar::ConsoleTabBar(std::int32_t buttonHeight, std::string_view unselectedFont, std::string_view selectedFont)
    : leftPrompt(New<engine::ConsoleButton>()),
      rightPrompt(New<engine::ConsoleButton>()),
      unselectedFont(unselectedFont),
      selectedFont(selectedFont)
{
    leftPrompt->Init(engine::ConsoleButtonData(GamepadButton::LeftBump, "$", "Zhavarr20", buttonHeight));
    rightPrompt->Init(engine::ConsoleButtonData(GamepadButton::RightBump, "$", "Zhavarr20", buttonHeight));
    addChild(leftPrompt);
    addChild(rightPrompt);
}

void ConsoleTabBar::AddTab(std::string_view text, Callback<void()> onSelect, std::int32_t index)
{
    const auto button = New<ConsoleHoverButton>();
    // Binds the button and not its index, which shifts when a tab is inserted before it.
    button->OnClick = Bind(this, [this, button = button.Get()] { Clicked(button); });
    button->SetText(text, unselectedFont, selectedFont);
    addChild(button);
    const auto place = IsTab(index) ? tabs.begin() + index : tabs.end();
    tabs.insert(place, {button, std::move(onSelect)});
}

void ConsoleTabBar::Clicked(const ConsoleHoverButton* button)
{
    // A button that isn't found gives the number of tabs, which SelectTab ignores.
    SelectTab(std::int32_t(std::ranges::find(tabs, button, &Tab::button) - tabs.begin()));
}

void ConsoleTabBar::SelectTab(std::int32_t index)
{
    if (!IsTab(index))
        return;
    if (IsTab(selected))
        tabs[std::size_t(selected)].button->OnGamepadSelectionChanged(false);
    // Set before the callback runs, so a callback that switches tabs starts from the new one.
    selected = index;
    const Tab tab = tabs[std::size_t(index)]; // the callback may change the tabs
    tab.button->OnGamepadSelectionChanged(true);
    tab.onSelect();
}

void ConsoleTabBar::ShiftSelectedTab(bool right)
{
    const auto count = std::int32_t(tabs.size());
    // With nothing selected, right starts from -1 and reaches the first tab, left starts from 0
    // and reaches the last.
    std::int32_t next = selected < 0 && !right ? 0 : selected;
    for (std::int32_t tried = 0; tried < count; ++tried) {
        // Adding count - 1 steps back without going below 0: of 3 tabs, 0 leads to 2. The last try
        // is the selected tab itself, so a single visible one is selected again; without tabs the
        // loop doesn't run.
        next = (next + (right ? 1 : count - 1)) % count;
        if (tabs[std::size_t(next)].button->Visible())
            return SelectTab(next);
    }
}

void ConsoleTabBar::ShowTab(std::int32_t index, bool show)
{
    if (IsTab(index))
        tabs[std::size_t(index)].button->SetVisible(show);
}

void ConsoleTabBar::Layout()
{
    constexpr float gap = 12, overlap = 14;
    leftPrompt->Layout();
    leftPrompt->SetPosition({});
    float x = leftPrompt->Width() + gap;
    for (const Tab& tab : tabs) {
        if (!tab.button->Visible())
            continue;
        tab.button->Layout(1);
        tab.button->SetPosition({x, (leftPrompt->Height() - tab.button->ActualHeight()) / 2 + 1});
        // The next tab begins 14 before this one ends: after one at 50 that is 100 wide it starts
        // at 136.
        x += tab.button->ActualWidth() - (&tab == &tabs.back() ? 0 : overlap);
    }
    rightPrompt->Layout();
    rightPrompt->SetPosition({x + gap, 0});
}

bool ConsoleTabBar::OnGamepadButton(GamepadButton button, engine::GamepadButtonMode mode)
{
    const bool isBumper = button == GamepadButton::RightBump || button == GamepadButton::LeftBump;
    if (mode != engine::GamepadButtonMode::Down || !isBumper)
        return false;
    ShiftSelectedTab(button == GamepadButton::RightBump);
    // A bumper press counts as handled even if no tab could be selected.
    return true;
}

}
