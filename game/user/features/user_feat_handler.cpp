/*
 * Keeps each hero's feat slots, the locked and unlocked feats and the running effects of the
 * assigned ones. ReadData builds lists and slots from the server's details and the definitions;
 * HeroLeveled later adds slots. AssignFeat and UnassignFeat change a slot and start or end the
 * feat's effects, while `applied` remembers for a feat which effects run and under which
 * controller. When a hero changes party or a party is activated, his feats go through AssignFeat
 * again to start there. Feats are pointers to the shared definitions, so they are compared by
 * address.
 */
#include "game/user/features/user_feat_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/cost.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_feat_def.h"
#include "game/defs/i_ostvars_object.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/game_text.h"
#include "game/server/server_requests.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_hero_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t mostSlots = 100; // of what the server sends

bool Holds(const std::vector<HeroFeatDef*>& feats, const HeroFeatDef& feat)
{
    return std::ranges::find(feats, &feat) != feats.end();
}

// Null entries, which stand for empty slots, are skipped. `shown` is the definition's own test for
// being listed, so the result can be shorter than the hero's share of the list.
std::vector<HeroFeatDef*> ShownOfHero(
    const std::vector<HeroFeatDef*>& feats, std::int32_t heroID, bool (HeroFeatDef::*shown)() const)
{
    std::vector<HeroFeatDef*> found;
    for (HeroFeatDef* const feat : feats)
        if (feat && feat->HeroID == heroID && (feat->*shown)())
            found.push_back(feat);
    return found;
}

std::int32_t CountOf(const std::vector<HeroFeatDef*>& feats)
{
    return static_cast<std::int32_t>(feats.size());
}

void UpdateShownValues()
{
    for (QuellaneGameInstance* const party : Game::Instance().GameInstances())
        party->GetActiveCampaignData().DisplayValuesUpdated();
}

}

// --- Lists

std::vector<HeroFeatDef*> UserFeatHandler::GetHeroUnlockedFeats(std::int32_t heroID) const
{
    return ShownOfHero(unlockedFeats, heroID, &HeroFeatDef::ShowUnlocked);
}

std::vector<HeroFeatDef*> UserFeatHandler::GetHeroLockedFeats(std::int32_t heroID) const
{
    return ShownOfHero(lockedFeats, heroID, &HeroFeatDef::ShowLocked);
}

std::vector<HeroFeatDef*> UserFeatHandler::GetHeroAssignedFeats(std::int32_t heroID) const
{
    // Feats that may not be shown are left out, while IsFeatAssigned looks at the slots
    // themselves.
    return ShownOfHero(GetHeroFeatSlots(heroID), heroID, &HeroFeatDef::ShowUnlocked);
}

std::int32_t UserFeatHandler::GetHeroAssignedFeatCount(std::int32_t heroID) const
{
    return CountOf(GetHeroAssignedFeats(heroID));
}

bool UserFeatHandler::IsFeatUnlocked(const HeroFeatDef& feat) const
{
    return Holds(unlockedFeats, feat);
}

bool UserFeatHandler::IsFeatLocked(const HeroFeatDef& feat) const
{
    return Holds(lockedFeats, feat);
}

bool UserFeatHandler::IsFeatAssigned(const HeroFeatDef& feat) const
{
    return Holds(GetHeroFeatSlots(feat.HeroID), feat);
}

bool UserFeatHandler::HeroHasAnyFeat(std::int32_t heroID) const
{
    return !GetHeroUnlockedFeats(heroID).empty() || !GetHeroLockedFeats(heroID).empty();
}

bool UserFeatHandler::HeroHasAssignableFeat(std::int32_t heroID) const
{
    // More unlocked than assigned means that one is left over: with 3 unlocked, 2 assigned and an
    // empty slot the answer is yes.
    return GetHeroFeatAvailableSlotID(heroID) != -1
        && CountOf(GetHeroUnlockedFeats(heroID)) > GetHeroAssignedFeatCount(heroID);
}

// --- Slots

const std::vector<HeroFeatDef*>& UserFeatHandler::GetHeroFeatSlots(std::int32_t heroID) const
{
    // Lets the method return a reference for an unknown hero too. For a known one it refers to the
    // live slots, so copy them if they change while you go through them.
    static const std::vector<HeroFeatDef*> none;
    const std::vector<HeroFeatDef*>* const found = slots.Find(heroID);
    return found ? *found : none;
}

