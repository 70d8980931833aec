#pragma once

#include "game/app/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"
#include "game/rules/change_by_area.h"
#include "game/rules/forward.h"
#include "game/rules/i_active_game_change.h"

namespace game
{

// The hero that an adventure is played around. It is chosen from the account's heroes when the adventure starts, and
// saved with the party.
class KeyValdrunInfo : public base::Object, public IActiveGameChange
{
public:
    explicit KeyValdrunInfo(const Json&);

    std::string GetRestrictionText(GameRules&, QuellaneGameInstance&) const;
    Hero* GetKeyValdrun(GameRules&) const; // as the rules would choose it now, or none
    std::int32_t Slot = 0;
    bool ForceSlot = false;

    void ApplyEffects(OstvarsGameController&) override;
    void RemoveEffects() override;

private:
    void SaveHero();
    void ForgetSavedHero();

    std::vector<Ref<AllowedHeroesInfo>> allowInfo;
    OstvarsGameController* controller = nullptr;
};

class SkipAreaChangeHealInfo : public base::Object
{
public:
    explicit SkipAreaChangeHealInfo(const Json&);

    bool OnAreaChangeForward = true;
    bool OnAreaChangeBackward = true;
};

struct DamageAmount {
    DamageAmount() = default;
    explicit DamageAmount(const Json&);
    std::optional<double> MinPercent; // of the health, 0 to 1
    std::optional<double> MonsterDamageMult;
    double GetDamage(const Hero&, OstvarsGameController&) const;
};

// The damage that heroes take in an area.
class RandomOstvarDamageInfo : public MinAreaChange
{
public:
    explicit RandomOstvarDamageInfo(const Json&);

    double Every = 0; // seconds
    double TimeRandomRange = 0; // seconds
    bool UseRealTime = false;
    DamageAmount Damage;
    Symbol VisualEffect;
    std::optional<Set<Symbol>> ForAreaTags; // none: all areas
    Json DodgeChance;
    Json Details; // all data
    bool ActiveOnBossLevels = true;
};

}
