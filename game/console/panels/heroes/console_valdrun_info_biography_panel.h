/*
 * Declares the section with a hero's backstory, a single label that Init fills and Layout wraps
 * and measures.
 */
#pragma once

#include "game/console/panels/heroes/console_valdrun_info_panel.h"

namespace game
{

class ConsoleValdrunInfoBiographyPanel : public ConsoleValdrunInfoPanel
{
public:
    ConsoleValdrunInfoBiographyPanel();
    void Init(OstvarsGameController& controller, Hero& hero) override;
    void Layout(std::int32_t width) override;

private:
    const Ref<engine::Drawable> story;
};

}
