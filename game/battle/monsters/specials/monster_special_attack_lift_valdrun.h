#pragma once

#include "base/subscriptions.h"
#include "engine/core/simple_timer.h"
#include "engine/display/drawable_animator.h"
#include "game/battle/monsters/specials/held_hero.h"
#include "game/battle/monsters/specials/monster_special_attack_handler.h"
#include "game/names.h"

namespace game
{

// Lifts a hero into the air, where he takes damage every second, and drops him.
class MonsterSpecialAttackLiftValdrun : public MonsterSpecialAttackHandler
{
public:
    MonsterSpecialAttackLiftValdrun();
    bool ActivateMelee(const Json& details) override;
    bool ActivateRanged(const Json& details, Projectile&) override { return ActivateMelee(details); }
    void Cancel() override { Finish(); }

private:
    void SetupAnimation(const Json& details);
    void HeroKilled(ActiveCampaignData&, Hero&);
    void Finish();

    const Ref<engine::DrawableAnimator> heroAnimator; // of a copy of the hero
    HeldHero held;
    engine::SimpleTimer damageTimer;
    float damageMod = 1;
    base::Subscriptions listen;
};

}
