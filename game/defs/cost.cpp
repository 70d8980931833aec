/*
 * Reads a price from a JSON record, words it for display, and compares it with what the player
 * owns or takes it from there. ReadData settles Type, Amount and the ids; the other methods mostly
 * switch on Type and look up the balance, name or graphic in the user's handlers or the
 * definitions at the time of the call, so a Cost holds no balance of its own. Pay and Refund share
 * AddToUser and differ in the sign they pass, and Pay asks Met first. The shop's order of
 * currencies is kept apart, in a singleton filled from a game rule.
 */
#include "game/defs/cost.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/defs/features/stream_def.h"
#include "game/defs/features/stream_week_def.h"
#include "game/defs/game_rule_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/items/premium_item_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/patron_def.h"
#include "game/game_text.h"
#include "game/user/account/user_buff_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/corrupted_gem_info.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/special_event_token_info.h"
#include "game/user/features/user_chest_handler.h"
#include "game/user/features/user_legendary_handler.h"
#include "game/user/features/user_patron_handler.h"
#include "game/user/features/user_special_events.h"
#include "game/user/features/user_stream_handler.h"
#include "game/user/features/user_time_gate_handler.h"
#include "game/user/features/user_trials_handler.h"

namespace game
{

namespace
{

// GraphicID returns these for the currencies that have no definition or handler to take a graphic
// from.
constexpr std::int32_t gemGraphic = 557, goldGraphic = 69, gatePieceGraphic = 3378;

// If a record has several names, the first of these counts.
struct NamedType {
    Symbol name;
    CostType type;
};

// The names serve twice: TypeOf looks up the value of "cost" and the entries of the importance
// rule here, and ReadData tries them in this order as keys that hold the amount themselves.
// {"gold": 5, "gems": 50} is a price of 50 gems, since gems stand before gold. The array is
// static, so the span outlives the call.
std::span<const NamedType> NamedTypes()
{
    static const NamedType types[] = {
        {"fiat"_sym, CostType::Fiat},
        {"gems"_sym, CostType::Gems},
        {"event_tokens"_sym, CostType::EventCurrency},
        {"patron_currency"_sym, CostType::PatronCurrency},
        {"trials_currency"_sym, CostType::TrialsCurrency},
        {"gold"_sym, CostType::Gold},
        {"chests"_sym, CostType::Chests},
        {"buffs"_sym, CostType::Buffs},
        {"time_gate_key_fragments"_sym, CostType::TimeGatePieces},
        {"trials_difficulty_token"_sym, CostType::TrialsDifficultyTokens},
        {"stream_vote"_sym, CostType::StreamVotes},
        {"claimed_week_rewards"_sym, CostType::StreamClaimedRewards},
        {"corrupted_gems"_sym, CostType::CorruptedGems},
    };
    return types;
}

// A name that isn't in the table gives None, which ReadData takes as a currency still to be found
// and CostOrder leaves out.
CostType TypeOf(Symbol name)
{
    const auto found = std::ranges::find(NamedTypes(), name, &NamedType::name);
    return found == NamedTypes().end() ? CostType::None : found->type;
}

// Read when the shop first sorts its items.
class CostOrder : public base::Object, public base::Singleton<CostOrder>
{
public:
    // The rule is read here and nowhere else, so the definitions must be loaded before the
    // singleton is first used. Without the rule, or without one of its two keys, the defaults of
    // the fields below stay.
    CostOrder()
    {
        const GameRuleDef* rule = OstvarsGameDataSet::Instance().GetGameRuleDefByRuleName("cost_importance"_sym);
        if (!rule)
            return;
        if (rule->Rule.Has("by_importance"_sym)) {
            // The rule's list replaces the default order instead of adding to it: a currency that
            // it doesn't name is missing from types.
            types.clear();
            for (const Symbol name : SafeRead::ListSymbol(rule->Rule, "by_importance"_sym))
                if (const CostType type = TypeOf(name); type != CostType::None)
                    types.push_back(type);
        }
        sorts = SafeRead::Bool(rule->Rule, "cost_sort_enabled"_sym, sorts);
    }

