/*
 * Reads a reward of a season, derives its type from its first effect, and makes the card that
 * presents it. ReadData settles the type and the requirements, and AllDataLoaded links the reward
 * to its tier once the other definitions exist. GetChestCardDef builds the card when it is first
 * asked for and keeps it; MakeCard picks the way to build it by Type. Cards draw on the definition
 * set, and the favor card on the user's data as well, so those must be available by then.
 */
#include "game/defs/progress/season_reward_def.h"

#include "base/number.h"
#include "base/text.h"
#include "engine/core/util/utils_text.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "game/defs/features/tikkor_core_def.h"
#include "game/defs/heroes/hero_feat_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/rarity.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/defs/progress/season_def.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_seasons_handler.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/user_legendary_handler.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

// Only the first effect decides the type. Those after it have no influence, and an empty list or a
// name not in the table gives Unknown.
SeasonRewardType TypeOf(const Json::List& effects)
{
    using enum SeasonRewardType;
    // Several spellings lead to one type, such as "skin", "hero_skin" and "valdrun_skin". A new
    // effect name needs a row here, and a new type also needs a case in MakeCard if it is to have
    // a card.
    constexpr std::pair<std::string_view, SeasonRewardType> types[]
        = {{"unlock_season_buff", SeasonBuff}, {"unlock_season_buffs", SeasonBuff}, {"generic_chest", Chests},
            {"generic_chests", Chests}, {"award_buff", Buff}, {"award_buffs", Buff}, {"award_item_levels", ItemLevels},
            {"skin", ValdrunSkin}, {"hero_skin", ValdrunSkin}, {"valdrun_skin", ValdrunSkin}, {"feat", Feat},
            {"hero_feat", Feat}, {"valdrun_feat", Feat}, {"trials_legendary_currency", LegendaryCurrency},
            {"unlock_tikkor_core", TikkorCore}, {"award_tikkor_core_exp", TikkorCoreExp},
            {"increase_season_favor", SeasonFavor}, {"credit_season_currency", SeasonCurrency},
            {"time_gate_piece", TimeGatePieces}, {"time_gate_fragment", TimeGatePieces}, {"familiar", Familiar},
            {"loot", Loot}, {"gems", Gems}, {"click_skin", ClickSkin}};
    // This has to come before front(), which is undefined on an empty vector.
    if (effects.empty())
        return Unknown;
    const std::string wanted = SafeRead::GetString(effects.front(), "type"_sym);
    for (const auto& [name, type] : types)
        if (name == wanted)
            return type;
    return Unknown;
}

// "x1,500 Season Currency"
std::string Times(std::int32_t amount, const std::string& what)
{
    return base::Concat("x", engine::Utils::FormatBigNumber(amount, true, 6, 4, 3), " ", what);
}

}

void SeasonRewardDef::ReadData(const Json& record)
{
    ID = SafeRead::Int(record, "id"_sym);
    SeasonID = SafeRead::Int(record, "season_id"_sym);
    TierID = SafeRead::Int(record, "tier_id"_sym);
    Name = SafeRead::GetString(record, "name"_sym);
    RequiresPass = SafeRead::Bool(record, "requires_pass"_sym);
    Position = SafeRead::RectInt(record, "position"_sym);
    SmallGraphicID = SafeRead::Int(record, "small_graphic_id"_sym);
    GraphicID = SafeRead::Int(record, "graphic_id"_sym);
    Cost = SafeRead::Int(record, "cost"_sym);
    RequiredLevel = SafeRead::Int(record, "required_level"_sym);
    IsRepeatable = SafeRead::Bool(record, "repeatable"_sym);
    Effects = SafeRead::ListObject(record, "effects"_sym);
    rarity = ::game::GetRarity(SafeRead::Int(record, "rarity"_sym), Rarity::Common);
    CoolRank = SafeRead::Int(record, "cool_rank"_sym);
    // The order matters: Effects must be read before the type is taken from it, and the type
    // decides whether there are buff ids to read.
    Type = TypeOf(Effects);
    UnlockSeasonBuffIDs.clear();
    // Taking the first effect needs no check for an empty list, as TypeOf gives SeasonBuff only
    // when there is one.
    if (Type == SeasonRewardType::SeasonBuff)
        UnlockSeasonBuffIDs = SafeRead::ListInt(Effects.front(), "buff_ids"_sym);
    // Comes after TierID is read, because the requirements start from it.
    ReadRequirements(record);
}

