/*
 * Maps the type name of a change in the data to a function that writes it into the rules.
 * ReadGameChanges goes through a list in order, finds the reader for each type in the table and
 * calls it with a Change, which bundles the rules and the data. Most readers come from small
 * factories that take a pointer to a field of the rules and return a function; changes with their
 * own logic have a function by hand. Some readers replace what an earlier change set and others
 * add to it, so the order of the changes matters.
 */
#include "base/log.h"
#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/battle/formation_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/rules/active/add_game_rules_at_area.h"
#include "game/rules/active/buff_display_by_area.h"
#include "game/rules/active/damage_hero_on_monster_spawn.h"
#include "game/rules/active/darken_by_area.h"
#include "game/rules/active/gradient_darkness_overlay_game_change.h"
#include "game/rules/active/hero_effect_on_attack.h"
#include "game/rules/active/hide_ui_by_area.h"
#include "game/rules/active/invincible_boss_dragon_ally.h"
#include "game/rules/active/limit_hero_area_use.h"
#include "game/rules/active/locked_slot_active_game_change.h"
#include "game/rules/active/monster_group_provides_effects_for_monster_group.h"
#include "game/rules/active/monster_kills_damage_heroes.h"
#include "game/rules/active/monster_power_up.h"
#include "game/rules/active/moving_damage_over_time.h"
#include "game/rules/active/moving_effects.h"
#include "game/rules/active/on_valdrun_move.h"
#include "game/rules/active/perma_death.h"
#include "game/rules/active/perma_unavailable.h"
#include "game/rules/active/persistent_balanced_global_effects.h"
#include "game/rules/active/prepend_cinematic_text.h"
#include "game/rules/active/random_ostvar_damage.h"
#include "game/rules/active/remove_hero_at_area.h"
#include "game/rules/active/remove_hero_on_monster_attack.h"
#include "game/rules/active/remove_hero_on_timer.h"
#include "game/rules/active/slot_dot.h"
#include "game/rules/active/slot_effects.h"
#include "game/rules/active/spawn_monster_timer.h"
#include "game/rules/active/stacking_active_effect.h"
#include "game/rules/active/time_out_game_rule.h"
#include "game/rules/active/timed_visual_effects_cause_effects.h"
#include "game/rules/active/valdrun_death_stacks_effect.h"
#include "game/rules/byarea/allowed_heroes_info.h"
#include "game/rules/byarea/change_area_quest.h"
#include "game/rules/byarea/effect_strength_by_area.h"
#include "game/rules/byarea/goober_steal.h"
#include "game/rules/byarea/guaranteed_monsters.h"
#include "game/rules/byarea/hero_rules.h"
#include "game/rules/byarea/monster_duplicates_info.h"
#include "game/rules/byarea/restrict_allowed_slots_info.h"
#include "game/rules/game_rules.h"

// The table of game changes: the function that applies each type to the rules. A change is a dictionary with its
// "type"; unknown types do nothing.
namespace game
{

namespace
{

// What a reader gets to work with. It holds references and a view but owns nothing, so it is good
// only during the call; the factories below capture fields and keys, never a change.
struct Change {
    GameRules& rules;
    const Json& data;
    std::string_view source;

