/*
 * Puts effects from a rule's details on formation slots and on the whole party, depending on the
 * area. The constructor reads one list of effects, and the sets refer to it by index, so several
 * places can share a SlotEffect. ApplyEffects takes the current set, applies its slot effects and
 * one random global set, and remembers each Effect for RemoveEffects. With a reapply time, a timer
 * undoes and repeats all this, which draws the global set anew.
 */
#include "game/rules/active/slot_effects.h"

#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

SlotEffect::SlotEffect(Json details) : Amount(SafeRead::NullableInt(details, "amount"_sym))
{
    // The string has to be read before its key is removed. What remains of the details goes to the
    // definition along with it.
    const std::string effect = SafeRead::GetString(details, "string"_sym);
    if (Json::Dictionary* const data = details.AsDictionary())
        for (const Symbol own : {"string"_sym, "name"_sym, "icon"_sym, "buff_type"_sym})
            data->Remove(own);
    Def = EffectDef::GetEffectDefFromString(effect, details);
}

SlotEffectsSet::SlotEffectsSet(const Json& details, const std::vector<Ref<SlotEffect>>& all) : MinAreaChange(details)
{
    // Indices that are not unsigned numbers or lie past the end of the list are dropped without a
    // message.
    const auto collect = [&all](std::span<const Json> indices) {
        std::vector<Ref<SlotEffect>> effects;
        for (const Json& index : indices)
            if (const auto place = index.As<std::uint32_t>(); place && *place < all.size())
                effects.push_back(all[*place]);
        return effects;
    };
    const Json& placed = details[details.Has("slots_by_effect"_sym) ? "slots_by_effect"_sym : "slot_effects"_sym];
    // Collecting a single index gives one effect or none, so an entry with a bad index adds
    // nothing to any slot.
    for (const Json& one : placed.Items())
        for (const Ref<SlotEffect>& effect : collect({&one["effect_index"_sym], 1}))
            for (const std::int32_t slot : SafeRead::ListInt(one, "slots"_sym))
                EffectsBySlot.emplace_back(slot, effect);
    // These effects form one candidate beside the random sets below, not an addition to them. With
    // both present, chance may pass them over.
    if (details.Has("global_effects"_sym))
        GlobalEffectSets.push_back(collect(details["global_effects"_sym].Items()));
    for (const Json& set : details["random_global_effect_sets"_sym].Items())
        if (set.GetType() == Json::Type::List)
            GlobalEffectSets.push_back(collect(set.Items()));
}

SlotEffects::SlotEffects(const Json& details) : isUserActionEffect(SafeRead::Bool(details, "is_user_action_effect"_sym))
{
    ReadLoopAt(details);
    std::vector<Ref<SlotEffect>> all;
    for (Json effect : details["effects"_sym].Items()) {
        if (details.Has("always_show_effect_graphic"_sym))
            effect.Set("always_show_effect_graphic"_sym, details["always_show_effect_graphic"_sym]);
        // An effect with an unknown definition is still added, since leaving it out would shift
        // the indices of those after it. Apply skips it.
        all.push_back(New<SlotEffect>(std::move(effect)));
    }
    if (details.Has("area_slot_effects"_sym))
        for (const Json& set : details["area_slot_effects"_sym].Items())
            AddChange(New<SlotEffectsSet>(set, all));
    else
        AddChange(New<SlotEffectsSet>(details, all));
    // A range that starts below 0, as the default does, leaves reapplyTime empty, and the effects
    // then stay as first applied.
    if (details.Has("reapply_timer"_sym))
        if (const auto range = SafeRead::DoubleRangeNoTag(details, "reapply_timer"_sym, -1); range.first >= 0)
            reapplyTime = range;
}

void SlotEffects::ApplyEffects(OstvarsGameController& to)
{
    controller = &to;
    if (const Ref<SlotEffectsSet> now = CurrentChange()) {
        const std::vector<FormationSlot*>& slots = to.GetFormation().Slots();
        for (const auto& [slot, effect] : now->EffectsBySlot)
            if (slot >= 0 && slot < std::ssize(slots))
                Apply(*effect, *slots[std::size_t(slot)]);
        if (!now->GlobalEffectSets.empty()) {
            const std::vector<Ref<SlotEffect>> chosen = *engine::Utils::GetRandom(now->GlobalEffectSets);
            for (const Ref<SlotEffect>& effect : chosen)
                Apply(*effect, to.ActiveCampaign());
        }
    }
    // The timer starts even if no set holds for the current area. Each round draws a new waiting
    // time from the range.
    if (reapplyTime)
        reapplyTimer.Start(engine::Utils::RandomFloatInRange(float(reapplyTime->first), float(reapplyTime->second)),
            Bind<&SlotEffects::ReapplyEffects>(this));
}

void SlotEffects::RemoveEffects()
{
    reapplyTimer.Stop();
    // The list is emptied before the effects are undone, so none of them can be undone twice.
    for (const Ref<Effect>& effect : std::exchange(activeEffects, {}))
        effect->UnApplyDestroy();
    controller = nullptr;
}

void SlotEffects::Apply(SlotEffect& from, IEffectOwner& owner)
{
    if (!from.Def)
        return;
    const auto effect = New<Effect>(controller, &from, from.Def, &owner, isUserActionEffect);
    if (const AdventureDef* const adventure = controller->ActiveCampaign().CurrentObjective())
        effect->OverrideOwnerName(adventure->Name);
    // The amount replaces that of the definition and must be set before the effect is applied
    // below.
    if (from.Amount)
        effect->BaseEffectKey().SetEffectAmount(*from.Amount);
    activeEffects.push_back(effect);
    effect->CheckRequirementsAndApply();
}

void SlotEffects::ReapplyEffects()
{
    // RemoveEffects clears the controller, so it is kept here for applying again. The displayed
    // values are updated once, after both steps.
    OstvarsGameController& again = *controller;
    RemoveEffects();
    ApplyEffects(again);
    again.ActiveCampaign().DisplayValuesUpdated(AnimateDPSMode::Default, false, isUserActionEffect);
}

}
