#pragma once

#include "game/hud/topbar/dps_menu_box.h"

namespace game
{

// On consoles: gold, damage and favor on one panel; the menu has its own screen.
class ConsoleDPSMenuBox : public DPSMenuBox
{
public:
    static constexpr std::int32_t BaseWidth = 600, BaseHeight = 154; // on a screen 1080 high

    explicit ConsoleDPSMenuBox(OstvarsGameController&);
    void Layout(std::int32_t width, std::int32_t height) override;
    void AllowBaking() override { }

private:
    Ref<engine::Drawable> panel;
};

}