std::int32_t UserFeatHandler::GetHeroFeatSlotCount(std::int32_t heroID) const
{
    return CountOf(GetHeroFeatSlots(heroID));
}

HeroFeatDef* UserFeatHandler::GetAssignedHeroFeatInSlot(std::int32_t heroID, std::int32_t slot) const
{
    const std::vector<HeroFeatDef*>& feats = GetHeroFeatSlots(heroID);
    return slot >= 0 && slot < CountOf(feats) ? feats[static_cast<std::size_t>(slot)] : nullptr;
}

std::int32_t UserFeatHandler::GetHeroFeatAvailableSlotID(std::int32_t heroID) const
{
    // In the saved ids a feat without a definition still shows its id. Slots with 12, an unknown
    // 900 and nothing give 12, 900, -1, so slot 2 is chosen. With just 12 and 900 the search below
    // finds the null in slot 1. The result is -1 if no slot is null.
    const std::vector<std::int32_t> saved = GetSavedFeatIDs(heroID);
    if (const auto empty = std::ranges::find(saved, -1); empty != saved.end())
        return static_cast<std::int32_t>(empty - saved.begin());
    const std::vector<HeroFeatDef*>& feats = GetHeroFeatSlots(heroID); // an unknown feat gives way last
    const auto seemsEmpty = std::ranges::find(feats, nullptr);
    return seemsEmpty == feats.end() ? -1 : static_cast<std::int32_t>(seemsEmpty - feats.begin());
}

std::vector<std::int32_t> UserFeatHandler::GetSavedFeatIDs(std::int32_t heroID) const
{
    const std::vector<HeroFeatDef*>& feats = GetHeroFeatSlots(heroID);
    std::vector<std::int32_t> ids;
    for (const HeroFeatDef* const feat : feats)
        ids.push_back(feat ? feat->ID : -1);
    // A feat without a definition is null in its slot; its id is put back so that the slot doesn't
    // pass for empty. The index fits, since ReadData notes only slots below the record's slot
    // count and HeroLeveled only adds more.
    if (const auto* const unknown = unknownFeats.Find(heroID))
        for (const auto& [slot, id] : *unknown)
            ids[static_cast<std::size_t>(slot)] = id;
    return ids;
}

std::int32_t UserFeatHandler::GetHeroFirstFeatSlotLevel(std::int32_t heroID) const
{
    // These are the levels of slots still to come, since HeroLeveled removes those reached.
    const std::vector<std::int32_t>* const levels = slotLevels.Find(heroID);
    return levels && !levels->empty() ? levels->front() : -1;
}

bool UserFeatHandler::IsHeroFeatsEnabled(std::int32_t heroID) const
{
    return GetHeroFeatSlotCount(heroID) > 0;
}

bool UserFeatHandler::HeroHasAnyFeatSlot(std::int32_t heroID) const
{
    return IsHeroFeatsEnabled(heroID) || GetHeroFirstFeatSlotLevel(heroID) != -1;
}

std::pair<std::int32_t, std::int32_t> UserFeatHandler::GetNumberOfAssignedAndAvailableFeatSlots(
    std::span<Hero* const> heroes) const
{
    std::pair<std::int32_t, std::int32_t> counts;
    for (const Hero* const hero : heroes) {
        counts.first += GetHeroAssignedFeatCount(hero->Def().ID);
        // Counts filled slots too: a hero with 3 slots and 2 shown feats adds 2 and 3.
        counts.second += GetHeroFeatSlotCount(hero->Def().ID);
    }
    return counts;
}

void UserFeatHandler::HeroLeveled(Hero& hero)
{
    const std::int32_t id = hero.Def().ID;
    std::vector<std::int32_t>* const levels = slotLevels.Find(id);
    if (!levels)
        return;
    // Each level reached is taken out and opens one slot, so a second call at the same level opens
    // none. With 10, 50 and 120 waiting and the hero at 60, two slots are added and 120 stays.
    const auto opened = std::erase_if(*levels, [&hero](std::int32_t level) { return level <= hero.Level(); });
    for (std::size_t i = 0; i < opened; ++i) {
        slots[id].push_back(nullptr);
        ParentUser().EventDispatcher().FireHeroFeatSlotUnlocked(id, GetHeroFeatSlotCount(id) - 1);
    }
}

