/*
 * Sorts the buff definitions into fixed groups by their tags. The list is built once on
 * construction and again at each OnDefsUpdated, and replaces the old one in place, so the contents
 * of All() change with it.
 */
#include "game/dialogs/features/buff_group_def.h"

#include "game/defs/items/buff_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/game_text.h"

namespace game
{

namespace
{

struct Row {
    Symbol title;
    std::string_view english;
    std::int32_t graphicID;
    std::string_view tags;
    bool amountsAdd = false;
};

// Sort key: rarity first, then ID, as long as IDs stay below 10000. ID 75 of rarity 2 gives 20075
// and so comes after ID 900 of rarity 1 with 10900.
std::int32_t PlaceOf(const Ref<BuffDef>& buff)
{
    return buff->ID + 10000 * std::int32_t(buff->RarityValue);
}

}

BuffGroups::BuffGroups()
{
    OstvarsGameDataSet::Instance().OnDefsUpdated.Add(Bind<&BuffGroups::Build>(this));
    Build();
}

void BuffGroups::Build()
{
    const Row rows[] = {
        {"valdrun_dmg_buffs_title"_sym, "Valdrun Damage", 970, "dps^potion^duration^!legacy"},
        {"gold_find_buffs_title"_sym, "Gold Find", 973, "gold^potion^duration^!legacy"},
        {"valdrun_health_buffs_title"_sym, "Valdrun Health", 16028, "health^potion^duration^!legacy"},
        {"click_damage_buffs_title"_sym, "Click Damage", 18192, "click_damage^potion^duration^!legacy", true},
        {"speed_buffs_title"_sym, "Speed Bonus", 2720, "speed^potion^duration^!legacy"},
        {"tikkor_core_buffs_title"_sym, "Tikkor Core Bonus", 18194, "tikkor^potion^duration^!legacy"},
        {"gem_buffs_title"_sym, "Gem Bonus", 18193, "gems^potion^duration^!legacy"},
    };
    groups.clear();
    for (const Row& row : rows) {
        std::vector<Ref<BuffDef>> buffs;
        std::ranges::copy_if(OstvarsGameDataSet::Instance().BuffDefines(), std::back_inserter(buffs),
            [&](const Ref<BuffDef>& buff) { return buff->ParseTagExpression(row.tags, false); });
        std::ranges::stable_sort(buffs, {}, PlaceOf);
        // The size is read before the new group is added, so FamiliarAssignment runs from 0 to 6
        // in the order of the rows.
        BuffGroupDef& group = groups.emplace_back(BuffGroupDef{.Title = Text(row.title, row.english),
            .GraphicID = row.graphicID,
            .EffectAmountsAdd = row.amountsAdd,
            .FamiliarAssignment = std::int32_t(groups.size())});
        for (const Ref<BuffDef>& buff : buffs)
            group.BuffIDs.push_back(buff->ID);
    }
}

}
