#pragma once

#include "base/object.h"
#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/user/forward.h"
#include "game/user/party/user_instance_data_handler.h"

namespace game
{

// The heroes of one party. Of a seat's heroes one is seated; it needn't stand in the formation.
class UserInstanceHeroHandler : public UserInstanceDataHandler
{
public:
    using UserInstanceDataHandler::UserInstanceDataHandler;

    const std::vector<Hero*>& HeroesInInstance() const;
    std::vector<Hero*> HeroesAvailableOrInInstance() const;
    const std::vector<Hero*>& ShowHeroes() const; // of the hero panel, by seat
    std::int32_t LastAvailableSeatID() const;
    Hero* GetHeroInSeat(std::int32_t seatID) const;
    bool IsHeroSeated(const Hero&) const;
    bool InInstance(const Hero&);
    bool AvailableOrInInstance(const Hero&);
    std::vector<Hero*> GetSwapHeroes(const Hero&) const; // other owned heroes of its seat
    bool HeroCanSwapIn(Hero*);
    // True when seated now. May ask to recall it from another party; Yes calls recalled.
    bool SwapInHero(Hero&, bool allowRecall, Callback<void()> recalled = {});
    void SwapHeroInternal(Hero&, bool fireSeatEvent); // without asking or checking
    bool CanPurchaseHero(std::int32_t heroID, bool useForceAllowedHeroes) const;
    bool CanPurchaseUpgrade(std::int32_t upgradeID) const;
    bool HeroCanPutInFormation(Hero*, bool ignoreBlocks);
    bool HeroCanPutInSlot(Hero*); // in any slot; none: true
    bool SlotCanPutHero(FormationSlot&, Hero*); // none: emptying it
    bool SlotCanRemoveHero(FormationSlot&);
    bool HeroCanRemoveFromFormation(Hero*);
    bool AddHeroSwapLock(Hero&, Symbol key);
    bool RemoveHeroSwapLock(Hero&, Symbol key);
    void RemoveAllHeroSwapLocksWithKey(Symbol key);
    ForceAllowHandler& GetForceAllowHandler();
    void AddForceAllowHero(base::Object& source, std::int32_t heroID);
    void RemoveForceAllowHero(base::Object& source, std::int32_t heroID);
    bool HasForceAllowHero(std::int32_t heroID) const;
    // Empty when no hero of this party has it.
    std::vector<Effect*> GetActiveUpgradeEffects(std::int32_t upgradeID) const;
    Effect* GetFirstActiveUpgradeEffect(std::int32_t upgradeID) const;
    EffectKeyHandler* GetActiveUpgradeEffectHandler(
        std::int32_t upgradeID, std::optional<std::int32_t> index = {}) const;
    EffectStacks* GetActiveUpgradeEffectStacks(std::int32_t upgradeID, std::optional<std::int32_t> index = {}) const;
    // Never makes one.
    template <class T>
    T* GetUpgradeHandler(std::int32_t upgradeID);
    void UpdateFromGameRules(Hero*); // none: all
    void UpdateHeroBlocked(Hero&);
    void UpdateBlockedPortraits();
    void SetNewArea(AreaLevel&, OstvarsGameController&);
    std::vector<Hero*> GetHeroesWithEffectKey(Symbol key) const;
    Hero* GetLowestDamageHeroInFormation(Hero* except = nullptr) const;
    Hero* GetHighestDamageHeroInFormation() const;
    std::optional<std::int32_t> GetFirstSwappableSeat() const;
    std::optional<std::int32_t> GetFirstSwappableLockedSeat() const;
};

}
