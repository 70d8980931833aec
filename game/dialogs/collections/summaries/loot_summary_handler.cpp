/*
 * Compares the loot the player has found with what his available heroes could wear, by rarity, and
 * adds figures about what they are wearing. Refresh counts in one pass over the heroes, takes the
 * worn figures from EquipmentFigures and stores everything as stats, the rarity ones under the
 * names from StatOf. PopulateStatPanel creates the page once, and InitStatPanel and
 * LayoutStatPanel rely on it having run.
 */
#include "game/dialogs/collections/summaries/loot_summary_handler.h"

#include "base/number.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/collections/collection_loot_panel.h"
#include "game/dialogs/collections/equipment_figures.h"
#include "game/dialogs/collections/stat_panel.h"
#include "game/dialogs/collections/summary_box_item.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/completion/user_completion_handler.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/features/user_loot_handler.h"

#include <numeric>

namespace game
{

std::string LootSummaryHandler::PanelName() const
{
    return Text("collections_loot_panel_name"_sym, "Equipment Collection");
}

std::string LootSummaryHandler::ShortName() const
{
    return Text("collections_loot_short_name"_sym, "Equipment");
}

std::string LootSummaryHandler::Description() const
{
    return Text("collections_loot_desc"_sym, "$amount Equipment Progress");
}

SummaryBoxLook LootSummaryHandler::BoxLook() const
{
    return {.IconGraphicID = 21798};
}

bool LootSummaryHandler::Disabled() const
{
    return !UserData::Instance().CompletionHandler().IsTutorialCompleted;
}

// Indexes by the rarity's number, so the array must follow the order of Rarity, and a rarity added
// there needs an entry here and in the arrays of Refresh.
Symbol LootSummaryHandler::StatOf(Rarity rarity)
{
    const std::array stats{
        ""_sym, "owned_common"_sym, "owned_uncommon"_sym, "owned_rare"_sym, "owned_epic"_sym, "owned_legendary"_sym};
    return stats[std::size_t(rarity)];
}

void LootSummaryHandler::Refresh()
{
    Clear();
    LockedDescription = Text("collections_category_after_adventure"_sym, "");
    // Ids in a set, so several copies of an item count once.
    Set<std::int32_t> found;
    for (const Ref<LootDef>& item : UserData::Instance().LootHandler().InventoryLoot())
        found.Add(item->ID);
    const std::vector<Hero*>& heroes = UserData::Instance().HeroHandler().AvailableHeroes();

    std::array<std::int32_t, 6> owned{}, all{}; // by rarity
    std::int32_t fullEpic = 0, fullLegendary = 0;
    for (const Hero* const hero : heroes) {
        // Only the loot of available heroes enters the counts; found items that belong to nobody
        // among them are ignored.
        for (const LootDef* const item : OstvarsGameDataSet::Instance().GetLootDefsByHeroID(hero->Def().ID)) {
            const auto rarity = std::size_t(item->RarityValue());
            ++all[rarity];
            owned[rarity] += found.Contains(item->ID);
        }
        fullEpic += hero->GetHeroMinLootRarity() >= Rarity::Epic;
        fullLegendary += hero->GetHeroMinLootRarity() >= Rarity::Legendary;
    }
    // Must be summed before the legendary entries are replaced below, or the total would include
    // the epics twice.
    AddProgressStat("loot_owned"_sym, {}, std::accumulate(owned.begin(), owned.end(), 0),
        std::accumulate(all.begin(), all.end(), 0), false);
    constexpr auto epic = std::size_t(Rarity::Epic), legendary = std::size_t(Rarity::Legendary);
    const EquipmentFigures worn(heroes);
    // Legendaries are counted by what is worn, out of as many as there are epics: 7 worn with 120
    // epic items give 7 of 120.
    owned[legendary] = worn.Legendary;
    all[legendary] = all[epic];
    for (std::size_t rarity = std::size_t(Rarity::Common); rarity <= legendary; ++rarity)
        AddProgressStat(StatOf(Rarity(rarity)), {}, owned[rarity], all[rarity], false);
    const auto heroCount = std::int32_t(heroes.size());
    AddProgressStat("full_epic"_sym, {}, fullEpic, heroCount, false);
    AddProgressStat("full_legendary"_sym, {}, fullLegendary, heroCount, false);

    // These are plain values without a goal, hence 0 of 0.
    const auto record = [this](Symbol stat, const Json& value) { AddProgressStat(stat, value, 0, 0, false); };
    record("average_ilevel"_sym, worn.AverageItemLevel);
    record("highest_ilevel"_sym, base::ToInt64(worn.HighestItemLevel));
    record("sum_ilevel"_sym, base::ToInt64(worn.ItemLevels));
    // With no heroes this is the end of the list, so the next line dereferences it only if an item
    // is worn; otherwise the id is 0.
    const auto best = std::ranges::max_element(heroes, {}, &Hero::GetAverageILevels);
    record("highest_avg_ilevel_hero"_sym, worn.Items > 0 ? (*best)->Def().ID : 0);
    record("average_rarity"_sym, worn.AverageRarity);
    record("legendary_levels"_sym, worn.LegendaryLevels);
    record("legendary_max_level"_sym, worn.HighestLegendaryLevel);
}

void LootSummaryHandler::PopulateStatPanel(StatPanel& panel)
{
    if (!page)
        page = New<CollectionLootPanel>();
    panel.addChild(page);
}

void LootSummaryHandler::InitStatPanel(StatPanel&, bool)
{
    page->ShowProgress(*this);
}

void LootSummaryHandler::LayoutStatPanel(StatPanel&, std::int32_t width, std::int32_t height)
{
    page->Layout(width, height);
}

}
