/*
 * Offers the darkness as a rule of the game: the settings are read once, when the rule is made,
 * and the overlay is shown and hidden as the rule is applied and removed.
 */
#pragma once

#include "game/names.h"
#include "game/rules/active/gradient_darkness_overlay.h"
#include "game/rules/i_active_game_change.h"

namespace game
{

class GradientDarknessOverlayGameChange : public base::Object, public IActiveGameChange
{
public:
    explicit GradientDarknessOverlayGameChange(const Json& details) { overlay.ReadData(details); }

    void ApplyEffects(OstvarsGameController& to) override { overlay.Show(to); }
    void RemoveEffects() override { overlay.Hide(); }

private:
    GradientDarknessOverlay overlay;
};

}
