/*
 * Keeps one Hero for each hero definition, together with lists of them by id, seat, availability
 * and popularity, and carries their state between the server's account data and the parties.
 * ReadData makes the heroes and fills in what the account says; InitActive then places them in
 * their parties and announces the newly owned. AddSaveData collects the changed heroes and
 * remembers them as unconfirmed until SaveFinished or a new reading. Recalls move heroes locally
 * first and tell the server afterwards.
 */
#include "game/user/features/user_hero_handler.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/game_text.h"
#include "game/rules/byarea/hero_changes_by_area.h"
#include "game/rules/game_rules.h"
#include "game/server/server_requests.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/gem_purchase.h"
#include "game/user/party/instance_summary.h"
#include "game/user/party/user_instance_data.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

// --- The roster

const std::vector<Hero*>& UserHeroHandler::Heroes() const
{
    return heroes;
}

Hero* UserHeroHandler::GetHeroByID(std::int32_t id) const
{
    return heroesByID.Get(id);
}

std::vector<std::int32_t> UserHeroHandler::SeatsWithHeroes() const
{
    // A seat counts as long as it has an entry; ListOwnedHeroes drops the entries that have run
    // empty.
    std::vector<std::int32_t> seats;
    for (const auto& [seat, owned] : heroesOwnedBySeat)
        seats.push_back(seat);
    return seats;
}

const std::vector<Hero*>& UserHeroHandler::GetHeroesOwnedBySeatID(std::int32_t seatID) const
{
    // Looks the seat up without creating it, so asking about an empty seat doesn't make it appear
    // in SeatsWithHeroes. The shared empty list gives the reference something lasting to point to.
    static const std::vector<Hero*> none;
    const std::vector<Hero*>* const owned = heroesOwnedBySeat.Find(seatID);
    return owned ? *owned : none;
}

Hero* UserHeroHandler::GetSeatedHeroBySeatID(std::int32_t seatID) const
{
    const std::vector<Hero*>& owned = GetHeroesOwnedBySeatID(seatID);
    // Takes the first owned hero that isn't benched; if all are benched or the seat has none, the
    // result is null.
    const auto seated = std::ranges::find(owned, false, &Hero::Benched);
    return seated == owned.end() ? nullptr : *seated;
}

std::vector<Hero*> UserHeroHandler::GetSwapHeroes(const Hero& hero) const
{
    std::vector<Hero*> others;
    for (Hero* const other : heroes)
        if (other->Owned && other != &hero && other->Def().SeatID == hero.Def().SeatID)
            others.push_back(other);
    return others;
}

const std::vector<Hero*>& UserHeroHandler::AvailableHeroes() const
{
    // Filled on the first call and kept until MakeHeroes clears it, so a change of the flag in
    // between isn't noticed. An empty result isn't remembered and is worked out again each time.
    if (availableHeroes.empty())
        std::ranges::copy_if(
            heroes, std::back_inserter(availableHeroes), [](const Hero* hero) { return hero->Def().IsAvailableNow; });
    return availableHeroes;
}

const std::vector<Hero*>& UserHeroHandler::GetHeroesByPopularity(bool ignoreEvergreen) const
{
    if (!heroesByPopularity.empty())
        return heroesByPopularity;
    std::ranges::copy_if(heroes, std::back_inserter(heroesByPopularity), [=](const Hero* hero) {
        return hero->Def().AvailableInTimeGate && (!ignoreEvergreen || hero->Def().HasTag("event"_sym));
    });
    // The most popular come first; the stable sort leaves heroes of equal popularity in roster
    // order.
    std::ranges::stable_sort(
        heroesByPopularity, std::ranges::greater(), [](const Hero* hero) { return hero->Def().Popularity; });
    return heroesByPopularity;
}

