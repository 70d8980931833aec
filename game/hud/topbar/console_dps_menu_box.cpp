/*
 * Draws a nine-rect panel over the whole box and puts the gold and damage display on top of it,
 * starting right of the unsafe screen margin.
 */
#include "game/hud/topbar/console_dps_menu_box.h"

#include "game/app/game_settings.h"
#include "game/hud/topbar/console_dps_display.h"

namespace game
{

ConsoleDPSMenuBox::ConsoleDPSMenuBox(OstvarsGameController& controller)
    : DPSMenuBox(controller, New<ConsoleDpsDisplay>(controller)),
      panel(New<engine::Drawable>("MainScreen_QuestDPSBG"))
{
    RemoveAllChildren();
    panel->SetNineRect(engine::Drawable::DefaultNineRect);
    addChild(panel);
    addChild(display);
}

void ConsoleDPSMenuBox::Layout(std::int32_t width, std::int32_t height)
{
    panel->SetWidth(float(width));
    panel->SetHeight(float(height));
    const std::int32_t margin = GameSettings::Instance().UnsafeSpaceSide();
    // At width 600 with a margin of 40 the display gets (600 - 40) * 0.9 = 504.
    display->Layout(std::int32_t(float(width - margin) * 0.9f), height);
    display->SetX(float(margin));
}

}
