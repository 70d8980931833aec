/*
 * Turns a random monster entry into the monster def for a level. Both kinds look up the
 * adventure's area for a level and let it make the def, handing over the entry's own properties
 * joined with those of the caller. A fixed monster uses the level it is given, while the future
 * boss first draws a level further on. Without an adventure or an area the result is none, so
 * callers must check for it.
 */
#include "game/rules/random_monster_info.h"

#include "engine/core/util/utils_random.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area_level.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/campaigns/adventure_def.h"

namespace game
{

namespace
{

Ref<AreaLevel> FindLevel(const OstvarsGameController& controller, std::int32_t level)
{
    ActiveCampaignData& campaign = controller.ActiveCampaign();
    const AdventureDef* const adventure = campaign.GetAdventureDef();
    return adventure ? adventure->GetAreaByLevel(campaign, level) : nullptr;
}

}

RandomMonsterInfoBase::RandomMonsterInfoBase(double chance, const Json& details) : Chance(chance)
{
    if (const Json::Dictionary* const fields = details.AsDictionary())
        properties = *fields;
    // These keys say which monster is meant and how often it comes, so they must not reach the def
    // as properties. Other keys of the rule stay.
    for (const Symbol other : {"monster_ids"_sym, "monster_id"_sym, "chance"_sym, "type"_sym})
        properties.Remove(other);
}

Json RandomMonsterInfoBase::WithProperties(const Json& addedProperties) const
{
    // Works on a copy, as the entry serves many draws. Where both have a key, the caller's value
    // replaces the entry's as a whole.
    Json::Dictionary all = properties;
    if (const Json::Dictionary* const added = addedProperties.AsDictionary())
        for (const auto& [key, value] : *added)
            all[key] = value;
    return all;
}

RandomMonsterInfo::RandomMonsterInfo(double chance, const Json& details, Ref<MonsterDef> monster)
    : RandomMonsterInfoBase(chance, details),
      def(std::move(monster))
{
}

Ref<MonsterDef> RandomMonsterInfo::GetMonsterDef(
    OstvarsGameController& controller, std::int32_t level, const Json& addedProperties) const
{
    const Ref<AreaLevel> area = FindLevel(controller, level);
    return area ? area->CreateMonsterDef(*def, WithProperties(addedProperties)) : nullptr;
}

std::vector<std::int32_t> RandomMonsterInfo::PotentialMonsterIDs() const
{
    return {def->ID};
}

FutureBossRandomMonsterInfo::FutureBossRandomMonsterInfo(
    double chance, const Json& details, std::int32_t minRange, std::int32_t maxRange)
    : RandomMonsterInfoBase(chance, details),
      minRange(minRange),
      maxRange(maxRange)
{
}

Ref<MonsterDef> FutureBossRandomMonsterInfo::GetMonsterDef(
    OstvarsGameController& controller, std::int32_t level, const Json& addedProperties) const
{
    // Rounds up, with maxRange itself left out: 0 to 10 gives 14 / 5 = 2 bosses, and equal ends
    // give none. The sum is made in 64 bits so that extreme ranges can't overflow.
    const std::int64_t bosses = (std::int64_t(maxRange) - minRange + 4) / 5; // each fifth level
    if (bosses <= 0)
        return nullptr;
    const auto choice = static_cast<std::int64_t>(engine::Utils::RandomDouble() * double(bosses));
    // From level 12 with a range of 0 to 10, the choice 0 leads to 12 − 2 + 0 + 5 = 15 and the
    // choice 1 to 20.
    const std::int64_t bossLevel = level - level % 5 + std::int64_t(minRange) + 5 + choice * 5;
    // A level beyond 32 bits counts as one without an area.
    const Ref<AreaLevel> area = std::in_range<std::int32_t>(bossLevel)
        ? FindLevel(controller, static_cast<std::int32_t>(bossLevel))
        : nullptr;
    return area ? area->GetLastBossMonster(WithProperties(addedProperties)) : nullptr;
}

}
