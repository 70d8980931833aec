#pragma once

#include "base/subscriptions.h"
#include "engine/display/drawable_animator.h"
#include "game/battle/monsters/specials/held_hero.h"
#include "game/battle/monsters/specials/monster_special_attack_handler.h"
#include "game/names.h"

namespace game
{

// Yanks a hero to the monster, hits him there, and lets him fly back. A hero who resists takes a usual hit.
class MonsterSpecialAttackPullAttack : public MonsterSpecialAttackHandler
{
public:
    MonsterSpecialAttackPullAttack();
    bool ActivateMelee(const Json& details) override;
    bool ActivateRanged(const Json& details, Projectile&) override { return ActivateMelee(details); }
    void Cancel() override { Finish(); }

private:
    void SetupAnimation(const Json& details);
    void PlaySequence(std::int32_t);
    void CompletedAnimation(engine::Drawable& graphic);
    void HeroIsBack();
    void Finish();

    const Ref<engine::DrawableAnimator> heroAnimator; // of a copy of the hero
    HeldHero held;
    base::Subscriptions listen;
};

}
