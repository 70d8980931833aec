#pragma once

#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"

namespace game
{

// Feats are the definitions themselves. Lists by hero leave out what isn't to be shown.
class UserFeatHandler : public UserDataHandler
{
public:
    const std::vector<HeroFeatDef*>& UnlockedFeats() const;
    const std::vector<HeroFeatDef*>& LockedFeats() const;
    std::int32_t GetUnlockedFeatCount() const;
    std::vector<HeroFeatDef*> GetHeroUnlockedFeats(std::int32_t heroID) const; // assigned ones too
    std::vector<HeroFeatDef*> GetHeroLockedFeats(std::int32_t heroID) const;
    std::vector<HeroFeatDef*> GetHeroAssignedFeats(std::int32_t heroID) const;
    std::int32_t GetHeroAssignedFeatCount(std::int32_t heroID) const;
    bool IsFeatUnlocked(const HeroFeatDef&) const;
    bool IsFeatLocked(const HeroFeatDef&) const;
    bool IsFeatAssigned(const HeroFeatDef&) const;
    // One for each unlocked slot, none in an empty one.
    const std::vector<HeroFeatDef*>& GetHeroFeatSlots(std::int32_t heroID) const;
    std::int32_t GetHeroFeatSlotCount(std::int32_t heroID) const;
    HeroFeatDef* GetAssignedHeroFeatInSlot(std::int32_t heroID, std::int32_t slot) const; // slots count from 0
    std::int32_t GetHeroFeatAvailableSlotID(std::int32_t heroID) const; // first empty slot, −1
    // Where the next slot opens, −1 when all are open.
    std::int32_t GetHeroFirstFeatSlotLevel(std::int32_t heroID) const;
    bool IsHeroFeatsEnabled(std::int32_t heroID) const; // has a slot
    bool HeroHasAnyFeatSlot(std::int32_t heroID); // now or later
    bool HeroHasAnyFeat(std::int32_t heroID);
    bool HeroHasAssignableFeat(std::int32_t heroID); // free slot and unassigned feat
    // Feats assigned, slots filled or not.
    std::pair<std::int32_t, std::int32_t> GetNumberOfAssignedAndAvailableFeatSlots(std::span<Hero* const>) const;
    // Replaces what is there; take the feat out of another slot first.
    void AssignFeat(HeroFeatDef&, std::int32_t slot);
    void UnassignFeat(HeroFeatDef*);
    void UnassignFeat(std::int32_t heroID, std::int32_t slot);
    void PurchaseFeat(HeroFeatDef&, Callback<void(HeroFeatDef&, bool success)> done);
    void UnlockFeatFromChest(HeroFeatDef*, bool isFromRealChest);
    void RemoveFeat(std::int32_t featID); // locked again
    // Of positional feats, else "None".
    std::string GetDescriptionForActiveFeats(IEffectSource* hero, Hero* target) const;
    void RetargetFeatsOnSource(IEffectSource* hero);
    static const Set<Symbol>* ApplyFeatsPositionallyBlacklist(); // key names, none until the definition is there
};

}
