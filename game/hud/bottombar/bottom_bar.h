#pragma once

#include "engine/display/node/display_tree.h"
#include "game/battle/heroes/forward.h"
#include "game/console/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace engine
{
enum class GamepadButton : std::int32_t;
enum class GamepadButtonMode : std::int32_t;
}

namespace game
{

class BottomBar : public engine::Drawable
{
public:
    // 1, 10, 25, 100 or LEVEL_TO_UPGRADE.
    std::int32_t LevelUpAmount() const;
    void SetLevelUpAmount(std::int32_t to);
    void ConsoleCycleLevelUpAmount(std::int32_t direction);
    static constexpr std::int32_t LEVEL_TO_UPGRADE = -100; // -100: to the next upgrade
    HeroPanel& GetHeroPanel();
    ConsoleCardPanel* CardPanel() const; // consoles only
    ConsoleMenuDisplay* ConsoleMenu() const; // consoles only
    FormationSaveMenu& GetFormationSaveMenu();
    BottomRightMenuBox& RightPanel();
    LevelUpAmountButton& LevelUpButton();
    engine::Drawable& CenterBackground() const;
    engine::Drawable& MinimizeButton() const;
    std::int32_t BarHeight() const;
    float GetScreenHeightUsed() const;
    bool Minimized() const;
    void SetMinimized(bool, bool fast = false, float hideTime = 0.75f);
    void SetY(float) override; // its resting place
    void HeroSelected(Hero*);
    Hero* SelectedHero() const;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode);
    void ModeChanged(ScreenMode);
    void SwitchCards(ConsoleHeroCard* current, ConsoleHeroCard* next);
};

}
