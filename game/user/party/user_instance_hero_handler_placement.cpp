/*
 * Answers whether a hero may be bought, stand in a slot, leave it or take over his seat, and
 * carries out the exchange within a seat. The checks build on each other: filling a slot first
 * asks whether the slot may be emptied, then whether the hero may stand in the formation, and a
 * swap asks whether the seated hero may leave. GameRules may be absent, which mostly means no
 * restriction. SwapInHero is the way in with checks and dialogs; SwapHeroInternal makes the change
 * without asking whether the swap is allowed.
 */
#include "engine/core/util/utils_collections.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/hero_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/rules/byarea/allowed_heroes_info.h"
#include "game/rules/byarea/hero_changes_by_area.h"
#include "game/rules/byarea/presentation_changes_by_area.h"
#include "game/rules/byarea/restrict_allowed_slots_info.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/features/user_trials_handler.h"
#include "game/user/party/force_allow_handler.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/user/stats/user_stat_handler.h"

// The rules for buying, placing, removing and exchanging heroes.
namespace game
{

using engine::Utils::Contains;

// Being forced works both ways: it opens purchase and formation to the hero, and it keeps him from
// being removed. Without rules or their ForceUseHeroesInfo nobody is forced.
bool UserInstanceHeroHandler::IsForced(std::int32_t heroID) const
{
    const GameRules* const rules = Rules();
    return rules && rules->ForceUseHeroesInfo
        && Contains(rules->ForceUseHeroesInfo->GetHeroIDs(&GameInstance()), heroID);
}

bool UserInstanceHeroHandler::IsDeadForGood(std::int32_t heroID) const
{
    // A listed hero counts as dead only while the adventure doesn't set stay_in_play to true.
    const Json& adventure = GameInstance().ObjectiveHandler().AdventureSpecificData();
    return adventure.Has("perma_dead_heroes"_sym) && !SafeRead::Bool(adventure, "stay_in_play"_sym)
        && SafeRead::Lists(adventure, "perma_dead_heroes"_sym, heroID);
}

bool UserInstanceHeroHandler::CanPurchaseHero(std::int32_t heroID, bool useForceAllowedHeroes) const
{
    // Any one of these grounds is enough. HeroCanPutInFormation passes false for the flag, as it
    // has already asked the force allow handler itself.
    return HeroDef::IsAlwaysPurchasable(heroID)
        || (useForceAllowedHeroes && forceAllowHandler->HasForceAllowHero(heroID)) || IsForced(heroID)
        || allowedHeroes.Contains(heroID);
}

// --- In and out of the formation

bool UserInstanceHeroHandler::HeroCanPutInFormation(const Hero* hero, bool ignoreBlocks) const
{
    if (!hero)
        return true;
    const std::int32_t id = hero->Def().ID;
    // This must come before the next test, which would let a forced or force-allowed hero in
    // although he is dead for good.
    if (IsDeadForGood(id))
        return false;
    // Returning here skips the purchase, block and area tests below for these heroes.
    if (forceAllowHandler->HasForceAllowHero(hero->Def()) || IsForced(id))
        return true;
    if (!CanPurchaseHero(id, false))
        return false;
    const GameRules* const rules = Rules();
    if (!rules)
        return true;
    // ignoreBlocks waives this test alone; the area's own block below still applies.
    if (!ignoreBlocks && hero->IsBlocked(&GameInstance()) && !rules->CanFieldBlockedOstvars())
        return false;
    return !rules->HeroesBlockedByArea
        || !rules->HeroesBlockedByArea->HeroBlockedAtArea(*GameInstance().Controller(), *hero);
}

bool UserInstanceHeroHandler::HeroCanPutInSlot(const Hero* hero) const
{
    // A hero of level 0 can't stand in a slot, even if he is forced.
    return !hero || (hero->Level() > 0 && HeroCanPutInFormation(hero, false));
}

bool UserInstanceHeroHandler::SlotCanPutHero(const FormationSlot& slot, const Hero* hero) const
{
    if (!hero)
        return SlotCanRemoveHero(slot);
    if (!AvailableOrInInstance(*hero) || hero->Level() == 0)
        return false;
    const Hero* const replaced = slot.GetHero();
    // A hero from the bench would push the replaced one out of the formation, so that one must be
    // free to leave it. If the hero already has a slot, only the target slot itself is asked.
    // Example: while the area blocks removal, A from the bench can't replace B, but A from another
    // slot passes this test. A hero put into his own slot skips it entirely.
    if (replaced != hero
        && (!SlotCanRemoveHero(slot) || (!hero->Slot() && replaced && !HeroCanRemoveFromFormation(replaced))))
        return false;
    if (!slot.ParentFormation().SlotCanDropHero(slot, hero))
        return false;
    const GameRules* const rules = Rules();
    if (rules && rules->RestrictAllowedSlots
        && !Contains(rules->RestrictAllowedSlots->GetAllowedSlots(*GameInstance().Controller(), *hero), &slot))
        return false;
    // Being forced or force-allowed waives the allowed and blocked entries, but not the
    // RestrictAllowedSlots test above.
    return HeroCanPutInFormation(hero, false)
        && (RestrictionsAllow(*hero, slot) || IsForced(hero->Def().ID)
            || forceAllowHandler->HasForceAllowHero(hero->Def()));
}

// One entry of the allowed heroes must admit the hero, and all of the blocked ones.
bool UserInstanceHeroHandler::RestrictionsAllow(const Hero& hero, const FormationSlot& slot) const
{
    const GameRules* const rules = Rules();
    if (!rules)
        return true;
    const auto admits
        = [&](const Ref<AllowedHeroesInfo>& entry) { return entry->IsHeroAvailable(hero, slot.SlotDef()); };
    // An empty list of allowed heroes admits everyone; without that test any_of would refuse them
    // all. An empty blocked list needs no such care, since all_of is then true.
    return (rules->AllowedHeroes.empty() || std::ranges::any_of(rules->AllowedHeroes, admits))
        && std::ranges::all_of(rules->BlockedHeroes, admits);
}

bool UserInstanceHeroHandler::SlotCanRemoveHero(const FormationSlot& slot) const
{
    // The locks are tested before the hero, so an empty locked slot is refused too, and
    // SlotCanPutHero can't fill it.
    if (slot.Locked())
        return false;
    const GameRules* const rules = Rules();
    const LockedSlotInfo* const locked
        = rules ? rules->LockedSlots->GetChangeAtArea(GameInstance().GetActiveCampaignData().CurrentAreaID()) : nullptr;
    if (locked && locked->Locked && Contains(locked->LockedSlots, slot.SlotID()))
        return false;
    const Hero* const hero = slot.GetHero();
    if (!hero)
        return true;
    // The ids come from the current change here, but from GetHeroIDs in IsForced;
    // HeroCanRemoveFromFormation asks both.
    const ForcedSlots* const forced
        = rules && rules->ForceUseHeroesInfo ? rules->ForceUseHeroesInfo->CurrentChange() : nullptr;
    return !hero->IsEscort() && !(forced && forced->Forced.Contains(hero->Def().ID));
}

bool UserInstanceHeroHandler::HeroCanRemoveFromFormation(const Hero* hero) const
{
    const FormationSlot* const slot = SlotHere(hero);
    // Nothing has to be removed for no hero or one without a slot here. Past this point hero can't
    // be null.
    if (!slot)
        return true;
    if (!SlotCanRemoveHero(*slot) || IsForced(hero->Def().ID))
        return false;
    const GameRules* const rules = Rules();
    const FormationRemovalInfo* const removal = rules
        ? rules->FormationRemoval->GetChangeAtArea(GameInstance().GetActiveCampaignData().CurrentAreaID())
        : nullptr;
    return !removal || !removal->Block;
}

FormationSlot* UserInstanceHeroHandler::SlotHere(const Hero* hero) const
{
    FormationSlot* const slot = hero ? hero->Slot() : nullptr;
    // The hero's slot may belong to another party's formation; comparing the controllers tells
    // them apart.
    return slot && &slot->ParentFormation().GameController() == GameInstance().Controller() ? slot : nullptr;
}

// --- Exchange within a seat

bool UserInstanceHeroHandler::AddHeroSwapLock(Hero& hero, Symbol key)
{
    // Removing the last key leaves an empty set behind, so HeroCanSwapOut tests for emptiness as
    // well as for an entry.
    return swapLocks[&hero].Add(key);
}

bool UserInstanceHeroHandler::RemoveHeroSwapLock(Hero& hero, Symbol key)
{
    Set<Symbol>* const keys = swapLocks.Find(&hero);
    return keys && keys->Remove(key);
}

void UserInstanceHeroHandler::RemoveAllHeroSwapLocksWithKey(Symbol key)
{
    for (auto& [hero, keys] : swapLocks)
        keys.Remove(key);
}

bool UserInstanceHeroHandler::HeroCanSwapOut(const Hero& hero) const
{
    // Locks count only while the hero plays here.
    const Set<Symbol>* const locks = InInstance(hero) ? swapLocks.Find(&hero) : nullptr;
    return (!locks || locks->IsEmpty()) && HeroCanRemoveFromFormation(&hero);
}

bool UserInstanceHeroHandler::HeroCanSwapIn(const Hero* hero) const
{
    if (!hero)
        return false;
    const Hero* const seated = GetHeroInSeat(hero->Def().SeatID);
    if (seated && !HeroCanSwapOut(*seated))
        return false;
    const GameRules* const rules = Rules();
    // With CanSwapDisallowedOstvars a hero may take the seat though he can't stand in the
    // formation; SwapHeroInternal then leaves the slot empty.
    return HeroCanPutInSlot(hero) || (rules && rules->CanSwapDisallowedOstvars());
}

std::vector<Hero*> UserInstanceHeroHandler::GetSwapHeroes(const Hero& hero) const
{
    return Account().GetSwapHeroes(hero);
}

bool UserInstanceHeroHandler::SwapInHero(Hero& hero, bool allowRecall, Callback<void()> recalled)
{
    const auto refuse = [&](Symbol key, std::string_view english) {
        GameDialogs::Instance().ShowPrettyMessageBox(
            Text(key, english, {{"$heroName", hero.Def().Name()}}), {}, Text("OK_TEXT"_sym, "OK"));
        return false;
    };
    if (AvailableOrInInstance(hero)) {
        if (ParentUser().TrialsHandler().IsAssaultHero(hero))
            return refuse("hero_cant_be_recalled_assault"_sym,
                "$heroName can't be recalled from their Adventure, as they are in an Assault Party.");
        if (!HeroCanSwapIn(&hero))
            return false;
        SwapHeroInternal(hero, true);
        return true;
    }
    if (!allowRecall || !GameSettings::Instance().MultiInstance)
        return false;
    if (!Account().CanChangeHeroInstance(hero))
        return refuse("hero_cant_be_recalled"_sym,
            "$heroName can't be recalled from their Adventure, as they are a required Valdrun.");
    // The answer comes later, so the result is false even if the player then agrees; the caller
    // goes on in the callback.
    AskToRecall(hero, std::move(recalled));
    return false;
}

void UserInstanceHeroHandler::AskToRecall(Hero& hero, Callback<void()> recalled)
{
    std::string question = Text("do_you_want_to_recall"_sym,
        "$heroName is in a different Adventuring Party! Do you want to find them and recall them to this Party?",
        {{"$heroName", hero.Def().Name()}});
    question += "\n\n" + UserHeroHandler::RecallWarning();
    // The hero is captured by reference and must outlive the dialog.
    GameDialogs::Instance().Ask(question, Bind(this, [this, &hero, recalled = std::move(recalled)] {
        Hero* const wanted = &hero;
        Account().RecallValdrunsQuick({&wanted, 1}, GameInstance());
        recalled();
    }));
}

// The hero takes over the slot of the one whose seat it gets, if it may stand there.
void UserInstanceHeroHandler::SwapHeroInternal(Hero& hero, bool fireSeatEvent)
{
    // Read before SetHeroInSeat, which changes who is found in the seat.
    Hero* const before = GetHeroInSeat(hero.Def().SeatID);
    SetHeroInSeat(hero);
    if (FormationSlot* const slot = before == &hero ? nullptr : SlotHere(before)) {
        ParentUser().StatHandler().ClearCachedSeasonChallengeStatForHero(*before);
        // Emptied first, so that SlotCanPutHero finds nobody to replace and judges only the slot
        // and the new hero. If it refuses, the slot stays empty.
        slot->Init(nullptr);
        if (SlotCanPutHero(*slot, &hero))
            slot->Init(&hero);
        GameInstance().GetActiveCampaignData().DisplayValuesUpdated(AnimateDPSMode::Default, false, true);
    }
    if (fireSeatEvent)
        ParentUser().EventDispatcher().FireSeatChanged(hero.Def().SeatID);
}

// --- For the tutorial

std::optional<std::int32_t> UserInstanceHeroHandler::FirstSeatWithSwapHero(
    std::int32_t from, std::int32_t to, std::optional<Quad> gold) const
{
    const GameRules* const rules = Rules();
    // Without a gold limit every hero suits. With one, the price must be known from the rules, and
    // exact gold is enough: a cost of 50 suits 50 gold.
    const auto suits
        = [&](const Hero* hero) { return !gold || (rules && hero->GetCostOfLevelUpAtLevel(0, *rules) <= *gold); };
    for (std::int32_t seat = from; seat <= to; ++seat)
        if (const Hero* const seated = GetHeroInSeat(seat);
            seated && std::ranges::any_of(GetSwapHeroes(*seated), suits))
            return seat;
    return {};
}

std::optional<std::int32_t> UserInstanceHeroHandler::GetFirstSwappableSeat() const
{
    return FirstSeatWithSwapHero(
        UserHeroHandler::MinSeat, lastAvailableSeatID, GameInstance().GetActiveCampaignData().Gold());
}

std::optional<std::int32_t> UserInstanceHeroHandler::GetFirstSwappableLockedSeat() const
{
    // If the last seat is already open, from exceeds to, as in 13 to 12, and the result is none.
    return FirstSeatWithSwapHero(lastAvailableSeatID + 1, Account().MaxSeat(), {});
}

}
