/*
 * Spawns monsters as the JSON data of an effect asks. SpawnMonsters rolls the chance, collects the
 * kinds and the count, then makes a fresh definition for each monster, adjusts it and hands it to
 * the area. A monster appears beside the source through SpawnAt, or goes through the area's own
 * spawning, staggered or not. If the whole batch is to count as one for quests, its definitions
 * start with quest counting off, and a shared QuestGroup turns it on again for the last one
 * killed.
 */
#include "base/subscriptions.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/monster_generator.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/effects/actions/instant_actions.h"

namespace game::InstantActions
{

namespace
{

// A group that counts once for a quest, when its last member dies.
class QuestGroup : public base::Object
{
public:
    explicit QuestGroup(OstvarsGameController& controller) : controller(controller) { }
    void Add(Monster& monster)
    {
        // Listening starts with the first member, so a group that never gets one registers nothing
        // and simply goes away with its last reference. Lingering keeps the group alive after
        // SpawnMonsters has returned.
        if (monsters.IsEmpty()) {
            controller.Lingering().Add(this);
            ActiveCampaignEventDispatcher& events = controller.ActiveCampaign().EventDispatcher();
            listeners(events.MonsterKilledPreDeactivate, Bind<&QuestGroup::MonsterKilled>(this));
            listeners(events.AreaChanged, Bind<&QuestGroup::End>(this));
        }
        monsters.Add(&monster);
    }

private:
    void MonsterKilled(ActiveCampaignData&, Monster& monster)
    {
        // The event comes for kills outside the group too; Remove fails for those. With three
        // members, the first two kills leave two and one in the set and stop here, and the third
        // empties it and goes on.
        if (!monsters.Remove(Weak<Monster>(&monster)) || !monsters.IsEmpty())
            return;
        // Set while the kill is still being handled, before the monster is deactivated.
        // SpawnMonsters had switched the flag off in this monster's own definition.
        monster.Def().CountsForQuests = true;
        monster.Def().GooberCountMax.reset();
        End();
    }
    // Also runs when the area changes, so a group whose members weren't all killed ends without
    // counting. Leaving Lingering comes last, as that may release the last reference to this
    // object.
    void End()
    {
        monsters.Clear();
        listeners.Clear();
        controller.Lingering().Remove(this);
    }

