#pragma once

#include "base/subscriptions.h"
#include "engine/core/count_waiter.h"
#include "engine/display/play_with_callback.h"
#include "game/battle/formation/forward.h"
#include "game/battle/monsters/specials/bite_blood.h"
#include "game/battle/monsters/specials/monster_special_attack_handler.h"
#include "game/names.h"
#include "game/visuals/movement/line_movement.h"

#include <deque>

namespace game
{

// Grabs a hero with its tongues, lifts him, draws him into its mouth and kills him. The tongues are monsters: when all
// are dead he is free. Then the monster walks back to where it stood.
class MonsterSpecialAttackSkrevorm : public MonsterSpecialAttackHandler
{
public:
    bool ActivateMelee(const Json& details) override;
    void Cancel() override { Release(Then::End); }

private:
    enum class Then { WalkBack, End };
    using Step = void (MonsterSpecialAttackSkrevorm::*)();

    void DoNextAction();
    // The steps. Each calls DoNextAction when it is done.
    void StunTarget();
    void LineUpWithTarget();
    void TongueLiftTarget();
    void StartLifting();
    void CreateTongueMonster();
    void BringToMouth();
    void KillTarget();
    void ReturnToSavedLocation();
    void CallDone();

    void PlaceLifted();
    void PlaceDrawnIn();
    void FreeTarget();
    void RemoveTongues();
    void MonsterKilled(ActiveCampaignData&, Monster&);
    void HeroGone(ActiveCampaignData&, Hero&);
    void Release(Then);
    void Finish();

    Json details;
    FormationSlot* slot = nullptr; // the hero may leave it meanwhile
    std::deque<Step> actionQueue;
    Vector2 savedLocation;
    Ref<Effect> stunEffect;
    LineMovement lineUpWithTargetMovement;
    LineMovement liftTargetMovement;
    LineMovement bringToMouthMovement;
    LineMovement returnMovement;
    engine::CountWaiter waiter{engine::CountWaiterMode::WaitForGo};
    engine::ManagedAnimationCallbackSet plays;
    std::vector<Weak<Monster>> tongueMonsters;
    bool killingTarget = false;
    BiteBlood blood;
    base::Subscriptions listen;
};

}
