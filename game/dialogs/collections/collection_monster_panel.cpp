/*
 * Shows monsters as a grid of tiles, in one of two forms chosen by the constructor. Without an
 * adventure it has progress rings and a filter panel; with one it has neither and lists that
 * adventure's monsters. Layout sets the tile size and calls Refresh, which passes the result of
 * FindShown to the list, and the list fills its pooled tiles through FillTile. The filter panel
 * calls Refresh as well. AddFilter and PassesFilter share the names of the groups and values, so a
 * change to one needs the same in the other.
 */
#include "game/dialogs/collections/collection_monster_panel.h"

#include "base/sort_key.h"
#include "engine/ui/kit.h"
#include "engine/ui/lists/filter_panel.h"
#include "engine/ui/scroll/console_scroll_window.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/dialogs/collections/list_frame.h"
#include "game/dialogs/collections/progress_rings.h"
#include "game/dialogs/collections/simple_monster_holder.h"
#include "game/dialogs/collections/summaries/monster_summary_handler.h"
#include "game/game_text.h"
#include "game/widgets/titled_sort_filters.h"

namespace game
{

namespace
{

// Sizes on a large screen. Small screens scale them down.
constexpr float margin = 24, leastTileWidth = 250;
constexpr std::int32_t filterWidth = 300;

// Most groups go by tags. Groups whose name begins with "all_" let everything pass.
bool PassesFilter(const MonsterDef& monster, Symbol group, Symbol value)
{
    // The test is on the chosen value, for example "all_tags", and not on the name of its group.
    if (value.Text().starts_with("all_"))
        return true;
    if (group == "seen_state"_sym)
        return MonsterSummaryHandler::HasSeen(monster) == (value == "seen_monsters"_sym);
    if (group == "filter_tag"_sym)
        return monster.HasTag(Symbol(value.Text().substr(4))); // "tag_beast"
    // From here on the group no longer matters. These values aren't tags themselves, so each is
    // turned into a test for a tag or for its absence.
    if (value == "non_boss"_sym)
        return !monster.HasTag("boss"_sym);
    if (value == "unarmored"_sym)
        return !monster.HasTag("armor_based"_sym);
    if (value == "ranged_attack"_sym)
        return monster.HasTag("ranged"_sym);
    if (value == "melee_attack"_sym)
        return monster.HasTag("melee"_sym);
    // The values left over, such as "boss", "static" or "hits_based", are tags as they stand.
    return monster.HasTag(value);
}

// The largest first, as filters expect it.
void SortMonsters(std::vector<MonsterDef*>& monsters, Symbol sort)
{
    // Any key other than "name" sorts by ID.
    if (sort == "name"_sym)
        std::ranges::sort(
            monsters, std::greater(), [](const MonsterDef* monster) { return base::SortKey(monster->Name); });
    else
        std::ranges::sort(monsters, std::greater(), [](const MonsterDef* monster) { return monster->ID; });
}

}

CollectionMonsterPanel::CollectionMonsterPanel(AdventureDef* adventure)
    : adventure(adventure),
      list(New<engine::ConsoleScrollWindow<MonsterDef*, SimpleMonsterHolder>>()),
      frame(New<ListFrame>(*list))
{
    IsGamepadTraversible = true;
    list->LendFromPool(Bind<&CollectionMonsterPanel::FillTile>(this));
    addChild(frame);
    // For an adventure, rings and filter stay empty. Layout and FindShown have to allow for that.
    if (adventure)
        return;
    rings = New<ProgressRings>();
    addChild(rings);
    rings->Add("monsters_seen"_sym, game::Text("collections_monster_seen_desc"_sym, "Monsters Seen"));
    rings->Add(
        "non_boss_monsters_seen"_sym, game::Text("collections_monster_non_boss_desc"_sym, "Non-Boss Monsters Seen"));
    rings->Add("boss_monsters_seen"_sym, game::Text("collections_monster_boss_desc"_sym, "Boss Monsters Seen"));
    AddFilter();
}

void CollectionMonsterPanel::AddFilter()
{
    std::vector<Symbol> tags{"all_tags"_sym};
    for (const Symbol tag : MonsterSummaryHandler::DisplayTags())
        tags.emplace_back("tag_" + std::string(tag.Text()));
    engine::FilterGroups groups{{"monster_type"_sym, {"all_types"_sym, "boss"_sym, "non_boss"_sym, "static"_sym}},
        {"damage_type"_sym, {"all_damage"_sym, "ranged_attack"_sym, "melee_attack"_sym}},
        {"armor_type"_sym, {"all_armor"_sym, "armor_based"_sym, "unarmored"_sym, "hits_based"_sym}},
        {"seen_state"_sym, {"all_seen_state"_sym, "seen_monsters"_sym, "unseen_monsters"_sym}}};
    // With nothing but "all_tags" there would be no choice to make, so the group is left out.
    if (tags.size() > 1)
        groups["filter_tag"_sym] = std::move(tags);
    filter = New<engine::FilterPanel>(groups, engine::SortKeys{"id"_sym, "name"_sym},
        Bind<&CollectionMonsterPanel::Refresh>(this), Bind<&CollectionMonsterPanel::Refresh>(this));
    addChild(filter);
}

void CollectionMonsterPanel::ShowProgress(const MonsterSummaryHandler& monsters)
{
    // Only for the panel of all monsters, as there are no rings in that of an adventure.
    rings->Update(monsters, true); // none are sold
}

std::vector<MonsterDef*> CollectionMonsterPanel::FindShown() const
{
    std::vector<MonsterDef*> monsters = MonsterSummaryHandler::Monsters();
    // A monster belongs here if its list of adventures holds this one's ID. The result skips the
    // filter and the sorting and keeps the order in which the handler gave the monsters.
    if (adventure) {
        std::erase_if(monsters, [&](const MonsterDef* monster) {
            return std::ranges::find(monster->Adventures, adventure->ID) == monster->Adventures.end();
        });
        return monsters;
    }
    return TitledSortFilters::FilterSortItems(
        std::move(monsters), *filter,
        [](std::vector<MonsterDef*>& all, const Dictionary<Symbol, Symbol>& selected) {
            // The groups are applied one after another, so a monster must pass each of them.
            for (const auto& [group, value] : selected)
                std::erase_if(all, [&](const MonsterDef* monster) { return !PassesFilter(*monster, group, value); });
        },
        SortMonsters);
}

void CollectionMonsterPanel::Refresh()
{
    // Without a tile width there is nothing to lay out yet. Layout calls this again once it has
    // set one.
    if (tileSize.x > 0)
        list->SetItems(FindShown(), std::int32_t(tileSize.x), std::int32_t(tileSize.y));
}

void CollectionMonsterPanel::FillTile(SimpleMonsterHolder& tile, MonsterDef* const& monster)
{
    // The tile also gets the adventure, which is null in the panel of all monsters.
    tile.Init(*monster, adventure);
    tile.Layout(tileSize.x, tileSize.y);
}

void CollectionMonsterPanel::Layout(std::int32_t width, std::int32_t height)
{
    const float edge = std::floor(margin * DataSummaryUtils::ElementScale(1));
    // Without rings the list gets the whole panel less a margin on each side: a width of 1000 with
    // an edge of 24 leaves 952.
    const Rect area
        = rings ? rings->Layout(width, height) : Rect{edge, edge, float(width) - 2 * edge, float(height) - 2 * edge};
    tileSize.x = frame->Layout(area, leastTileWidth);
    // A tile is a tenth higher than wide: 250 gives 275.
    tileSize.y = std::floor(tileSize.x * 1.1f);
    if (filter) {
        filter->Layout(filterWidth);
        frame->PlaceAbove(filter);
    }
    Refresh();
}

}