void UserHeroHandler::AddOwnedHeroToSeat(Hero& hero)
{
    std::vector<Hero*>& seat = heroesOwnedBySeat[hero.Def().SeatID];
    // Both a purchase and a reading of the account come through here, so a hero that is already
    // listed must not be added twice.
    if (std::ranges::find(seat, &hero) == seat.end())
        seat.push_back(&hero);
}

void UserHeroHandler::AddHero(std::int32_t heroID)
{
    Hero* const hero = GetHeroByID(heroID);
    if (!hero)
        return;
    // Ownership and the seat list are settled before the events fire, so listeners find the hero
    // in place. As Owned is already true at the next reading, ReadHeroes won't announce the same
    // hero again.
    hero->Owned = true;
    AddOwnedHeroToSeat(*hero);
    ParentUser().EventDispatcher().FireHeroClaimed(*hero);
    ParentUser().EventDispatcher().FireSeatChanged(hero->Def().SeatID);
}

void UserHeroHandler::InjureHero(const Json& action)
{
    Hero* const hero = GetHeroByID(SafeRead::Int(action, "hero_id"_sym));
    if (!hero)
        return;
    if (FormationSlot* const slot = hero->Slot())
        slot->Init(nullptr);
    hero->Injure(SafeRead::Double(action, "timer"_sym));
}

void UserHeroHandler::CatchUpOfflineUltimates(float seconds, std::int32_t partyID)
{
    if (seconds <= 0)
        return;
    // Only living heroes in the formation of this party gain the offline time; benched ones and
    // those of other parties keep their timers as they are.
    for (Hero* const hero : heroes)
        if (hero->ActiveGameInstanceId == partyID && hero->Alive() && !hero->Benched())
            hero->CatchUpUltimateTimers(seconds);
}

// --- The strongest and the weakest

namespace
{

Quad BaseAttackDamage(const Hero& hero)
{
    return hero.BaseAttack() ? hero.AttackDamage(*hero.BaseAttack()) : Quad();
}

}

Hero* UserHeroHandler::GetLowestDamageHeroInFormation(HeroFilter leaveOut) const
{
    Hero* lowest = nullptr;
    Quad least;
    for (Hero* const hero : heroes) {
        if (leaveOut && leaveOut(*hero))
            continue;
        const Quad damage = BaseAttackDamage(*hero);
        // Heroes without damage don't count, and a tie keeps the earlier one: of 0, 40 and 25 the
        // 25 wins. The result is null if no hero has damage above zero.
        if (damage > 0 && (!lowest || damage < least)) {
            lowest = hero;
            least = damage;
        }
    }
    return lowest;
}

// Heroes that take over the highest damage don't count themselves.
Hero* UserHeroHandler::GetHighestDamageHeroInFormation() const
{
    Hero* highest = nullptr;
    Quad most;
    for (Hero* const hero : heroes) {
        if (hero->Benched() || !hero->BaseAttack() || hero->BaseAttack()->IsUltimate()
            || hero->EffectKeys().HasEffect("use_highest_formation_dmg"_sym, ParentMode::IncludeParents))
            continue;
        const Quad damage = BaseAttackDamage(*hero);
        // The first candidate is taken whatever its damage, so the result is null only when every
        // hero was skipped, not when all of them deal nothing.
        if (!highest || damage > most) {
            highest = hero;
            most = damage;
        }
    }
    return highest;
}

// --- Reading the account

void UserHeroHandler::ReadData(const Json& details)
{
    if (!details.Has("heroes"_sym))
        return;
    // The order matters: ReadHeroes finds heroes by id and needs them made, and ListOwnedHeroes
    // needs the ownership that ReadHeroes has read.
    MakeHeroes();
    ReadSkins(details);
    ReadHeroes(details);
    ListOwnedHeroes();
    for (Hero* const hero : heroes)
        hero->Init(ParentUser().UserLoadTimeSinceLastSave);
    ReadCooldowns(details);
    unconfirmed.Clear(); // what the server has counts now
    firstLoad = false;
}