void UserFeatHandler::AssignFeat(HeroFeatDef& feat, std::int32_t slot)
{
    Hero* const hero = ParentUser().HeroHandler().GetHeroByID(feat.HeroID);
    std::vector<HeroFeatDef*>* const feats = slots.Find(feat.HeroID);
    if (!hero || !feats || slot < 0 || slot >= CountOf(*feats))
        return;
    // The feat already runs where the hero is, and applying it again would double its effects. To
    // move it to another slot, unassign it first. Two null controllers match as well, for a hero
    // without a party.
    const Applied* const running = applied.Find(&feat);
    if (running && running->in == hero->Controller())
        return;
    HeroFeatDef*& place = (*feats)[static_cast<std::size_t>(slot)];
    // Ends the effects of the feat that gives way, or of this same feat if it still runs in the
    // hero's former party.
    if (place)
        UnapplyEffect(*place);
    if (place != &feat)
        hero->MarkAsDirty();
    place = &feat;
    // Otherwise GetSavedFeatIDs would go on giving the unknown id for this slot.
    if (auto* const unknown = unknownFeats.Find(feat.HeroID))
        unknown->Remove(slot);
    ApplyEffect(feat, *hero);
    ParentUser().EventDispatcher().FireHeroFeatAssigned(feat.HeroID, slot, feat.ID);
}

void UserFeatHandler::UnassignFeat(HeroFeatDef* feat)
{
    if (!feat)
        return;
    const std::vector<HeroFeatDef*>& feats = GetHeroFeatSlots(feat->HeroID);
    // If the feat isn't assigned, the index equals the number of slots, and the other overload
    // finds nothing there.
    UnassignFeat(feat->HeroID, static_cast<std::int32_t>(std::ranges::find(feats, feat) - feats.begin()));
}

void UserFeatHandler::UnassignFeat(std::int32_t heroID, std::int32_t slot)
{
    HeroFeatDef* const feat = GetAssignedHeroFeatInSlot(heroID, slot);
    if (!feat)
        return;
    UnapplyEffect(*feat);
    slots[heroID][static_cast<std::size_t>(slot)] = nullptr;
    if (Hero* const hero = ParentUser().HeroHandler().GetHeroByID(heroID))
        hero->MarkAsDirty();
    ParentUser().EventDispatcher().FireHeroFeatUnassigned(heroID, slot, feat->ID);
}

// --- Effects

void UserFeatHandler::ApplyEffect(HeroFeatDef& feat, Hero& hero)
{
    // The entry is made even without a party, with a null controller and no effects; AssignFeat
    // compares that controller later. Effects are appended, so end those still running with
    // UnapplyEffect first.
    Applied& running = applied[&feat];
    running.in = hero.Controller();
    if (running.in)
        for (const Ref<FeatEffect>& info : feat.FeatEffects)
            if (EffectDef* const def = info->GetEffectDef()) {
                const auto effect = New<Effect>(running.in, &feat, def, &hero, true);
                running.effects.push_back(effect);
                effect->SetOwner(&hero);
                effect->CheckRequirementsAndApply();
            }
    UpdateShownValues();
}

void UserFeatHandler::UnapplyEffect(HeroFeatDef& feat)
{
    Applied* const running = applied.Find(&feat);
    if (!running)
        return;
    // The effects are taken out and the entry is removed before they end, so code that runs
    // meanwhile finds the feat no longer applied and can't change the list in this loop.
    const std::vector<Ref<Effect>> ended = std::move(running->effects);
    applied.Remove(&feat);
    for (const Ref<Effect>& effect : ended)
        effect->UnApplyDestroy();
    UpdateShownValues();
}

// Applies the hero's feats in his new party.
void UserFeatHandler::HeroInstanceChanged(Hero& hero)
{
    // A copy, since AssignFeat writes to the slots. It passes over feats that already run in this
    // party.
    const std::vector<HeroFeatDef*> feats = GetHeroFeatSlots(hero.Def().ID);
    for (std::size_t slot = 0; slot < feats.size(); ++slot)
        if (feats[slot])
            AssignFeat(*feats[slot], static_cast<std::int32_t>(slot));
}

