/*
 * Describes one favor: its names, graphics and kind flags from a record, the account's amounts
 * from user data, and the rules for converting it into other currencies. Questions about a target
 * go through the target's entry in the conversion list, which FindConversion looks up. Amounts
 * given back by a reset are derived from the spent amount and the cost of the blessings, not
 * stored.
 */
#pragma once

#include "engine/data/data_def.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

enum class ConvertAmountType { ConvertFullAmount, ConvertBaseAmount, ConvertBonusAmount };

// A past conversion.
struct ConvertData {
    std::int64_t Time = 0;
    std::int32_t ResetCurrencyID = 0;
    double Converted = 0;
    Dictionary<std::int32_t, double> EarnedByCurrencyID;
};

// A favor, with the account's amounts.
class ResetCurrencyDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    std::string Name;
    std::string ShortName;
    std::string NameOfOne; // "Wick"; empty if it has no other
    std::string Description;
    std::string CampaignName;
    std::int32_t GraphicID = 0;
    std::int32_t MiniGraphicID = 0;
    std::int32_t OutlinedGraphicID = 0;
    std::int32_t BoxGraphicID = 0;
    bool ConvertToAll = false;
    bool IsPermanent = false;
    bool IsTimegate = false;
    bool IsTrials = false;
    bool IsSeasons = false;
    std::vector<Ref<EffectDef>> Effects;
    // These start at zero, so before any account data is read the favor counts as neither held,
    // spent nor earned.
    double CurrentAmount = 0;
    double AmountSpent = 0;
    double AmountEarned = 0;
    double PowerMultiplier = 0;
    bool ForceConvert = false;
    bool HardForceConvert = false;
    // For an amount as the player reads it: "1" Wick, "1.5K" Wicks.
    const std::string& NameFor(std::string_view writtenAmount) const;
    void ReadUserData(const Json&);
    // Seconds, at least 0.
    double GetTimeUntilCanConvert() const;
    double GetTimeUntilForceConvert() const;
    std::vector<std::int32_t> GetAllConvertToCurrencies() const;
    double GetConversionAmount(std::int32_t target, ConvertAmountType) const;
    double GetResetCost() const; // of all its blessings
    // With 500 spent and blessings that cost 200 this gives 300. Nothing clamps the result, so a
    // cost above the spent amount makes it negative.
    double GetAmountFromReset() const { return AmountSpent - GetResetCost(); }
    bool CanConvertTo(std::int32_t target) const { return FindConversion(target) != nullptr; }
    void AddConvertData(
        std::int64_t time, std::int32_t target, double converted, Dictionary<std::int32_t, double> earned);
    const ConvertData* GetMostRecentConvertData() const;
    Ref<ResetCurrencyDef> Copy() const; // without amounts

private:
    // Null means there is no conversion to that target. CanConvertTo relies on this, and other
    // callers must test for it before reading the entry.
    const Json* FindConversion(std::int32_t target) const;
    double TimeLeft(double seconds) const;

    double secondsUntilCanConvert = 0;
    double secondsUntilForceConvert = 0;
    double readAt = 0;
    Json::List conversionAmounts; // by target
    std::vector<ConvertData> conversions;
};

}
