/*
 * Reads a reset currency, the account's amounts of it and what it can be converted into. Waits
 * arrive as seconds from the moment of reading, so ReadUserData notes that moment in readAt and
 * the getters subtract the time passed since. Two lists must be kept apart: conversionAmounts
 * holds the offers, which FindConversion searches by target, and conversions holds those already
 * made, to which AddConvertData adds.
 */
#include "game/defs/progress/reset_currency_def.h"

#include "engine/core/util/utils_time.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/field_reader.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_reset_currency_handler.h"

namespace game
{

namespace
{

double Now()
{
    // Turned into a double before dividing, so that fractions survive: 1500 gives 1.5 and not 1.
    return double(engine::Utils::GetTimer()) / 1000;
}

// "earned" is a number for the target alone, or an amount for each currency.
ConvertData ReadConversion(const Json& record)
{
    ConvertData conversion{.Time = SafeRead::Long(record, "time"_sym),
        .ResetCurrencyID = SafeRead::Int(record, "currency_id"_sym),
        .Converted = SafeRead::Double(record, "converted"_sym)};
    // A plain 40 with currency_id 3 is stored as 40 for currency 3, so readers of the result meet
    // one form. If "earned" is missing, the dictionary stays empty.
    if (record["earned"_sym].AsDictionary() || record["earned"_sym].AsList())
        conversion.EarnedByCurrencyID = SafeRead::DictIntDouble(record, "earned"_sym);
    else if (record.Has("earned"_sym))
        conversion.EarnedByCurrencyID[conversion.ResetCurrencyID] = SafeRead::Double(record, "earned"_sym);
    return conversion;
}

}

void ResetCurrencyDef::ReadData(const Json& record)
{
    const FieldReader read(record);
    read("id"_sym, ID);
    read("name"_sym, Name);
    read("short_name"_sym, ShortName);
    read("graphic_id"_sym, GraphicID);
    read("description"_sym, Description);
    // A record without effects leaves the earlier ones in place.
    if (record.Has("effects"_sym)) {
        Effects = EffectDef::GetEffectDefsFromJSONObjectList(SafeRead::ListObject(record, "effects"_sym));
        // Null entries are removed, so code that walks Effects needn't test for them.
        std::erase(Effects, nullptr);
    }
    const Json& properties = record["properties"_sym];
    // Without properties, the icons, names and flags below keep their values.
    if (!properties.AsDictionary())
        return;
    const FieldReader readProperty(properties);
    readProperty("mini_graphic_id"_sym, MiniGraphicID);
    readProperty("can_convert_to"_sym, IsPermanent);
    readProperty("box_icon"_sym, BoxGraphicID);
    readProperty("outlined_icon"_sym, OutlinedGraphicID);
    readProperty("campaign_name"_sym, CampaignName);
    readProperty("name_of_one"_sym, NameOfOne);
    ConvertToAll = SafeRead::Bool(properties, "convert_to_all"_sym);
    IsTimegate = SafeRead::Bool(properties, "time_gate_currency"_sym);
    IsTrials = SafeRead::Bool(properties, "trials_currency"_sym);
    IsSeasons = SafeRead::Bool(properties, "season_favor"_sym);
}

const std::string& ResetCurrencyDef::NameFor(std::string_view writtenAmount) const
{
    // Compares the amount as it is written, so "1" takes the singular but "1.0" doesn't. Without a
    // singular name, Name serves for both.
    return writtenAmount == "1" && !NameOfOne.empty() ? NameOfOne : Name;
}

void ResetCurrencyDef::ReadUserData(const Json& record)
{
    CurrentAmount = SafeRead::Double(record, "current_amount"_sym);
    AmountSpent = SafeRead::Double(record, "total_spent"_sym);
    AmountEarned = SafeRead::Double(record, "total_earned"_sym);
    const FieldReader read(record);
    read("convert_start_time"_sym, secondsUntilCanConvert);
    read("convert_end_time"_sym, secondsUntilForceConvert);
    read("force_convert"_sym, ForceConvert);
    HardForceConvert = SafeRead::Bool(record, "hard_force_convert"_sym);
    read("convert_data"_sym, conversionAmounts);
    read("convert_multiplier"_sym, PowerMultiplier);
    // If the key is present, the list is replaced, with what AddConvertData put there; if it is
    // absent, the list is kept.
    if (record.Has("converted_currency"_sym)) {
        conversions.clear();
        for (const Json* conversion : SafeRead::ListDictStrObj(record, "converted_currency"_sym))
            conversions.push_back(ReadConversion(*conversion));
    }
    // Both waits count from this moment, so they must be set together with it.
    readAt = Now();
}

double ResetCurrencyDef::TimeLeft(double seconds) const
{
    // A wait of 60 seconds is down to 15 after 45 seconds, and after 70 it is 0 and not -10.
    return std::max(0.0, seconds - (Now() - readAt));
}

double ResetCurrencyDef::GetTimeUntilCanConvert() const
{
    return TimeLeft(secondsUntilCanConvert);
}

double ResetCurrencyDef::GetTimeUntilForceConvert() const
{
    return TimeLeft(secondsUntilForceConvert);
}

std::vector<std::int32_t> ResetCurrencyDef::GetAllConvertToCurrencies() const
{
    std::vector<std::int32_t> targets;
    // Lists the offers as they were sent, even those for which GetConversionAmount returns 0
    // because the currency isn't known.
    for (const Json& entry : conversionAmounts)
        targets.push_back(SafeRead::Int(entry, "currency_id"_sym));
    return targets;
}

const Json* ResetCurrencyDef::FindConversion(std::int32_t target) const
{
    // The first entry for the target wins. The result points into conversionAmounts, so don't keep
    // it past the next ReadUserData.
    for (const Json& entry : conversionAmounts)
        if (SafeRead::Int(entry, "currency_id"_sym) == target)
            return &entry;
    return nullptr;
}

double ResetCurrencyDef::GetConversionAmount(std::int32_t target, ConvertAmountType type) const
{
    const Json* const entry = FindConversion(target);
    // No offer and an unknown target currency both give 0, which the caller can't tell from an
    // offer of 0.
    if (!entry || !UserData::Instance().ResetCurrencyHandler().GetResetCurrencyByID(target))
        return 0;
    switch (type) {
    case ConvertAmountType::ConvertBaseAmount:
        return SafeRead::Double(entry, "base_amount"_sym);
    case ConvertAmountType::ConvertBonusAmount:
        return SafeRead::Double(entry, "bonus_amount"_sym);
    // Any other type gets the entry's "amount", not a sum worked out from base and bonus.
    default:
        return SafeRead::Double(entry, "amount"_sym);
    }
}

double ResetCurrencyDef::GetResetCost() const
{
    // One for each 100 spent, with a started hundred counted in full: 200 gives 2, 250 gives 3 and
    // 0 gives 0.
    return std::ceil(AmountSpent / 100);
}

void ResetCurrencyDef::AddConvertData(
    std::int64_t time, std::int32_t target, double converted, Dictionary<std::int32_t, double> earned)
{
    // The values are matched by position, so they must follow the order of ConvertData's fields.
    conversions.push_back({time, target, converted, std::move(earned)});
}

const ConvertData* ResetCurrencyDef::GetMostRecentConvertData() const
{
    // Searches by Time, since nothing here keeps the list sorted. The pointer returned below is
    // good until the list changes, as adding a conversion may move its entries.
    const auto latest = std::ranges::max_element(conversions, {}, &ConvertData::Time); // the first of equal ones
    return latest == conversions.end() ? nullptr : &*latest;
}

// Copies the fields below and no others. Nothing calls this yet.
Ref<ResetCurrencyDef> ResetCurrencyDef::Copy() const
{
    const auto copy = New<ResetCurrencyDef>();
    copy->ID = ID;
    copy->Name = Name;
    copy->ShortName = ShortName;
    copy->GraphicID = GraphicID;
    copy->Description = Description;
    copy->Effects = Effects;
    copy->IsTimegate = IsTimegate;
    copy->IsTrials = IsTrials;
    return copy;
}

}