std::vector<HeroFeatDef*> UserFeatHandler::PositionalFeats(IEffectSource* source) const
{
    // A source that isn't a hero gives an empty list; GetDescriptionForActiveFeats relies on this
    // when it uses `hero` without a check.
    const Hero* const hero = OstvarsObjects::GetThisAs<Hero>(source);
    std::vector<HeroFeatDef*> feats = hero ? GetHeroAssignedFeats(hero->Def().ID) : std::vector<HeroFeatDef*>();
    std::erase_if(feats, [](const HeroFeatDef* feat) { return !feat->IsValidAsPositionalFeat; });
    return feats;
}

void UserFeatHandler::RetargetFeatsOnSource(IEffectSource* source)
{
    // Feats with no entry in `applied` are skipped. The inner loops go over copies, so the lists
    // may change while effects are retargeted.
    for (HeroFeatDef* const feat : PositionalFeats(source))
        if (const Applied* const running = applied.Find(feat))
            for (const Ref<Effect>& effect : std::vector(running->effects))
                for (const Ref<EffectKeyHandler>& key : std::vector(effect->EffectKeyHandlers()))
                    key->RetargetEffects();
}

std::string UserFeatHandler::GetDescriptionForActiveFeats(IEffectSource* source, Hero* target) const
{
    std::string text;
    const Hero* const hero = OstvarsObjects::GetThisAs<Hero>(source);
    for (const HeroFeatDef* const feat : PositionalFeats(source))
        text += feat->Name + ":\n" + feat->GetEffectDescription(hero->Controller(), target) + "\n";
    return text.empty() ? Text("none"_sym, "None") : text;
}

// --- Unlocking

void UserFeatHandler::UnlockFeat(HeroFeatDef& feat)
{
    if (IsFeatUnlocked(feat))
        return;
    std::erase(lockedFeats, &feat);
    unlockedFeats.push_back(&feat);
    ParentUser().EventDispatcher().FireHeroFeatUnlocked(feat.HeroID, feat.ID);
}

void UserFeatHandler::UnlockFeatFromChest(HeroFeatDef* feat, bool isFromRealChest)
{
    if (!feat)
        return;
    UnlockFeat(*feat);
    // Fired also for a feat that was unlocked before, unlike the unlock event.
    if (isFromRealChest)
        ParentUser().EventDispatcher().FireHeroFeatFoundInChest(feat->HeroID, feat->ID);
}

void UserFeatHandler::RemoveFeat(std::int32_t featID)
{
    HeroFeatDef* const feat = OstvarsGameDataSet::Instance().GetHeroFeatDefByID(featID);
    if (!feat || !IsFeatUnlocked(*feat))
        return;
    // Frees the slot and ends the effects, which would otherwise go on for a feat that is locked
    // again.
    UnassignFeat(feat);
    std::erase(unlockedFeats, feat);
    lockedFeats.push_back(feat);
    ParentUser().EventDispatcher().FireHeroFeatUnlocked(feat->HeroID, feat->ID); // there is no event of its own
}

void UserFeatHandler::PurchaseFeat(HeroFeatDef& feat, Callback<void(HeroFeatDef&, bool success)> done)
{
    const FeatSource* const source = feat.GemSource();
    const std::int32_t shown = source ? static_cast<std::int32_t>(source->GetCost().Amount) : 0;
    ServerRequests::Instance().PurchaseFeat(feat.ID, shown, Bind(this, [this, &feat, shown, done](const Json& answer) {
        // Both flags must be set; otherwise nothing is charged, and `done` hears of the failure.
        const bool success = SafeRead::Bool(answer, "success"_sym) && SafeRead::Bool(answer, "okay"_sym);
        if (success) {
            UserEventDispatcher& events = ParentUser().EventDispatcher();
            // The server's price wins: 500 shown and 400 answered takes 400 rubies and reports 400
            // as spent. Without a price in the answer the shown one counts.
            const std::int32_t price = SafeRead::Int(answer, "price"_sym, shown); // it may have fallen
            ParentUser().SetRedRubies(ParentUser().RedRubies() - price);
            UnlockFeat(feat);
            events.FireHeroFeatPurchasedWithGems(feat.HeroID, feat.ID);
            events.FireGemsSpent(price);
        }
        done(feat, success);
    }));
}