// Also those who were defined since the last reading.
void UserHeroHandler::MakeHeroes()
{
    for (const Ref<HeroDef>& def : OstvarsGameDataSet::Instance().HeroDefines()) {
        maxSeat = std::max(maxSeat, def->SeatID);
        // Existing heroes are kept, not replaced, because the other lists and the parties point to
        // these very objects.
        if (heroesByID.Contains(def->ID))
            continue;
        roster.push_back(New<Hero>(*def));
        heroes.push_back(roster.back());
        heroesByID[def->ID] = roster.back();
    }
    // New heroes may belong in these lists, so they are emptied here and filled again when next
    // asked for.
    availableHeroes.clear();
    heroesByPopularity.clear();
}

// The account is read anew now and then: heroes that are still owned, and still have that seat, keep their order.
void UserHeroHandler::ListOwnedHeroes()
{
    for (auto& [seat, owned] : heroesOwnedBySeat) {
        std::erase_if(owned, [seat](const Hero* hero) { return !hero->Owned || hero->Def().SeatID != seat; });
        if (owned.empty())
            heroesOwnedBySeat.Remove(seat);
    }
    // Those still listed hold their place and newcomers go to the end: if the second of three
    // heroes is gone and another has joined, the order is first, third, new one.
    for (Hero* const hero : heroes)
        if (hero->Owned)
            AddOwnedHeroToSeat(*hero);
}

void UserHeroHandler::ReadSkins(const Json& details)
{
    // Without the list the known skins stay; with it, it replaces them all. The skins are added
    // without events, since they are not new to the player.
    if (!details.Has("unlocked_hero_skins"_sym))
        return;
    unlockedSkins.clear();
    unlockedSkinsByHeroID.Clear();
    for (const std::int32_t id : SafeRead::ListInt(details, "unlocked_hero_skins"_sym))
        AddUnlockedSkin(id);
}

void UserHeroHandler::ReadHeroes(const Json& details)
{
    for (const Json* const record : SafeRead::ListDictStrObj(details, "heroes"_sym)) {
        Hero* const hero = GetHeroByID(SafeRead::Int(record, "hero_id"_sym, -1));
        if (!hero)
            continue;
        // Must be taken before ReadUserData overwrites it, as the comparison below tells who has
        // just become owned.
        const bool wasOwned = hero->Owned;
        hero->ReadUserData(*record);
        // Only noted here, since the heroes aren't in their parties yet; InitActive fires the
        // events. On the first load every owned hero would look new, so none is noted.
        if (hero->Owned && !wasOwned && !firstLoad)
            newlyOwned.push_back(hero);
        // Kept for InitActive, which does the placing. A record without the key leaves an earlier
        // entry as it was.
        if (record->Has("game_instance_id"_sym))
            InitialValdrunGameInstance[hero] = SafeRead::Int(record, "game_instance_id"_sym);
    }
}

void UserHeroHandler::ReadCooldowns(const Json& details) const
{
    for (const Json& record : details["attack_cooldowns"_sym].Items()) {
        const std::int32_t attackID = SafeRead::Int(record, "attack_id"_sym);
        const std::int32_t heroID = SafeRead::Int(record, "hero_id"_sym);
        // The cooldown went on running since the last save: 90 seconds saved and 30 passed leave
        // 60. If more time has passed than was left, the clamp below makes it 0.
        const float remaining = static_cast<float>(
            SafeRead::Int(record, "cooldown_remaining"_sym) - ParentUser().UserLoadTimeSinceLastSave);
        for (Hero* const hero : heroes) {
            // A record with a hero id concerns that hero alone; without one, it goes to the heroes
            // whose definition names this attack as their ultimate.
            if (heroID > 0 ? hero->Def().ID != heroID : hero->Def().UltimateAttackID != attackID)
                continue;
            AttackDef* const attack = hero->OwnAttack(attackID);
            if (attack && attack->IsUltimate())
                attack->SetCooldownTimer(std::clamp(remaining, 0.0f, attack->CooldownTime()));
        }
    }
}

