/*
 * Makes a button for each tab that has an icon, and lets one of them at a time be the chosen one.
 * The buttons are made once and kept in the order of BottomBarTab, so a tab's value is its index.
 * SetVisibleTabs only takes them out of the row and puts some back. A click goes through SetTab,
 * which tells the listeners.
 */
#include "game/hud/bottombar/bottom_bar_tabs.h"

#include "engine/ui/kit.h"
#include "game/hud/ui_settings.h"

namespace game
{

namespace
{

// Indexed by BottomBarTab, as is the list below; both need an entry for each tab with a button, in
// the same order.
constexpr std::array icons{"TabIcon_Ostvars", "TabIcon_Inventory", "TabIcon_Quests", "TabIcon_Achieves",
    "TabIcon_Stats", "TabIcon_Inventory", "ChestTabIcon", "TabIcon_Achieves", "TabIcon_Achieves"};
constexpr std::array phoneIcons{"UIPhone_TabIcon_Ostvars", "UIPhone_TabIcon_Inventory", "UIPhone_TabIcon_Quests",
    "UIPhone_TabIcon_Achieves", "TabIcon_Stats", "UIPhone_TabIcon_Trinket", "UIPhone_TabIcon_Inventory",
    "UIPhone_TabIcon_Achieves", "UIPhone_TabIcon_Abilities"};
constexpr float iconSize = 40;

}

BottomBarTabs::BottomBarTabs()
{
    const bool phone = UISettings::LargeBottomBarTabs;
    for (std::size_t i = 0; i < icons.size(); ++i) {
        const auto tab = New<engine::DrawableButton>(phone ? "UIPhone_HeroBench_Tab" : "UI_BrownTabBarTab");
        tab->MatchTextSize = false;
        tab->OnClick = Bind(this, [this, i] { SetTab(BottomBarTab(i)); });
        const float middle = tab->Background().Width() / 2;
        Ref<engine::Drawable> icon;
        if (phone)
            icon = engine::AddGraphic(*tab, phoneIcons[i], {middle, 10});
        else
            icon = engine::AddIcon(*tab, icons[i], {iconSize, iconSize}, {middle - iconSize / 2, -15});
        // The icon lies over the tab and would otherwise catch clicks meant for it.
        icon->SetMouseEnabled(false);
        icon->SetMouseChildren(false);
        tab->SetX(2 * middle * float(i));
        addChild(tab);
        tabs.push_back(tab);
    }
}

void BottomBarTabs::SetVisibleTabs(std::span<const BottomBarTab> visible)
{
    // All leave first, so tabs that are no longer listed disappear; the fields still own them.
    for (const Ref<engine::DrawableButton>& tab : tabs)
        tab->RemoveFromParent();
    float x = 0;
    for (const BottomBarTab each : visible)
        if (engine::DrawableButton* const tab = GetTab(visible, each)) {
            // Uses x and then moves it on: with buttons 60 wide the tabs stand at 0, 60 and 120. A
            // listed tab without a button takes up no room.
            tab->SetX(std::exchange(x, x + GetTabButtonWidth()));
            addChild(tab);
        }
}

engine::DrawableButton* BottomBarTabs::GetTab(std::span<const BottomBarTab> visible, BottomBarTab tab) const
{
    const bool isVisible = std::ranges::find(visible, tab) != visible.end();
    return isVisible && std::size_t(tab) < tabs.size() ? tabs[std::size_t(tab)].Get() : nullptr;
}

float BottomBarTabs::GetXPositionOfTab(std::span<const BottomBarTab> visible, BottomBarTab tab) const
{
    const auto found = std::ranges::find(visible, tab);
    // With three visible tabs 60 wide, the second gives 1.5 * 60 = 90, and one that isn't listed
    // gives 2 * 60 = 120.
    if (found != visible.end())
        return (float(found - visible.begin()) + 0.5f) * GetTabButtonWidth();
    return visible.empty() ? 0 : float(visible.size() - 1) * GetTabButtonWidth();
}

float BottomBarTabs::GetTabButtonWidth() const
{
    return tabs.front()->Background().Width();
}

void BottomBarTabs::SetTab(BottomBarTab chosen)
{
    // Frees the tab chosen before. A tab without a button disables none, but is still announced.
    EnableAllTabs();
    if (std::size_t(chosen) < tabs.size())
        tabs[std::size_t(chosen)]->SetEnabled(false);
    OnTabChanged(chosen);
}

void BottomBarTabs::EnableAllTabs()
{
    for (const Ref<engine::DrawableButton>& tab : tabs)
        tab->SetEnabled(true);
}

}
