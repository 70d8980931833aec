#pragma once

#include "engine/display/drop_shadow_text.h"
#include "game/battle/forward.h"
#include "game/hud/bottombar/battle_gamepad.h"
#include "game/hud/bottombar/bottom_bar_top_piece.h"
#include "game/names.h"

namespace engine
{
enum class GamepadButton : std::int32_t;
}

namespace game
{

// A plate with the name of a mode, and beside it the gamepad's button that chooses the mode. On consoles.
// Nothing in the game makes one yet.
class BottomBarModeTopPiece : public BottomBarTopPiece
{
public:
    BottomBarModeTopPiece(
        OstvarsGameController* controller, std::string_view label, engine::GamepadButton select, bool buttonRight);
    void InitText(std::string_view label, bool selected); // fits the plate round it
    void Layout(std::int32_t width, std::int32_t height) override;
    void Select();
    void Deselect();
    std::int32_t ActualWidth() const { return width; }
    std::int32_t ActualHeight() const { return height; } // above the bar
    bool Enabled() const { return enabled; }
    void SetEnabled(bool);

private:
    void GamepadChanged() { SetEnabled(gamepad.Active()); }

    BattleGamepad gamepad;
    Ref<engine::DropShadowText> modeText;
    Ref<engine::Drawable> selectModeButton;
    const bool buttonRight;
    std::int32_t width = 0;
    std::int32_t height = 0;
    bool enabled = true;
};

}
