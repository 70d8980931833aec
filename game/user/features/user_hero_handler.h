#pragma once

#include "game/app/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"

namespace game
{

// A filter that returns true for heroes to leave out.
using HeroFilter = Callback<bool(const Hero&)>;

// The account's heroes: one Hero for each definition, owned or not. Of one party: UserInstanceHeroHandler.
class UserHeroHandler : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;

    const std::vector<Hero*>& Heroes() const; // in the order of the definitions
    Hero* GetHeroByID(std::int32_t) const; // none for unknown ids only
    static constexpr std::int32_t MinSeat = 1;
    std::int32_t MaxSeat() const { return maxSeat; }
    std::vector<std::int32_t> SeatsWithHeroes() const; // seats with an owned hero
    const std::vector<Hero*>& GetHeroesOwnedBySeatID(std::int32_t seatID) const;
    Hero* GetSeatedHeroBySeatID(std::int32_t seatID) const; // owned and not benched
    std::vector<Hero*> GetSwapHeroes(const Hero&) const; // other owned ones of its seat
    const std::vector<Hero*>& AvailableHeroes() const; // definition available now
    // Heroes of time gates, most popular first; with the flag only those tagged "event".
    const std::vector<Hero*>& GetHeroesByPopularity(bool ignoreEvergreen) const;
    const Set<std::int32_t>& GetUnlockedHeroSkins(std::int32_t heroID) const; // skin ids
    const std::vector<HeroSkinDef*>& UnlockedSkins() const;
    void BuyHero(std::int32_t heroID, LootCallback done);
    // For an owned skin `done` comes at once, without loot.
    void BuyHeroSkin(std::int32_t skinID, LootCallback done);
    void AddHero(std::int32_t heroID);
    void AddHeroSkin(std::int32_t skinID); // granted, no payment
    bool CanChangeHeroInstance(const Hero&) const; // no party's adventure needs it where it is
    static std::string RecallWarning(); // belongs into the question before
    // Moves them at once; ask CanChangeHeroInstance first.
    void RecallValdrunsQuick(std::span<Hero* const> heroes, QuellaneGameInstance& to, Callback<void()> done = {});
    Dictionary<Hero*, std::int32_t> InitialValdrunGameInstance; // party id by the last details or recall
    Hero* GetLowestDamageHeroInFormation(HeroFilter) const;
    Hero* GetHighestDamageHeroInFormation() const; // over all parties
    void CatchUpOfflineUltimates(float seconds, std::int32_t partyID);
    void MarkAsDirty(); // a hero has something to save
    void HandleOfflineResetHeroes(const Json& heroes);
    void InjureHero(const Json& action);

    void ReadData(const Json& details) override;
    void InitActive() override;
    void ResetActive() override;
    void ResetData(bool gameWasActive) override;
    void AddSaveData(Json& save, bool includeAll) override;
    void SaveFinished(const Json& answer) override;

private:
    void MakeHeroes();
    void ListOwnedHeroes();
    void ReadSkins(const Json& details);
    void ReadHeroes(const Json& details);
    void ReadCooldowns(const Json& details) const;
    void AddOwnedHeroToSeat(Hero&);
    bool AddUnlockedSkin(std::int32_t skinID); // false: it was there, or there is no such skin
    void MoveHeroes(UserInstanceData& from, std::span<Hero* const> moved, QuellaneGameInstance& to);
    void HeroesMoved(std::span<UserInstanceData* const> from) const;

    std::int32_t maxSeat = MinSeat;
    std::vector<Ref<Hero>> roster;
    std::vector<Hero*> heroes; // those of `roster`
    Dictionary<std::int32_t, Hero*> heroesByID;
    Dictionary<std::int32_t, std::vector<Hero*>> heroesOwnedBySeat;
    mutable std::vector<Hero*> availableHeroes; // filled when first asked for
    mutable std::vector<Hero*> heroesByPopularity; // filled when first asked for
    std::vector<HeroSkinDef*> unlockedSkins;
    Dictionary<std::int32_t, Set<std::int32_t>> unlockedSkinsByHeroID;
    bool firstLoad = true;
    std::vector<Hero*> newlyOwned; // since the account was read again, to be announced
    Set<Hero*> unconfirmed; // sent with a save that the server hasn't accepted yet
};

}
