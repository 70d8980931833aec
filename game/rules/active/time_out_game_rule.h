#pragma once

#include "base/subscriptions.h"
#include "engine/core/simple_tween.h"
#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/rules/i_active_game_change.h"

namespace game
{

// In each area one hero, chosen by chance, has to pause: it floats over its place and can't be moved.
class TimeOutGameRule : public base::Object, public IActiveGameChange
{
public:
    explicit TimeOutGameRule(const Json&);

    void ApplyEffects(OstvarsGameController&) override;
    void RemoveEffects() override;

private:
    void AreaReached(ActiveCampaignData&);
    void TimeOutRandomHero();
    void ReleaseHero();
    void Float(float from, float to);

    const std::int32_t minArea;
    FormationSlot* slot = nullptr; // of that hero
    Ref<Effect> disableHeroEffect;
    engine::SimpleTween floatTween;
    OstvarsGameController* controller = nullptr;
    base::Subscriptions listen;
};

}
