#pragma once

#include "base/subscriptions.h"
#include "game/battle/monsters/specials/countdown_bar.h"
#include "game/battle/monsters/specials/monster_special_attack_handler.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/names.h"
#include "game/rules/byarea/hero_changes_by_area.h"

namespace game
{

// Swallows a hero. He comes out after a time, when the monster has taken enough damage or dies, or with the area; until
// then he may be digested. The attack itself is over at once, but the monster keeps this handler until he is out.
class MonsterSpecialAttackSwallow : public MonsterSpecialAttackHandler
{
public:
    bool ActivateMelee(const Json& details) override;
    bool ActivateRanged(const Json& details, Projectile&) override { return ActivateSwallow(details); }
    void Cancel() override { Finish(); }

protected:
    virtual void Regurgitate(); // frees the swallowed hero

    Hero* SwallowedHero() const { return swallowedHero; }

private:
    void ReadDetails(const Json&);
    bool ActivateSwallow(const Json& details);
    void Swallow(const Json& details);
    float SwallowTime(const Json& details) const;
    void PreferThisAttack(); // for the next time
    void Update(float elapsed);
    void Digest();
    void MonsterDamaged(ActiveCampaignData&, Monster&, Quad dealt, Quad taken);
    void Finish();
    void RestoreSequences();

    BlockedSlotInfo blockInfo;
    float progressBarOffsetY = 0;
    bool unswallowAfterTime = true;
    bool useOtherAttacks = true;
    bool multipleSwallows = false;
    bool damageOverTime = false;
    bool showsHealth = false;
    bool releaseAfterDamage = false;
    float releaseDamageAmount = -1;
    float damageTimerMax = 1;
    bool prioritizeSwallow = true;
    bool overrideSequences = false;
    AnimationSequencesDef defaultSequences;
    AnimationSequencesDef swallowedSequences;

    Ref<AttackDef> attack;
    Weak<Hero> swallowedHero;
    std::int32_t swallowedHeroSlotID = -1;
    float timeRemaining = 0;
    float damageTimer = 0;
    double heroesCurrentHealth = 0; // while he is digested
    Quad damageTakenSinceSwallow;
    CountdownBar timeBar;
    CountdownBar healthBar;
    base::Subscriptions listen;
};

// Coming out costs the hero half of his health.
class MonsterSpecialAttackDruzeldaSwallow : public MonsterSpecialAttackSwallow
{
protected:
    void Regurgitate() override;
};

}
