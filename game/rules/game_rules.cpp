/*
 * Collects the rules that alter a campaign and keeps their effects in step with the current area.
 * The constructor sets default values and reads the default rules. Changes added before InitActive
 * wait in a list, since starting one needs the controller; later ones start at once, except those
 * read for an area, which AreaChanged starts itself. AreaChanged also ends the rules of the area
 * that is left, and Clear undoes everything. The lookups at the end fall back to a neutral result
 * when no rule matches.
 */
#include "game/rules/game_rules.h"

#include "base/scoped.h"
#include "base/text.h"
#include "engine/core/util/utils_collections.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/battle/formation_def.h"
#include "game/defs/game_rule_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/game_text.h"
#include "game/rules/byarea/change_area_quest.h"

namespace game
{

namespace
{

// Ten places in four columns, the front first.
const Json& DefaultFormation()
{
    // Parsed once, on the first call. The numbers in "adj" are zero-based positions in this same
    // list and run both ways: place 0 names 1 and 2, and both name 0. Moving or removing a place
    // means renumbering the others.
    static const Json layout = *Json::Parse(R"({"type": "formation", "name": "Default Formation", "formation": [
        {"x": 60, "y": 30, "col": 0, "adj": [1, 2]},
        {"x": 40, "y": 20, "col": 1, "adj": [0, 2, 3, 4]},
        {"x": 40, "y": 40, "col": 1, "adj": [0, 1, 4, 5]},
        {"x": 20, "y": 10, "col": 2, "adj": [1, 4, 6, 7]},
        {"x": 20, "y": 30, "col": 2, "adj": [1, 2, 3, 5, 7, 8]},
        {"x": 20, "y": 50, "col": 2, "adj": [2, 4, 8, 9]},
        {"x": 0, "y": 0, "col": 3, "adj": [3, 7]},
        {"x": 0, "y": 20, "col": 3, "adj": [3, 4, 6, 8]},
        {"x": 0, "y": 40, "col": 3, "adj": [4, 5, 7, 9]},
        {"x": 0, "y": 60, "col": 3, "adj": [5, 8]}]})");
    return layout;
}

template <class... T>
void MakeSchedules(ByArea<T>&... schedules)
{
    ((schedules = New<ChangeByArea<T>>()), ...);
}

}

GameRules::GameRules()
{
    MakeSchedules(GoldMultiplierByArea, AreaWeather, DoodadOverrides, ForceCinematics, SkipBossLoot, DisableHotkeys,
        BlockGamepadInput, GlobalEffects, MonsterReplaceMonstersByID, AdditionalBosses, RandomMonsterWaves,
        StaticMonsters, MinAreaUniversalMonsterEffects, LockedSlots, Escorts, HeroDeathWipes, FormationRemoval);
    SlotOffsets = New<SlotOffsetSet>();
    Formation = New<FormationDef>();
    Formation->ReadData(DefaultFormation());
    Formation->Name = Text("default_formation_name"_sym, "Text Not Found");

    // Each rule of the server is also a change with its name as type.
    Json::List defaults;
    for (const auto& [name, def] : OstvarsGameDataSet::Instance().GameRuleDefinesByRuleName()) {
        Json& rule = defaults.emplace_back(def->Rule);
        rule.Set("type"_sym, name);
    }
    ReadGameChanges(defaults, "Defaults");
}

// --- Rules that act during play

void GameRules::AddActiveGameChange(Ref<IActiveGameChange> change)
{
    // Adding the same change again has no effect, so it can't be applied or removed twice.
    if (engine::Utils::Contains(activeGameChanges, change))
        return;
    activeGameChanges.push_back(change);
    if (readsAreaRules)
        areaOnlyActiveGameChanges.push_back(change);
    else if (controller)
        Start(*change, *controller); // a rule that another rule has added during play starts at once
}

void GameRules::Start(IActiveGameChange& change, OstvarsGameController& party)
{
    // Add fails for a change that has already started, which keeps ApplyEffects from running
    // twice.
    if (!started.Add(&change))
        return;
    // The schedule must know the area before ApplyEffects. The result doesn't matter here, as the
    // effects are applied either way.
    if (auto* const schedule = dynamic_cast<IChangeByArea*>(&change))
        schedule->SetNewAreaAndCheckForChange(party.ActiveCampaign().CurrentAreaID());
    change.ApplyEffects(party);
}

