/*
 * Fills the settings for duplicated monsters from one dictionary; nothing is checked or computed
 * here, and the properties for the copies are taken over unread.
 */
#include "game/rules/byarea/monster_duplicates_info.h"

#include "engine/foundation/safe_read.h"

namespace game
{

MonsterDuplicatesInfo::MonsterDuplicatesInfo(const Json& details)
    : DuplicateCount(SafeRead::Count(details, "duplicate_monster_count"_sym)),
      DuplicatesDropGold(SafeRead::Bool(details, "duplicates_drop_gold"_sym)),
      AllowedTags(SafeRead::GetString(details, "allowed_tags"_sym)),
      DuplicateProperties(details["duplicate_properties"_sym]),
      AffectsBossLevels(ReadControlFlag(details, "affects_boss_levels"_sym))
{
}

}
