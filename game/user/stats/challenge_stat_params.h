#pragma once

#include "game/app/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

// The circumstances of an event, for the filters of challenges. PassesFilter judges a filter expression, such as
// "hero,id,12,AND,monster,boss"; an empty one passes.
namespace game
{

struct HeroAttackParm {
    HeroAttackInstance* AttackInstance; // none in a catch-up
    AttackDef& Attack;
    Hero& Attacker;
    const MonsterTarget* Hit; // or none; the attack may have killed its monster
};
bool PassesFilter(const HeroAttackParm&, std::string_view filter);

struct MonsterKilledParm {
    ActiveCampaignData& ActiveCampaign;
    Monster& Killed;
    IEffectSource* Source; // of the last hit
};
bool PassesFilter(const MonsterKilledParm&, std::string_view filter);

// A kill during a catch-up, which has definitions but no monsters.
struct MonsterDefKilledParm {
    ActiveCampaignData& ActiveCampaign;
    game::MonsterDef& Killed;
    IEffectSource* Source;
};
bool PassesFilter(const MonsterDefKilledParm&, std::string_view filter);

struct SimulMonsterSpawnedParm {
    ActiveCampaignData& ActiveCampaign;
};
bool PassesFilter(const SimulMonsterSpawnedParm&, std::string_view filter);

struct ChestsOpenedParm {
    ChestTypeDef* Chest;
    const ChestLootList& Loots;
};
bool PassesFilter(const ChestsOpenedParm&, std::string_view filter);

struct AreaCompletedParm {
    ActiveCampaignData& ActiveCampaign;
    const Set<Symbol>& AreaStatChanges; // linked statistics that changed in the area
};
bool PassesFilter(const AreaCompletedParm&, std::string_view filter);

struct HealAppliedParm {
    Hero& FromHero;
    double Amount; // asked for
    Hero& ToHero;
};
bool PassesFilter(const HealAppliedParm&, std::string_view filter);

struct MonsterDamagedParm {
    OstvarsGameController& Controller;
    Monster& Damaged;
    IEffectSource* Source;
};
bool PassesFilter(const MonsterDamagedParm&, std::string_view filter);

// In a catch-up the monster is missing, and maybe the controller.
struct MonsterStunnedParm {
    OstvarsGameController* Controller;
    Monster* Stunned;
    IEffectSource* Source;
};
bool PassesFilter(const MonsterStunnedParm&, std::string_view filter);

struct EventCompletedParams {
    SpecialEventHandler& SpecialEvent;
    SpecialEventYearData& YearData;
};
bool PassesFilter(const EventCompletedParams&, std::string_view filter);

struct FavorConvertedParams {
    std::int32_t ConvertedFromID;
    std::int32_t ConvertedToID;
    Quad ConvertedFromAmount;
    Quad ConvertedToAmount;
};
bool PassesFilter(const FavorConvertedParams&, std::string_view filter);

// Estimated hits, all critical.
struct OfflineCritParm {
    Hero& Attacker;
    AttackDef& Attack;
};
bool PassesFilter(const OfflineCritParm&, std::string_view filter);

// Estimated hits that left the armor whole.
struct OfflineFailedToBreakArmorParm {
    Hero& Attacker;
};
bool PassesFilter(const OfflineFailedToBreakArmorParm&, std::string_view filter);

struct AreaChangedParm {
    ActiveCampaignData& ActiveCampaign;
};
bool PassesFilter(const AreaChangedParm&, std::string_view filter);

struct AdventureResetParm {
    ActiveCampaignData& ActiveCampaign;
};
bool PassesFilter(const AdventureResetParm&, std::string_view filter);

struct BuffUsedParm {
    BuffDef& Buff;
};
bool PassesFilter(const BuffUsedParm&, std::string_view filter);

}
