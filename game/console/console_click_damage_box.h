#pragma once

#include "game/hud/bottombar/click_damage_box.h"

namespace game
{

// The player's own attack, without buttons: a large picture, and its level and damage beside it.
// Nothing in the game makes one yet.
class ConsoleClickDamageBox : public ClickDamageBox
{
public:
    static constexpr std::int32_t BaseWidth = 652, BaseHeight = 292;

    explicit ConsoleClickDamageBox(OstvarsGameController* controller);
    void SetButtonStatesAndLevelUpText(Quad gold) override;
    void Layout(std::int32_t width, std::int32_t height) override;

private:
    void PlaceTexts();

    std::int32_t height = BaseHeight;
};

}
