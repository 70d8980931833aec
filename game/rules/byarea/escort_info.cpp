/*
 * Turns the Json of an adventure into a list of escorts for the formation. The constructor picks
 * one of two layouts: with "slot_id" the fields describe a single escort, otherwise parallel lists
 * describe several, matched by index. Both readers append to Escorts and collect effects through
 * the same helpers. UpdateEscortSlots works on the finished list and replaces slots with those
 * stored in the party's adventure data, so it needs the names read before.
 */
#include "game/rules/byarea/escort_info.h"

#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/user/party/user_instance_objective_handler.h"

namespace game
{

namespace
{

constexpr std::string_view defaultName = "an Escort";

void AddEffect(std::vector<Ref<EffectDef>>& effects, const Json& value)
{
    // A value that yields no definition is skipped, so the list never gets a null entry from here.
    if (Ref<EffectDef> def = EffectDef::GetEffectDefFromJSONObject(value))
        effects.push_back(std::move(def));
}

void AddEffects(std::vector<Ref<EffectDef>>& effects, const Json& list)
{
    for (const Json& value : list.Items())
        AddEffect(effects, value);
}

// Any other name, also an absent one, gives the default order.
FormationSlotSorting ReadSorting(Symbol name)
{
    return name == "top"_sym   ? FormationSlotSorting::Top
        : name == "bottom"_sym ? FormationSlotSorting::Bottom
                               : FormationSlotSorting::Default;
}

// The fallback takes no part in deducing T, so the list alone sets the type; this lets callers
// pass {} or a whole number for a list of floats. The conversion to T also turns the proxy of a
// vector of bools into a real bool.
template <class T>
T At(const std::vector<T>& list, std::size_t index, std::type_identity_t<T> fallback)
{
    return index < list.size() ? T(list[index]) : std::move(fallback);
}

}

EscortInfo::EscortInfo(const Json& details) : MinAreaChange(details)
{
    if (details.Has("slot_id"_sym))
        ReadOne(details);
    else
        ReadSeveral(details);
}

void EscortInfo::ReadOne(const Json& details)
{
    SlotEscort& escort = Escorts.emplace_back();
    escort.SlotID = SafeRead::Int(details, "slot_id"_sym);
    escort.HP = SafeRead::Int(details, "hp"_sym);
    escort.OffsetX = SafeRead::Int(details, "offset_x"_sym);
    escort.OffsetY = SafeRead::Int(details, "offset_y"_sym);
    escort.IgnoreSeat = SafeRead::Int(details, "ignore_seat"_sym, -1);
    escort.Graphic = SafeRead::NullableInt(details, "graphic"_sym);
    escort.HeroID = SafeRead::NullableInt(details, "hero_id"_sym);
    escort.AttackID = SafeRead::NullableInt(details, "attack_id"_sym);
    // Looked up just for the name: an explicit "name" wins, then the hero's name, then the general
    // default. The pointer is null without a hero id, so it is tested before use.
    const HeroDef* const hero = escort.HeroID ? OstvarsGameDataSet::Instance().GetHeroDefByID(*escort.HeroID) : nullptr;
    escort.Name = SafeRead::GetString(details, "name"_sym, hero ? hero->Name() : defaultName);
    escort.Target = SafeRead::GetSymbol(details, "target"_sym);
    escort.Tag = SafeRead::GetSymbol(details, "tag"_sym);
    escort.Scale = static_cast<float>(SafeRead::Int(details, "scale"_sym, 1)); // whole numbers only
    escort.Sequences = details["sequence_info"_sym];
    AddEffect(escort.EscortEffects, details["effect"_sym]);
    AddEffects(escort.EscortEffects, details["effects"_sym]);
    escort.RandomFrameOnIdle = SafeRead::Bool(details, "random_frame_on_idle"_sym);
    escort.InheritHeroTags = SafeRead::Bool(details, "inherit_hero_tags"_sym);
}

// One list for each field; what a list lacks is the default.
void EscortInfo::ReadSeveral(const Json& details)
{
    const auto ints = [&](Symbol key) { return SafeRead::ListInt(details, key); };
    const auto symbols = [&](Symbol key) { return SafeRead::ListSymbol(details, key); };
    const auto slots = ints("slot_ids"_sym), graphics = ints("graphics"_sym), looksLikeHero = ints("hero_ids"_sym);
    const auto hps = ints("hps"_sym), attacks = ints("attack_ids"_sym), seeds = ints("seeds"_sym);
    const auto changes = ints("change_at"_sym), xs = ints("x_offsets"_sym), ys = ints("y_offsets"_sym);
    const auto names = SafeRead::ListString(details, "names"_sym);
    const auto sortings = symbols("sorting_positions"_sym), targets = symbols("target"_sym), tags = symbols("tags"_sym);
    const auto scales = SafeRead::ListFloat(details, "scales"_sym);
    const auto inherits = SafeRead::ListBool(details, "inherit_hero_tags"_sym);
    const std::span<const Json> sequences = details["sequence_infos"_sym].Items();
    const std::span<const Json> effectSets = details["effect_sets"_sym].Items();
    // The slot list alone sets the number of escorts. Surplus entries in other lists are ignored,
    // and missing ones get defaults.
    for (std::size_t i = 0; i < slots.size(); ++i) {
        SlotEscort& escort = Escorts.emplace_back();
        escort.SlotID = slots[i];
        (At(looksLikeHero, i, 0) == 1 ? escort.HeroID : escort.Graphic) = At(graphics, i, -1);
        escort.Name = At(names, i, std::string(defaultName));
        escort.HP = At(hps, i, 0);
        escort.Sort = ReadSorting(At(sortings, i, {}));
        // An entry that is no dictionary, such as a null that keeps the indexes aligned, falls
        // back to the sequences shared by all.
        escort.Sequences
            = i < sequences.size() && sequences[i].AsDictionary() ? sequences[i] : details["all_sequence_info"_sym];
        escort.RandomFrameOnIdle = SafeRead::Bool(details, "all_random_frame_on_idle"_sym);
        // Without the key the field stays empty; with a list that is too short it becomes -1. Code
        // that reads these optionals has to tell the two cases apart. The same holds for the seeds
        // and "change_at".
        if (details.Has("attack_ids"_sym))
            escort.AttackID = At(attacks, i, -1);
        if (details.Has("seeds"_sym))
            escort.Seed = At(seeds, i, -1);
        if (details.Has("change_at"_sym))
            escort.ChangeAt = At(changes, i, -1);
        escort.Target = At(targets, i, {});
        escort.Scale = At(scales, i, 1);
        escort.OffsetX = At(xs, i, 0);
        escort.OffsetY = At(ys, i, 0);
        escort.Tag = At(tags, i, {});
        escort.IgnoreSeat = SafeRead::Int(details, "ignore_seat"_sym, -1);
        escort.InheritHeroTags = At(inherits, i, false);
        if (i < effectSets.size()) {
            // A set may be a list of effects or a single effect without a list around it.
            if (effectSets[i].AsList())
                AddEffects(escort.EscortEffects, effectSets[i]);
            else
                AddEffect(escort.EscortEffects, effectSets[i]);
        }
        // The shared effects are added to each escort after its own.
        AddEffect(escort.EscortEffects, details["all_have_effect"_sym]);
        AddEffects(escort.EscortEffects, details["all_have_effects"_sym]);
    }
}

void EscortInfo::UpdateEscortSlots(ActiveCampaignData& campaign)
{
    // Slots are stored under the escort's name, so escorts with the same name get the same slot. A
    // name without a whole number in the data keeps the slot it has.
    const Json& slots = campaign.GameInstance().ObjectiveHandler().AdventureSpecificData()["dict_str_int"_sym];
    for (SlotEscort& escort : Escorts)
        if (const std::optional<std::int32_t> slot = slots[std::string_view(escort.Name)].As<std::int32_t>())
            escort.SlotID = *slot;
}

}
