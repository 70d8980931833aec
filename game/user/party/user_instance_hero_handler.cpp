/*
 * Decides which heroes belong to a party, who holds its seats, where they stand when play begins
 * and whom the hero panel shows. ReadData only takes in the saved formation and seats; InitActive
 * turns them into seated, started and placed heroes, and ResetActive takes that down again. In
 * between, events of the battle and the account keep the list of heroes, the seats and the panel
 * up to date. Membership is decided by a hero's ActiveGameInstanceId, and heroesInInstance follows
 * it. Formations are lists of hero ids by slot id, with -1 for an empty place. AddSaveData writes
 * the state back in that form, along with entries whose hero isn't known here.
 */
#include "game/user/party/user_instance_hero_handler.h"

#include "base/text.h"
#include "engine/core/util/utils_collections.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/formation_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/active_effect_key_handler.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/simple_effect_source.h"
#include "game/rules/byarea/hero_changes_by_area.h"
#include "game/rules/byarea/hero_rules.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/features/user_trials_handler.h"
#include "game/user/party/force_allow_handler.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/user/party/user_instance_stat_handler.h"

namespace game
{

using engine::Utils::Contains;

namespace
{

constexpr std::int32_t partyBountyID = 391; // the effect that every playing party has

// Adds the heroes who wait for a free slot to the saved formation, so that they stand there when play begins again. The
// adventure must let all of them stand there together.
void AddHeldUpHeroes(const OstvarsGameController& controller, Json::List& formation)
{
    const UserInstanceHeroHandler& party = controller.GameInstance().HeroHandler();
    const GameRules* const rules = controller.CurrentRules();
    // Under these rules one hero's place can depend on who else stands there. SlotCanPutHero
    // checks a hero against the real formation, not against those added to the list here.
    const bool dependsOnOthers
        = rules && (!rules->MaxActiveValdrunsByTag.empty() || !rules->UniqueStats.IsEmpty() || rules->MustMatchTags);
    auto places = std::ptrdiff_t(formation.size());
    // The limit counts heroes, not places. With a limit of 5 and a list of 10 that has 7 entries
    // of -1, 3 heroes stand there and 2 more may join. A list at or over the limit gives 0 or
    // less, and the loop ends at once.
    if (rules && rules->LimitActiveOstvars)
        places = *rules->LimitActiveOstvars - (places - std::ranges::count(formation, Json(-1)));
    // So at most one hero is added: a second might clash with the first, and nothing here would
    // notice.
    if (dependsOnOthers) // SlotCanPutHero knows those who stand there already
        places = std::min<std::ptrdiff_t>(places, 1);
    for (const Weak<Hero>& hero : controller.HeldUpHeroes()) {
        if (places <= 0)
            return;
        // The reference is weak, so the hero may be gone. One who has found a slot meanwhile needs
        // no second place.
        if (!hero || hero->Slot())
            continue;
        for (const FormationSlot* const slot : party.SlotsForNewHeroes())
            if (const auto place = static_cast<std::size_t>(slot->SlotID());
                place < formation.size() && formation[place] == -1 && party.SlotCanPutHero(*slot, hero)) {
                // Once written, the place no longer equals -1, so the next waiting hero can't get
                // the same one.
                formation[place] = hero->Def().ID;
                --places;
                break;
            }
    }
}

}

UserInstanceHeroHandler::UserInstanceHeroHandler(UserData& user, QuellaneGameInstance& party)
    : UserInstanceDataHandler(user, party),
      forceAllowHandler(New<ForceAllowHandler>(*this))
{
}

UserHeroHandler& UserInstanceHeroHandler::Account() const
{
    return ParentUser().HeroHandler();
}

GameRules* UserInstanceHeroHandler::Rules() const
{
    return GameInstance().GetActiveCampaignData().CurrentRules();
}

// --- Read and saved

void UserInstanceHeroHandler::ReadData(const Json& details)
{
    // Both are emptied even when the details have no seats, or those of an earlier read would live
    // on.
    heroInSeat.Clear();
    unknownInSeat.Clear();
    if (details.Has("hero_in_seats"_sym))
        for (const auto& [seat, heroID] : SafeRead::DictIntInt(details, "hero_in_seats"_sym)) {
            Hero* const hero = Account().GetHeroByID(heroID);
            // The id is kept as it came, so that the next save can hand it back instead of losing
            // it.
            if (!hero)
                unknownInSeat[seat] = heroID;
            else if (hero->Def().SeatID == seat) // a newer definition may give him another one
                heroInSeat[seat] = hero;
        }
    // Two copies with different fates: initialFormation is changed by the checks and the
    // adventure's rules until the heroes are placed, while savedFormation stays as read, for
    // SlotsForNewHeroes and KeepUnknownHeroes.
    initialFormation = savedFormation = SafeRead::ListInt(details, "formation"_sym);
    if (!GameInstance().AtReadTimeWillBeOnAdventure)
        return;
    for (const std::int32_t heroID : initialFormation) {
        Hero* const hero = Account().GetHeroByID(heroID);
        if (!hero || !hero->Owned)
            continue;
        // Whoever stands in the formation gets the seat, even if hero_in_seats named another hero
        // for it. If two heroes of one seat were saved, the later place wins.
        SetHeroInSeat(*hero);
        // ChooseSeatedHeroes looks here to learn whether another party's formation has a claim on
        // the hero.
        Account().InitialValdrunGameInstance[hero] = GameInstance().GameInstanceId();
    }
}

// The order matters: heroes in play come first, then those who wait for a slot, and unknown heroes
// get only what is left.
void UserInstanceHeroHandler::AddSaveData(Json& save, bool)
{
    const FormationDef* const places = GameInstance().GetActiveCampaignData().GetFormationDef();
    // Without a formation definition the list starts empty, and KeepUnknownHeroes can still make
    // it longer.
    Json::List formation(places ? places->Slots.size() : 0, -1);
    for (const Hero* const hero : heroesInInstance)
        if (const std::int32_t slot = hero->SaveSlotID(); slot >= 0 && slot < std::ssize(formation))
            formation[static_cast<std::size_t>(slot)] = hero->Def().ID;
    if (const OstvarsGameController* const controller = GameInstance().Controller())
        AddHeldUpHeroes(*controller, formation);
    Json seats = Json::Dictionary();
    for (const auto& [seat, hero] : heroInSeat)
        seats.Set(base::Concat(seat), hero->Def().ID);
    // Comes after the seats in play, because an unknown hero's id may replace the one that was
    // just written for his seat. That happens when nobody of the seat fights and the seat was
    // merely filled by PutBestHeroInSeat.
    KeepUnknownHeroes(formation, seats);
    save.Set("formation"_sym, std::move(formation));
    save.Set("hero_in_seats"_sym, std::move(seats));
}

// A hero without a definition keeps his seat until another one of it fights, and his place until it is taken. So does
// a hero whose place the formation lacks at present.
void UserInstanceHeroHandler::KeepUnknownHeroes(Json::List& formation, Json& seats) const
{
    // Looks at the list as it is at the time of the call, including heroes that the loop below has
    // put back. Ids without a known hero don't count, as their seat can't be told.
    const auto fights = [&](std::int32_t seat) {
        return std::ranges::any_of(formation, [&](const Json& id) {
            const Hero* const hero = Account().GetHeroByID(id.To<std::int32_t>(-1));
            return hero && hero->Def().SeatID == seat;
        });
    };
    // An unknown hero who has lost his seat must not return through his old place either, so his
    // id is remembered for the loop below.
    Set<std::int32_t> replaced;
    for (const auto& [seat, heroID] : unknownInSeat)
        if (fights(seat))
            replaced.Add(heroID);
        else
            seats.Set(base::Concat(seat), heroID);

    // Taken before the list grows: from here on it separates places that the formation has now
    // from those it lacks.
    const std::size_t places = formation.size();
    const GameRules* const rules = Rules();
    for (std::size_t place = 0; place < savedFormation.size(); ++place) {
        // Asked again for each place, since the loop itself adds heroes. With a limit of 10 and a
        // list of 12 that has 2 entries of -1, the party is full and the remaining saved entries
        // are dropped.
        if (rules && rules->LimitActiveOstvars
            && std::ssize(formation) - std::ranges::count(formation, Json(-1)) >= *rules->LimitActiveOstvars)
            return;
        const std::int32_t heroID = savedFormation[place];
        const Hero* const hero = Account().GetHeroByID(heroID);
        // A known hero comes back only if his place lies beyond the present formation, he is still
        // in this party, sits on the bench and nobody of his seat fights. If his place exists, he
        // was free to stand there, and the list already says where he is.
        if (heroID < 1 || replaced.Contains(heroID) || (place < places && formation[place] != -1)
            || (hero && (place < places || !InInstance(*hero) || !hero->Benched() || fights(hero->Def().SeatID))))
            continue;
        // Fills the gap with empty places. If the list has 10 entries and the hero stood at 12, it
        // grows to 13, and 10 and 11 become -1.
        formation.resize(std::max(formation.size(), place + 1), -1);
        formation[place] = heroID;
    }
}

// Gives the slots in the order in which new heroes should try them: from the last to the first,
// but those saved for an unknown hero at the very end. With slots 0 to 3 and an unknown hero saved
// at 3 the order is 2, 1, 0, 3. The party must have a controller.
std::vector<FormationSlot*> UserInstanceHeroHandler::SlotsForNewHeroes() const
{
    // A copy, so that sorting it leaves the formation's own order alone.
    std::vector<FormationSlot*> slots = GameInstance().Controller()->GetFormation().Slots();
    std::ranges::reverse(slots);
    std::ranges::stable_partition(slots, [this](const FormationSlot* slot) {
        const auto place = static_cast<std::size_t>(slot->SlotID());
        return place >= savedFormation.size() || savedFormation[place] < 1
            || Account().GetHeroByID(savedFormation[place]);
    });
    return slots;
}

// --- Play begins

void UserInstanceHeroHandler::InitActive()
{
    // Seats come first, because CheckSavedFormation drops heroes who don't hold their seat.
    ChooseSeatedHeroes();
    TakeHeroes();
    UpdateFromGameRules(nullptr);
    if (GameInstance().IsActiveInstance())
        for (Hero* const hero : Account().Heroes())
            if (hero->ActiveGameInstanceId < 1)
                hero->InitInactive(true, false, 0);
    // Must precede StartHeroes, which tells each hero whether he will stand in the formation.
    CheckSavedFormation();
    StartHeroes();
    // The rules may still change initialFormation, so this has to happen before
    // PlaceSavedFormation.
    if (GameRules* const rules = Rules())
        UseHeroesOfRules(*rules);
    showHeroes.clear();
    lastAvailableSeatID = UserHeroHandler::MinSeat;
    Show(Account().GetHeroesOwnedBySeatID(lastAvailableSeatID));
    // Nobody is told, since the panel is only being filled for the start.
    UpdateAvailableHeroes(Tell::Nobody);
    PlaceSavedFormation();
    ApplyPartyBounty();

    // Listening begins last, so that the changes made above don't come back as events while the
    // party is half set up.
    ActiveCampaignEventDispatcher& battle = GameInstance().Events();
    listen(battle.HoardedGoldChanged, Bind<&UserInstanceHeroHandler::HoardedGoldChanged>(this));
    listen(battle.AreaChanged, Bind<&UserInstanceHeroHandler::AreaChanged>(this));
    UserEventDispatcher& account = ParentUser().EventDispatcher();
    listen(account.HeroPurchased, Bind<&UserInstanceHeroHandler::HeroPurchased>(this));
    listen(account.HeroInstanceChanged, Bind<&UserInstanceHeroHandler::HeroInstanceChanged>(this));
    listen(account.HeroAbilityScoreChanged, Bind<&UserInstanceHeroHandler::HeroAbilityScoreChanged>(this));
    listen(account.HeroClaimed, Bind<&UserInstanceHeroHandler::HeroClaimed>(this));
}

void UserInstanceHeroHandler::ResetActive()
{
    // Goes first, or removing the heroes below could call this party's handlers in the middle of
    // the teardown.
    listen.Clear();
    ClearAddedEffects(AddedEffectType::SeatOrHeroAdditionalEffect);
    ClearAddedEffects(AddedEffectType::BlockedHeroEffect);
    // The field is emptied before the effect is undone, and the local reference keeps the effect
    // alive until that is finished.
    if (const Ref<Effect> bounty = std::exchange(partyBounty, nullptr))
        bounty->UnApplyDestroy();
    for (Hero* const hero : Account().Heroes()) {
        ClearBlocks(*hero);
        // The counterpart of TakeHeroes: the party on the screen also lets go of the heroes
        // without a party, and other parties' heroes aren't removed.
        if (InInstance(*hero) || (hero->ActiveGameInstanceId < 1 && GameInstance().IsActiveInstance()))
            hero->Remove(false);
    }
}

void UserInstanceHeroHandler::ChooseSeatedHeroes()
{
    for (std::int32_t seat = UserHeroHandler::MinSeat; seat <= Account().MaxSeat(); ++seat) {
        Hero* const seated = GetHeroInSeat(seat);
        // 0 means that no saved formation has named the hero. For party 2, a seated hero with 0 or
        // 2 stays, and one with 3 is replaced, because he fights elsewhere.
        const std::int32_t party = seated ? Account().InitialValdrunGameInstance.Get(seated) : 0;
        if (!seated || !seated->Owned || (party != 0 && party != GameInstance().GameInstanceId()))
            PutBestHeroInSeat(seat);
    }
}

// Heroes without a party work against the one on the screen.
void UserInstanceHeroHandler::TakeHeroes()
{
    // Built anew from the heroes' own party ids, so nothing of an earlier run is left in it.
    heroesInInstance.clear();
    std::ranges::copy_if(Account().Heroes(), std::back_inserter(heroesInInstance),
        [this](const Hero* hero) { return InInstance(*hero); });
    for (Hero* const hero : heroesInInstance)
        hero->SetGameInstance(GameInstance(), true);
    if (GameInstance().IsActiveInstance())
        for (Hero* const hero : Account().Heroes())
            if (hero->ActiveGameInstanceId < 1)
                hero->SetControllerNotInInstance(*GameInstance().Controller(), true);
}

// Drops who can't play here, also heroes that another party or the trials have by now, or whose new seat has another
// one.
void UserInstanceHeroHandler::CheckSavedFormation()
{
    // A new adventure comes with fewer entries than places.
    initialFormation.resize(
        std::max(initialFormation.size(), GameInstance().Controller()->GetFormation().Slots().size()), -1);
    // Entries are set to -1 and not erased, since erasing one would move all later heroes to other
    // slots.
    for (std::int32_t& heroID : initialFormation) {
        const Hero* const hero = Account().GetHeroByID(heroID);
        if (!hero || hero->Level() == 0 || !AvailableOrInInstance(*hero) || !CanPurchaseHero(heroID, true)
            || ParentUser().TrialsHandler().IsAssaultHero(*hero) || GetHeroInSeat(hero->Def().SeatID) != hero)
            heroID = -1;
    }
}

void UserInstanceHeroHandler::StartHeroes()
{
    for (Hero* const hero : heroesInInstance)
        hero->InitActive(Contains(initialFormation, hero->Def().ID), true);
    // A second pass, so that the flag stays set on the whole party until the last hero has been
    // started.
    for (Hero* const hero : heroesInInstance)
        hero->ClearInitTimeWillBeInFormationFlag();
}

void UserInstanceHeroHandler::PlaceSavedFormation()
{
    const std::vector<FormationSlot*>& slots = GameInstance().Controller()->GetFormation().Slots();
    // CheckSavedFormation has made the list at least as long as the slots; entries beyond them are
    // passed over. An entry of -1 finds no hero and leaves its slot empty.
    for (std::size_t slot = 0; slot < std::min(slots.size(), initialFormation.size()); ++slot)
        if (Hero* const hero = Account().GetHeroByID(initialFormation[slot]))
            slots[slot]->Init(hero);
}

void UserInstanceHeroHandler::ApplyPartyBounty()
{
    // Without a definition partyBounty stays null, and ResetActive finds nothing to undo.
    EffectDef* const definition = OstvarsGameDataSet::Instance().GetEffectDefByID(partyBountyID);
    if (!definition)
        return;
    partyBounty = New<Effect>(GameInstance().Controller(), New<SimpleEffectSource>("Bounty of the Hollenvard").Get(),
        definition, &GameInstance().GetActiveCampaignData(), true);
    partyBounty->CheckRequirementsAndApply();
}

// --- Heroes that the adventure brings

void UserInstanceHeroHandler::UseHeroesOfRules(GameRules& rules)
{
    for (const std::int32_t upgradeID : rules.UnlockedUpgrades) {
        const UpgradeDef* const upgrade = OstvarsGameDataSet::Instance().GetUpgradeDefByID(upgradeID);
        Hero* const hero = upgrade ? Account().GetHeroByID(upgrade->HeroID) : nullptr;
        if (hero && InInstance(*hero))
            hero->UnlockUpgrade(upgradeID, GameInstance());
    }
    // These heroes are an offer: they must be owned and free, and they displace nobody in the
    // formation. One who already has a place keeps it, and otherwise he gets the wanted slot only
    // if it is empty.
    if (rules.TryUseHeroesInfo)
        for (const auto& [heroID, slotID] : rules.TryUseHeroesInfo->HeroInfo()) {
            Hero* const hero = Account().GetHeroByID(heroID);
            if (!hero || !hero->Owned || !AvailableOrInInstance(*hero))
                continue;
            Enlist(*hero);
            if (!Contains(initialFormation, heroID) && slotID >= 0 && slotID < std::ssize(initialFormation)
                && initialFormation[static_cast<std::size_t>(slotID)] == -1)
                initialFormation[static_cast<std::size_t>(slotID)] = heroID;
        }
    // Forced heroes come after the offered ones, so they can take a place that was just given to
    // one of those.
    if (rules.ForceUseHeroesInfo)
        UseForcedHeroes(*rules.ForceUseHeroesInfo);
}

// Brings in the heroes that the adventure insists on, even if the account doesn't own them yet.
// Those who belong to another party are left out.
void UserInstanceHeroHandler::UseForcedHeroes(ForceUseHeroes& forced)
{
    const std::vector<std::int32_t> heroIDs = forced.GetHeroIDs(&GameInstance());
    // Only the first entry is used, for all forced heroes. 0 means that levels aren't raised.
    const std::int32_t startLevel = forced.StartLevels.empty() ? 0 : forced.StartLevels.front();
    for (const std::int32_t heroID : heroIDs) {
        Hero* const hero = Account().GetHeroByID(heroID);
        if (!hero || !AvailableOrInInstance(*hero))
            continue;
        Enlist(*hero);
        if (!hero->Owned)
            Account().AddHero(heroID);
        // Enlist has already given level 1, so a start level below 2 has nothing to add. With a
        // start level of 50 and a hero at 1 he is set to 50, and the upgrades are added for the 49
        // levels from 1 on. A higher level is never lowered.
        if (const std::int32_t before = hero->Level(); startLevel >= 2 && before < startLevel) {
            hero->SetLevel(GameInstance(), startLevel);
            hero->AddUpgradesInLevelRange(before, startLevel - before, false);
        }
        if (!Contains(initialFormation, heroID))
            PlaceForcedHero(heroID, heroIDs);
    }
}

// Takes a hero without a party into this one, which is about to start.
void UserInstanceHeroHandler::Enlist(Hero& hero)
{
    if (!InInstance(hero)) {
        // A hero without a party may already be set up as inactive for the party on the screen.
        // That has to be undone before he starts as active.
        if (hero.Inited())
            hero.Remove(false);
        hero.SetGameInstance(GameInstance(), true);
        hero.InitActive(true, true);
        hero.ClearInitTimeWillBeInFormationFlag();
        // HeroInstanceChanged isn't listening yet at this point of the start, so the list has to
        // be extended by hand.
        heroesInInstance.push_back(&hero);
    }
    // Level 0 means that the hero hasn't joined, and he couldn't fight.
    if (hero.Level() == 0)
        hero.SetLevel(GameInstance(), 1);
    // Whoever held the seat until now loses it.
    SetHeroInSeat(hero);
}

// Another hero has to make room before an empty slot is taken.
void UserInstanceHeroHandler::PlaceForcedHero(std::int32_t heroID, const std::vector<std::int32_t>& forced)
{
    // Forced heroes don't push each other out. With places 7, -1, 12 and forced heroes 12 and 30,
    // hero 30 takes the place of 7, although the second place is free.
    const auto isOther = [&](std::int32_t id) { return id != -1 && !Contains(forced, id); };
    auto place = std::ranges::find_if(initialFormation, isOther);
    if (place == initialFormation.end())
        place = std::ranges::find(initialFormation, -1);
    // If forced heroes fill all places, this one stays in the party without a place.
    if (place != initialFormation.end())
        *place = heroID;
}

// --- Heroes of the party

bool UserInstanceHeroHandler::InInstance(const Hero& hero) const
{
    return hero.ActiveGameInstanceId == GameInstance().GameInstanceId();
}

bool UserInstanceHeroHandler::AvailableOrInInstance(const Hero& hero) const
{
    // An id below 1 stands for no party.
    return hero.ActiveGameInstanceId < 1 || InInstance(hero);
}

std::vector<Hero*> UserInstanceHeroHandler::HeroesAvailableOrInInstance() const
{
    std::vector<Hero*> heroes;
    std::ranges::copy_if(Account().Heroes(), std::back_inserter(heroes),
        [this](const Hero* hero) { return AvailableOrInInstance(*hero); });
    return heroes;
}

void UserInstanceHeroHandler::HeroInstanceChanged(Hero& hero, QuellaneGameInstance*, bool isInitTime)
{
    if (Account().GetHeroByID(hero.Def().ID) != &hero)
        return; // an escort
    // The event comes from the account and also concerns moves between other parties. Erasing a
    // hero who isn't in the list does nothing.
    if (!InInstance(hero))
        std::erase(heroesInInstance, &hero);
    else if (!Contains(heroesInInstance, &hero))
        heroesInInstance.push_back(&hero);
    // During the start InitActive updates the panel itself, after all heroes are in.
    if (GameInstance().Inited() && !isInitTime)
        UpdateAvailableHeroes(Tell::Listeners);
}

void UserInstanceHeroHandler::HeroAbilityScoreChanged(std::int32_t heroID)
{
    if (Hero* const hero = Account().GetHeroByID(heroID)) {
        UpdateFromGameRules(hero);
        UpdateHeroBlocked(*hero);
    }
}

// Heals all heroes on the way to another area.
void UserInstanceHeroHandler::AreaChanged(ActiveCampaignData& campaign, AreaLevel& from, AreaLevel& to)
{
    // The rules may turn off healing for one direction. Going from area 50 to 49 with
    // OnAreaChangeBackward set ends here, before the event is fired. If both levels are equal,
    // neither direction applies and the heroes are healed.
    const GameRules* const rules = campaign.CurrentRules();
    const SkipAreaChangeHealInfo* const skip = rules ? rules->SkipAreaChangeHeal.Get() : nullptr;
    if (skip
        && ((skip->OnAreaChangeBackward && to.Level() < from.Level())
            || (skip->OnAreaChangeForward && to.Level() > from.Level())))
        return;
    // Fired before the next check, so listeners hear of it even if the adventure then forbids the
    // healing.
    campaign.EventDispatcher().FireAreaChangePreRestoreHeroes();
    const Json& adventure = GameInstance().ObjectiveHandler().AdventureSpecificData();
    if (adventure.Has("perma_dead_heroes"_sym) && SafeRead::Bool(adventure, "stay_in_play"_sym))
        return;
    // Walks over a copy, so that a change to heroesInInstance caused by the healing can't break
    // the loop. Only the bench is healed here; the formation heals its own heroes below.
    for (Hero* const hero : std::vector(heroesInInstance))
        if (hero->Benched())
            hero->RestoreHealth(true);
    GameInstance().Controller()->GetFormation().RestoreHeroHealth(true);
}

// --- Seats

bool UserInstanceHeroHandler::IsHeroSeated(const Hero& hero) const
{
    return std::ranges::any_of(heroInSeat, [&](const auto& seat) { return seat.value == &hero; });
}

void UserInstanceHeroHandler::SetHeroInSeat(Hero& hero)
{
    heroInSeat[hero.Def().SeatID] = &hero;
}

// Seats the best owned hero of the seat. Without one nothing changes.
Hero* UserInstanceHeroHandler::PutBestHeroInSeat(std::int32_t seatID)
{
    // If several heroes suit equally, the order of this list decides.
    const std::vector<Hero*>& owned = Account().GetHeroesOwnedBySeatID(seatID);
    const auto first = [&](const auto& suits) {
        const auto found = std::ranges::find_if(owned, suits);
        return found == owned.end() ? nullptr : *found;
    };
    // First choice is a hero of this party, then one without a party, then one of another party
    // whom no party has seated, and at last simply the first owned one.
    Hero* best = first([this](const Hero* hero) { return InInstance(*hero); });
    if (!best)
        best = first([this](const Hero* hero) { return AvailableOrInInstance(*hero); });
    if (!best)
        best = first([](const Hero* hero) {
            // Asks the seats of all parties, so that two of them don't show the same hero while
            // another is left.
            return std::ranges::none_of(Game::Instance().GameInstances(),
                [&](QuellaneGameInstance* party) { return party->HeroHandler().IsHeroSeated(*hero); });
        });
    if (!best && !owned.empty())
        best = owned.front();
    if (best)
        heroInSeat[seatID] = best;
    return best;
}

void UserInstanceHeroHandler::HeroPurchased(Hero& hero)
{
    // The hero has joined another party while he held a seat here, so this party looks for a
    // replacement.
    if (IsHeroSeated(hero) && !InInstance(hero)) {
        // If the seat has no better hero, the same one comes back, and there is no change to tell.
        if (PutBestHeroInSeat(hero.Def().SeatID) != &hero)
            ParentUser().EventDispatcher().FireSeatChanged(hero.Def().SeatID);
        UpdateAvailableHeroes(Tell::Listeners);
    }
    if (!InInstance(hero))
        return;
    // A first level in the last open seat can open the next one. Purchases in lower seats can't.
    if (hero.Def().SeatID == lastAvailableSeatID)
        UpdateAvailableHeroes(Tell::Listeners);
    UpdateHeroBlocked(hero); // a hero who joins is free at first
}

// --- The hero panel

void UserInstanceHeroHandler::HoardedGoldChanged()
{
    // More gold may now cover the first level of the next seat's hero.
    UpdateAvailableHeroes(Tell::Listeners);
}

void UserInstanceHeroHandler::HeroClaimed(Hero& hero)
{
    // A claimed hero is shown at once, even if his seat hasn't opened. When it does, Show passes
    // over him, since he is there already.
    if (const std::vector<Hero*> added = Show({&hero}); !added.empty())
        GameInstance().Events().FireAvailableHeroesChanged(added);
}

std::vector<Hero*> UserInstanceHeroHandler::Show(const std::vector<Hero*>& heroes)
{
    std::vector<Hero*> added;
    std::ranges::copy_if(heroes, std::back_inserter(added), [this](Hero* hero) { return !Contains(showHeroes, hero); });
    showHeroes.insert(showHeroes.end(), added.begin(), added.end());
    // The sort is stable, so heroes of one seat stay in the order in which they appeared.
    std::ranges::stable_sort(showHeroes, {}, [](const Hero* hero) { return hero->Def().SeatID; });
    return added;
}

// Opens seats as the party grows. They close only when it starts anew.
void UserInstanceHeroHandler::UpdateAvailableHeroes(Tell tell)
{
    const std::int32_t maxSeat = Account().MaxSeat();
    // With all seats open there is nothing left to do, which keeps the frequent calls on gold
    // changes short.
    if (lastAvailableSeatID >= maxSeat)
        return;
    std::int32_t highestLevelledSeat = 0;
    for (const Hero* const hero : heroesInInstance)
        if (hero->Level() > 0)
            highestLevelledSeat = std::max(highestLevelledSeat, hero->Def().SeatID);

    std::vector<Hero*> added;
    const auto openNext = [&] {
        const std::vector<Hero*> shown = Show(Account().GetHeroesOwnedBySeatID(++lastAvailableSeatID));
        added.insert(added.end(), shown.begin(), shown.end());
    };
    // Seats open strictly in turn, and the first that fails ends the loop, even if a later one
    // could be paid for. With seat 1 open and the highest level held in seat 4, seats 2, 3 and 4
    // open here, and 5 follows if the gold reaches for its hero.
    while (lastAvailableSeatID < maxSeat && SeatOpens(lastAvailableSeatID + 1, highestLevelledSeat))
        openNext();
    const Hero* const last = GetHeroInSeat(lastAvailableSeatID); // the next one is shown once it has a level
    if (last && last->Level() > 0 && lastAvailableSeatID < maxSeat && GetHeroInSeat(lastAvailableSeatID + 1))
        openNext();
    // One event for all seats opened in this call.
    if (tell == Tell::Listeners && !added.empty())
        GameInstance().Events().FireAvailableHeroesChanged(added);
}

bool UserInstanceHeroHandler::SeatOpens(std::int32_t seatID, std::int32_t highestLevelledSeat) const
{
    // A hero with a level opens all seats up to his own, even those that have nobody in them.
    if (highestLevelledSeat >= seatID)
        return true;
    const Hero* const hero = GetHeroInSeat(seatID);
    const GameRules* const rules = Rules();
    // Compares the highest hoard, not the present gold, with the price of the step from level 0 to
    // 1. Spending gold therefore doesn't delay a seat.
    return hero && rules && GameInstance().StatHandler().HighestGoldHoarded >= hero->GetCostOfLevelUpAtLevel(0, *rules);
}

// --- Upgrades

Hero* UserInstanceHeroHandler::GetActiveUpgradeHero(std::int32_t upgradeID) const
{
    const UpgradeDef* const upgrade = OstvarsGameDataSet::Instance().GetUpgradeDefByID(upgradeID);
    Hero* const hero = upgrade ? Account().GetHeroByID(upgrade->HeroID) : nullptr;
    // The first check matters when the party has no controller: otherwise a hero without one would
    // count as being in play here.
    return hero && hero->Controller() && hero->Controller() == GameInstance().Controller() ? hero : nullptr;
}

std::vector<Effect*> UserInstanceHeroHandler::GetActiveUpgradeEffects(std::int32_t upgradeID) const
{
    const Hero* const hero = GetActiveUpgradeHero(upgradeID);
    // The list is empty if the upgrade is unknown or its hero isn't in play with this party.
    return hero ? hero->GetEffectsForUpgradeId(upgradeID) : std::vector<Effect*>();
}

Effect* UserInstanceHeroHandler::GetFirstActiveUpgradeEffect(std::int32_t upgradeID) const
{
    const std::vector<Effect*> effects = GetActiveUpgradeEffects(upgradeID);
    return effects.empty() ? nullptr : effects.front();
}

EffectKeyHandler* UserInstanceHeroHandler::GetActiveUpgradeEffectHandler(
    std::int32_t upgradeID, std::optional<std::int32_t> index) const
{
    const Hero* const hero = GetActiveUpgradeHero(upgradeID);
    // The result is null if the hero isn't in play here, so callers have to check it.
    return hero ? hero->GetUpgradeEffectKeyHandler(upgradeID, index) : nullptr;
}

EffectStacks* UserInstanceHeroHandler::GetActiveUpgradeEffectStacks(
    std::int32_t upgradeID, std::optional<std::int32_t> index) const
{
    const Hero* const hero = GetActiveUpgradeHero(upgradeID);
    return hero ? hero->GetUpgradeEffectStacks(upgradeID, index) : nullptr;
}

// Searches the upgrade's effects for the first handler that the given function accepts. That
// function tests the type and returns null for a handler of another kind. The result has lost its
// type, so the caller must cast it back to exactly the pointer type that the function produced.
void* UserInstanceHeroHandler::FindUpgradeHandler(std::int32_t upgradeID, void* (*as)(base::Object&)) const
{
    for (const Effect* const effect : GetActiveUpgradeEffects(upgradeID))
        for (const EffectKey* const key : effect->AllOwnedEffectKeys())
            for (const Keeper keeper : {Keeper::Handler, Keeper::Key})
                for (const Ref<ActiveEffectKeyHandler>& handler : key->ActiveEffectHandlers(keeper))
                    if (void* const found = as(*handler))
                        return found;
    return nullptr;
}

}