    // The fallback can be chosen because some callers must tell a missing number from 0: Cap
    // passes -1, MonsterLevelOffsets the value already in force.
    std::int32_t Int(Symbol key, std::int32_t fallback = 0) const { return SafeRead::Int(data, key, fallback); }
    double Double(Symbol key) const { return SafeRead::Double(data, key); }
    std::vector<std::int32_t> Ints(Symbol key) const { return SafeRead::ListInt(data, key); }
};
using Reader = std::function<void(const Change&)>;

// --- Readers for several types

template <class T>
T Read(const Json& data, Symbol key)
{
    // The type of the field picks the branch at compile time. The vector has to be tested before
    // the last branch, since it has a value_type too and would be taken for an optional there.
    if constexpr (std::is_same_v<T, bool>)
        return SafeRead::Bool(data, key);
    else if constexpr (std::is_same_v<T, std::int32_t>)
        return SafeRead::Int(data, key);
    else if constexpr (std::is_same_v<T, float>)
        return SafeRead::Float(data, key);
    else if constexpr (std::is_same_v<T, double>)
        return SafeRead::Double(data, key);
    else if constexpr (std::is_same_v<T, std::vector<std::int32_t>>)
        return SafeRead::ListInt(data, key);
    else
        return Read<typename T::value_type>(data, key); // an optional gets a value in any case
}

// Writes even when the key is missing: the field then gets what SafeRead returns for no value, and
// a value from an earlier change is lost. Use ValueIfPresent where it should survive.
template <class T>
Reader Value(T GameRules::* field, Symbol key)
{
    // Captures by copy, since the factory's arguments are gone by the time the reader runs.
    return [=](const Change& change) { change.rules.*field = Read<T>(change.data, key); };
}

// For changes that may name just some of several fields, as those of GoldIcons do. A missing key
// leaves the field alone.
template <class T>
Reader ValueIfPresent(T GameRules::* field, Symbol key)
{
    return [=](const Change& change) {
        if (change.data.Has(key))
            change.rules.*field = Read<T>(change.data, key);
    };
}

// Doesn't look at the data: that the change is there is enough, whatever else its dictionary says.
Reader Switch(bool GameRules::* field, bool to)
{
    return [=](const Change& change) { change.rules.*field = to; };
}

// −1 is no value.
Reader Cap(std::optional<std::int32_t> GameRules::* field, Symbol key)
{
    // A change without the key also takes away the cap of an earlier change, while 0 is stored as
    // a cap of 0.
    return [=](const Change& change) {
        const std::int32_t cap = change.Int(key, -1);
        change.rules.*field = cap == -1 ? std::nullopt : std::optional(cap);
    };
}

// Adds to the ids of earlier changes and doesn't look for duplicates, so an id may be in the list
// twice.
Reader AddIDs(std::vector<std::int32_t> GameRules::* field, Symbol key)
{
    return [=](const Change& change) {
        for (const std::int32_t id : change.Ints(key))
            (change.rules.*field).push_back(id);
    };
}

// Adds one id in any case: if the key is missing, that is the 0 which Int has as its fallback.
Reader AddID(std::vector<std::int32_t> GameRules::* field, Symbol key)
{
    return [=](const Change& change) { (change.rules.*field).push_back(change.Int(key)); };
}

// The counterpart of AddIDs for sets, where an id that comes again makes no difference.
void AddAll(Set<std::int32_t>& set, const std::vector<std::int32_t>& ids)
{
    for (const std::int32_t id : ids)
        set.Add(id);
}

// The new object reads the whole dictionary of the change and takes the place of an older one, so
// of two changes of such a type the later one counts and nothing is merged.
template <class T>
Reader Object(Ref<T> GameRules::* field)
{
    return [=](const Change& change) { change.rules.*field = New<T>(change.data); };
}

// Gives the rules an object of its own for each change. Unlike Object it replaces nothing, so two
// changes of the same type lead to two calls of AddActiveGameChange.
template <class T>
void Active(const Change& change)
{
    change.rules.AddActiveGameChange(New<T>(change.data));
}

// Entries from a list, which may repeat.
template <class T>
void AddEntries(ChangeByArea<T>& schedule, const Json& data, Symbol list)
{
    // These settings belong to the schedule, not to the entries. On a schedule that has entries
    // already, predictable_random and recheck_every_area are overwritten even when missing, while
    // a loop stays unless the data has its own loop_at.
    schedule.ReadLoopAt(data);
    for (const Json* entry : SafeRead::ListDictStrObj(data, list))
        schedule.AddChange(New<T>(*entry));
}

// The same, or one entry from the change itself, which doesn't repeat.
template <class T>
void AddEntries(ChangeByArea<T>& schedule, const Json& data)
{
    // The presence of the key decides, not what it holds: an empty by_area gives no entries at
    // all, and the change isn't read as an entry instead.
    if (data.Has("by_area"_sym))
        AddEntries(schedule, data, "by_area"_sym);
    else
        schedule.AddChange(New<T>(data));
}

// A new schedule in place of the old one.
template <class T>
Reader Schedule(ByArea<T> GameRules::* field)
{
    // The schedule is new for each change, so entries, loop and current index of the former one
    // don't carry over.
    return [=](const Change& change) {
        const auto schedule = New<ChangeByArea<T>>();
        AddEntries(*schedule, change.data);
        change.rules.*field = schedule;
    };
}

// Schedule for changes whose only entry may repeat, too.
template <class T>
Reader RepeatedSchedule(ByArea<T> GameRules::* field)
{
    return [=](const Change& change) {
        // Schedule must run first, as it puts a new object into the field and a loop read before
        // would be lost with the old one. In the list form the loop is read a second time from the
        // same data, which changes nothing.
        Schedule(field)(change);
        (change.rules.*field)->ReadLoopAt(change.data);
    };
}

// Schedule for changes that always have a list.
template <class T>
Reader ListedSchedule(ByArea<T> GameRules::* field)
{
    // Names the list itself, so a change without by_area isn't taken for an entry, as Schedule
    // would take it.
    return [=](const Change& change) {
        const auto schedule = New<ChangeByArea<T>>();
        AddEntries(*schedule, change.data, "by_area"_sym);
        change.rules.*field = schedule;
    };
}

// Entries that act during play.
template <class S>
void ActiveSchedule(const Change& change)
{
    Ref<S> schedule;
    // A schedule with settings of its own besides the entries takes the Json in its constructor;
    // one without, like CapTimeScaleByArea, is built empty. Adding such a constructor to a class
    // is enough to switch it to the first branch.
    if constexpr (std::is_constructible_v<S, const Json&>)
        schedule = New<S>(change.data);
    else
        schedule = New<S>();
    // AddEntries deduces the class of the entries from the ChangeByArea that S derives from. The
    // entries go in before the rules get to see the schedule.
    AddEntries(*schedule, change.data);
    change.rules.AddActiveGameChange(schedule);
}

// More entries for a schedule that is there.
template <class T>
Reader AddTo(ByArea<T> GameRules::* field)
{
    // Counts on the field holding a schedule from the start, since it isn't created here. The
    // entry lands at the place its MinArea gives it, and loop settings in the change aren't read.
    return [=](const Change& change) { (change.rules.*field)->AddChange(New<T>(change.data)); };
}

template <class T>
Reader AddListTo(ByArea<T> GameRules::* field, Symbol list)
{
    // Also reads the loop settings, which then hold for the whole schedule, including entries that
    // earlier changes have put there.
    return [=](const Change& change) { AddEntries(*(change.rules.*field), change.data, list); };
}

// --- Properties of monsters

void AddMonsterProperties(const Change& change)
{
    (SafeRead::Bool(change.data, "affects_bosses"_sym) ? change.rules.AddedBossMonsterProperties
                                                       : change.rules.AddedMonsterProperties)
        = SafeRead::DictStrObj(change.data, "properties"_sym);
}

// Gathers the properties for equal flags in one dictionary, in which later values win: health 2
// and speed 1, followed by a change with speed 3, give health 2 and speed 3.
template <class Flags>
void Merge(std::vector<std::pair<Flags, Json>>& all, const Flags& flags, const Json& properties)
{
    // Compares just the flags of each pair. The search is linear and the vector keeps the order in
    // which the flags first came up.
    const auto same = std::ranges::find(all, flags, &std::pair<Flags, Json>::first);
    // A new entry starts as an empty dictionary, because AsDictionary below must not give null.
    // The reference is good only until the vector grows again, so it isn't kept beyond this call.
    Json& known = same == all.end() ? all.emplace_back(flags, Json(Json::Dictionary())).second : same->second;
    if (const Json::Dictionary* const fields = properties.AsDictionary())
        for (const auto& [key, value] : *fields)
            (*known.AsDictionary())[key] = value;
}

// The control flag is part of what Merge looks for, so it is read once and goes with every id of
// the change. Properties for an id that has come up before are merged with the known ones instead
// of replacing them.
void AddMonsterPropertiesByID(const Change& change)
{
    const AddedPropertyControlFlag bossLevels = ReadControlFlag(change.data, "affects_boss_levels"_sym);
    for (const auto& [id, properties] : SafeRead::DictIntObj(change.data, "by_id"_sym))
        Merge(change.rules.AddedMonsterPropertiesByID, {id, bossLevels}, *properties);
}

// Works as for ids, but with two control flags beside the tags. The text of the tags is copied
// into the flags as it stands and isn't taken apart here.
void AddMonsterPropertiesByTag(const Change& change)
{
    const AddedPropertyControlFlag bosses = ReadControlFlag(change.data, "affects_bosses"_sym);
    const AddedPropertyControlFlag bossLevels = ReadControlFlag(change.data, "affects_boss_levels"_sym);
    for (const auto& [tags, properties] : *SafeRead::DictStrObj(change.data, "by_tag"_sym).AsDictionary())
        Merge(change.rules.AddedMonsterPropertiesByTag, {std::string(tags.Text()), bosses, bossLevels}, properties);
}

// --- Effects

std::vector<Ref<EffectDef>> ReadEffects(std::span<const Json> list)
{
    std::vector<Ref<EffectDef>> effects = EffectDef::GetEffectDefsFromJSONObjectList(list);
    // Drops the entries that gave no effect, so callers can use each pointer unchecked, and a list
    // with nothing usable in it looks like an empty one.
    std::erase(effects, nullptr);
    return effects;
}

// Serves three types of change; the template argument only sets Random, and the singular and
// plural names both accept either form of the data.
template <bool random>
void EffectsWhenMonsterKilled(const Change& change)
{
    const Json& data = change.data;
    EffectsWhenMonsterKilledInfo info;
    info.NeedsHero = SafeRead::Bool(data, "needs_hero"_sym, true);
    info.Random = random;
    // A single effect is passed as a span of one, so both forms take the same path. If both keys
    // are present, effect wins and effects isn't read.
    info.Effects
        = data.Has("effect"_sym) ? ReadEffects({&data["effect"_sym], 1}) : ReadEffects(data["effects"_sym].Items());
    if (data.Has("monster_ids"_sym))
        info.MonsterIds = change.Ints("monster_ids"_sym);
    // Without a usable effect the change leaves no trace in the rules. Otherwise it comes on top
    // of those from earlier changes.
    if (!info.Effects.empty())
        change.rules.EffectsWhenMonsterKilled.push_back(std::move(info));
}

void WeatherEffects(const Change& change)
{
    // Starts from nothing, so a later change replaces the effects of all weathers, even of those
    // it doesn't name.
    change.rules.WeatherEffects.Clear();
    for (const auto& [weather, list] : *SafeRead::DictStrObj(change.data, "weather_effects"_sym).AsDictionary()) {
        std::vector<Ref<EffectDef>>& effects
            = change.rules.WeatherEffects[AreaDef::GetWeatherFromString(weather.AsSymbol())];
        // Appends instead of assigning, so if two names give the same weather, the effects of both
        // count.
        for (Ref<EffectDef>& effect : ReadEffects(list.Items()))
            effects.push_back(std::move(effect));
    }
}

// The two forms end up in different fields: by_area sets a new schedule in
// MinAreaUniversalMonsterEffects, the other form files its effects under one monster id in
// MonsterEffects.
void MonsterHasEffects(const Change& change)
{
    if (change.data.Has("by_area"_sym)) {
        Schedule (&GameRules::MinAreaUniversalMonsterEffects)(change);
        return;
    }
    const auto info = New<MonsterEffectsInfo>(change.data);
    // Add refuses an id that is known, so here an earlier change wins over a later one, unlike
    // with most fields set by Value or Object.
    if (!change.rules.MonsterEffects.Add(info->MonsterID, info))
        base::Log::Warning(base::Concat("Monster ", info->MonsterID, " gets effects twice, the first ones count"));
}

// --- Quests

void QuestTextOverride(const Change& change)
{
    auto& texts = change.rules.QuestTextOverrides;
    // The overrides of an earlier change are dropped as a whole; the check for duplicates below
    // therefore concerns just the areas within one change.
    texts.Clear();
    for (const Json* entry : SafeRead::ListDictStrObj(change.data, "overrides"_sym)) {
        // The fallback of -1 makes a missing area fail the test below, while area 0 passes it.
        const std::int32_t area = SafeRead::Int(entry, "area"_sym, -1);
        const std::optional<std::string> text = SafeRead::FindString(entry, "quest_text"_sym);
        if (area < 0 || !text)
            base::Log::Warning("quest_text_override: An area and quest_text are required in each of the overrides.");
        else if (!texts.Add(area, *text))
            base::Log::Warning("quest_text_override: A quest text override for this area has already been found, this "
                               "is probably an error in the game change data.");
    }
}

// Reads the same kind of list as QuestTextOverride, but passes over entries it can't use without a
// warning.
void QuestRequirementMult(const Change& change)
{
    auto& factors = change.rules.QuestRequirementMults;
    factors.Clear();
    for (const Json* entry : SafeRead::ListDictStrObj(change.data, "overrides"_sym)) {
        const std::int32_t area = SafeRead::Int(entry, "area"_sym, -1);
        const std::int32_t factor = SafeRead::Int(entry, "quest_requirement_mult"_sym, 1);
        // A factor of 1 changes nothing and isn't stored. It therefore doesn't take the place of a
        // real one either: area 10 with 1 and then area 10 with 3 gives 3.
        if (area >= 0 && factor != 1)
            factors.Add(area, factor);
    }
}

// --- Others

void GoldAdjustment(const Change& change)
{
    if (change.data.Has("mult"_sym))
        change.rules.MonsterGoldMultiplier = change.Double("mult"_sym);
    // Stored as its inverse: a divisor of 4 gives a multiplier of 0.25. As it is read second, it
    // wins over mult if both are given, and 0 is passed over because it can't be divided by.
    if (const double divisor = change.Double("divisor"_sym); divisor != 0)
        change.rules.MonsterGoldMultiplier = 1 / divisor;
}

void GoldIcons(const Change& change)
{
    // Built at the first call and kept, as the readers depend on fields and keys but not on a
    // change. Each one leaves its field alone when the key is missing, so a change can swap a
    // single icon.
    static const std::vector<Reader> readers{
        ValueIfPresent(&GameRules::GoldIcon, "gold"_sym),
        ValueIfPresent(&GameRules::GoldIconLarge, "gold_large"_sym),
        ValueIfPresent(&GameRules::BonusGoldIcon, "bonus"_sym),
        ValueIfPresent(&GameRules::BonusGoldIconLarge, "bonus_large"_sym),
        ValueIfPresent(&GameRules::VosmariGoldIcon, "vosmari"_sym),
        ValueIfPresent(&GameRules::VosmariGoldIconLarge, "vosmari_large"_sym),
        ValueIfPresent(&GameRules::ShowOnGoldBanner, "banner"_sym),
        ValueIfPresent(&GameRules::GoldBannerOffsetX, "banner_offset_x"_sym),
        ValueIfPresent(&GameRules::GoldBannerOffsetY, "banner_offset_y"_sym),
    };
    for (const Reader& reader : readers)
        reader(change);
}

// Sets all of its fields from the one change, so a second force_reset doesn't inherit a flag from
// the first.
void ForceReset(const Change& change)
{
    change.rules.ForceResetArea = change.Int("area"_sym);
    change.rules.ForceResetAreaInstant = SafeRead::Bool(change.data, "instant"_sym);
    change.rules.AllowEarlyForceReset = SafeRead::Bool(change.data, "allow_early_force_reset"_sym);
}

// The values in force serve as fallbacks, so a change may name just some of them, and negative
// ones are raised to 0. With Health at 5, a change holding only a damage of -3 leaves Health at 5
// and sets Damage to 0.
void MonsterLevelOffsets(const Change& change)
{
    MonsterLevelOffsetsData& offsets = change.rules.MonsterLevelOffsets;
    offsets.Health = std::max(0, change.Int("health"_sym, offsets.Health));
    offsets.LevelMultiplier = std::max(0, change.Int("level_mult"_sym, offsets.LevelMultiplier));
    offsets.Damage = std::max(0, change.Int("damage"_sym, offsets.Damage));
    offsets.Gold = std::max(0, change.Int("gold"_sym, offsets.Gold));
}

void Formation(const Change& change)
{
    const auto formation = New<FormationDef>();
    formation->ReadData(change.data);
    // Tested before it is stored, so that an empty formation leaves the one from before in force.
    if (formation->Slots.empty())
        base::Log::Warning("A formation without slots is left out");
    else
        change.rules.Formation = formation;
}

void MaxActiveByTags(const Change& change)
{
    // The limits are replaced as a whole, not merged: one that only an earlier change had is gone.
    // The tags are kept as text beside their number.
    change.rules.MaxActiveValdrunsByTag.clear();
    for (const auto& [tags, most] : SafeRead::DictStrInt(change.data, "tag_maxes"_sym))
        change.rules.MaxActiveValdrunsByTag.emplace_back(tags.Text(), most);
}

// Clears the map first, so tags that only an earlier change named lose their weather.
void WeatherByTags(const Change& change)
{
    change.rules.WeatherByTags.Clear();
    for (const auto& [tag, weather] : SafeRead::DictStrStr(change.data, "weather_by_tags"_sym))
        change.rules.WeatherByTags[tag.AsSymbol()] = AreaDef::GetWeatherFromString(Symbol(weather));
}

// Sets up one hero as the key: the same object is reachable through the rules and runs as an
// active change, and depending on whether a hero is found, either the forced heroes or the escorts
// get an addition.
void KeyValdrun(const Change& change)
{
    GameRules& rules = change.rules;
    const auto key = New<KeyValdrunInfo>(change.data);
    rules.KeyValdrun = key;
    rules.AddActiveGameChange(key);
    // Keeps the object of an earlier force_use_heroes and adds to it. A force_use_heroes that
    // comes after this change replaces the object, and the hero added below goes with it.
    if (!rules.ForceUseHeroesInfo)
        rules.ForceUseHeroesInfo = New<ForceUseHeroes>(change.data);
    if (const Hero* const hero = key->GetKeyValdrun(rules))
        rules.ForceUseHeroesInfo->AddOverrideHero(hero->Def().ID, key->Slot, key->ForceSlot);
    else
        rules.Escorts->AddChange(New<EscortInfo>(change.data)); // an escort holds the hero's place
}

// Does by hand what Schedule does, because the entries need the rules besides their data. They
// keep a reference to them, so the rules have to outlive the schedule and must not be moved to
// another place in memory.
void RandomMonsterWaves(const Change& change)
{
    const auto schedule = New<ChangeByArea<RandomMonsterWaveInfo>>();
    if (change.data.Has("by_area"_sym)) {
        schedule->ReadLoopAt(change.data);
        for (const Json* entry : SafeRead::ListDictStrObj(change.data, "by_area"_sym))
            schedule->AddChange(New<RandomMonsterWaveInfo>(change.rules, *entry));
    } else
        schedule->AddChange(New<RandomMonsterWaveInfo>(change.rules, change.data));
    change.rules.RandomMonsterWaves = schedule;
}

// Adds to the schedule that is there, as slot_offset does, but takes a list and reads the loop
// settings. Each entry goes through AddData instead of being built here.
void SlotOffsets(const Change& change)
{
    change.rules.SlotOffsets->ReadLoopAt(change.data);
    for (const Json* entry : SafeRead::ListDictStrObj(change.data, "offsets"_sym))
        change.rules.SlotOffsets->AddData(*entry);
}

// Makes two active changes out of one: a PermaDeath and a T that gets a pointer to it, both from
// the same data. The death is added first. Each such change brings its own, which is separate from
// that of a perma_death.
template <class T>
void RemovesHeroes(const Change& change)
{
    const auto death = New<PermaDeath>(change.data);
    change.rules.AddActiveGameChange(death);
    change.rules.AddActiveGameChange(New<T>(change.data, death));
}

// --- The table

const Dictionary<Symbol, Reader>& Readers()
{
    using R = GameRules;
    // Built once at the first call, by which time the symbols and fields it names can be used
    // whatever the order of static initialization. A new type of change needs only an entry here;
    // lookup and ChangeTypes both go by this table.
    static const Dictionary<Symbol, Reader> readers{
        // Gold and drops
        {"boss_drops_buff"_sym, Object(&R::BossDropsBuff)},
        {"click_damage_settings"_sym, Object(&R::ClickDamageData)},
        {"gold_adjustment"_sym, GoldAdjustment},
        {"gold_adjustment_by_area"_sym, ListedSchedule(&R::GoldMultiplierByArea)},
        {"gold_bonus_adjustment"_sym, Object(&R::GoldBonusAdjustmentChange)},
        {"gold_icons"_sym, GoldIcons},
        {"gold_reduction_per_areas"_sym, Value(&R::GoldReductionPerAreas, "gold_reduction_per_areas"_sym)},
        {"gold_reduction_ratio"_sym, Value(&R::GoldReductionRatio, "gold_reduction_ratio"_sym)},
        {"idle_gold_rate"_sym, Value(&R::IdleGoldRateModifier, "multiplier"_sym)},
        {"idle_gold_rate_v2"_sym, Value(&R::IdleGoldRateModifierV2, "multiplier"_sym)},
        {"monster_drops_buff"_sym, Object(&R::MonsterDropsBuff)},
        {"no_offline_gold"_sym, Switch(&R::AllowOfflineGold, false)},
        {"skip_boss_loot"_sym, RepeatedSchedule(&R::SkipBossLoot)},

        // Areas, quests and what the player sees
        {"block_gamepad_input"_sym, RepeatedSchedule(&R::BlockGamepadInput)},
        {"buff_display_by_area"_sym, ActiveSchedule<BuffDisplayByArea>},
        {"cap_area_skipping"_sym, Cap(&R::AreaSkipLevelCap, "area_skip_cap"_sym)},
        {"cap_background_area_progress"_sym, Cap(&R::BackgroundAreaLevelCap, "background_area_level_cap"_sym)},
        {"cap_time_scale"_sym, ActiveSchedule<CapTimeScaleByArea>},
        {"change_area_quest"_sym,
            [](const Change& change) { change.rules.ChangeAreaQuests.push_back(New<ChangeAreaQuest>(change.data)); }},
        {"click_damage_area_limit"_sym, Value(&R::ClickDamageAreaLimit, "area_limit"_sym)},
        {"darken"_sym, Active<DarkenByArea>},
        {"darken_by_area"_sym, Active<DarkenByArea>},
        {"disable_hotkeys"_sym, RepeatedSchedule(&R::DisableHotkeys)},
        {"dont_show_objective"_sym, Switch(&R::DontShowObjective, true)},
        {"doodad_overrides_by_area"_sym, AddListTo(&R::DoodadOverrides, "area_overrides"_sym)},
        {"familiar_hats"_sym, Object(&R::FamiliarHats)},
        {"force_cinematics"_sym, RepeatedSchedule(&R::ForceCinematics)},
        {"force_reset"_sym, ForceReset},
        {"global_effects"_sym, Schedule(&R::GlobalEffects)},
        {"max_area"_sym, Value(&R::MaxAreaAllowed, "area"_sym)},
        {"max_tikkor_auto_reset_area"_sym, Value(&R::MaxTikkorAutoResetArea, "area"_sym)},
        {"no_abandon"_sym, Switch(&R::NoAbandon, true)},
        {"override_quest_graphic"_sym, Value(&R::OverrideQuestIcon, "graphic_id"_sym)},
        {"prepend_cinematic_text"_sym, Active<PrependCinematicText>},
        {"quest_requirement_mult"_sym, QuestRequirementMult},
        {"quest_requirement_multiplier"_sym, Value(&R::QuestRequirementMultiplier, "value"_sym)},
        {"quest_text_override"_sym, QuestTextOverride},
        {"skip_cinematics"_sym, Switch(&R::SkipCinematics, true)},
        {"time_of_day"_sym,
            [](const Change& change) {
                change.rules.TimeOfDay
                    = AreaDef::GetTimeFromString(SafeRead::GetSymbol(change.data, "time_of_day"_sym));
            }},
        {"weather"_sym, RepeatedSchedule(&R::AreaWeather)},
        {"weather_by_tags"_sym, WeatherByTags},
        {"weather_effects"_sym, WeatherEffects},

        // Monsters
        {"active_monster_limit"_sym, Value(&R::ActiveMonsterLimit, "limit"_sym)},
        {"add_monster_properties"_sym, AddMonsterProperties},
        {"add_monster_properties_by_id"_sym, AddMonsterPropertiesByID},
        {"add_monster_properties_by_tag"_sym, AddMonsterPropertiesByTag},
        {"additional_bosses"_sym, Schedule(&R::AdditionalBosses)},
        {"additional_bosses_by_area"_sym, ListedSchedule(&R::AdditionalBosses)},
        {"change_wipe_point"_sym, Value(&R::ChangeWipePoint, "x"_sym)},
        {"click_through_health_chunks_time"_sym, Value(&R::ClickThroughHealthChunksTime, "time"_sym)},
        {"difficulty_adjustment"_sym,
            [](const Change& change) { change.rules.DifficultyAdjustment.ReadFrom(change.data); }},
        {"effect_when_monster_killed"_sym, EffectsWhenMonsterKilled<false>},
        {"effects_when_monster_killed"_sym, EffectsWhenMonsterKilled<false>},
        {"random_effect_when_monster_killed"_sym, EffectsWhenMonsterKilled<true>},
        {"enemy_multiplier"_sym, Value(&R::EnemyMultiplier, "value"_sym)},
        {"guaranteed_monster"_sym, ActiveSchedule<GuaranteedMonsters>},
        {"guaranteed_monsters"_sym, ActiveSchedule<GuaranteedMonsters>},
        {"monster_base_stats"_sym, [](const Change& change) { change.rules.MonsterBaseStats.ReadFrom(change.data); }},
        {"monster_damage_adjustment"_sym, Value(&R::MonsterDamageModifier, "mult"_sym)},
        {"monster_duplicates"_sym, Object(&R::MonsterDuplicates)},
        {"monster_group_provides_effect_for_monster_group"_sym, Active<MonsterGroupProvidesEffectsForMonsterGroup>},
        {"monster_has_effects"_sym, MonsterHasEffects},
        {"monster_health_adjustment"_sym, Value(&R::MonsterHealthAdjustment, "mult"_sym)},
        {"monster_level_offsets"_sym, MonsterLevelOffsets},
        {"monster_move_speed_multiplier"_sym, Value(&R::MonsterMoveSpeedMultiplier, "value"_sym)},
        {"random_monster"_sym, [](const Change& change) { change.rules.AddRandomMonsters(change.data); }},
        {"random_monster_waves"_sym, RandomMonsterWaves},
        {"regular_monsters"_sym, Value(&R::RegularMonsterSpawnTime, "spawn_time"_sym)},
        {"replace_all_bosses"_sym, Value(&R::ReplaceAllBosses, "monster_id"_sym)},
        {"replace_all_enemies"_sym,
            [](const Change& change) {
                // Each list is replaced only if the change names it, so a change can swap the
                // bosses and leave regular monsters and treasure chests as they are. The readers
                // are made and called on the spot.
                ValueIfPresent(&R::OverrideMonsterIDs, "monster_ids"_sym)(change);
                ValueIfPresent(&R::OverrideBossIDs, "boss_ids"_sym)(change);
                ValueIfPresent(&R::OverrideTreasureMonsterIDs, "treasure_chest_ids"_sym)(change);
            }},
        {"replace_monsters"_sym, Schedule(&R::MonsterReplaceMonstersByID)},
        {"replace_monsters_by_area"_sym, ListedSchedule(&R::MonsterReplaceMonstersByID)},
        {"special_attack_handler_override"_sym,
            [](const Change& change) { change.rules.AddSpecialAttackHandlerOverride(change.data); }},
        {"static_monsters_by_area"_sym, ListedSchedule(&R::StaticMonsters)},

        // Heroes and formation
        {"block_hero_removal"_sym, Value(&R::BlockHeroRemoval, "block"_sym)},
        {"blocked_heroes_by_area"_sym, Object(&R::HeroesBlockedByArea)},
        {"cant_use_buff_effect"_sym,
            [](const Change& change) {
                // Each change adds one key to the set; those of earlier changes stay.
                change.rules.CantUseBuffEffect.Add(SafeRead::GetSymbol(change.data, "buff_effect"_sym));
            }},
        {"cant_use_effect"_sym,
            [](const Change& change) {
                change.rules.CantUseEffects.Add(SafeRead::GetSymbol(change.data, "effect_key"_sym));
            }},
        {"disable_hero_properties_duration_mult"_sym, Value(&R::DisableHeroPropertiesMultiplier, "value"_sym)},
        {"disable_positional_formation_abilities"_sym,
            [](const Change& change) {
                // Set even when nobody is excluded. The excluded heroes of several changes add up.
                change.rules.AreNonPositionalFormationAbilitiesDisabled = true;
                AddAll(change.rules.NonPositionalFormationAbilityDisabledHeroExclusions,
                    change.Ints("excluded_hero_ids"_sym));
            }},
        {"disable_upgrade"_sym, AddID(&R::DisabledUpgrades, "upgrade_id"_sym)},
        {"disable_upgrades"_sym, AddIDs(&R::DisabledUpgrades, "upgrade_ids"_sym)},
        {"disallow_ostvars"_sym,
            [](const Change& change) { change.rules.AddAllowInfo(change.data, AllowedHeroesFlag::Block); }},
        {"disallow_ultimates"_sym, Switch(&R::AllowUltimates, false)},
        {"enable_upgrade"_sym, AddID(&R::EnabledUpgrades, "upgrade_id"_sym)},
        {"enable_upgrades"_sym, AddIDs(&R::EnabledUpgrades, "upgrade_ids"_sym)},
        {"even_number_of_tags"_sym,
            [](const Change& change) {
                change.rules.MustMatchTags.emplace(
                    SafeRead::GetString(change.data, "tag1"_sym), SafeRead::GetString(change.data, "tag2"_sym));
            }},
        {"force_allow_hero"_sym,
            [](const Change& change) { AddAll(change.rules.ForceAllowedHeroes, change.Ints("hero_ids"_sym)); }},
        {"force_skin"_sym, ActiveSchedule<ForcedSkinsByArea>},
        {"force_use_heroes"_sym, Object(&R::ForceUseHeroesInfo)},
        {"formation"_sym, Formation},
        {"hero_death_wipes"_sym, AddTo(&R::HeroDeathWipes)},
        {"hero_death_wipes_by_area"_sym, AddListTo(&R::HeroDeathWipes, "wipes"_sym)},
        {"hero_effect_on_attack"_sym, Active<HeroEffectOnAttack>},
        {"hero_effects"_sym,
            [](const Change& change) { change.rules.AddedHeroEffects = New<HeroEffectsByArea>(change.data, true); }},
        {"hero_effects_by_area"_sym,
            [](const Change& change) { change.rules.AddedHeroEffects = New<HeroEffectsByArea>(change.data, false); }},
        {"key_valdrun"_sym, KeyValdrun},
        {"limit_active_ostvars"_sym, Value(&R::LimitActiveOstvars, "max"_sym)},
        {"limit_max_health_percent"_sym, Value(&R::MaxHealthPercentLimit, "max_health_percent"_sym)},
        {"max_active_by_tags"_sym, MaxActiveByTags},
        {"max_hero_level"_sym, Value(&R::MaxHeroLevel, "max_level"_sym)},
        {"no_formation_removal_allowed"_sym, RepeatedSchedule(&R::FormationRemoval)},
        {"no_idol_bonuses"_sym, Switch(&R::NoIdolBonuses, true)},
        {"no_talent_bonuses"_sym, Switch(&R::NoTalentBonuses, true)},
        {"on_valdrun_move"_sym, Active<OnValdrunMove>},
        {"only_allow_ostvars"_sym,
            [](const Change& change) { change.rules.AddAllowInfo(change.data, AllowedHeroesFlag::Allow); }},
        {"only_heal_on_revive"_sym, Switch(&R::OnlyHealOnRevive, true)},
        {"ostvar_cost_adjustment"_sym, Value(&R::OstvarCostAdjustment, "mult"_sym)},
        {"ostvar_cost_power"_sym, Value(&R::OstvarCostPower, "power"_sym)},
        {"ostvar_dps_adjustment"_sym, Value(&R::OstvarDPSAdjustment, "mult"_sym)},
        {"random_attack_damage_multiplier"_sym,
            [](const Change& change) {
                // Replaces the range of an earlier change, the two don't multiply.
                change.rules.RandomAttackDamageMult = SafeRead::DoubleRangeRef(change.data, "mult"_sym);
            }},
        {"restrict_allowed_slots"_sym, Object(&R::RestrictAllowedSlots)},
        {"skip_area_change_heal"_sym, Object(&R::SkipAreaChangeHeal)},
        {"slot_escort"_sym, AddTo(&R::Escorts)},
        {"slot_escort_by_area"_sym, AddListTo(&R::Escorts, "escorts"_sym)},
        {"slot_escort_wandering"_sym,
            [](const Change& change) {
                // The loop settings stand beside the fields of the entry in the same dictionary.
                // They go to the schedule shared with the other escort changes, so escorts added
                // by those repeat as well.
                change.rules.Escorts->ReadLoopAt(change.data);
                change.rules.Escorts->AddChange(New<EscortInfo>(change.data));
            }},
        {"slot_formation_abilites"_sym, Object(&R::AddedSlotFormationAbilities)}, // spelled so in the data
        {"slot_offset"_sym, [](const Change& change) { change.rules.SlotOffsets->AddData(change.data); }},
        {"slot_offset_by_area"_sym, SlotOffsets},
        {"try_use_heroes"_sym, Object(&R::TryUseHeroesInfo)},
        {"unique_stats"_sym,
            [](const Change& change) {
                // Replaces the whole set, unlike the changes that collect effects which can't be
                // used.
                change.rules.UniqueStats = SafeRead::SymbolSet(change.data, "unique_stats"_sym);
            }},
        {"unknown_formation_changes"_sym, Switch(&R::UnknownFormationChanges, true)},
        {"unlocked_upgrades"_sym, AddIDs(&R::UnlockedUpgrades, "upgrade_ids"_sym)},
        {"valdrun_death_stacks_effect"_sym, Active<ValdrunDeathStacksEffect>},

        // Changes that act while the battle runs
        {"add_game_rule_at_area"_sym,
            [](const Change& change) {
                // Every item of the list becomes an active change of its own; the outer dictionary
                // serves only to hold them.
                for (const Json* rule : SafeRead::ListDictStrObj(change.data, "rules"_sym))
                    change.rules.AddActiveGameChange(New<AddGameRulesAtArea>(*rule));
            }},
        {"damage_hero_on_monster_spawn"_sym, Active<DamageHeroOnMonsterSpawn>},
        {"damage_ostvars_over_time"_sym, Active<SlotDOT>},
        {"effect_strength_by_area"_sym, Active<EffectStrengthByArea>},
        {"goober_steal"_sym, ActiveSchedule<GooberSteal>},
        {"gradient_darkness_overlay"_sym, Active<GradientDarknessOverlayGameChange>},
        {"hide_ui"_sym, ActiveSchedule<HideUIByArea>},
        {"invincible_boss_dragon_ally"_sym, Active<InvincibleBossDragonAlly>},
        {"limit_hero_area_use"_sym, Active<LimitHeroAreaUse>},
        {"locked_slots"_sym,
            [](const Change& change) {
                // Has to come first: the active change is built without any data, and this way the
                // schedule of locked slots is in the rules when it is added.
                RepeatedSchedule (&R::LockedSlots)(change);
                change.rules.AddActiveGameChange(New<LockedSlotActiveGameChange>());
            }},
        {"monster_kills_damage_heroes"_sym, Active<MonsterKillsDamageHeroes>},
        {"monster_power_up"_sym, Active<MonsterPowerUp>},
        {"moving_damage_over_time"_sym, Active<MovingDamageOverTime>},
        {"moving_effects"_sym, Active<MovingEffects>},
        {"perma_death"_sym, Active<PermaDeath>},
        {"perma_unavailable"_sym, Active<PermaUnavailable>},
        {"persistent_balanced_global_effects"_sym, Active<PersistentBalancedGlobalEffects>},
        {"random_ostvar_damage"_sym, ActiveSchedule<RandomOstvarDamage>},
        {"remove_at_area"_sym, RemovesHeroes<RemoveHeroAtArea>},
        {"remove_hero_on_monster_attack"_sym, RemovesHeroes<RemoveHeroOnMonsterAttack>},
        {"remove_on_timer"_sym, RemovesHeroes<RemoveHeroOnTimer>},
        {"slot_effects"_sym, Active<SlotEffects>},
        {"slot_effects_by_area"_sym, Active<SlotEffects>},
        {"spawn_monster_timer"_sym, Active<SpawnMonsterTimer>},
        {"stacking_effect"_sym, Active<StackingActiveEffect>},
        {"time_out"_sym, Active<TimeOutGameRule>},
        {"timed_visuals_cause_effects"_sym, Active<TimedVisualEffectsCauseEffects>},
    };
    return readers;
}

}

// Goes by the table that ReadGameChanges uses, so the two can't drift apart. The order is that of
// the dictionary and has no meaning.
std::vector<Symbol> GameRules::ChangeTypes()
{
    std::vector<Symbol> types;
    for (const auto& [type, reader] : Readers())
        types.push_back(type);
    return types;
}

// Applies the changes in the order of the list, on top of what the rules already hold; nothing is
// reset first. Called for several sources, a later one therefore wins where readers replace a
// value and adds to the others.
void GameRules::ReadGameChanges(std::span<const Json> ruleChanges, std::string_view sourceName)
{
    // A type without a reader is passed over without a message. The Change is a temporary that
    // lives just for the one call.
    for (const Json& data : ruleChanges)
        if (const Reader* const reader = Readers().Find(SafeRead::GetSymbol(data, "type"_sym)))
            (*reader)({*this, data, sourceName});
}

}
