#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "game/battle/formation/forward.h"
#include "game/battle/monsters/specials/monster_special_attack_handler.h"
#include "game/names.h"

namespace game
{

// A hero walks off, comes back on the monsters' side, strikes the party, and returns to his slot.
class MonsterSpecialAttackCrownOfMadness : public MonsterSpecialAttackHandler
{
public:
    bool ActivateRanged(const Json& details, Projectile&) override;
    void Cancel() override;

private:
    bool CanBetray(const Json& details) const;
    FormationCharacter* Figure() const; // of the hero, or none
    void MoveFigure(Vector2 to, Callback<void()> arrived);
    void EnterStageRight();
    void ExitRight();
    void ReturnToSlot();
    void RemoveDoppelganger();
    void FreeSlot();

    engine::SimpleTween heroMovementX;
    engine::SimpleTween heroMovementY;
    engine::SimpleTween doppelgangerMovementX;
    engine::SimpleTimer attackTimer;
    Weak<Monster> doppelganger;
    FormationSlot* leftSlot = nullptr; // can't be attacked; the player may move its hero meanwhile
};

}
