#pragma once

#include "base/subscriptions.h"
#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/forward.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

class DragonAlly;
class ShimmerGlobe;

// A boss that nobody can hurt until the dragon breathes fire at it. It answers by putting the dragon to sleep.
// Owned by the rule.
class InvincibleBoss : public base::Object
{
public:
    explicit InvincibleBoss(const Json&);

    void Init(OstvarsGameController&, DragonAlly&);
    void Outit();
    Monster* BossMonster() const { return monster; } // while it is in play, or none
    bool IsReadyForFire() const; // the dragon is there, invincible, and has attacked often enough
    void RemoveInvincibility(); // the dragon strikes once more and then sleeps

private:
    bool EndInvincibility(); // false: it wasn't
    void MonsterSpawned(ActiveCampaignData&, Monster&);
    void MonsterAttackEnded(ActiveCampaignData&, Monster&);
    void MonsterDeactivated(ActiveCampaignData&, Monster&);
    void StartSleep();
    void Pulse();
    void EndSleep();

    const std::int32_t monsterID;
    const Ref<ShimmerGlobe> globe;
    Weak<Monster> monster;
    Ref<Effect> invincibility;
    std::int32_t attacks = 0; // since it came
    engine::SimpleTimer sleepTimer;
    const Ref<engine::Drawable> sleep; // drifts from the boss to the dragon
    engine::SimpleTween sleepTween;
    engine::SimpleTween pulseTween;
    Vector2 sleepFrom, sleepTo;
    OstvarsGameController* controller = nullptr;
    DragonAlly* dragon = nullptr; // of the same rule
    base::Subscriptions listen;
};

}
