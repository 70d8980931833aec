// Choosing targets anew: the events that lead to it, and how a handler moves its keys.
#include "engine/core/util/utils_collections.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/effects/collection/effect_filter_params.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/effects/keys/effect_target_params.h"
#include "game/effects/keys/source_grouped_effect_key_tracker.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"

namespace game
{

// Chooses a handler's targets again when something they depend on changes, and moves its effect
// keys to match. RetargetEffects does so only for an applied handler that owns its keys and whose
// effect is active: it stops listening, lets MoveKeys compare old and new targets, and then
// subscribes afresh. AddTargetChangeListeners derives the events from the target name, the effect
// data and the filters. Some events go first through a narrower callback, which calls
// RetargetEffects only if the change matters. Subscriptions are tied to the current slots and
// heroes, so each pass has to rebuild them.
void EffectKeyHandler::RetargetEffects()
{
    const OstvarsGameController* const controller = parent.Controller();
    if (!controller || !controller->Inited() || !ownsKeys || !isApplied || !parent.EffectActive())
        return;
    // Listening stops before keys move, so that events set off by the move can't start another
    // pass inside this one.
    RemoveTargetChangeListeners();
    parent.WhileWalkingKeys([this] { MoveKeys(); });
    parent.FireDescriptionUpdated();
    // Checked again because the calls above run other code, which may have ended the handler's
    // application; listeners added then would outlive it.
    if (isApplied)
        AddTargetChangeListeners();
}

// Works by difference: a target that stays keeps its key untouched, a new one gets a key, and a
// lost one has its key taken away. The old targets must be copied before ProcessTargets replaces
// them.
void EffectKeyHandler::MoveKeys()
{
    const std::vector<FormationSlot*> slotsBefore = slotTargets;
    const Set<Weak<IEffectOwner>> othersBefore = otherTargets;
    ProcessTargets();

    bool changed = false;
    // Limits how many new slots get a key: with 2, the second placement brings this to 0 and ends
    // the loop. Without a limit it starts at 0 and goes to -1, so it never meets 0 again and all
    // new slots are served.
    std::int32_t left = params->ForRandomTargets.value_or(0);
    // Walks a copy, so placing a key may alter slotTargets without upsetting the loop.
    for (FormationSlot* const slot : std::vector(slotTargets))
        if (!engine::Utils::Contains(slotsBefore, slot)) {
            PlaceOnSlot(*slot);
            changed = true;
            if (--left == 0)
                break;
        }
    for (const Weak<IEffectOwner>& target : otherTargets)
        if (!othersBefore.Contains(target)) {
            PlaceOn(target);
            changed = true;
        }
    for (const auto& [target, key] : keys) {
        const FormationSlot* const slot = OstvarsObjects::GetThisAs<FormationSlot>(target.Get());
        // A key stays if its owner is still among the other targets, or is a slot that DoesTarget
        // accepts.
        if (otherTargets.Contains(target) || (slot && target == slot && DoesTarget(*slot)))
            continue;
        // Holds the key so that it survives its removal from the map until TakeAway is done. The
        // target is copied for the same reason, as it refers to the entry being removed.
        const Ref<EffectKey> lost = key;
        keys.Remove(Weak<IEffectOwner>(target));
        TakeAway(*lost);
        changed = true;
    }

    // Rebuilt even if no key moved; clearing first keeps a slot from being subscribed twice.
    amountSlots.Clear();
    for (FormationSlot* const slot : slotTargets)
        amountSlots(slot->OnSlotHeroChange, Bind<&EffectKeyHandler::RedoEffectAmounts>(this));
    // A pass that ends with the same targets stays silent here, which spares dependents needless
    // work.
    if (changed)
        parent.UpdateAdditionalEffects();
    if (changed && parent.Def().IsFormationAbility) {
        parent.ActiveCampaign()->EventDispatcher().FireFormationAbilityTargetsChanged(parent);
        parent.FireRetargeted();
    }
}

// Dropping the flag along with the subscriptions also silences TargetBonusChanged, which is not
// called through targetChanges.
void EffectKeyHandler::RemoveTargetChangeListeners()
{
    followsTargets = false;
    targetChanges.Clear();
}

void EffectKeyHandler::AddTargetChangeListeners()
{
    // Target names whose choice can change when heroes move, so a change on any slot brings a new
    // pass.
    static const Set<Symbol> namesOfSlots{"farthest_away"_sym, "ostvars_col"_sym, "tags"_sym, "by_tags"_sym, "stat"_sym,
        "by_stat"_sym, "ostvar"_sym, "by_most_tags"_sym, "affected_by_upgrade"_sym, "not_affected_by_upgrade"_sym,
        "attack_type"_sym, "non_dominant_gender"_sym, "target_has_tag"_sym, "no_temp_hp"_sym, "highest_dps"_sym,
        "bud_setter"_sym, "has_neighbour_with_tag"_sym, "cascade"_sym, "hero_expr"_sym, "seat"_sym, "by_seat"_sym,
        "by_paths_between"_sym};
    // Filters whose answer for one slot depends on heroes elsewhere; listening to the candidate
    // slots alone could miss a change outside them.
    static const Set<Symbol> filtersOfOtherSlots{"by_neighbours"_sym, "has_neighbour_with_tag"_sym,
        "target_has_tag"_sym, "dominant_affiliation"_sym, "dominant_alignment"_sym, "not_dominant_alignment"_sym,
        "non_dominant_gender"_sym};
    followsTargets = true;
    const auto retargetOn
        = [this](auto& event) { targetChanges(event, Bind<&EffectKeyHandler::RetargetEffects>(this)); };
    const auto checkChoiceOn
        = [this](auto& event) { targetChanges(event, Bind<&EffectKeyHandler::RetargetIfOtherChoice>(this)); };
    ActiveCampaignEventDispatcher& events = parent.ActiveCampaign()->EventDispatcher();
    UserEventDispatcher& account = UserData::Instance().EventDispatcher();

    if (const EffectTargetParams* const meant = TargetParams()) {
        const Symbol name = meant->TargetName();
        if (namesOfSlots.Contains(name))
            retargetOn(events.HeroSlotChanged);
        // These names are also in namesOfSlots: a moved hero always brings a pass, while a changed
        // DPS figure brings one only if the first target would differ.
        if (name == "highest_dps"_sym)
            checkChoiceOn(events.DPSChanged);
        else if (name == "bud_setter"_sym)
            checkChoiceOn(events.UltimateDPSChanged);
        else if (name == "attack_type"_sym)
            retargetOn(events.HeroAttackChanged);
        else if (name == "stat"_sym || name == "by_stat"_sym) {
            retargetOn(account.HeroFeatAssigned);
            retargetOn(account.HeroFeatUnassigned);
        } else if (name == "except_heroes"_sym)
            retargetOn(account.HeroUnbenched);
    }
    // Flags in the effect data add events whatever the target name is.
    if (!HasPlainData()) {
        if (SafeRead::Bool(EffectData(), "familiar_change_updates_targets"_sym))
            retargetOn(events.FamiliarsChanged);
        if (SafeRead::Bool(EffectData(), "slot_change_updates_targets"_sym))
            retargetOn(events.HeroSlotChanged);
        if (SafeRead::Bool(EffectData(), "ability_score_change_updates_targets"_sym))
            retargetOn(account.HeroAbilityScoreChanged);
    }
    // Another effect of the same definition being switched on or off can change who should hold
    // the single instance.
    if (params->SingleInstanceOnly) {
        retargetOn(events.HeroSlotChanged);
        targetChanges(events.FormationAbilityActivated, Bind<&EffectKeyHandler::AbilitySwitched>(this));
        targetChanges(events.FormationAbilityDeactivated, Bind<&EffectKeyHandler::AbilitySwitched>(this));
    }
    for (const Ref<EffectFilterParams>& filter : params->TargetFilters) {
        if (filtersOfOtherSlots.Contains(filter->FilterType))
            retargetOn(events.HeroSlotChanged);
        // Listens on candidateSlots rather than slotTargets, so that a slot without a key can also
        // set off a pass.
        for (FormationSlot* const slot : candidateSlots)
            ListenForFilter(filter->FilterType, *slot);
    }
}

// Subscribes to what can change a hero filter's answer on this slot. Types outside the set, such
// as "limit_per_effect", add nothing here.
void EffectKeyHandler::ListenForFilter(Symbol type, FormationSlot& slot)
{
    static const Set<Symbol> typesOfHeroes{"attack_type"_sym, "no_temp_hp"_sym, "affected_by_upgrade"_sym,
        "not_affected_by_upgrade"_sym, "tags"_sym, "by_tags"_sym, "stat"_sym, "stat_score"_sym, "hero_expr"_sym,
        "hero_ids"_sym, "exclude_heroes"_sym, "by_seat"_sym, "by_release_date"_sym, "by_neighbours"_sym,
        "has_neighbour_with_tag"_sym, "target_has_tag"_sym, "dominant_affiliation"_sym, "dominant_alignment"_sym,
        "not_dominant_alignment"_sym, "non_dominant_gender"_sym};
    if (!typesOfHeroes.Contains(type))
        return;
    if (Hero* const hero = slot.GetHero()) {
        if (type == "attack_type"_sym)
            targetChanges(hero->AttackChanged, Bind<&EffectKeyHandler::RetargetEffects>(this));
        else if (type == "no_temp_hp"_sym)
            targetChanges(hero->TempHPChanged, Bind<&EffectKeyHandler::FilterTempHealthChanged>(this));
        else if (type == "affected_by_upgrade"_sym || type == "not_affected_by_upgrade"_sym) {
            SourceGroupedEffectKeyTracker<Effect*>& abilities = hero->IncomingFormationAbilities();
            targetChanges(abilities.OnSourceAdded, Bind<&EffectKeyHandler::FilterAbilitiesChanged>(this));
            targetChanges(abilities.OnSourceRemoved, Bind<&EffectKeyHandler::FilterAbilitiesChanged>(this));
        }
    }
    // Needed for empty slots too, and it keeps the hero subscriptions above current: a new hero
    // brings a pass, which drops those of the old one.
    targetChanges(slot.OnSlotHeroChange, Bind<&EffectKeyHandler::RetargetEffects>(this));
}

void EffectKeyHandler::FilterTempHealthChanged(Hero&, double now, double max)
{
    // Only the two ends matter: with a max of 100, a value of 100 or 0 brings a pass and 60 does
    // not, so a gradual loss doesn't retarget at each step.
    if (now == max || now == 0)
        RetargetEffects();
}

// Ignores abilities that don't come from an upgrade and upgrades that no filter names. However
// many filters name it, one change brings one pass.
void EffectKeyHandler::FilterAbilitiesChanged(Effect* ability)
{
    const UpgradeDef* const upgrade = ability ? OstvarsObjects::GetThisAs<UpgradeDef>(ability->Source()) : nullptr;
    if (upgrade && std::ranges::any_of(params->TargetFilters, [&](const Ref<EffectFilterParams>& filter) {
            return (filter->FilterType == "affected_by_upgrade"_sym
                       || filter->FilterType == "not_affected_by_upgrade"_sym)
                && SafeRead::Lists(filter->Data, "upgrade_ids"_sym, upgrade->ID, "upgrade_id"_sym);
        }))
        RetargetEffects();
}

void EffectKeyHandler::AbilitySwitched(ActiveCampaignData&, Effect& ability)
{
    // Compares addresses, so two effects match only if they share one definition object.
    if (&ability.Def() == &parent.Def())
        RetargetEffects();
}

void EffectKeyHandler::TargetBonusChanged()
{
    // True only while listeners are in place, so a bonus that changes during a pass doesn't start
    // another.
    if (followsTargets)
        RetargetEffects();
}

// For a target that events concern in nearly every pass and that seldom changes.
void EffectKeyHandler::RetargetIfOtherChoice()
{
    // Works out the targets without moving keys and compares just the first. No target counts as
    // null, so going from none to none does nothing.
    const std::vector<IEffectOwner*> targets = GetTargets();
    if (firstTarget != (targets.empty() ? nullptr : targets.front()))
        RetargetEffects();
}

}
