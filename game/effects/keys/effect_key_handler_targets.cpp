/*
 * Works out whom an effect key acts on and how strongly, and answers questions about it from
 * caches. ProcessTargets is the entry: it clears the caches, settles the target parameters,
 * collects targets from them, from feats and from upgrades, then lets ChooseSlots admit slots and
 * share the ability. candidateSlots holds the slots that were considered, slotTargets those
 * admitted, otherTargets what isn't a slot, and amountOnSlot the factor for a slot. The getters
 * with "Cached" in their names and GetEffectAmountOnTarget reflect the last run, while GetTargets
 * asks the parameters anew.
 */
#include "engine/core/util/utils_collections.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/formation_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/hero_feat_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/effects/collection/effect_filter_params.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/collection/effect_key_query_params.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/effects/keys/effect_target_params.h"
#include "game/effects/keys/i_effect_owner_helpers.h"
#include "game/effects/keys/not_buffable_rule.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_feat_handler.h"

namespace game
{

EffectTargetParams* EffectKeyHandler::TargetParams() const
{
    // Parameters from an upgrade win over those that were set, and those over the ones in params.
    // All three may be missing; the effect then acts on its default target.
    return changedTargetParams ? changedTargetParams.Get() : targetParams ? targetParams.Get() : params->Target.Get();
}

void EffectKeyHandler::SetTargetParams(Ref<EffectTargetParams> value)
{
    targetParams = std::move(value);
}

std::vector<IEffectOwner*> EffectKeyHandler::GetTargets() const
{
    const EffectTargetParams* const meant = TargetParams();
    return meant ? meant->GetTargets(&parent, parent.Controller(), nullptr, const_cast<EffectKeyHandler*>(this))
                 : std::vector{parent.DefaultTarget()};
}

std::vector<IEffectOwner*> EffectKeyHandler::GetAllCachedTargets() const
{
    std::vector<IEffectOwner*> all(slotTargets.begin(), slotTargets.end());
    for (const Weak<IEffectOwner>& other : otherTargets)
        if (other) // a monster may be gone
            all.push_back(other);
    return all;
}

const std::vector<FormationSlot*>& EffectKeyHandler::GetAllCachedSlotTargets() const
{
    return slotTargets;
}

bool EffectKeyHandler::DoesTarget(const FormationSlot& slot) const
{
    return engine::Utils::Contains(slotTargets, &slot);
}

Quad EffectKeyHandler::GetEffectAmountOnTarget(FormationSlot* slot) const
{
    // A null slot, a slot without an amount and a key that can't be buffed all count as 1.
    const Quad* const factor = slot ? amountOnSlot.Find(slot) : nullptr;
    return factor && *factor != 1 && !NotBuffableRule::IsNotBuffable(Key()) ? *factor : 1;
}

const Dictionary<FormationSlot*, ReceiveEffect>& EffectKeyHandler::ReceiveEffects() const
{
    return receiveEffects;
}

// --- Collecting them

bool EffectKeyHandler::ScalesTargets() const
{
    return std::ranges::any_of(amountOnSlot, [](const auto& amount) { return amount.value != 1; });
}

void EffectKeyHandler::ProcessTargets()
{
    // Must be read before the amounts are cleared: if the old ones scaled and the new ones don't,
    // the values have still changed.
    const bool scaled = ScalesTargets();
    slotTargets.clear();
    candidateSlots.Clear();
    otherTargets.Clear();
    amountOnSlot.Clear();
    receiveEffects.Clear();

    UpdateTargetParams();
    IEffectOwner* const usual = parent.DefaultTarget();
    std::vector<IEffectOwner*> chosen;
    std::span<IEffectOwner* const> meant(&usual, 1); // what GetTargets gives then: hits need no list
    // The span only points at its elements, so the returned list is kept in chosen until the end
    // of the method.
    if (TargetParams())
        meant = chosen = GetTargets();
    firstTarget = meant.empty() ? nullptr : meant.front();
    CacheTargets(meant);
    CachePositionalFeatTargets();
    // CacheTargetsFromUpgrades stands first in the condition so that it runs in any case; it fills
    // the caches as well as giving the answer. An upgrade that adds targets makes even a
    // non-positional effect count as positional.
    const bool nonPositional = !CacheTargetsFromUpgrades() && (!TargetParams() || TargetParams()->IsNonPositional());
    if (TargetParams() || !candidateSlots.IsEmpty()) // what a hit adds concerns no slots
        ChooseSlots(nonPositional);
    if (scaled || ScalesTargets())
        EffectKeyCollection::ValuesChanged(Key());
    if (Key() == "apply_feats_positionally"_sym)
        UserData::Instance().FeatHandler().RetargetFeatsOnSource(parent.Source());
}

void EffectKeyHandler::ChooseSlots(bool nonPositional)
{
    // Amounts that CacheTargets stored are kept; the base amount goes to the rest, for instance
    // slots added by an upgrade at a rate of 100 percent.
    for (FormationSlot* const slot : candidateSlots)
        if (!amountOnSlot.Contains(slot))
            amountOnSlot[slot] = parent.BaseAmountForTargets;
    for (FormationSlot* const slot : candidateSlots)
        AddCandidate(*slot);
    // Slots dropped here stay candidates, so GiveToReceivers doesn't hand the effect back to them.
    if (params->SingleInstanceOnly)
        std::erase_if(slotTargets, [this](FormationSlot* slot) { return CarriesSameEffect(*slot); });
    ShareAbility(nonPositional);
    // Comes last, because sharing appends to slotTargets and those slots must be shuffled in too.
    if (params->ForRandomTargets)
        OrderAtRandom();
}

// An upgrade may give the effect other targets.
void EffectKeyHandler::UpdateTargetParams()
{
    // Reset first, so that the usual targets return once the upgrade is gone.
    changedTargetParams = nullptr;
    const EffectKeyCollection* const bonuses = parent.EffectBonuses();
    if (!bonuses)
        return;
    for (const EffectKey* const change : bonuses->GetEffectsByKey("change_upgrade_targets"_sym,
             ParentMode::DontIncludeParents, &parent.Controller()->ControllerQueryParams())) {
        const Json& about = change->Data();
        // Without "effect_index" the key holds for each handler, as the default is the handler's
        // own index. The first key that fits ends the search.
        if (!about.Has("new_targets"_sym)
            || SafeRead::Int(about, "effect_index"_sym, effectHandlerIndex) != effectHandlerIndex)
            continue;
        parent.InversionSources().Clear();
        changedTargetParams = New<EffectTargetParams>(about["new_targets"_sym]);
        return;
    }
}

void EffectKeyHandler::CacheTargets(
    std::span<IEffectOwner* const> targets, bool forceAdd, std::optional<Quad> applyRate)
{
    const bool filtersHeroes = !HasPlainData() && SafeRead::Bool(EffectData(), "filter_hero_target"_sym);
    for (IEffectOwner* const target : targets) {
        FormationSlot* const slot = OstvarsObjects::GetThisAs<FormationSlot>(target);
        // The cast may also yield a slot for a target that isn't one itself; such a target is a
        // matter for otherTargets.
        if (slot && target == slot) {
            candidateSlots.Add(slot);
            // No rate stores 1, and a rate of 0.5 stores 0.5 over an earlier amount. A rate of
            // exactly 1 stores nothing and so leaves an earlier amount, or lets ChooseSlots put in
            // the base amount.
            if (!applyRate || *applyRate != 1)
                amountOnSlot[slot] = applyRate.value_or(1);
            if (forceAdd && !DoesTarget(*slot))
                slotTargets.push_back(slot);
        } else if (!filtersHeroes || !slot
            || std::ranges::all_of(params->TargetFilters,
                [&](const Ref<EffectFilterParams>& filter) { return TargetAllowed(*filter, *slot); }))
            otherTargets.Add(target);
    }
}

bool EffectKeyHandler::CacheTargetsFromUpgrades()
{
    const EffectKeyCollection* const bonuses = parent.EffectBonuses();
    FormationSlot* const ownerSlot = bonuses ? parent.GetOwnerFormationSlot() : nullptr;
    if (!ownerSlot || params->OriginalEffectKey == "static_global_dps_mult"_sym)
        return false;
    bool any = false;
    std::int32_t index = effectHandlerIndex;
    if (const UpgradeDef* const upgrade = OstvarsObjects::GetThisAs<UpgradeDef>(parent.Source());
        upgrade && upgrade->EffectDefs.size() > 1) {
        // For an upgrade with several effects the index means the place among them rather than the
        // handler's: for its third effect, keys with "optional_effect_index" 2 apply.
        const auto place = std::ranges::find(upgrade->EffectDefs, &parent.Def(), &Ref<EffectDef>::Get);
        if (place != upgrade->EffectDefs.end())
            index = static_cast<std::int32_t>(place - upgrade->EffectDefs.begin());
    }
    const auto find = [this](const Json& about, std::string_view name, FormationSlot* base) {
        const Symbol key(name);
        return EffectTargetParams::GetTargets(
            key, FormationDef::IsFormationTarget(key), about, &parent, parent.Controller(), base, this);
    };
    for (const EffectKey* const more : bonuses->GetEffectsForOutput(
             "upgrade_targets_mod"_sym, ParentMode::IncludeParents, &parent.Controller()->ControllerQueryParams())) {
        const Json& about = more->Data();
        if (SafeRead::Int(about, "optional_effect_index"_sym, index) != index)
            continue;
        // In percent: 50 gives 0.5, and a missing entry gives 1.
        const Quad rate = SafeRead::Quad(about, "optional_apply_rate"_sym, 100) / 100;
        const std::string name(about["targets"_sym].AsText().value_or(""));
        if (!name.empty() && FormationDef::BaseSlotIsOK(ownerSlot, Symbol(name))) {
            CacheTargets(find(about, name, ownerSlot), more->Key() == "force_add_target_to_upgrade"_sym, rate);
            any = true;
        }
        for (const Json& added : about["add_targets"_sym].Items()) {
            if (!added.Has("type"_sym))
                continue;
            FormationSlot* base = ownerSlot;
            const Hero* const hero = OstvarsObjects::GetThisAs<Hero>(more->Source());
            if (hero && hero->Slot() && SafeRead::Bool(added, "use_source_as_base_slot"_sym))
                base = hero->Slot();
            CacheTargets(find(added, SafeRead::GetString(added, "type"_sym), base), false, rate);
            any = true;
        }
    }
    return any;
}

// Heroes to whom the owner's feats reach, too.
void EffectKeyHandler::CachePositionalFeatTargets()
{
    const auto* const feat = OstvarsObjects::GetThisAs<HeroFeatDef>(parent.Source());
    if (!feat || !feat->IsValidAsPositionalFeat)
        return;
    const EffectKeyQueryParams& query = parent.Controller()->ControllerQueryParams();
    // A hero counts if one of his keys of this name comes from an effect with the same owner as
    // this one. The hero himself is stored, not his slot.
    for (Hero* const hero : parent.GetFormation()->GetHeroes())
        for (const EffectKey* const key :
            hero->EffectKeys().GetEffectsByKey("apply_feats_positionally"_sym, ParentMode::IncludeParents, &query))
            if (key->ParentEffect().Owner() == parent.Owner())
                otherTargets.Add(hero);
}

// "single_effect_per_slot"
bool EffectKeyHandler::CarriesSameEffect(FormationSlot& slot) const
{
    Set<Symbol> names = randomEffectKeys;
    if (names.IsEmpty())
        names.Add(Key());
    return std::ranges::any_of(names, [&](Symbol name) {
        // The same effect is known by its definition's ID. Keys that this handler itself put there
        // don't count, or a second run would drop its own slots; if it doesn't own its keys, they
        // do count.
        for (const EffectKey* const key :
            slot.GetEffectCollectionLeaf().GetEffectsByKey(name, ParentMode::IncludeParents))
            if (key->ParentEffect().Def().ID == parent.Def().ID && (&key->ParentEffect() != &parent || !ownsKeys))
                return true;
        return false;
    });
}

// Slots that don't have the effect yet come first.
void EffectKeyHandler::OrderAtRandom()
{
    std::vector<std::pair<double, FormationSlot*>> scored;
    for (FormationSlot* const slot : slotTargets) {
        double score = engine::Utils::RandomDouble();
        for (const EffectKey* const key :
            slot->GetEffectCollectionLeaf().GetEffectsByKey(Key(), ParentMode::DontIncludeParents))
            if (&key->ParentEffect() == &parent) {
                // One deduction, however many keys there are. A slot with the effect that draws
                // 0.9 ends at -9.1, behind a new slot with 0.2.
                score -= 10;
                break;
            }
        scored.emplace_back(score, slot);
    }
    std::ranges::stable_sort(scored, std::greater(), &std::pair<double, FormationSlot*>::first);
    slotTargets.clear();
    for (const auto& [score, slot] : scored)
        slotTargets.push_back(slot);
}

// --- Admitting them

bool EffectKeyHandler::DoesEffectAllowTarget(FormationSlot& slot) const
{
    if (!std::ranges::all_of(
            params->TargetFilters, [&](const Ref<EffectFilterParams>& filter) { return TargetAllowed(*filter, slot); }))
        return false;
    Hero* const hero = slot.GetHero();
    // A limit per hero needs a hero to count on, so it rules out empty slots.
    if (!hero)
        return params->TargetEmptySlots && !params->TargetLevelNumPerHero;
    if ((!hero->Alive() && !params->TargetDeadHeroes) || (hero->IsEscort() && !params->TargetEscorts))
        return false;
    // The count must be below the limit: with a limit of 2, a hero with one match is admitted and
    // one with two is not.
    return !params->TargetLevelNumPerHero
        || IEffectOwnerHelpers::CountMatchingSourceEffectsFrom(*hero, parent.Source(), parent.Def())
        < *params->TargetLevelNumPerHero;
}

}
