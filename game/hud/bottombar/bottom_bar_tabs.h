#pragma once

#include "engine/display/drawable_button.h"
#include "game/names.h"

namespace game
{

enum class BottomBarTab {
    Heros,
    Inventory,
    DailyQuests,
    Achievements,
    Stats,
    Trinkets,
    Chests,
    AchieveStats,
    Abilities,
    ConsoleAttack, // this one and the next have no button
    ConsoleDefault
};

// A row of buttons, one for each panel that a bar may have. Nothing in the game makes one yet.
class BottomBarTabs : public engine::Drawable
{
public:
    BottomBarTabs(); // with all of them
    void SetVisibleTabs(std::span<const BottomBarTab>); // in this order
    engine::DrawableButton* GetTab(std::span<const BottomBarTab> visible, BottomBarTab) const; // or none
    // Its middle; of one that isn't visible, where the last one begins.
    float GetXPositionOfTab(std::span<const BottomBarTab> visible, BottomBarTab) const;
    float GetTabButtonWidth() const;
    void SetTab(BottomBarTab); // the chosen tab can't be clicked
    void EnableAllTabs();
    Event<void(BottomBarTab)> OnTabChanged;

private:
    std::vector<Ref<engine::DrawableButton>> tabs;
};

}