void UserHeroHandler::InitActive()
{
    QuellaneGameInstance* const active = Game::Instance().ActiveValdrunsInstance();
    for (Hero* const hero : heroes) {
        // A loaded party is handed over as an object; for one that isn't loaded, the hero gets
        // just the id.
        if (const std::int32_t partyID = InitialValdrunGameInstance.Get(hero); partyID > 0) {
            if (QuellaneGameInstance* const party = Game::Instance().GameInstanceById(partyID))
                hero->SetGameInstance(*party, true);
            else
                hero->SetGameInstanceByID(partyID, true);
        }
        // Comes after the placing above, so only heroes with a level that still have no party fall
        // to the active one.
        if (hero->ActiveGameInstanceId < 1 && hero->Level() > 0 && active)
            hero->SetGameInstance(*active, true);
    }
    // The list is emptied before the first event fires, so each claim is announced once, and by
    // now the heroes have been placed.
    for (Hero* const hero : std::exchange(newlyOwned, {}))
        ParentUser().EventDispatcher().FireHeroClaimed(*hero);
}

void UserHeroHandler::ResetActive()
{
    for (Hero* const hero : heroes)
        hero->Remove(true);
}

void UserHeroHandler::ResetData(bool gameWasActive)
{
    if (!gameWasActive)
        ResetActive();
}

// --- Saving

void UserHeroHandler::MarkAsDirty()
{
    ParentUser().IsDirty = true;
}

void UserHeroHandler::AddSaveData(Json& save, bool includeAll)
{
    Json changed, cooldowns = Json::List();
    for (Hero* const hero : heroes) {
        const UserInstanceData* const party = ParentUser().GetInstanceData(hero->ActiveGameInstanceId);
        // A hero is ahead when its party has levels that aren't saved yet. It waits if the party
        // isn't being saved now; otherwise its levels count as a change and go along.
        const bool isAhead = party && party->HasUnsavedLevels(*hero);
        const bool waits = isAhead && party->Saving != SaveMode::Saving; // for the gold that has paid for its levels
        const bool hasChanged = hero->SaveDataDirty || (isAhead && !waits);
        // Unconfirmed heroes are sent again with every save until one is known to have arrived, so
        // a lost save doesn't lose their changes.
        if (includeAll || hasChanged || unconfirmed.Contains(hero)) {
            Json data = hero->GetSaveData();
            // Say a hero went from level 10 to 12 while its party isn't being saved: its other
            // data may go, but these four entries are held back together. Such a record doesn't
            // make the hero unconfirmed, as it is incomplete.
            if (waits)
                for (const Symbol key : {"level"_sym, "upgrades"_sym, "specialization_choices"_sym, "health"_sym})
                    data.AsDictionary()->Remove(key);
            else if (hasChanged)
                unconfirmed.Add(hero);
            // Stays set for a waiting hero, so that a later save picks it up again and sends the
            // full record once its party is being saved.
            hero->SaveDataDirty = waits;
            changed.Append(std::move(data));
        }
        // Cooldowns are written for every hero with an ultimate, changed or not, because they run
        // on by themselves. Fractions are cut off: 12.9 is saved as 12.
        if (const AttackDef* const ultimate = hero->UltimateAttack()) {
            Json entry;
            entry.Set("attack_id"_sym, ultimate->ID);
            entry.Set("hero_id"_sym, hero->Def().ID);
            entry.Set("cooldown_remaining"_sym,
                static_cast<std::int32_t>(std::clamp(ultimate->CooldownTimer(), 0.0f, ultimate->CooldownTime())));
            cooldowns.Append(std::move(entry));
        }
    }
    // With no hero to send, the key is left out altogether, whereas the cooldowns start as a list
    // and are always written.
    if (!changed.IsNothing())
        save.Set("heroes"_sym, std::move(changed));
    save.Set("attack_cooldowns"_sym, std::move(cooldowns));
}

