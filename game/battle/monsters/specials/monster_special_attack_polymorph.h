#pragma once

#include "base/subscriptions.h"
#include "game/battle/monsters/specials/countdown_bar.h"
#include "game/battle/monsters/specials/monster_special_attack_handler.h"
#include "game/names.h"

namespace game
{

// Turns a hero into something else for a few seconds. When he is himself again he takes a double hit.
class MonsterSpecialAttackPolymorph : public MonsterSpecialAttackHandler
{
public:
    bool ActivateRanged(const Json& details, Projectile&) override;
    void Cancel() override;

private:
    void MakePoof();
    void Update(float elapsed);
    void EndPolymorph(bool withHit);
    void Finish();

    float timeRemaining = 0;
    float poofTimer = 0;
    float progressBarOffsetY = 0;
    CountdownBar progressBar;
    Ref<ParticleSystem> poof;
    base::Subscriptions listen;
};

}