    OstvarsGameController& controller;
    Set<Weak<Monster>> monsters;
    base::Subscriptions listeners;
};

// Joins the three sources in a fixed order and keeps duplicates, which take more turns: a
// monster_id of 5 with monster_ids 7 and 7 gives 5, 7, 7.
std::vector<std::int32_t> KindsToSpawn(const ActionCall& call)
{
    const Json& data = call.Data();
    std::vector<std::int32_t> kinds;
    if (data.Has("monster_id"_sym))
        kinds.push_back(SafeRead::Int(data, "monster_id"_sym));
    for (const std::int32_t kind : SafeRead::ListInt(data, "monster_ids"_sym))
        kinds.push_back(kind);
    if (const Monster* const target = call.TargetMonster();
        target && SafeRead::Bool(data, "use_effect_target_monster_id"_sym))
        kinds.push_back(target->Def().ID);
    return kinds;
}

// Without a count, each entry of kinds gets one turn. The result may be zero or negative when
// max_on_screen is already reached; the caller's loop then doesn't run.
std::int32_t CountToSpawn(const ActionCall& call, const std::vector<std::int32_t>& kinds)
{
    const Json& data = call.Data();
    auto count = SafeRead::Count(data, "count"_sym, static_cast<std::int32_t>(kinds.size()));
    if (data.Has("min_count"_sym) && data.Has("max_count"_sym)) {
        const std::int32_t least = SafeRead::Count(data, "min_count"_sym);
        // The upper bound is never below min_count: 2 and 5 ask for GetRandom(2, 6), while 4 and 1
        // ask for GetRandom(4, 5).
        count = engine::Utils::GetRandom(least, std::max(least, SafeRead::Count(data, "max_count"_sym)) + 1);
    }
    if (data.Has("max_on_screen"_sym)) {
        std::int32_t there = 0;
        for (const std::int32_t kind : kinds)
            there += static_cast<std::int32_t>(std::ranges::count_if(call.Controller.GetArea().ActiveMonsters(),
                [kind](const Ref<Monster>& monster) { return monster->Def().ID == kind; }));
        // With max_on_screen 5 and four already active, a count of 3 becomes 1.
        count = std::min(count, SafeRead::Int(data, "max_on_screen"_sym) - there);
    }
    return count;
}

// The source's place. All monsters but the first stand a little beside it.
Vector2 PlaceNear(const Monster& source, bool isFirst, const GamePlayAreaRect& play)
{
    const auto scatter
        = [](float range) { return std::trunc(static_cast<float>(engine::Utils::RandomDouble()) * range - range / 2); };
    const Rect& area = play.PlayArea();
    Vector2 place{std::trunc(source.X()), std::trunc(source.Y())};
    // Offsets are whole numbers, up to 75 either way across and 150 up or down. The result is then
    // held right of the play area's left edge and within its height.
    if (!isFirst)
        place = place + Vector2{scatter(150), scatter(300)};
    return {std::max(place.x, static_cast<float>(play.PlayAreaLeft())),
        std::clamp(place.y, std::trunc(area.y), std::trunc(area.y + area.height))};
}

Monster* SpawnAt(Monster& source, const ActionCall& call, Ref<MonsterDef> def, bool isFirst)
{
    const Json& data = call.Data();
    Area& area = call.Controller.GetArea();
    MonsterGenerator* const generator = source.GetMonsterGenerator();
    Monster* const monster = area.ActivateMonster(
        std::move(def), generator, PlaceNear(source, isFirst, call.Controller.PlayAreaRect()), false);
    if (!monster)
        return nullptr;
    if (generator)
        generator->AddChainedMonster(source, *monster);
    monster->DoneTransitioning();
    if (SafeRead::Bool(data, "pass_source_monster_power_boost"_sym))
        monster->SetBossPowerBoostStacks(source.BossPowerBoostStacks());
    // Comes after the stacks are copied, so that setting them can't overwrite this increase.
    if (SafeRead::Bool(data, "increment_monster_power_boost"_sym))
        monster->IncreasePower();
    return monster;
}

}

void SpawnMonsters(const ActionCall& call)
{
    const Json& data = call.Data();
    Area& area = call.Controller.GetArea();
    // A chance of zero means no roll at all. With 0.25, a draw of 0.2 goes on and one of 0.3
    // spawns nothing.
    const double chance = SafeRead::Double(data, "chance"_sym);
    if (!area.Active() || !area.GetAreaLevel() || (chance > 0 && engine::Utils::RandomDouble() > chance))
        return;
    const std::vector<std::int32_t> kinds = KindsToSpawn(call);
    if (kinds.empty())
        return;
    const std::int32_t count = CountToSpawn(call, kinds);
    const bool atSource = SafeRead::Bool(data, "spawn_at_source_position"_sym);
    // Has no effect at the source's position or with a quest group, whose members must be handed
    // to Add by the callback of SpawnMonster.
    const float stagger = SafeRead::Float(data, "spawn_stagger_time"_sym);
    Monster* const source = call.SourceMonster();
    Ref<QuestGroup> group;
    if (SafeRead::Bool(data, "all_spawned_count_for_single_quest_progress"_sym))
        group = New<QuestGroup>(call.Controller);

    for (std::int32_t i = 0; i < count; ++i) {
        // Taking turns, two kinds and a count of 5 give indexes 0, 1, 0, 1, 0. At random, a draw
        // of 0.7 among three kinds gives 2.1, cut to index 2.
        const std::size_t at = SafeRead::Bool(data, "randomize_monster"_sym)
            ? static_cast<std::size_t>(engine::Utils::RandomDouble() * static_cast<double>(kinds.size()))
            : static_cast<std::size_t>(i) % kinds.size();
        const Ref<MonsterDef> def = area.GetAreaLevel()->CreateMonsterDef(kinds[at], data["monster_properties"_sym]);
        if (!def)
            return;
        // Tests the kind's own flag, before the source's flag may replace it below. A skipped boss
        // still uses up its turn, so fewer monsters appear.
        if (def->Boss && SafeRead::Bool(data, "ignore_bosses"_sym))
            continue;
        if (source && SafeRead::Bool(data, "pass_source_monster_boss"_sym))
            def->Boss = source->Def().Boss;
        if (source && SafeRead::Bool(data, "pass_source_monster_power_boost"_sym))
            def->PowerBoosts = source->Def().PowerBoosts;
        if (group)
            def->CountsForQuests = false;
        if (atSource) {
            if (!source)
                continue;
            Monster* const monster = SpawnAt(*source, call, def, i == 0);
            if (!monster)
                return;
            if (group)
                group->Add(*monster);
        } else if (stagger > 0 && !group)
            area.SpawnMonsterStagger(def, stagger);
        else
            area.SpawnMonster(def,
                group ? Bind(group, [group](Monster& monster) { group->Add(monster); }) : Callback<void(Monster&)>());
    }
}

}