void SeasonRewardDef::ReadRequirements(const Json& record)
{
    // The reward's own tier is a requirement even if the record lists none, and no condition below
    // changes it.
    ReqTierIDUnlocked = TierID;
    // Zero means that there is no such requirement. Resetting these keeps a second read from
    // mixing with the first.
    ReqTierIDForMustHaveBoughtItems = ReqHeroIDUnlocked = ReqHeroIDForMustHaveEquipment
        = ReqCoreIDForHasSpecificTikkorCore = 0;
    // There is one slot for each kind of condition, so a later one of the same kind replaces the
    // earlier: "have_hero" with 5 and then with 9 leaves 9. Conditions of other kinds are ignored.
    for (const Json* requirement : SafeRead::ListDictStrObj(record, "requirements"_sym)) {
        const Symbol condition = SafeRead::GetSymbol(requirement, "condition"_sym);
        if (condition == "bought_all_season_items"_sym)
            ReqTierIDForMustHaveBoughtItems = SafeRead::Int(requirement, "tier_id"_sym);
        else if (condition == "have_hero"_sym)
            ReqHeroIDUnlocked = SafeRead::Int(requirement, "hero_id"_sym);
        else if (condition == "have_all_equipment"_sym)
            ReqHeroIDForMustHaveEquipment = SafeRead::Int(requirement, "hero_id"_sym);
        else if (condition == "has_tikkor_core"_sym)
            ReqCoreIDForHasSpecificTikkorCore = SafeRead::Int(requirement, "core_id"_sym);
    }
}

void SeasonRewardDef::AllDataLoaded()
{
    // Looks up another definition, which may not exist yet while records are still being read.
    RewardTierDef = OstvarsGameDataSet::Instance().GetSeasonRewardTierDefBySeasonIDAndTierID(SeasonID, TierID);
}

Ref<SeasonRewardDef> SeasonRewardDef::Copy() const
{
    const auto copy = New<SeasonRewardDef>(*this);
    // The card is dropped so that the copy makes its own when asked, and a change to one reward's
    // card does not show on the other.
    copy->chestCard = nullptr;
    return copy;
}

ChestCardDef* SeasonRewardDef::GetChestCardDef() const
{
    // Null is not remembered as a result: a card that could not be made, for instance because its
    // favor was unknown, is tried again at the next call. Once made, the card is kept even if the
    // data behind it changes.
    if (!chestCard && !Effects.empty())
        chestCard = MakeCard(Effects.front());
    return chestCard;
}

Ref<ChestCardDef> SeasonRewardDef::MakeCard(const Json& effect) const
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    // Types without a case, such as Chests, ValdrunSkin, SeasonBuff and Familiar, get no card
    // here, so callers have to expect null.
    switch (Type) {
    case SeasonRewardType::Buff: {
        const BuffDef* const buff = definitions.GetBuffDefByID(SafeRead::Int(effect, "buff_id"_sym));
        // A buff reward with several reward effects gets no card, since the one made here would
        // show the first buff only.
        if (!buff || HasMultipleRewardEffects())
            return nullptr;
        // The count is written to a copy, so that the card the buff hands out keeps its own.
        const Ref<ChestCardDef> card = buff->GetChestCardDef()->Copy();
        // A missing count means one.
        card->Count = SafeRead::Int(effect, "count"_sym, 1);
        return card;
    }
    case SeasonRewardType::Feat: {
        const HeroFeatDef* const feat = definitions.GetHeroFeatDefByID(SafeRead::Int(effect, "feat_id"_sym));
        // Nothing is written to this card, so it is passed on without a copy, as is that of a
        // Tikkor Core below.
        return feat ? feat->GetChestCardDef() : nullptr;
    }
    case SeasonRewardType::LegendaryCurrency: {
        const auto card
            = ChestCardDef::Of(CardType::LegendaryCurrency, Rarity::Epic, UserLegendaryHandler::PointsName(),
                Text("scales_of_zhavarr_desc"_sym,
                    "Scales of Zhavarr can be used to forge and upgrade Legendary equipment"),
                UserLegendaryHandler::PointsGraphicID);
        card->Count = SafeRead::Int(effect, "count"_sym, 1);
        return card;
    }
    case SeasonRewardType::TikkorCore: {
        const TikkorCoreDef* const core = definitions.GetTikkorCoreDefByID(SafeRead::Int(effect, "tikkor_core_id"_sym));
        return core ? core->GetChestCardDef() : nullptr;
    }
    case SeasonRewardType::TikkorCoreExp:
        return MakeCoreExpCard(effect);
    case SeasonRewardType::SeasonFavor:
        return MakeFavorCard(effect);
    case SeasonRewardType::SeasonCurrency:
        return MakeCurrencyCard(effect);
    case SeasonRewardType::TimeGatePieces: {
        // One gives "x1 Time Gate Piece"; another count, 0 included, takes the plural.
        const std::int32_t count = SafeRead::Int(effect, "count"_sym);
        const std::string pieces = count == 1 ? Text("time_gate_piece"_sym, "Time Gate Piece")
                                              : Text("time_gate_pieces"_sym, "Time Gate Pieces");
        return ChestCardDef::Of(CardType::TimeGatePieces, Rarity::Epic, Times(count, pieces),
            Text("time_gate_pieces_desc"_sym,
                "By spending six Time Gate Pieces, you can open a Time Gate to unlock a new event Valdrun."),
            UIConstants::TimeGatePieceGraphicID);
    }
    case SeasonRewardType::Loot:
    // Both types carry their details in the effect itself, so the card is made from it without a
    // definition lookup.
    case SeasonRewardType::Gems:
        return New<ChestLootDetails>(effect, true);
    default:
        return nullptr;
    }
}

