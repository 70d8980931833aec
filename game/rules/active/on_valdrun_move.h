/*
 * Declares a rule that keeps one effect definition for its whole life, and a subscription to slot
 * changes from ApplyEffects to RemoveEffects.
 */
#pragma once

#include "base/subscriptions.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/rules/i_active_game_change.h"

namespace game
{

// An effect on each hero that changes its slot.
class OnValdrunMove : public base::Object, public IActiveGameChange
{
public:
    explicit OnValdrunMove(const Json&);

    void ApplyEffects(OstvarsGameController&) override;
    void RemoveEffects() override;

private:
    // Runs once for each change, so a hero that moves twice gets two effects.
    void HeroSlotChanged(ActiveCampaignData&, Hero&);

    const Ref<EffectDef> effectDef; // or none
    base::Subscriptions listen;
};

}
