/*
 * Estimates kills by monster id for an area that nobody played, either for one completion or for a
 * stay of some seconds. Both forms of EstimateKills share out ordinary kills with AddKills, add
 * boss kills in their own way and finish with the static monsters. All three sources add to the
 * same counts, so an id found in several of them gets the sum.
 */
#include "game/user/stats/offline_kills.h"

#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/defs/battle/area_def.h"

namespace game
{

namespace
{

constexpr std::int32_t killsPerArea = 25;
constexpr float killsPerSecond = 0.41666666f;

// Each entry of the list has an equal part; the rest is drawn.
void AddKills(OfflineKills& kills, const std::vector<std::int32_t>& monsters, std::int32_t total)
{
    if (monsters.empty())
        return;
    const auto count = static_cast<std::int32_t>(monsters.size());
    // With 25 kills and 4 entries each entry gets 6 and the last kill is drawn; an id listed twice
    // gets two parts.
    for (const std::int32_t id : monsters)
        kills[id] += total / count;
    for (std::int32_t left = total % count; left > 0; --left)
        ++kills[monsters[static_cast<std::size_t>(engine::Utils::GetRandom(0, count))]];
}

void AddStaticMonsters(OfflineKills& kills, const AreaDef& area)
{
    if (const Json::Dictionary* const monsters = area.StaticMonsters.AsDictionary())
        for (const auto& [name, monster] : *monsters)
            ++kills[SafeRead::Int(monster, "monster_id"_sym)];
}

}

OfflineKills EstimateKills(const AreaDef& area)
{
    OfflineKills kills;
    AddKills(kills, area.Monsters, killsPerArea);
    for (const std::vector<std::int32_t>& wave : area.Bosses)
        for (const std::int32_t id : wave)
            ++kills[id];
    AddStaticMonsters(kills, area);
    return kills;
}

OfflineKills EstimateKills(const AreaDef& area, std::int32_t seconds)
{
    // The fraction is dropped: 100 seconds give 41 kills.
    const auto total = static_cast<std::int32_t>(killsPerSecond * static_cast<float>(seconds));
    OfflineKills kills;
    AddKills(kills, area.Monsters, total);
    std::vector<std::int32_t> bosses;
    for (const std::vector<std::int32_t>& wave : area.Bosses)
        bosses.insert(bosses.end(), wave.begin(), wave.end());
    // Bosses get `total` kills of their own, in turn: 41 kills over 3 bosses make 14, 14 and 13.
    // The test for an empty list also keeps the modulo from dividing by zero.
    for (std::size_t i = 0; !bosses.empty() && i < static_cast<std::size_t>(std::max(total, 0)); ++i)
        ++kills[bosses[i % bosses.size()]];
    AddStaticMonsters(kills, area);
    return kills;
}

}
