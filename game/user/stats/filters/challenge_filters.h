#pragma once

#include "game/app/forward.h"
#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/names.h"

namespace game
{

// Whether an object passes a filter of a challenge, such as "id,12,AND,has_upgrade,id,7". None passes no filter, not
// even an empty one. Filters change nothing in the game.
bool PassesFilter(Hero*, std::string_view filter);
bool PassesFilter(FormationSlot*, std::string_view filter);
bool PassesFilter(UpgradeDef*, std::string_view filter);
bool PassesFilter(AttackDef*, std::string_view filter);
bool PassesFilter(IEffectSource*, std::string_view filter);
bool PassesFilter(Monster*, std::string_view filter);
bool PassesFilter(Formation*, std::string_view filter);
bool PassesFilter(Area*, std::string_view filter);
bool PassesFilter(QuellaneGameInstance*, std::string_view filter);
bool PassesFilter(ChestTypeDef*, std::string_view filter);
bool PassesFilter(LootDef*, std::string_view filter);
bool PassesFilter(const ChestLootList&, std::string_view filter);
bool PassesFilter(FamiliarDef*, std::string_view filter);
bool PassesFilter(ChallengeDef*, std::string_view filter);
bool PassesFilter(DistractionDef*, std::string_view filter);

// The party's adventure.
struct AdventureParm {
    ActiveCampaignData& ActiveCampaign;
};
bool PassesFilter(const AdventureParm&, std::string_view filter);

// A monster of a catch-up, which has no monsters, or one that is gone.
struct MonsterDefParseParm {
    game::MonsterDef& MonsterDef;
    game::Area* Area; // where it counts
    bool DiedInPlay = false; // its effects have ended, and none is drawn by lot
};
bool PassesFilter(const MonsterDefParseParm&, std::string_view filter);

}
