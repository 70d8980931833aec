/*
 * Declares a rule that rewards or burdens a hero's non-lethal attacks with an effect. The
 * constructor keeps only the effect's ID.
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

// An effect on each hero whose attack kills nobody.
class HeroEffectOnAttack : public base::Object, public IActiveGameChange
{
public:
    explicit HeroEffectOnAttack(const Json&);

    void ApplyEffects(OstvarsGameController&) override;
    void RemoveEffects() override;

private:
    void HeroAttackStarted(ActiveCampaignData&, Hero&, HeroAttackInstance&);

    const std::int32_t effectID;
    // None until ApplyEffects has found it; the subscription exists only once it is set.
    EffectDef* effectDef = nullptr;
    base::Subscriptions listen;
};

}