    std::vector<CostType> types{CostType::Fiat, CostType::EventCurrency, CostType::PatronCurrency,
        CostType::TrialsCurrency, CostType::CorruptedGems, CostType::Gems, CostType::Gold};
    bool sorts = true;
};

UserData& User()
{
    return UserData::Instance();
}

// Null when no party is given and none is active; UserAmount and AddToUser both check for that.
ActiveCampaignData* CampaignOf(QuellaneGameInstance* party)
{
    if (!party)
        party = Game::Instance().ActiveValdrunsInstance();
    return party ? &party->GetActiveCampaignData() : nullptr;
}

}

// Later sources win over earlier ones: first "cost" with "amount" or "count", then, if that gave
// no type, a currency name used as a key, and last the keys that imply a currency whatever came
// before. The fields for writing real money, such as FiatSymbol, keep their values.
void Cost::ReadData(const Json& data)
{
    Type = TypeOf(SafeRead::GetSymbol(data, "cost"_sym));
    Amount = SafeRead::Quad(data, "amount"_sym);
    // "count" wins when a record has both: {"chest_type_id": 2, "amount": 1, "count": 3} is a
    // price of three chests.
    if (data.Has("count"_sym))
        Amount = SafeRead::Int(data, "count"_sym);
    // The first hit sets Type, which makes the condition false for the remaining names. A record
    // whose "cost" was recognised passes through unchanged.
    for (const NamedType& named : NamedTypes())
        if (Type == CostType::None && data.Has(named.name)) {
            Type = named.type;
            Amount = SafeRead::Quad(data, named.name);
        }
    DefID = SafeRead::Int(data, "def_id"_sym);
    DefKey = SafeRead::GetSymbol(data, "def_key"_sym);
    week = SafeRead::Int(data, "week"_sym);

    // Keys that tell the currency by themselves; the last one counts.
    if (data.Has("premium_item"_sym)) {
        Type = CostType::Fiat;
        DefID = SafeRead::Int(data, "premium_item"_sym);
        // The item's current price takes over. When the item isn't found, the amount read above
        // stays.
        if (PremiumItemDef* item = OstvarsGameDataSet::Instance().GetPremiumItemDefByID(DefID))
            Amount = item->ActiveCost().Amount;
    }
    // With an idKey, that key replaces the DefID read from "def_id". {"patron_currency": 100,
    // "patron_id": 2} already got its type and amount in the loop above, but gets DefID 2 only
    // here.
    const auto readAmount = [&](Symbol key, CostType type, Symbol idKey = {}) {
        if (!data.Has(key))
            return;
        Type = type;
        Amount = SafeRead::Int(data, key);
        if (!idKey.IsEmpty())
            DefID = SafeRead::Int(data, idKey);
    };
    readAmount("soft_currency"_sym, CostType::Gems);
    readAmount("event_currency"_sym, CostType::EventCurrency, "event_id"_sym);
    readAmount("patron_currency"_sym, CostType::PatronCurrency, "patron_id"_sym);
    readAmount("trials_currency"_sym, CostType::TrialsCurrency);
    // This key and the two after it name a thing, not a number, so Amount keeps what was read
    // before.
    if (data.Has("chest_type_id"_sym)) {
        Type = CostType::Chests;
        DefID = SafeRead::Int(data, "chest_type_id"_sym);
    }
    if (data.Has("buff_id"_sym)) {
        Type = CostType::Buffs;
        DefID = SafeRead::Int(data, "buff_id"_sym);
    }
    if (data.Has("difficulty_token_id"_sym)) {
        Type = CostType::TrialsDifficultyTokens;
        DefKey = SafeRead::GetSymbol(data, "difficulty_token_id"_sym);
    }
}

std::string Cost::GetAmountString(float multiplier, bool round, std::int32_t decimals) const
{
    // The override stands for the plain price, so a multiplier or rounding falls back to
    // formatting the number. It is asked before "Free" and for any currency, and decimals has no
    // effect on it.
    if (multiplier == 1 && !round && !OverrideAmountString.empty())
        return OverrideAmountString;
    const bool money = Type == CostType::Fiat;
    if (money && Amount == 0)
        return "Free";
    std::string number = engine::Utils::FormatBigNumber(Amount * multiplier, round, 10, 4, decimals, money);
    if (!money)
        return number;
    return RightSymbol ? number + FiatSymbol : FiatSymbol + number;
}

std::string Cost::String() const
{
    const std::string name = Name();
    // Fiat has no name, nor has an event currency whose event isn't found; the amount then stands
    // alone, without a trailing blank.
    return name.empty() ? GetAmountString() : base::Concat(GetAmountString(), " ", name);
}

std::string Cost::Name() const
{
    // Exactly 1 takes the singular, so 0 takes the plural. A definition without a plural uses its
    // singular for every amount.
    const bool one = Amount == 1;
    const auto counted
        = [one](const std::string& name, const std::string& plural) { return one || plural.empty() ? name : plural; };
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    switch (Type) {
    case CostType::Gems:
        return one ? Text("gem"_sym, "Gem") : Text("gems"_sym, "Gems");
    case CostType::EventCurrency:
        return Token() ? counted(Token()->Name, Token()->NamePlural) : std::string();
    case CostType::PatronCurrency:
        return Patron() ? counted(Patron()->CurrencyName, Patron()->CurrencyNamePlural) : std::string();
    case CostType::TrialsCurrency:
        return UserLegendaryHandler::PointsName();
    case CostType::Gold:
        return Text("goober_gold_name"_sym, "Gold");
    case CostType::Chests:
        if (const ChestTypeDef* chest = definitions.GetChestTypeDefByID(DefID))
            return counted(chest->Name, chest->NamePlural);
        return {};
    case CostType::Buffs:
        if (const BuffDef* buff = definitions.GetBuffDefByID(DefID))
            return counted(buff->Name, buff->NamePlural);
        return {};
    case CostType::TimeGatePieces:
        return one ? Text("time_gate_piece"_sym, "Time Gate Piece") : Text("time_gate_pieces"_sym, "Time Gate Pieces");
    case CostType::TrialsDifficultyTokens:
        if (DefKey == "normal"_sym)
            return User().TrialsHandler().NormalDifficultyTokenName;
        return DefKey == "any"_sym ? User().TrialsHandler().AnyDifficultyTokenName : std::string();
    case CostType::CorruptedGems:
        return one ? CorruptedGemInfo::EventIndependent().Name : CorruptedGemInfo::EventIndependent().NamePlural;
    default:
        return {};
    }
}

std::int32_t Cost::GraphicID() const
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    switch (Type) {
    case CostType::Gems:
        return gemGraphic;
    case CostType::EventCurrency:
        return Token() ? Token()->GraphicID : 0;
    case CostType::PatronCurrency:
        return Patron() ? Patron()->CurrencyGraphicID : 0;
    case CostType::TrialsCurrency:
        return UserLegendaryHandler::PointsGraphicID;
    case CostType::Gold:
        return goldGraphic;
    case CostType::Chests: {
        const ChestTypeDef* chest = definitions.GetChestTypeDefByID(DefID);
        return chest ? chest->StoreGraphicID : 0;
    }
    case CostType::Buffs: {
        const BuffDef* buff = definitions.GetBuffDefByID(DefID);
        return buff ? buff->Graphic : 0;
    }
    case CostType::TimeGatePieces:
        return gatePieceGraphic;
    case CostType::TrialsDifficultyTokens:
        if (DefKey == "normal"_sym)
            return User().TrialsHandler().NormalDifficultyTokenGraphicID;
        return DefKey == "any"_sym ? User().TrialsHandler().AnyDifficultyTokenGraphicID : 0;
    // Votes have a graphic although Name gives them no name, so String shows just their number.
    case CostType::StreamVotes: {
        const StreamDef* stream = User().StreamHandler().Def();
        return stream ? stream->VoteGraphicID : 0;
    }
    case CostType::CorruptedGems:
        return CorruptedGemInfo::EventIndependent().GraphicID;
    default:
        return 0;
    }
}

