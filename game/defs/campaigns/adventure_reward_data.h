#pragma once

#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

enum class RewardType {
    Unknown,
    Chest,
    Ostvar,
    RedRubies,
    EventUserStat,
    Skin,
    Feat,
    PatronInfluence,
    PatronCurrency,
    TikkorCore,
    GameInstance,
    TrialsDPS,
    ResetCurrency,
    CorruptedGems,
    StatChange,
    Generic
};

// One reward of an adventure, a trials campaign, a time gate or a reset.
class AdventureRewardData : public base::Object
{
public:
    RewardType Type{};
    std::string Name;
    std::string Description;
    Symbol Formula;
    std::int32_t GraphicID = 0;
    std::optional<std::int32_t> PreviewGraphicID;
    std::int32_t OstvarID = -1;
    std::int32_t SkinID = -1;
    std::int32_t FeatID = -1;
    std::int32_t TikkorCoreID = -1;
    std::int32_t InstanceUnlockID = -1; // a party; −1 or 0: none
    std::int32_t PatronID = 0;
    std::int32_t CapRemaining = 0;
    std::int32_t RequiredArea = -1;
    std::vector<std::int32_t> ChestIDs; // several: one of them
    std::vector<std::int32_t> ChestOdds;
    std::vector<std::int32_t> AmountRange;
    bool ShowInDisplay = true;
    bool Dynamic = false; // Formula gives the amount
    bool CountsTowardsCap = false;
    Json::List Actions;
    Quad GetAmount(QuellaneGameInstance* = nullptr) const;
    bool RequiredAreaMet(QuellaneGameInstance&) const;
    bool IsKnownHero() const; // whom the account has already
    void ReadData(const Json&);
    static std::vector<Ref<AdventureRewardData>> ParseRewardsData(const Json&); // of a reset

private:
    static constexpr std::int32_t PartyGraphicID = 8540;
    static constexpr std::int32_t TrialsGraphicID = 11037;

    void ReadWhatItGives(const Json& record);
    void FillCard();
    void FillChestCard();

    Quad amount;
};

}
