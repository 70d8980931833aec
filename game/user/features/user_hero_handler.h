#pragma once

#include "game/app/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"

namespace game
{

// True leaves a hero out.
using HeroFilter = Callback<bool(const Hero&)>;

// The account's heroes: one Hero for each definition, owned or not. Of one party: UserInstanceHeroHandler.
class UserHeroHandler : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;

    const std::vector<Hero*>& Heroes() const; // in the order of the definitions
    Hero* GetHeroByID(std::int32_t) const; // none for unknown ids only
    static constexpr std::int32_t MinSeat = 1; // 1 (constant)
    std::int32_t MaxSeat() const;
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
    // The latter does nothing for an owned skin or while another purchase waits.
    void BuyHeroSkin(std::int32_t skinID, LootCallback done);
    void AddHero(std::int32_t heroID);
    void AddHeroSkin(std::int32_t skinID); // granted, no payment
    bool CanChangeHeroInstance(const Hero&) const; // no party's adventure needs it where it is
    // Moves them at once; ask CanChangeHeroInstance first.
    void RecallValdrunsQuick(std::span<Hero* const> heroes, QuellaneGameInstance& to, Callback<void()> done = {});
    Dictionary<Hero*, std::int32_t> InitialValdrunGameInstance; // party id by the last details or recall
    Hero* GetLowestDamageHeroInFormation(HeroFilter) const;
    Hero* GetHighestDamageHeroInFormation() const; // over all parties
    void CatchUpOfflineUltimates(float seconds, std::int32_t partyID);
    void MarkAsDirty(); // a hero has something to save
    void HandleOfflineResetHeroes(const Json& heroes);
    void InjureHero(const Json& action);
};

}