void UserHeroHandler::SaveFinished(const Json&)
{
    // Changes made while the save was under way are tracked by SaveDataDirty, which this doesn't
    // touch.
    unconfirmed.Clear();
}

// --- Skins

const Set<std::int32_t>& UserHeroHandler::GetUnlockedHeroSkins(std::int32_t heroID) const
{
    static const Set<std::int32_t> none;
    const Set<std::int32_t>* const skins = unlockedSkinsByHeroID.Find(heroID);
    return skins ? *skins : none;
}

const std::vector<HeroSkinDef*>& UserHeroHandler::UnlockedSkins() const
{
    return unlockedSkins;
}

bool UserHeroHandler::AddUnlockedSkin(std::int32_t skinID)
{
    HeroSkinDef* const skin = OstvarsGameDataSet::Instance().GetHeroSkinDefByID(skinID);
    // Adding to the set fails for a skin that is already there, which keeps the list free of
    // duplicates and spares AddHeroSkin a second event.
    if (!skin || !unlockedSkinsByHeroID[skin->HeroID].Add(skinID))
        return false;
    unlockedSkins.push_back(skin);
    return true;
}

void UserHeroHandler::AddHeroSkin(std::int32_t skinID)
{
    if (AddUnlockedSkin(skinID))
        ParentUser().EventDispatcher().FireHeroSkinUnlocked(skinID);
}

// --- Purchases

void UserHeroHandler::BuyHero(std::int32_t heroID, LootCallback done)
{
    // Nothing changes locally before the answer; AddHero is handed over for booking the purchase.
    ServerRequests::Instance().BuyGemItem("hero", heroID, Bind(this, [this, done](const Json& answer) {
        done(BookGemPurchase(ParentUser(), answer, "hero_id"_sym, "hero", Bind<&UserHeroHandler::AddHero>(this)));
    }));
}

void UserHeroHandler::BuyHeroSkin(std::int32_t skinID, LootCallback done)
{
    const HeroSkinDef* const skin = OstvarsGameDataSet::Instance().GetHeroSkinDefByID(skinID);
    // An unknown or already unlocked skin costs no request. The callback then runs before this
    // method returns, so callers must be ready for that.
    if (!skin || GetUnlockedHeroSkins(skin->HeroID).Contains(skinID)) {
        done({});
        return;
    }
    ServerRequests::Instance().BuyHeroSkin(skinID, Bind(this, [this, done](const Json& answer) {
        done(BookGemPurchase(ParentUser(), answer, "skin_id"_sym, "skin", Bind<&UserHeroHandler::AddHeroSkin>(this)));
    }));
}

// --- From one party to another

bool UserHeroHandler::CanChangeHeroInstance(const Hero& hero) const
{
    const std::int32_t id = hero.Def().ID;
    // Looks at all parties, not just the hero's own, since another party's adventure may also lay
    // claim to the hero.
    for (const auto& [partyID, party] : ParentUser().UserGameInstances()) {
        const InstanceSummary summary = party->GetInstanceSummary();
        if (!summary.Rules)
            continue;
        // Forced heroes matter only while the party is on an adventure. A hero is held if it is on
        // the general list or forced into a slot at the current area.
        if (ForceUseHeroes* const forced = summary.Adventure ? summary.Rules->ForceUseHeroesInfo.Get() : nullptr) {
            const auto ids = forced->GetHeroIDs(hero.Controller() ? &hero.Controller()->GameInstance() : nullptr);
            const ForcedSlots* const slots = forced->GetChangeAtArea(summary.Area);
            if (std::ranges::find(ids, id) != ids.end() || (slots && slots->Forced.Contains(id)))
                return false;
        }
        // When the rules remove something from the formation, heroes standing in it must stay,
        // while those outside it may still go.
        if (!summary.Rules->FormationRemoval->GetAll().empty()
            && std::ranges::find(summary.Formation, id) != summary.Formation.end())
            return false;
    }
    return true;
}

