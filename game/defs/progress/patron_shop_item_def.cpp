/*
 * Reads a patron's shop item and the account's state for it, and decides whether it can be bought
 * and what to say if not. The server's verdict arrives in Available and Reason, and CanPurchase
 * adds the requirements and the price to it. PatronDef fills its list with copies and calls
 * ReadUserData on each, so the definitions hold no account state.
 */
#include "game/defs/progress/patron_shop_item_def.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/patron_def.h"
#include "game/defs/requirement.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_patron_handler.h"

namespace game
{

void PatronShopItemDef::ReadData(const Json& record)
{
    data = record;
    ID = SafeRead::Int(record, "id"_sym);
    PatronID = SafeRead::Int(record, "patron_id"_sym);
    Name = SafeRead::GetString(record, "name"_sym);
    Description = SafeRead::GetString(record, "description"_sym);
    GraphicID = SafeRead::Int(record, "graphic_id"_sym);
    Effects = SafeRead::ListObject(record, "effects"_sym);
    cost = ShopCost(record["cost"_sym]);
    Requirements.clear();
    for (const Json* requirement : SafeRead::ListDictStrObj(record, "requirements"_sym))
        Requirements.push_back(New<Requirement>(*requirement));
    const Json& properties = record["properties"_sym];
    MaxPerWeek = SafeRead::Int(properties, "max_per_week"_sym);
    MaxPurchases = SafeRead::Int(properties, "max_purchases"_sym);
    ShopProperties = properties["shop_properties"_sym];
    Order = SafeRead::Int(record, "order"_sym);
}

void PatronShopItemDef::ReadUserData(const Json& record)
{
    Available = SafeRead::Bool(record, "available"_sym);
    Reason = SafeRead::GetString(record, "reason"_sym);
    InfluenceRequired = SafeRead::Double(record, "influence_required"_sym);
    AvailableAmount = SafeRead::Int(record, "available_amount"_sym);
    // Without a wait the timer is stopped, or a cooldown from an earlier read would run on.
    if (const std::int32_t seconds = SafeRead::Int(record, "weekly_cooldown"_sym); seconds > 0)
        WeeklyCooldown.Start(float(seconds), {});
    else
        WeeklyCooldown.Stop();
}

bool PatronShopItemDef::RequirementsMet() const
{
    return std::ranges::all_of(Requirements, &Requirement::Met);
}

std::string PatronShopItemDef::GetRequirementsString(QuellaneGameInstance* party, std::string_view separator) const
{
    std::vector<std::string> texts;
    for (const Requirement* requirement : Requirements)
        texts.push_back(requirement->TotalString(party));
    return base::Join(texts, separator);
}

std::string PatronShopItemDef::ReasonText(const PatronDef& patron) const
{
    if (Available)
        return {};
    const std::string text = Text(Symbol(Reason), "Text Not Found", {{"$patronName", patron.Name}});
    // Compares with the influence earned in total, so spending it doesn't bring the addition back.
    // With 500 required and 300 earned, the text ends with a note in brackets that names the 500.
    if (InfluenceRequired <= patron.InfluenceTotalEarned)
        return text;
    return base::Concat(text, " (",
        Text("requires_amount_influence"_sym, "Requires $amount Influence",
            {{"$amount", engine::Utils::FormatBigNumber(InfluenceRequired)}}),
        ")");
}

bool PatronShopItemDef::IsValid() const
{
    // An item that isn't premium passes at once; a premium one needs its premium item in the data
    // set.
    return !cost.IsPremium() || OstvarsGameDataSet::Instance().GetPremiumItemDefByID(cost.PremiumItemID);
}

bool PatronShopItemDef::CostMet() const
{
    // A premium item isn't paid for in patron currency, so there is no amount to compare.
    if (cost.IsPremium())
        return true;
    // The currency is kept on the account's patron, not on the item. If the patron isn't found,
    // the cost counts as not met.
    const PatronDef* const patron = UserData::Instance().PatronHandler().GetPatronByID(PatronID);
    return patron && patron->CurrencyCurrentAmount >= cost.TotalPatronCurrency();
}

bool PatronShopItemDef::CanPurchase() const
{
    // Available dates from the last read or purchase, while the currency is looked up now, so both
    // have to be tested.
    return Available && RequirementsMet() && CostMet();
}

void PatronShopItemDef::Purchase()
{
    // Going from 2 to 1 leaves the item available, and going from 1 to 0 ends it. An amount that
    // is already 0 is left alone and doesn't change Available.
    if (AvailableAmount > 0 && --AvailableAmount == 0)
        Available = false;
}

Ref<PatronShopItemDef> PatronShopItemDef::Copy() const
{
    const auto copy = New<PatronShopItemDef>();
    // The copy starts as not available, until ReadUserData says otherwise.
    copy->ReadData(data);
    return copy;
}

}
