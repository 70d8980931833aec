#pragma once

#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

enum class CostType {
    None,
    Fiat, // real money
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
    StreamClaimedRewards, // how many were bought in a week
    CorruptedGems
};

// A price in one currency. "party" is the one whose gold is meant; none: the one on the screen.
class Cost : public base::Object
{
public:
    Cost() = default;
    explicit Cost(const Json& data) { ReadData(data); }
    void ReadData(const Json& data);

    CostType Type{};
    Quad Amount;
    std::int32_t DefID = 0; // event, patron, chest type, buff or premium item
    Symbol DefKey; // token: "normal", "any"

    // The store knows how a price in real money is written.
    std::string FiatSymbol = "$";
    bool RightSymbol = false;
    std::string OverrideAmountString;

    std::string GetAmountString(float multiplier = 1, bool round = false, std::int32_t decimals = 2) const;
    std::string String() const; // with the currency
    std::string Name() const; // of the currency, for this amount
    std::int32_t GraphicID() const; // 0: none

    Quad UserAmount(QuellaneGameInstance* party = nullptr) const;
    bool Met(QuellaneGameInstance* party = nullptr) const; // Fiat always is: the store asks for it
    bool Pay(QuellaneGameInstance* party = nullptr); // false, and nothing is paid, when it isn't met
    void Refund(QuellaneGameInstance* party = nullptr); // only what was paid

    static std::span<const CostType> CostTypesByImportance(); // in the shop's order
    static bool NewCostSortEnabled();

private:
    void AddToUser(QuellaneGameInstance* party, std::int32_t sign) const;
    SpecialEventTokenInfo* Token() const;
    PatronDef* Patron() const;

    std::int32_t week = 0; // of StreamClaimedRewards
};

}