std::string UserHeroHandler::RecallWarning()
{
    return Text("recalled_heroes_lose_levels"_sym, "Heroes who are recalled lose their levels and upgrades.");
}

void UserHeroHandler::RecallValdrunsQuick(
    std::span<Hero* const> recalled, QuellaneGameInstance& to, Callback<void()> done)
{
    Dictionary<std::int32_t, std::vector<Hero*>> moved; // by their parties
    std::vector<std::int32_t> ids;
    // All ids go to the server, but only heroes whose party is known are moved here, grouped so
    // that each party redoes its progress once rather than once per hero.
    for (Hero* const hero : recalled) {
        ids.push_back(hero->Def().ID);
        if (hero->ActiveGameInstanceId >= 1 && ParentUser().GetInstanceData(hero->ActiveGameInstanceId))
            moved[hero->ActiveGameInstanceId].push_back(hero);
    }
    std::vector<UserInstanceData*> parties;
    for (const auto& [partyID, group] : moved) {
        parties.push_back(ParentUser().GetInstanceData(partyID));
        MoveHeroes(*parties.back(), group, to);
    }
    // The list of parties is captured by value, because the answer comes after this method has
    // returned.
    ServerRequests::Instance().MoveValdrunInstance(ids, to.GameInstanceId(), Bind(this, [this, parties, done] {
        HeroesMoved(parties);
        done();
    }));
}

void UserHeroHandler::MoveHeroes(UserInstanceData& from, std::span<Hero* const> moved, QuellaneGameInstance& to)
{
    // All the heroes are swapped and reported as gone before the old party redoes its progress, so
    // that this happens once, with the whole group out.
    for (Hero* const hero : moved)
        to.HeroHandler().SwapHeroInternal(*hero, false);
    for (const Hero* const hero : moved)
        from.HeroLeft(*hero);
    from.StopAndRedoProgress(false);
    for (Hero* const hero : moved) {
        // Without this, the next InitActive would put the hero back into the party noted at the
        // last reading.
        InitialValdrunGameInstance[hero] = to.GameInstanceId();
        hero->ClearFromActiveInstance(0);
        hero->SetGameInstanceByID(to.GameInstanceId(), false);
        hero->InitActive(false, false);
        to.HeroHandler().UpdateHeroBlocked(*hero);
        // Fired last for each hero, when it already belongs to its new party.
        ParentUser().EventDispatcher().FireSeatChanged(hero->Def().SeatID);
    }
}

// The parties that the heroes have left go on, even if the server refused the move.
void UserHeroHandler::HeroesMoved(std::span<UserInstanceData* const> from) const
{
    for (UserInstanceData* const party : from)
        if (GameSettings::Instance().UseMovedBGProgress)
            party->BlockBGProgress = false;
        else
            party->SetBGWindowReady();
}

void UserHeroHandler::HandleOfflineResetHeroes(const Json& records)
{
    if (!records.AsDictionary())
        return;
    for (const auto& [id, record] : *records.AsDictionary()) {
        // The keys are hero ids as text; one that isn't a number becomes 0, and ids without a hero
        // are passed over.
        Hero* const hero = GetHeroByID(Json(id.Text()).To(0));
        if (!hero)
            continue;
        const std::int32_t partyID = SafeRead::Int(record, "instance_id"_sym);
        const std::int32_t level = SafeRead::Int(record, "level"_sym);
        // The old state is cleared first, and only a record with a party and a level of at least 1
        // places the hero again. With party 2 and level 5 it starts there at level 5; with level 0
        // it stays without a party.
        if (hero->Level() > 0 || hero->ActiveGameInstanceId != 0)
            hero->InitInactive(false, true, 0);
        if (partyID != 0 && level >= 1)
            hero->SetGameInstanceByID(partyID, false, level);
    }
}

}
