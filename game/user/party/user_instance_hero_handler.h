#pragma once

#include "base/subscriptions.h"
#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/effects/keys/handler_lookups.h"
#include "game/names.h"
#include "game/rules/forward.h"
#include "game/user/forward.h"
#include "game/user/party/added_effect.h"
#include "game/user/party/user_instance_data_handler.h"

namespace game
{

// The heroes of one party. Of a seat's heroes one is seated; it needn't stand in the formation. A hero plays in one
// party at a time, but may be seated in several.
//
// Its sources are split: user_instance_hero_handler.cpp (seats, who plays here, upgrades), _placement (who may be
// bought, placed, removed and swapped) and _rules (what the adventure makes of the heroes).
class UserInstanceHeroHandler : public UserInstanceDataHandler
{
public:
    UserInstanceHeroHandler(UserData&, QuellaneGameInstance&);

    void ReadData(const Json& details) override;
    void InitActive() override;
    void ResetActive() override;
    void AddSaveData(Json& save, bool includeAll) override;

    // --- Who plays here

    const std::vector<Hero*>& HeroesInInstance() const { return heroesInInstance; }
    std::vector<Hero*> HeroesAvailableOrInInstance() const;
    bool InInstance(const Hero&) const;
    bool AvailableOrInInstance(const Hero&) const; // not in another party
    const std::vector<Hero*>& ShowHeroes() const { return showHeroes; } // of the hero panel, by seat
    std::int32_t LastAvailableSeatID() const { return lastAvailableSeatID; } // the last one that gold has opened

    // --- Seats

    Hero* GetHeroInSeat(std::int32_t seatID) const { return heroInSeat.Get(seatID); } // or none
    bool IsHeroSeated(const Hero&) const;
    std::vector<Hero*> GetSwapHeroes(const Hero&) const; // other owned heroes of its seat
    bool HeroCanSwapIn(const Hero*) const;
    // True if the hero is seated now. Else it may ask whether to recall him from another party, and calls `recalled`
    // after a Yes.
    bool SwapInHero(Hero&, bool allowRecall, Callback<void()> recalled = {});
    void SwapHeroInternal(Hero&, bool fireSeatEvent); // without asking or checking
    // A hero keeps his seat while he has a lock with any key.
    bool AddHeroSwapLock(Hero&, Symbol key); // false: it was there
    bool RemoveHeroSwapLock(Hero&, Symbol key); // false: it wasn't
    void RemoveAllHeroSwapLocksWithKey(Symbol key);
    // For the tutorial: the first open seat with another hero whose first level the gold pays, and the first seat that
    // isn't open yet with another hero.
    std::optional<std::int32_t> GetFirstSwappableSeat() const;
    std::optional<std::int32_t> GetFirstSwappableLockedSeat() const;

    // In the order in which new heroes take them: the last one first, and those of heroes without a definition at the
    // end.
    std::vector<FormationSlot*> SlotsForNewHeroes() const;

    // --- What the adventure and its area allow

    bool CanPurchaseHero(std::int32_t heroID, bool useForceAllowedHeroes) const;
    bool CanPurchaseUpgrade(std::int32_t upgradeID) const { return allowedUpgrades.Contains(upgradeID); }
    bool HeroCanPutInFormation(const Hero*, bool ignoreBlocks) const;
    bool HeroCanPutInSlot(const Hero*) const; // in any slot; none: true
    bool SlotCanPutHero(const FormationSlot&, const Hero*) const; // none: emptying it
    bool SlotCanRemoveHero(const FormationSlot&) const;
    bool HeroCanRemoveFromFormation(const Hero*) const;
    ForceAllowHandler& GetForceAllowHandler() const { return *forceAllowHandler; }

    // --- An upgrade of a hero who plays here: none or empty for all others

    std::vector<Effect*> GetActiveUpgradeEffects(std::int32_t upgradeID) const;
    Effect* GetFirstActiveUpgradeEffect(std::int32_t upgradeID) const;
    EffectKeyHandler* GetActiveUpgradeEffectHandler(
        std::int32_t upgradeID, std::optional<std::int32_t> index = {}) const;
    EffectStacks* GetActiveUpgradeEffectStacks(std::int32_t upgradeID, std::optional<std::int32_t> index = {}) const;
    // The first ability handler of that class that its effects have brought up. Never makes one.
    template <class T>
    T* GetUpgradeHandler(std::int32_t upgradeID) const
    {
        void* const found
            = FindUpgradeHandler(upgradeID, [](base::Object& handler) -> void* { return dynamic_cast<T*>(&handler); });
        return HandlerLookups::Told(static_cast<T*>(found), HandlerLookups::Asked::Key);
    }