// An event or patron that isn't found, a missing stream or a missing campaign counts as owning 0,
// so a positive price can't be met there. Types without a case, Fiat among them, give 0 too.
Quad Cost::UserAmount(QuellaneGameInstance* party) const
{
    switch (Type) {
    case CostType::Gems:
        return User().RedRubies();
    case CostType::EventCurrency:
        return Token() ? Token()->UserCount : 0;
    case CostType::PatronCurrency:
        return Patron() ? Patron()->CurrencyCurrentAmount : 0;
    case CostType::TrialsCurrency:
        return User().LegendaryHandler().Points();
    case CostType::Gold: {
        const ActiveCampaignData* campaign = CampaignOf(party);
        return campaign ? campaign->Gold() : Quad();
    }
    case CostType::Chests:
        return User().ChestHandler().GetChestCount(DefID);
    case CostType::Buffs:
        return User().BuffHandler().GetInventoryAmount(DefID);
    case CostType::TimeGatePieces:
        return User().TimeGateHandler().GatePieces;
    case CostType::TrialsDifficultyTokens:
        return User().TrialsHandler().GetDifficultyTokenCount(DefKey);
    case CostType::StreamVotes: {
        const StreamDef* stream = User().StreamHandler().Def();
        return stream ? stream->AvailableVoteTokens : 0;
    }
    // A count of purchases, not a balance: an Amount of 3 is met once three shop items were bought
    // in that week, and paying doesn't lower it.
    case CostType::StreamClaimedRewards: {
        const StreamDef* stream = User().StreamHandler().Def();
        const StreamWeekDef* claimed = stream ? stream->Weeks.Get(week).Get() : nullptr;
        return claimed ? claimed->PurchasedShopItems.size() : 0;
    }
    case CostType::CorruptedGems:
        return CorruptedGemInfo::EventIndependent().InventoryCount();
    default:
        return 0;
    }
}