Ref<ChestCardDef> SeasonRewardDef::MakeCoreExpCard(const Json& effect) const
{
    const std::int32_t id = SafeRead::Int(effect, "tikkor_core_id"_sym);
    const TikkorCoreDef* const core = OstvarsGameDataSet::Instance().GetTikkorCoreDefByID(id);
    // The core supplies the graphic, so an unknown id gives no card.
    if (!core)
        return nullptr;
    const std::int32_t amount = SafeRead::Int(effect, "amount"_sym);
    const std::string description = Text("tikkor_core_exp_card_desc"_sym, "$amount XP for your Tikkor Core!");
    // The amount goes in twice: formatted within the description, and as a plain number in Count.
    const auto card = ChestCardDef::Of(CardType::TikkorCoreExp, Rarity::Epic,
        Text("tikkor_core_exp_card_title"_sym, "Tikkor Core XP"),
        base::Replace(description, "$amount", engine::Utils::FormatBigNumber(amount, true, 7, 4, 3)), core->GraphicID);
    card->Count = amount;
    return card;
}

Ref<ChestCardDef> SeasonRewardDef::MakeFavorCard(const Json& effect) const
{
    // The favor comes from the user's seasons and not from the definition set, so its absence
    // leads to no card instead of one without a name.
    const ResetCurrencyDef* const favor = UserData::Instance().SeasonsHandler().GetSeasonResetCurrencyDef(SeasonID);
    if (!favor)
        return nullptr;
    // Rounded before it is put in the title, so that 12.4 shows as "+12%" after the favor's name.
    const double percent = base::RoundEven(SafeRead::Double(effect, "percent"_sym));
    const std::string description = Text("season_favor_desc"_sym,
        "At the end of the Season, $favorName will convert into favor for all unlocked permanent campaigns.");
    return ChestCardDef::Of(CardType::Favor, Rarity::Epic, base::Concat(favor->Name, " +", percent, "%"),
        base::Replace(description, "$favorName", favor->Name), favor->GraphicID);
}

Ref<ChestCardDef> SeasonRewardDef::MakeCurrencyCard(const Json& effect) const
{
    // The season is needed only for its large currency graphic; the amount and the texts do not
    // depend on it.
    const SeasonDef* const season = OstvarsGameDataSet::Instance().GetSeasonDefByID(SeasonID);
    if (!season)
        return nullptr;
    return ChestCardDef::Of(CardType::SeasonCurrency, Rarity::Epic,
        Times(SafeRead::Int(effect, "amount"_sym), Text("season_currency"_sym, "Season Currency")),
        Text("season_currency_desc"_sym,
            "Season Currency is used to purchase Season Rewards from the Season Rewards Shop"),
        season->LargeCurrencyGraphicID);
}

}
