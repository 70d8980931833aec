/*
 * Turns the server's record of seen monsters into stats and offers helpers that describe a monster
 * in words. ReadData keeps the seen bits and recounts; HasSeen later tests the same bits through
 * the handler found in the user's completion data. The printable lists of attacks and tags work
 * from definitions and need no handler. The first PopulateStatPanel makes the page that
 * InitStatPanel and LayoutStatPanel depend on.
 */
#include "game/dialogs/collections/summaries/monster_summary_handler.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/game_rule_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/collections/collection_monster_panel.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/dialogs/collections/stat_panel.h"
#include "game/dialogs/collections/summary_box_item.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/completion/user_completion_handler.h"

namespace game
{

// Marked as a server stat, as its numbers are filled by ReadData.
MonsterSummaryHandler::MonsterSummaryHandler() : DataSummaryHandler(StatType::Server) { }

std::string MonsterSummaryHandler::PanelName() const
{
    return Text("collections_monster_panel_name"_sym, "Monsters Collection");
}

std::string MonsterSummaryHandler::ShortName() const
{
    return Text("collections_monster_short_name"_sym, "Monsters");
}

std::string MonsterSummaryHandler::Description() const
{
    return Text("collections_monster_desc"_sym, "$amount Monster Progress");
}

SummaryBoxLook MonsterSummaryHandler::BoxLook() const
{
    return {.IconGraphicID = 21804};
}

// --- Monsters

bool MonsterSummaryHandler::HasSeen(const MonsterDef& monster)
{
    // The answer is false as well while the completion data has no such handler. Bits in seen are
    // looked up by monster id.
    const auto* const handler = UserData::Instance().CompletionHandler().GetHandler<MonsterSummaryHandler>();
    return handler && DataSummaryUtils::HasBit(handler->seen, monster.ID);
}

// A monster without an adventure is left out here and so from the total of monsters.
std::vector<MonsterDef*> MonsterSummaryHandler::Monsters()
{
    std::vector<MonsterDef*> found;
    for (const Ref<MonsterDef>& monster : OstvarsGameDataSet::Instance().MonsterDefines())
        if (!monster->Adventures.empty())
            found.push_back(monster);
    return found;
}

// Bosses that live nowhere yet count, too.
void MonsterSummaryHandler::ReadData(const Json& all)
{
    Clear();
    seen = SafeRead::ListLong(all, "monster"_sym);
    std::int32_t seenMonsters = 0, seenBosses = 0, bosses = 0;
    const std::vector<MonsterDef*> monsters = Monsters();
    for (const MonsterDef* const monster : monsters) {
        const bool isSeen = DataSummaryUtils::HasBit(seen, monster->ID);
        seenMonsters += isSeen;
        seenBosses += isSeen && monster->Boss;
    }
    for (const Ref<MonsterDef>& monster : OstvarsGameDataSet::Instance().MonsterDefines())
        bosses += monster->Boss;
    const auto total = std::int32_t(monsters.size());
    AddProgressStat("monsters_seen"_sym, {}, seenMonsters, total, false);
    AddProgressStat("boss_monsters_seen"_sym, {}, seenBosses, bosses, false);
    // Bosses without an adventure are in bosses but not in total, so the difference could drop
    // below 0; a total of 3 with 5 bosses gives 0.
    AddProgressStat("non_boss_monsters_seen"_sym, {}, seenMonsters - seenBosses, std::max(total - bosses, 0), false);
}

// Tries three sources and stops at the first that yields anything: the animations of the attacks,
// then the base attack id, then the monster's tags. Attacks animated as ranged, melee and ranged
// again give "Ranged, Melee", since each kind is listed once in order of appearance.
std::string MonsterSummaryHandler::GetPrintableMonsterAttackList(const MonsterDef& monster)
{
    std::vector<std::string> kinds; // in the order of the attacks
    const auto addIf = [&kinds](bool hasIt, const std::string& kind) {
        if (hasIt && std::ranges::find(kinds, kind) == kinds.end())
            kinds.push_back(kind);
    };
    const std::string melee = Text("collections_monster_attack_melee"_sym, "Melee");
    const std::string ranged = Text("collections_monster_attack_ranged"_sym, "Ranged");
    // An attack without animation info is passed over; if that leaves no kind, the steps below
    // decide.
    for (const Ref<MonsterAttack>& attack : monster.AvailableAttacks())
        if (const AttackAnimationInfo* const animation = attack->GetAttackDef().AnimationInfo()) {
            addIf(animation->Type == AttackType::MELEE, melee);
            addIf(animation->Type == AttackType::RANGED, ranged);
        }
    if (kinds.empty()) {
        constexpr std::int32_t usualMelee = 21, usualRanged = 22;
        addIf(monster.BaseAttackID == usualMelee, melee);
        addIf(monster.BaseAttackID == usualRanged, ranged);
    }
    if (kinds.empty()) {
        addIf(monster.HasTag("melee"_sym), melee);
        addIf(monster.HasTag("ranged"_sym), ranged);
    }
    return kinds.empty() ? Text("collections_monster_attack_none"_sym, "No Attack") : base::Join(kinds, ", ");
}

// Without the enemy_hover_tags rule the list is empty, and so is every printed tag list.
std::vector<Symbol> MonsterSummaryHandler::DisplayTags()
{
    const GameRuleDef* const rule = OstvarsGameDataSet::Instance().GetGameRuleDefByRuleName("enemy_hover_tags"_sym);
    return rule ? SafeRead::ListSymbol(rule->Rule, "tags"_sym) : std::vector<Symbol>();
}

// Keeps the order of the monster's own tags, not that of the display list. Each is looked up under
// "tag_" plus its name, as in tag_melee, with the bare tag as the default text.
std::string MonsterSummaryHandler::GetPrintableMonsterTagList(const MonsterDef& monster)
{
    std::vector<std::string> names;
    const std::vector<Symbol> shown = DisplayTags();
    for (const Symbol tag : monster.Tags())
        if (std::ranges::find(shown, tag) != shown.end())
            names.push_back(Text(Symbol("tag_" + std::string(tag.Text())), tag.Text()));
    return base::Join(names, ", ");
}

// --- Its page

void MonsterSummaryHandler::PopulateStatPanel(StatPanel& panel)
{
    if (!page)
        page = New<CollectionMonsterPanel>();
    panel.addChild(page);
}

void MonsterSummaryHandler::InitStatPanel(StatPanel&, bool)
{
    page->ShowProgress(*this);
}

void MonsterSummaryHandler::LayoutStatPanel(StatPanel&, std::int32_t width, std::int32_t height)
{
    page->Layout(width, height);
}

}