// --- Phases

void UserFeatHandler::ReadData(const Json& details)
{
    const OstvarsGameDataSet& defs = OstvarsGameDataSet::Instance();
    unlockedFeats.clear();
    slots.Clear();
    unknownFeats.Clear();
    slotLevels.Clear();
    for (const Json* const record : SafeRead::ListDictStrObj(details, "heroes"_sym)) {
        const std::int32_t heroID = SafeRead::Int(record, "hero_id"_sym, -1);
        if (heroID == -1)
            continue;
        slotLevels[heroID] = SafeRead::ListInt(record, "feat_slot_unlocks"_sym);
        std::vector<HeroFeatDef*>& feats = slots[heroID];
        // Keeps the count within 0 and 100: -3 becomes 0, 250 becomes 100.
        feats.assign(
            static_cast<std::size_t>(std::clamp(SafeRead::Int(record, "feat_slots"_sym), 0, mostSlots)), nullptr);
        const auto active = SafeRead::ListInt(record, "active_feats"_sym);
        // Ids beyond the slot count are dropped. An id above 0 without a definition leaves the
        // slot null but is noted in unknownFeats.
        for (std::size_t i = 0; i < std::min(active.size(), feats.size()); ++i) {
            feats[i] = defs.GetHeroFeatDefByID(active[i]);
            if (!feats[i] && active[i] > 0)
                unknownFeats[heroID][static_cast<std::int32_t>(i)] = active[i];
        }
        for (const std::int32_t id : SafeRead::ListInt(record, "unlocked_feats"_sym))
            if (HeroFeatDef* const feat = defs.GetHeroFeatDefByID(id); feat && !IsFeatUnlocked(*feat))
                unlockedFeats.push_back(feat);
    }
    // Heroes the server didn't mention get an entry without slots and the default levels, which
    // HeroLeveled needs to open slots for them later.
    for (const Ref<HeroDef>& hero : defs.HeroDefines())
        if (!slots.Contains(hero->ID)) {
            slots[hero->ID];
            slotLevels[hero->ID] = hero->DefaultFeatSlotUnlocks;
        }
    // Must come after the records, since locked is what they left out.
    lockedFeats.clear();
    for (const Ref<HeroFeatDef>& feat : defs.HeroFeatDefines())
        if (!IsFeatUnlocked(*feat))
            lockedFeats.push_back(feat);
}

void UserFeatHandler::Setup()
{
    // ResetActive doesn't end this subscription, so slots open on an inactive account too; changes
    // of party are followed only from InitActive on.
    ParentUser().EventDispatcher().HeroLeveled.Add(Bind<&UserFeatHandler::HeroLeveled>(this));
}

void UserFeatHandler::InitActive()
{
    ParentUser().EventDispatcher().HeroInstanceChanged.Add(Bind<&UserFeatHandler::HeroInstanceChanged>(this));
}

void UserFeatHandler::ResetActive()
{
    // Unsubscribes before the effects end, so that a change of party can't start them again
    // meanwhile.
    ParentUser().EventDispatcher().HeroInstanceChanged.Remove(Bind<&UserFeatHandler::HeroInstanceChanged>(this));
    for (const auto& [feat, running] : applied)
        UnapplyEffect(*feat);
}

// Heroes that were in the party before the account was active haven't been announced.
void UserFeatHandler::InstanceActivated(QuellaneGameInstance& party)
{
    for (Hero* const hero : ParentUser().HeroHandler().Heroes())
        if (hero->Controller() == party.Controller())
            HeroInstanceChanged(*hero);
}

void UserFeatHandler::InstanceDeactivated(QuellaneGameInstance& party)
{
    // Entries made without a party go too. The slots keep their feats, so InstanceActivated can
    // start them again.
    for (const auto& [feat, running] : applied)
        if (!running.in || running.in == party.Controller())
            UnapplyEffect(*feat);
}

}
