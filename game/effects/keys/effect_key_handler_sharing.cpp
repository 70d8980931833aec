// How heroes receive formation abilities that aren't meant for them.
#include "engine/core/util/utils_collections.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/formation_slot_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/collection/effect_filter_params.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/collection/effect_key_query_params.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/effects/keys/effect_target_params.h"
#include "game/effects/keys/not_buffable_rule.h"

namespace game
{

namespace
{

constexpr std::int32_t mavrelID = 18;
constexpr std::int32_t davrienneID = 25;

// Abilities with these targets are never shared.
const Set<Symbol>& NonPositionalTargets()
{
    static const Set<Symbol> names{
        "self"_sym, "tags"_sym, "by_tags"_sym, "ostvar"_sym, "by_most_tags"_sym, "by_seat"_sym, "hero_expr"_sym};
    return names;
}

// The product of what several keys of one name add, in percent.
Quad ProductOf(const EffectKeyRange& bonuses)
{
    // Starting at 1 lets an empty range leave the caller's gift as it is. Keys of 50 and 20 give
    // 1.5 * 1.2 = 1.8.
    Quad product = 1;
    for (const EffectKey* const bonus : bonuses)
        product *= 1 + bonus->GetBaseAmount() / 100;
    return product;
}

}

IEffectSource* ReceiveEffect::Source() const
{
    return SourceEffectKey ? SourceEffectKey->Source() : nullptr;
}

bool EffectKeyHandler::ReceiveAllFormationAbilitiesCanBeApplied() const
{
    const EffectTargetParams* const meant = TargetParams();
    return meant && !NonPositionalTargets().Contains(meant->TargetName());
}

// Runs after ChooseSlots has filled slotTargets and amountOnSlot. Strengthening comes first
// because ShareFrom reads the giver's amount from amountOnSlot, so a gift is a part of the
// strengthened amount. The steps are joined with |= and thus run even when an earlier one has
// changed something; the event goes out once at the end.
void EffectKeyHandler::ShareAbility(bool nonPositional)
{
    bool changed = StrengthenOnTargets();
    if (MayBeShared(nonPositional)) {
        changed |= GiveToReceivers();
        changed |= GiveToObservers();
        // The second pass reaches slots that aren't candidates yet; those served by the first are
        // skipped there.
        changed |= GiveToReceivers(); // observers may hand it on
        changed |= GiveToFriendsOfSocialite();
    }
    if (changed)
        parent.ActiveCampaign()->EventDispatcher().FireFormationAbilityEffectScaleChanged(parent);
}

bool EffectKeyHandler::MayBeShared(bool nonPositional) const
{
    const EffectTargetParams* const meant = TargetParams();
    // These conditions come before the definition's own word, so a "do_nothing" key or a handler
    // without target parameters isn't shared even if the definition asks for it.
    if (!meant || Key() == "do_nothing"_sym || (!ownsKeys && !keepsOnSlots))
        return false;
    const EffectDef& about = parent.Def();
    // If set, this flag decides alone: true shares even a debuff, false blocks what would pass the
    // checks below.
    if (about.IsReceiveAllFormationAbilitiesTarget)
        return *about.IsReceiveAllFormationAbilitiesTarget;
    if (about.OverrideCanUsurp)
        return true;
    return about.BuffType != EffectBuffType::Debuff && !def->Negative && meant->IsFormationTarget() && !nonPositional
        && OstvarsObjects::IsThis<Hero>(parent.Source());
}

bool EffectKeyHandler::StrengthenOnTargets()
{
    bool changed = false;
    for (FormationSlot* const slot : slotTargets) {
        Hero* const hero = slot->GetHero();
        if (!hero || hero->IsEscort())
            continue;
        const Quad factor = EffectKey::GetUpgradeTargetSpecificMultipliers(
            parent.Controller(), parent.Def(), hero, parent.Owner(), false);
        if (factor == 1)
            continue;
        // Multiplies in place, so a second run on the same amounts would count the factor twice: 1
        // becomes 1.5, then 2.25. ProcessTargets clears the amounts before each round.
        amountOnSlot[slot] *= factor;
        changed = true;
    }
    return changed;
}

bool EffectKeyHandler::MayReceive(FormationSlot& slot) const
{
    const Hero* const hero = slot.GetHero();
    return hero && !hero->IsEscort() && hero != parent.Owner() && ReceiveAllFormationAbilitiesCanBeApplied()
        && std::ranges::all_of(
            params->TargetFilters, [&](const Ref<EffectFilterParams>& filter) { return TargetAllowed(*filter, slot); });
}

bool EffectKeyHandler::MayGive(const FormationSlot& from, const Hero& receiver, const EffectKey& by) const
{
    Hero* const giver = from.GetHero();
    if (!giver || giver == &receiver || (!DoesTarget(from) && !otherTargets.Contains(Weak<IEffectOwner>(giver))))
        return false;
    const Symbol tag = SafeRead::GetSymbol(by.Data(), "tag"_sym);
    // TargetParams() can't be null here, since MayBeShared has refused such handlers before. An
    // empty tag lets any hero give.
    return (tag.IsEmpty() || giver->Def().HasTag(tag)) && (!TargetParams()->IsSelf() || giver != parent.Owner());
}

std::vector<FormationSlot*> EffectKeyHandler::GiversFor(FormationSlot& receiver, const EffectKey& by) const
{
    // If "targets" is a text it names who may give. Mostly it is the list of whom the key itself acts on; then any slot
    // may.
    const Symbol relation(by.Data()["targets"_sym].AsText().value_or("all_slots"));
    std::vector<FormationSlot*> givers
        = parent.GetFormation()->ProcessTargetsFromKey(&by.ParentEffect(), relation, &receiver, {}, true, true);
    // The receiver's hero is dereferenced here, so callers must have asked MayReceive first.
    std::erase_if(givers, [&](const FormationSlot* from) { return !MayGive(*from, *receiver.GetHero(), by); });
    return givers;
}

// The part of the ability that the hero gets from that slot, by the percentage of its keys of this name.
Quad EffectKeyHandler::ShareFrom(const FormationSlot& from, Hero& receiver, Symbol percentKey)
{
    OstvarsGameController* const controller = parent.Controller();
    const Quad* const scale = amountOnSlot.Find(const_cast<FormationSlot*>(&from));
    // The additive mode sums the receiver's keys of this name, so the result doesn't depend on
    // which of them is being handled. With 50 percent, 1.5 on the giver's slot and the other
    // multipliers at 1, the share is 0.5 * 1.5 = 0.75. A giver without a stored amount counts as
    // 1.
    const Quad percent = receiver.EffectKeys().GetEffectKeyValue(
        percentKey, {}, 0, EffectKeyCombineMode::Additive, controller->ControllerQueryParams());
    return percent / 100 * (scale ? *scale : 1)
        * EffectKey::GetHeroSpecificMultipliers(
            controller, parent.Def(), from.GetHero(), parent.Owner(), parent.Source(), this)
        * EffectKey::GetOutgoingMultipliers(controller, parent.Def(), parent.Source(), parent.Owner(), true);
}

void EffectKeyHandler::AddCandidate(FormationSlot& slot)
{
    // The slot becomes a candidate even if the ability may not act on it. That marks it as handled
    // for GiveToReceivers, while slotTargets takes just the admitted slots, each once.
    candidateSlots.Add(&slot);
    if (!DoesTarget(slot) && DoesEffectAllowTarget(slot))
        slotTargets.push_back(&slot);
}

ReceiveEffect& EffectKeyHandler::GiftsTo(FormationSlot& slot, EffectKey& by, EffectKey* source)
{
    // The first call for a slot fixes Key and SourceEffectKey; later calls return that record and
    // ignore their other arguments.
    if (ReceiveEffect* const known = receiveEffects.Find(&slot))
        return *known;
    ReceiveEffect& made = receiveEffects[&slot];
    made.Key = &by;
    made.SourceEffectKey = source;
    // What the slot had before any gift is kept under the slot itself, once. After SumUpGifts has
    // written the total into amountOnSlot, reading it again would count gifts as the slot's own.
    if (const Quad* const own = source ? nullptr : amountOnSlot.Find(&slot))
        made.FromSlotAmounts[&slot] = *own;
    return made;
}

// Two gifts of a half make one and a quarter; what the slot has by itself is added.
void EffectKeyHandler::SumUpGifts(FormationSlot& slot)
{
    const ReceiveEffect* const gifts = receiveEffects.Find(&slot);
    if (!gifts)
        return;
    // Gifts of 0.5 and 0.5 go 0.5, then 1.5 * 1.5 - 1 = 1.25; an own amount of 1 is added on top
    // and makes 2.25.
    Quad sum;
    for (const auto& [from, amount] : gifts->FromSlotAmounts)
        if (from != &slot)
            sum = (1 + sum) * (1 + amount) - 1;
    if (const Quad* const own = gifts->FromSlotAmounts.Find(&slot))
        sum += *own;
    amountOnSlot[&slot] = sum;
}

bool EffectKeyHandler::GiveToReceivers()
{
    // The first key gives a fixed part of the base amount and needs no giver; the second takes,
    // for each of its keys, just the largest share that a giver offers.
    const Symbol all = "receive_all_formation_abilities"_sym, best = "receive_all_formation_abilities_for"_sym;
    const EffectKeyQueryParams& query = parent.Controller()->ControllerQueryParams();
    const bool buffable = !NotBuffableRule::IsNotBuffable(Key());
    bool changed = false;
    for (FormationSlot* const slot : parent.GetFormation()->Slots()) {
        if (candidateSlots.Contains(slot) || !MayReceive(*slot))
            continue;
        Hero& receiver = *slot->GetHero();
        EffectKeyCollection& keys = receiver.EffectKeys();
        if (keys.HasEffect(all, ParentMode::IncludeParents)) {
            AddCandidate(*slot);
            amountOnSlot[slot] = parent.BaseAmountForTargets
                * keys.GetEffectKeyValue(all, {}, 0, EffectKeyCombineMode::Additive, query) / 100;
            changed = true;
        }
        for (EffectKey* const by : keys.GetEffectsByKey(best, ParentMode::IncludeParents, &query)) {
            // Starting at the lowest value lets a share of zero or less still win when nothing
            // better is offered.
            Quad most = Quad::MinValue;
            FormationSlot* giver = nullptr;
            for (FormationSlot* const from : GiversFor(*slot, *by)) {
                if (from->GetHero()->IsEscort())
                    continue;
                AddCandidate(*slot);
                const Quad share = ShareFrom(*from, receiver, best);
                GiftsTo(*slot, *by);
                if (share > most) {
                    most = share;
                    giver = from;
                }
            }
            // Gifts are stored by giver: two keys with different best givers both count, two with
            // the same giver leave one entry. For a key that can't be buffed the gift is 1
            // whatever the share.
            if (giver)
                GiftsTo(*slot, *by).FromSlotAmounts[giver] = buffable ? most : 1;
        }
        SumUpGifts(*slot);
    }
    return changed;
}

bool EffectKeyHandler::GiveToObservers()
{
    const EffectKeyQueryParams& query = parent.Controller()->ControllerQueryParams();
    const bool buffable = !NotBuffableRule::IsNotBuffable(Key());
    bool changed = false;
    for (FormationSlot* const slot : parent.GetFormation()->Slots()) {
        // Unlike in GiveToReceivers, slots that are candidates already take part, and each giver
        // adds a gift instead of the best one alone.
        if (!MayReceive(*slot))
            continue;
        Hero& receiver = *slot->GetHero();
        const auto keysOf = [&](Symbol name) {
            return receiver.EffectKeys().GetEffectsByKey(name, ParentMode::IncludeParents, &query);
        };
        for (EffectKey* const by : keysOf("observance"_sym))
            for (FormationSlot* const from : GiversFor(*slot, *by)) {
                AddCandidate(*slot);
                Quad gift = ShareFrom(*from, receiver, "observance"_sym);
                // Reset before the friend and foe factors, so those still apply to the 1.
                if (!buffable)
                    gift = 1;
                if (engine::Utils::Contains(from->SlotDef()->Adjacent, slot->SlotID()))
                    gift *= ProductOf(keysOf("observance_friend"_sym));
                if (const std::int32_t id = from->GetHero()->Def().ID; id == mavrelID || id == davrienneID)
                    gift *= ProductOf(keysOf("observance_foe"_sym));
                // A second "observance" key with the same giver writes the same amount again
                // rather than adding, because ShareFrom has summed the keys already.
                GiftsTo(*slot, *by).FromSlotAmounts[from] = gift;
                changed = true;
            }
        SumUpGifts(*slot);
    }
    return changed;
}

// A hero who gets the ability passes it on to all heroes with a tag.
bool EffectKeyHandler::GiveToFriendsOfSocialite()
{
    const Symbol name = "rosmerina_socialite"_sym;
    std::vector<FormationSlot*> known; // tagged heroes' slots that had the effect already
    // The first target slot whose hero has the key counts; further ones are ignored. Since
    // slotTargets is searched, heroes who got the ability in the earlier steps are found too.
    const auto place = std::ranges::find_if(slotTargets, [name](const FormationSlot* slot) {
        return slot->GetHero() && slot->GetHero()->EffectKeys().HasEffect(name, ParentMode::IncludeParents);
    });
    FormationSlot* const socialite = place == slotTargets.end() ? nullptr : *place;
    EffectKey* const source = socialite
        ? socialite->GetHero()
              ->EffectKeys()
              .GetEffectsByKey(name, ParentMode::IncludeParents, &parent.Controller()->ControllerQueryParams())
              .FirstOrDefault()
        : nullptr;
    if (source) {
        const std::string tag = SafeRead::GetString(source->Data(), "tag"_sym);
        // A copy, because AddCandidate appends to slotTargets in the loop and such a slot must not
        // pass for one that had the effect already.
        const std::vector<FormationSlot*> before = slotTargets;
        for (FormationSlot* const slot : parent.GetFormation()->Slots()) {
            if (!slot->GetHero() || !slot->GetHero()->ParseTagExpression(tag))
                continue;
            if (engine::Utils::Contains(before, slot))
                known.push_back(slot);
            else if (!candidateSlots.Contains(slot)) {
                AddCandidate(*slot);
                const Quad* const scale = amountOnSlot.Find(slot);
                GiftsTo(*slot, *source, source).FromSlotAmounts[socialite] = scale ? *scale : 1;
                SumUpGifts(*slot);
            }
        }
    }
    parent.ActiveCampaign()->EventDispatcher().FireRosmerinaSocialiteBuffTargetsChanged(*this, known);
    return source;
}

}
