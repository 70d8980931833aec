#pragma once

#include "base/subscriptions.h"
#include "engine/core/simple_timer.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/effects/actions/game_action.h"
#include "game/effects/forward.h"

namespace game
{

// Davrienne's mark: its bearer takes more damage, and some hits stun it. A monster bears one at a time.
class MarkForDeath : public GameAction
{
public:
    MarkForDeath(Monster&, EffectKeyHandler&);
    bool Execute(OstvarsGameController&, bool) override;
    static std::int32_t GetNumMarkedForDeathMonsters(ActiveCampaignData&);
    static std::int32_t GetNumMarkedForDeathMonstersEverStunned(ActiveCampaignData&);

private:
    struct Marks;
    static Marks& MarksOf(OstvarsGameController&);
    static std::int32_t AttackOf(IEffectSource*);

    void Start();
    void ShowHits();
    void HideHits();
    void Hit(IEffectSource*);
    void End();
    void TellOfChange();

    const Weak<Monster> target;
    const Ref<EffectKeyHandler> key;
    const Weak<Hero> hero;
    const std::int32_t attackID; // that gave the mark; 0 for none
    OstvarsGameController* controller = nullptr;
    engine::SimpleTimer timer;
    base::Subscriptions toMonster;
    Ref<Effect> damageBonus;
    Ref<OverlayDef> overlay; // while it shows how many hits are left
    std::int32_t hits = 0;
    bool stunned = false;
};

}
