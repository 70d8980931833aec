#pragma once

#include "game/app/forward.h"
#include "game/names.h"

namespace game
{

enum class CostType {
    None,
    Fiat,
    Gems,
    EventCurrency,
    PatronCurrency,
    TrialsCurrency,
    Gold,
    Chests,
    Buffs,
    TimeGatePieces,
    TrialsDifficultyTokens,
    StreamVotes,
    StreamClaimedRewards,
    CorruptedGems
};

// A price in one currency. A value in its owner; New<Cost>(record) or Cost().
class Cost : public base::Object
{
public:
    CostType Type{};
    Quad Amount;
    std::int32_t DefID = 0; // event, patron, chest type, buff or premium item
    Symbol DefKey; // token: "normal", "any"
    std::string FiatSymbol; // "$"
    bool RightSymbol = false;
    std::string OverrideAmountString;
    void ReadData(const Json&);
    std::string GetAmountString(float multiplier = 1, bool round = false, std::int32_t decimals = 2) const;
    std::string String() const; // with the currency
    std::string Name() const; // of the currency, for this amount
    std::int32_t GraphicID() const; // 0 none
    Quad UserAmount(QuellaneGameInstance* = nullptr);
    bool Met(QuellaneGameInstance* = nullptr);
    void Pay(QuellaneGameInstance* = nullptr);
    // The party whose gold is meant, else the one on the screen. Fiat is always met; paying doesn't check.
    void Refund(QuellaneGameInstance* = nullptr);
    static std::span<const CostType> CostTypesByImportance();
    static bool NewCostSortEnabled();
};

}
