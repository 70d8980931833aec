#pragma once

#include "engine/core/count_waiter.h"
#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/forward.h"
#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/rules/byarea/hero_rules.h"
#include "game/rules/change_by_area.h"
#include "game/rules/i_active_game_change.h"

namespace game
{

// From time to time something strikes heroes of the formation. The next time counts from the end of the last strike.
class RandomOstvarDamage : public ChangeByArea<RandomOstvarDamageInfo>, public IActiveGameChange
{
public:
    void ApplyEffects(OstvarsGameController&) override;
    void RemoveEffects() override; // a strike that has begun still hits
    base::Object& AsObject() override { return *this; }

private:
    void ScheduleNextStrike();
    float GetInterval(const RandomOstvarDamageInfo&) const;
    void Strike();
    bool StrikesNow(const RandomOstvarDamageInfo&) const;
    void FlyBy(const Json& details);
    void MoveFlyBy(float part);

    std::vector<FormationSlot*> GetAvailableSlots() const;
    std::vector<FormationSlot*> ChooseTargets(const Json& details, std::vector<FormationSlot*> available);
    std::vector<FormationSlot*> ChooseRandomTargets(const Json& details, std::vector<FormationSlot*> available);
    FormationSlot* GetHighestDamage(const std::vector<FormationSlot*>&, float seconds) const;

    void ApplyDamage(FormationSlot&);
    static double GetDodgeChance(const Hero&, const Json& dodge); // 0 to 1
    void ApplyEffectsWhenHit(Hero&);

    engine::SimpleTimer timer;
    bool active = false;
    OstvarsGameController* controller = nullptr;
    Ref<RandomOstvarDamageInfo> strike; // the strike whose effects are seen
    engine::CountWaiter strikeWaiter{engine::CountWaiterMode::WaitForGo};
    std::int32_t lastHeroIDTargeted = -1;

    Ref<engine::Drawable> flyBy;
    engine::SimpleTween flyByTween;
    float flyByDuration = 0; // of the last one
    Vector2 flyByStart, flyByEnd;
};

}