// The first area may come before InitActive.
void GameRules::TellOfArea(IActiveGameChange& change, std::int32_t level, OstvarsGameController& party)
{
    if (auto* const listener = dynamic_cast<IManualActiveGameChange*>(&change))
        listener->HandleAreaChanged(level);
    auto* const schedule = dynamic_cast<IChangeByArea*>(&change);
    // A change that hasn't started is skipped before its schedule moves; Start will set the area.
    // By the time RemoveEffects runs below, the schedule already stands at the new area, so it
    // must undo what was really applied.
    if (!started.Contains(&change) || !schedule || !schedule->SetNewAreaAndCheckForChange(level))
        return;
    change.RemoveEffects();
    change.ApplyEffects(party);
    party.ActiveCampaign().DisplayValuesUpdated(AnimateDPSMode::Default, false, true);
}

void GameRules::InitActive(OstvarsGameController& party)
{
    controller = &party;
    // Loops over a copy because a starting change may add others to the list. Those start by
    // themselves, as the controller is already set.
    for (const Ref<IActiveGameChange>& change : std::vector(activeGameChanges))
        Start(*change, party);
}

// The rules of the area that is left hear of the new one before they end.
void GameRules::AreaChanged(std::int32_t level, OstvarsGameController& party)
{
    for (const Ref<IActiveGameChange>& change : std::vector(activeGameChanges))
        TellOfArea(*change, level, party);
    for (const Ref<IActiveGameChange>& change : std::exchange(areaOnlyActiveGameChanges, {})) {
        std::erase(activeGameChanges, change);
        // Forgetting the change lets the same object start again if it is added later.
        started.Remove(change.Get());
        change->RemoveEffects();
    }
    if (const AreaLevel* const area = party.GetArea().GetAreaLevel()) {
        // While this flag is set, AddActiveGameChange only queues the changes, and the loop below
        // starts them.
        const base::Scoped reading(readsAreaRules, true);
        ReadGameChanges(area->GetAreaDef().ActiveGameChanges, base::Concat("Area", area->Level()));
    }
    for (const Ref<IActiveGameChange>& change : std::vector(areaOnlyActiveGameChanges)) {
        Start(*change, party);
        TellOfArea(*change, level, party);
    }
}

void GameRules::Clear()
{
    controller = nullptr;
    started.Clear();
    areaOnlyActiveGameChanges.clear();
    // Changes that never started also get this call, so RemoveEffects has to cope with nothing
    // having been applied.
    for (const Ref<IActiveGameChange>& change : std::exchange(activeGameChanges, {}))
        change->RemoveEffects();
}

// --- By level

std::int32_t GameRules::GetQuestRequirementMultByArea(std::int32_t level) const
{
    return QuestRequirementMults.Get(level, 1);
}

std::optional<std::string> GameRules::GetQuestTextOverrideByArea(std::int32_t level) const
{
    // An override with empty text still counts as one; only a missing entry gives nullopt.
    const std::string* const text = QuestTextOverrides.Find(level);
    return text ? std::optional(*text) : std::nullopt;
}

AreaDef& GameRules::GetRulesArea(std::int32_t level, std::int32_t place, AreaDef& area) const
{
    // The first change that applies wins, so the order of the list matters.
    for (const Ref<ChangeAreaQuest>& change : ChangeAreaQuests)
        if (change->AppliesToArea(level, place))
            return change->GetAreaDefReplacement(place, area);
    return area;
}

// --- Special attacks of monsters

void GameRules::AddSpecialAttackHandlerOverride(const Json& rule)
{
    // Rules for the same handler merge, and the later value wins: {a: 1, b: 2} followed by {b: 3}
    // leaves a at 1 and b at 3.
    Dictionary<Symbol, Json>& values
        = specialAttackOverrides[rule.Has("attack_handler"_sym) ? SafeRead::GetSymbol(rule, "attack_handler"_sym)
                                                                : "unknown"_sym];
    for (const auto& [key, value] : *rule.AsDictionary())
        if (!key.Equals("type"_sym) && !key.Equals("attack_handler"_sym))
            values[key.AsSymbol()] = value;
}

const Json* GameRules::GetSpecialAttackHandlerOverride(Symbol attackHandler, Symbol valueName) const
{
    const auto* const values = specialAttackOverrides.Find(attackHandler);
    // Null means that either the handler or the value has no override.
    return values ? values->Find(valueName) : nullptr;
}

}
