#pragma once

#include "base/subscriptions.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/rules/i_active_game_change.h"

namespace game
{

// A penalty on each hero that grows with its deaths. They are saved with the party.
class ValdrunDeathStacksEffect : public base::Object, public IActiveGameChange
{
public:
    explicit ValdrunDeathStacksEffect(const Json&);

    void ApplyEffects(OstvarsGameController&) override;
    void RemoveEffects() override;

private:
    void HeroKilled(ActiveCampaignData&, Hero&);
    void UpdateHeroEffect(Hero&, std::int32_t heroDeaths);
    Quad PenaltyFor(std::int32_t heroDeaths) const;

    const double growthAmount;
    const bool growsByAdding; // false: grows by multiplying
    const Ref<EffectDef> effectDef; // or none
    const std::string name;
    const std::string description;
    OstvarsGameController* controller = nullptr;
    Dictionary<Hero*, std::int32_t> deaths;
    Dictionary<Hero*, Ref<Effect>> penalties;
    base::Subscriptions listen;
};

}
