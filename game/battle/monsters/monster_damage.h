#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

enum class MonsterState { Alive, Dying, Killed };

enum class PushBackMode { None, Normal, ForceMovement };

enum class MonsterDamageCategory { Click, DPS, Other, Heal };

struct MonsterHit {
    std::int32_t NumUniqueHits = 1;
    bool PopDamage = false;
    PopTextInfo* PopText = nullptr; // filled in for the caller
    game::Projectile* Projectile = nullptr;
    bool IgnoreDebuffs = false;
    std::optional<CritInstance>* Crit = nullptr; // given, several hits share one roll
};

// Options of Monster::KillMonster.
struct MonsterKill {
    bool PopDamage = false;
    bool AllHealthRanges = true; // otherwise only the current health range
    bool ForceKillNow = false; // otherwise a monster that is being hit dies when the animation ends
};

// The blow that killed a monster. Everything may be none.
struct LastHitInfo {
    Ref<IEffectSource> Source;
    game::Hero* Hero = nullptr;
    game::AttackDef* AttackDef = nullptr; // the first of its chain
    game::AttackDef* ActiveChainedAttack = nullptr;
    Weak<game::Projectile> Projectile; // none once the attack is complete
    bool HasFollower = false; // of the projectile
    std::optional<Quad> Damage;
    MonsterDamageCategory Category{};
    bool KilledByAreaChange = false;
};

// The source of a familiar's clicks.
class FamiliarClick : public base::Object, public IEffectSource
{
public:
    base::Object& AsObject() override { return *this; }
    FamiliarClick* AsFamiliarClick() override { return this; }
};

}
