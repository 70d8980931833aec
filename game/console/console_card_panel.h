#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/console/forward.h"
#include "game/hud/bottombar/bottom_bar_panel.h"
#include "game/names.h"

namespace engine
{
enum class GamepadButton : std::int32_t;
enum class GamepadButtonMode : std::int32_t;
}

namespace game
{

class ConsoleCardPanel : public BottomBarPanel
{
public:
    explicit ConsoleCardPanel(OstvarsGameController* controller);
    void Init(std::int32_t seatID);
    void ChangeMode(ScreenMode);
    void SetHero(Hero*);
    Hero* SelectedHero() const;
    void SwitchCards(ConsoleHeroCard* current, ConsoleHeroCard* next);
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode);
};

}