bool Cost::Met(QuellaneGameInstance* party) const
{
    // Fiat needs its own test because UserAmount gives 0 for it. For the others an Amount of 0 is
    // met even by a balance of 0.
    return Type == CostType::Fiat || UserAmount(party) >= Amount;
}

bool Cost::Pay(QuellaneGameInstance* party)
{
    const bool met = Met(party);
    if (met)
        AddToUser(party, -1);
    return met;
}

// Adds the amount without asking whether Pay succeeded. For gold, pass the party that paid: null
// means the party active now, which may be another one than at the time of Pay.
void Cost::Refund(QuellaneGameInstance* party)
{
    AddToUser(party, 1);
}

// This side's balance only: the server has its own. Currencies that only the server counts stay.
void Cost::AddToUser(QuellaneGameInstance* party, std::int32_t sign) const
{
    // Negative when paying, positive when refunding, and without a fraction: 2.5 becomes 2. Patron
    // currency, trials currency and gold use Amount itself instead.
    const std::int32_t count = sign * static_cast<std::int32_t>(Amount);
    switch (Type) {
    case CostType::Gems:
        // The spent total moves against the balance: paying 50 out of 200 leaves 150 and raises
        // the total by 50, and a refund reverses both.
        User().SetRedRubies(User().RedRubies() + count);
        User().SetRedRubiesSpent(User().RedRubiesSpent() - count);
        break;
    case CostType::EventCurrency:
        if (SpecialEventTokenInfo* token = Token())
            token->UserCount += count;
        break;
    case CostType::PatronCurrency:
        if (PatronDef* patron = Patron()) {
            patron->CurrencyCurrentAmount += sign * static_cast<double>(Amount);
            // Fired after the change, so that listeners are given the new balance.
            User().EventDispatcher().FirePatronCurrencyChanged(patron->ID, patron->CurrencyCurrentAmount);
        }
        break;
    case CostType::TrialsCurrency:
        User().LegendaryHandler().SetPoints(User().LegendaryHandler().Points() + Amount * sign);
        break;
    case CostType::Gold:
        // Without a campaign Met sees 0 gold, so Pay gets to the error only with an Amount that
        // isn't positive, while Refund gets there with any.
        if (ActiveCampaignData* campaign = CampaignOf(party))
            campaign->AddGold(Amount * sign, true);
        else
            base::Log::Error(base::Concat(
                "TRIED TO ", sign < 0 ? "PAY" : "REFUND", " CAMPAIGN-TIED COST (gold) WITHOUT A CAMPAIGN"));
        break;
    case CostType::Chests:
        User().ChestHandler().AddChests(DefID, count, false);
        break;
    case CostType::Buffs:
        User().BuffHandler().AddBuffInventory(DefID, count);
        break;
    case CostType::TimeGatePieces:
        User().TimeGateHandler().GatePieces += count;
        break;
    case CostType::TrialsDifficultyTokens:
    case CostType::CorruptedGems:
        base::Log::Error(base::Concat("Not implemented Cost.", sign < 0 ? "Pay." : "Refund.",
            Type == CostType::CorruptedGems ? "CorruptedGems" : "TrialsDifficultyTokens"));
        break;
    default:
        break;
    }
}

// DefID is an event's id only for EventCurrency, so callers test Type first. They must also expect
// null when the event isn't found or has no token. AddToUser changes the user's count through this
// pointer.
SpecialEventTokenInfo* Cost::Token() const
{
    const SpecialEventHandler* event = User().SpecialEvents().GetEvent(DefID);
    return event ? event->EventToken.Get() : nullptr;
}

PatronDef* Cost::Patron() const
{
    return User().PatronHandler().GetPatronByID(DefID);
}

// The span views the singleton's own vector, so refilling types after construction would leave
// spans handed out earlier dangling.
std::span<const CostType> Cost::CostTypesByImportance()
{
    return CostOrder::Instance().types;
}

bool Cost::NewCostSortEnabled()
{
    return CostOrder::Instance().sorts;
}

}
