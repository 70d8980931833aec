#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/user/account/user_data_handler.h"

namespace game
{

// Feats are the definitions themselves. Lists by hero leave out what isn't to be shown.
class UserFeatHandler : public UserDataHandler
{
public:
    using UserDataHandler::UserDataHandler;

    const std::vector<HeroFeatDef*>& UnlockedFeats() const { return unlockedFeats; }
    const std::vector<HeroFeatDef*>& LockedFeats() const { return lockedFeats; }
    std::int32_t GetUnlockedFeatCount() const { return static_cast<std::int32_t>(unlockedFeats.size()); }
    std::vector<HeroFeatDef*> GetHeroUnlockedFeats(std::int32_t heroID) const; // assigned ones too
    std::vector<HeroFeatDef*> GetHeroLockedFeats(std::int32_t heroID) const;
    std::vector<HeroFeatDef*> GetHeroAssignedFeats(std::int32_t heroID) const;
    std::int32_t GetHeroAssignedFeatCount(std::int32_t heroID) const;
    bool IsFeatUnlocked(const HeroFeatDef&) const;
    bool IsFeatLocked(const HeroFeatDef&) const;
    bool IsFeatAssigned(const HeroFeatDef&) const;

    // The feats in the unlocked slots; null for an empty slot.
    const std::vector<HeroFeatDef*>& GetHeroFeatSlots(std::int32_t heroID) const;
    std::int32_t GetHeroFeatSlotCount(std::int32_t heroID) const;
    HeroFeatDef* GetAssignedHeroFeatInSlot(std::int32_t heroID, std::int32_t slot) const; // slots count from 0
    std::int32_t GetHeroFeatAvailableSlotID(std::int32_t heroID) const; // first empty slot, −1
    // What the account keeps of the slots: ids, −1 for an empty one. Feats without a definition stay in their slot,
    // which seems empty, until the player puts another one there.
    std::vector<std::int32_t> GetSavedFeatIDs(std::int32_t heroID) const;
    // The level at which the next slot opens, −1 when all are open.
    std::int32_t GetHeroFirstFeatSlotLevel(std::int32_t heroID) const;
    bool IsHeroFeatsEnabled(std::int32_t heroID) const; // has a slot
    bool HeroHasAnyFeatSlot(std::int32_t heroID) const; // now or later
    bool HeroHasAnyFeat(std::int32_t heroID) const;
    bool HeroHasAssignableFeat(std::int32_t heroID) const; // free slot and unassigned feat
    // Feats assigned, slots filled or not.
    std::pair<std::int32_t, std::int32_t> GetNumberOfAssignedAndAvailableFeatSlots(std::span<Hero* const>) const;

    // Replaces the feat in the slot. A feat that is in another slot must be taken out first.
    void AssignFeat(HeroFeatDef&, std::int32_t slot);
    void UnassignFeat(HeroFeatDef*);
    void UnassignFeat(std::int32_t heroID, std::int32_t slot);
    void PurchaseFeat(HeroFeatDef&, Callback<void(HeroFeatDef&, bool success)> done);
    void UnlockFeatFromChest(HeroFeatDef*, bool isFromRealChest);
    void RemoveFeat(std::int32_t featID); // locked again

    // Describes the positional feats; "None" if there are none.
    std::string GetDescriptionForActiveFeats(IEffectSource* hero, Hero* target) const;
    void RetargetFeatsOnSource(IEffectSource* hero);

    void ReadData(const Json& details) override;
    void Setup() override;
    void InitActive() override;
    void ResetActive() override;
    void InstanceActivated(QuellaneGameInstance& party) override;
    void InstanceDeactivated(QuellaneGameInstance& party) override;

private:
    struct Applied {
        OstvarsGameController* in = nullptr; // where its effects act
        std::vector<Ref<Effect>> effects;
    };

    std::vector<HeroFeatDef*> PositionalFeats(IEffectSource* hero) const;
    void HeroLeveled(Hero&);
    void HeroInstanceChanged(Hero&);
    void ApplyEffect(HeroFeatDef&, Hero&);
    void UnapplyEffect(HeroFeatDef&);
    void UnlockFeat(HeroFeatDef&);

    std::vector<HeroFeatDef*> unlockedFeats;
    std::vector<HeroFeatDef*> lockedFeats;
    Dictionary<std::int32_t, std::vector<std::int32_t>> slotLevels; // hero id: the levels at which further slots open
    Dictionary<std::int32_t, std::vector<HeroFeatDef*>> slots; // by hero
    Dictionary<std::int32_t, Dictionary<std::int32_t, std::int32_t>> unknownFeats; // by hero: slot and feat id
    Dictionary<HeroFeatDef*, Applied> applied;
};

}