    // --- Heroes who stand in the formation

    std::vector<Hero*> GetHeroesWithEffectKey(Symbol key) const;
    Hero* GetLowestDamageHeroInFormation(const Hero* except = nullptr) const; // or none
    Hero* GetHighestDamageHeroInFormation() const; // or none

    // --- For the rules and the campaign data

    void UpdateFromGameRules(Hero*); // none: all
    void UpdateHeroBlocked(Hero&);
    void UpdateBlockedPortraits();
    void SetNewArea(AreaLevel&, OstvarsGameController&);

private:
    UserHeroHandler& Account() const;
    GameRules* Rules() const; // or none

    // Seats and who plays here
    void SetHeroInSeat(Hero&);
    void KeepUnknownHeroes(Json::List& formation, Json& seats) const;
    Hero* PutBestHeroInSeat(std::int32_t seatID);
    void ChooseSeatedHeroes();
    void TakeHeroes();
    void CheckSavedFormation();
    void StartHeroes();
    void UseHeroesOfRules(GameRules&);
    void UseForcedHeroes(ForceUseHeroes&);
    void Enlist(Hero&);
    void PlaceForcedHero(std::int32_t heroID, const std::vector<std::int32_t>& forced);
    void PlaceSavedFormation();
    void ApplyPartyBounty();
    void HeroInstanceChanged(Hero&, QuellaneGameInstance*, bool isInitTime);
    void HeroAbilityScoreChanged(std::int32_t heroID);
    void HeroPurchased(Hero&);
    void AreaChanged(ActiveCampaignData&, AreaLevel& from, AreaLevel& to);
    void HoardedGoldChanged();
    void HeroClaimed(Hero&);
    std::vector<Hero*> Show(const std::vector<Hero*>& heroes); // those that weren't shown
    void UpdateAvailableHeroes(Tell);
    bool SeatOpens(std::int32_t seatID, std::int32_t highestLevelledSeat) const;
    Hero* GetActiveUpgradeHero(std::int32_t upgradeID) const;
    void* FindUpgradeHandler(std::int32_t upgradeID, void* (*as)(base::Object&)) const;

    // _placement
    FormationSlot* SlotHere(const Hero*) const; // none for heroes on the bench or in another party
    bool IsForced(std::int32_t heroID) const;
    bool IsDeadForGood(std::int32_t heroID) const;
    bool RestrictionsAllow(const Hero&, const FormationSlot&) const;
    bool HeroCanSwapOut(const Hero&) const;
    void AskToRecall(Hero&, Callback<void()> recalled);
    std::optional<std::int32_t> FirstSeatWithSwapHero(
        std::int32_t from, std::int32_t to, std::optional<Quad> gold) const; // for its first level, if it matters

    // _rules
    std::vector<Hero*> WithDependants(Hero&) const;
    void UpdateHeroBlocked(Hero&, Set<std::int32_t>& updated);
    void BecameBlocked(Hero&);
    void ClearBlocks(Hero&);
    void ApplyAddedHeroEffects(HeroEffectsByArea&, OstvarsGameController&);
    void AddEffect(Hero&, Ref<Effect>, AddedEffectType);
    void ClearAddedEffects(AddedEffectType);
    void ClearAddedEffects(std::int32_t heroID, AddedEffectType);
    void AddPortraitOverlay(Hero&, std::int32_t graphicID);
    void RemovePortraitOverlay(Hero&, std::int32_t graphicID);
    void ClearPortraitOverlays(Hero&);

    const Ref<ForceAllowHandler> forceAllowHandler;
    Dictionary<std::int32_t, Hero*> heroInSeat;
    Dictionary<std::int32_t, std::int32_t> unknownInSeat; // ids of heroes without a definition
    std::vector<Hero*> heroesInInstance;
    std::vector<Hero*> showHeroes;
    std::int32_t lastAvailableSeatID = 1;
    std::vector<std::int32_t> savedFormation; // as the account has it: hero id for each slot, -1
    std::vector<std::int32_t> initialFormation; // who of them can play
    Ref<Effect> partyBounty; // while the party plays
    base::Subscriptions listen;
    Dictionary<const Hero*, Set<Symbol>> swapLocks;
    Set<std::int32_t> allowedHeroes; // by the rules alone
    Set<std::int32_t> allowedUpgrades;
    Dictionary<std::int32_t, std::vector<AddedEffect>> addedEffects; // by hero id
    Dictionary<Hero*, std::vector<std::int32_t>> portraitOverlays; // graphic ids
};

}
