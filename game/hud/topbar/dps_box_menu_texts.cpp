/*
 * Builds the tooltip texts of DPSBoxMenu as single strings: a title first, then further lines,
 * many in the form "icon|text". The texts are made anew at each call from the player's data, the
 * definitions and the running party, which are reached through the controller or the shared
 * instances. The longest one, for the end of the adventure, is assembled from two helpers, one for
 * the favor and one per reward. These return an empty string for a line to be left out, so their
 * results can be appended unchecked.
 */
#include "base/text.h"
#include "engine/core/util/utils_time.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/utils_number.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/adventure_reward_data.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/campaigns/trials_campaign_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/game_text.h"
#include "game/hud/topbar/dps_box_menu.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_chest_handler.h"
#include "game/user/features/user_legendary_handler.h"
#include "game/user/features/user_reset_currency_handler.h"
#include "game/user/features/user_time_gate_handler.h"
#include "game/user/features/user_trials_handler.h"
#include "game/user/party/reset_info.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/user/party/user_instance_reset_handler.h"
#include "game/user/party/user_instance_stat_handler.h"

// Texts of the tooltips, in the form of ToolTipData::BuildFromItemListDescription.
namespace game
{

using base::Concat;
namespace Utils = engine::Utils;

namespace
{

constexpr std::int32_t gemsIcon = 557, gatePieceIcon = 3378, timeIcon = 11086;

std::string Amount(Quad value)
{
    return Utils::FormatBigNumber(value);
}

// The newline comes first, so a line can be appended straight to a title: icon 557 and "Gems: 5"
// give a new line reading "557|Gems: 5".
std::string Line(std::int32_t icon, std::string_view text)
{
    return Concat("\n", icon, "|", text);
}

}

// After the title, this names the same entries in the same order as the buttons that the
// constructor of DPSBoxSubMenu adds, with quests under the same setting. A change to one list
// needs the same change in the other.
std::string DPSBoxMenu::InfoText()
{
    std::string text
        = Concat(game::Text("info"_sym, "Info"), "\n", game::Text("achievement_dialog_title"_sym, "Achievements"), "\n",
            game::Text("COLLECTIONS_TEXT"_sym, "Collections"));
    if (GameSettings::Instance().CollectionsEnabled)
        text += "\n" + game::Text("QUESTS_TEXT"_sym, "Quests");
    return text + "\n" + game::Text("JOURNAL_TEXT"_sym, "Journal");
}

std::string DPSBoxMenu::ShopText()
{
    // A negative balance is shown as 0.
    const std::int32_t gems = std::max(controller.GetUserData().RedRubies(), 0);
    return game::Text("SHOP_TEXT"_sym, "Shop")
        + Line(gemsIcon,
            Concat(game::Text("gems"_sym, "Gems"), ": ",
                Utils::FormatBigNumber(gems, false, GameSettings::MaxGemDigitsBeforeScientific)));
}

// Copies the counts into a vector that can be sorted, writes a line for the largest stocks up to a
// limit, and sums up the rest in a closing line.
std::string DPSBoxMenu::ChestsText()
{
    std::string text = game::Text("chests"_sym, "Chests");
    // The limit depends on the height of the screen: 16 entries below 1080, 30 from 1080 up.
    const std::size_t most = engine::EngineSettings::Instance().ScreenHeight < 1080 ? 16 : 30;
    std::vector<std::pair<std::int32_t, std::int32_t>> stock; // count and type
    for (const auto& [type, count] : controller.GetUserData().ChestHandler().ChestCounts())
        stock.emplace_back(count, type);
    // Largest count first. The projection compares counts alone, and the stable sort leaves types
    // with equal counts in the order in which ChestCounts gave them.
    std::ranges::stable_sort(stock, std::greater(), [](const auto& chests) { return chests.first; });
    // A span may not be cut longer than it is, hence the smaller of the two: 12 entries under a
    // limit of 16 give 12. Types without a definition and counts of 0 or less add no line.
    for (const auto& [count, type] : std::span(stock).first(std::min(most, stock.size())))
        if (const ChestTypeDef* const chest = OstvarsGameDataSet::Instance().GetChestTypeDefByID(type);
            chest && count > 0)
            text += Line(chest->StoreGraphicID,
                Concat(chest->ShortName.empty() ? chest->Name : chest->ShortName, ": ",
                    Utils::FormatBigNumber(count, false, GameSettings::MaxChestDigitsBeforeScientific)));
    // Counts entries, that is types, and not the chests in them: 35 entries under a limit of 30
    // give 5.
    if (stock.size() > most)
        text += "\n ... "
            + game::Text("and_amount_more"_sym, "and $amount more!", {{"$amount", Concat(stock.size() - most)}});
    return text;
}

std::string DPSBoxMenu::BlessingsText()
{
    std::string text = game::Text("BLESSINGS_TEXT"_sym, "Blessings");
    for (const ResetCurrencyDef* const currency : controller.GetUserData().ResetCurrencyHandler().ResetCurrencyDefs())
        if (currency->CurrentAmount > 1)
            text += Line(currency->GraphicID, Concat(currency->Name, ": ", Amount(currency->CurrentAmount)));
    return text;
}

std::string DPSBoxMenu::TimeGatesText()
{
    const UserTimeGateHandler& gates = controller.GetUserData().TimeGateHandler();
    std::string text = game::Text("time_gates"_sym, "Time Gates");
    // One countdown at most is shown, and the one to the opening wins if both are active. Nothing
    // stands before the bar, so these lines carry no icon.
    if (gates.TimeToOpen.Active())
        text += Concat("\n|", game::Text("gates_open_in"_sym, "Gates open in"), " ",
            Utils::FormatTime(gates.TimeToOpen.TimeRemaining(), false));
    else if (gates.TimeToClose.Active())
        text += Concat("\n|", game::Text("CONSOLETIMEGATEDIALOG_GATES_CLOSE_TEXT"_sym, "Gates close in"), " ",
            Utils::FormatTime(gates.TimeToClose.TimeRemaining(), false));
    // The singular is for exactly 1; 0 takes the plural.
    const std::string pieces = gates.GatePieces == 1 ? game::Text("time_gate_piece"_sym, "Time Gate Piece")
                                                     : game::Text("time_gate_pieces"_sym, "Time Gate Pieces");
    return text + Line(gatePieceIcon, Concat(pieces, ": ", gates.GatePieces));
}

std::string DPSBoxMenu::TrialsText()
{
    std::string text = game::Text("trials"_sym, "Trials");
    const TrialsCampaignDef* const campaign = controller.GetUserData().TrialsHandler().ActiveCampaign();
    // Without an active campaign, or before it has started, the tooltip is the title alone.
    if (campaign && campaign->Started)
        text += Concat("\n", game::Text("trials_campaign_current_day"_sym, "Current Day"), ": ", campaign->CurrentDay,
            "\n", game::Text("ends_in"_sym, "Ends in:"), " ",
            Utils::FormatTime(std::int64_t(campaign->TimeLeftToday()), false));
    return text;
}

std::string DPSBoxMenu::ForgeText()
{
    const Quad points = controller.GetUserData().LegendaryHandler().Points();
    return game::Text("forge"_sym, "Forge")
        + Line(UserLegendaryHandler::PointsGraphicID,
            Concat(UserLegendaryHandler::PointsName(), ": x",
                Utils::FormatBigNumber(points, false, 4, 4, UserLegendaryHandler::PointsMaxDecimals)));
}

// --- The end of the adventure

std::string DPSBoxMenu::ResetText()
{
    QuellaneGameInstance& party = controller.GameInstance();
    // Both times are widened to 64 bits before they are subtracted.
    const std::int64_t seconds = std::int64_t(controller.GetUserData().ServerReferenceTime())
        - std::int64_t(party.StatHandler().LastChooseObjectiveTime);
    // A start that lies after the reference time would give a negative duration, which becomes 0.
    // The clamp comes before the cast to 32 bits.
    std::string text = game::Text("complete_adventure"_sym, "Complete Adventure")
        + Line(timeIcon, "Adventure Time: " + Utils::FormatTime2(std::int32_t(std::max<std::int64_t>(seconds, 0))));
    AdventureDef* const adventure = party.ObjectiveHandler().CurrentAdventure();
    if (!adventure)
        return text;
    // The favor is listed even while the adventure is incomplete; the rewards further down wait
    // for LocalComplete.
    text += ResetCurrencyLine();
    if (!adventure->LocalComplete(party))
        return text;
    // Once Completed holds for the party, the repeat rewards take the place of the ordinary ones.
    for (const AdventureRewardData* const reward :
        adventure->Completed(party) ? adventure->RepeatRewards(party) : adventure->Rewards(&party))
        text += RewardLine(*reward);
    return text;
}

// Gives an empty string if the objective has no currency. Otherwise it also stores the total,
// bonus included, in resetCurrencyShown, so unlike RewardLine it can't be const.
std::string DPSBoxMenu::ResetCurrencyLine()
{
    QuellaneGameInstance& party = controller.GameInstance();
    const ResetCurrencyDef* const currency = party.ObjectiveHandler().ResetCurrency();
    if (!currency)
        return {};
    const Ref<ResetInfo> reset = party.ResetHandler().GenerateCurrentResetInfo();
    const Quad total = reset->ResetCurrency + reset->ResetCurrencyAmountBonus();
    resetCurrencyShown = total;
    std::string text = Concat(currency->Name, ": +", Amount(total));
    // With nothing held yet there is no base for a percentage, so the part in brackets is left
    // out.
    if (const Quad held = currency->CurrentAmount; held != 0) {
        // The divisor is at least 1, so a held amount of 0.5 counts as 1. A total of 50 with 200
        // held gives 25.
        const Quad percent = total * 100 / Quad::Max(held, 1);
        // Zero is tested first, or it would read "< 1" like a real but small gain, such as a total
        // of 1 with 200 held.
        const std::string part = total == 0 ? "0" : percent >= 1 ? Utils::FormatBigNumber(percent, true) : "< 1";
        text += Concat(" (", part, "% ", game::Text("increase"_sym, "increase"), ")");
    }
    return Line(currency->GraphicID, text);
}

// Chooses the wording by the type of the reward; types not named here get description and amount.
// An empty result means that the reward has no line of its own.
std::string DPSBoxMenu::RewardLine(const AdventureRewardData& reward) const
{
    QuellaneGameInstance& party = controller.GameInstance();
    const Quad amount = reward.GetAmount(&party);
    const auto line = [&](std::string_view text) { return Line(reward.GraphicID, text); };
    const std::string usual = Concat(reward.Description, ": +", Amount(amount));
    switch (reward.Type) {
    case RewardType::EventUserStat:
        // A negative RequiredArea means no condition. Otherwise the reward stays hidden until the
        // party meets the area.
        return reward.RequiredArea >= 0 && !reward.RequiredAreaMet(party) ? "" : line(usual);
    case RewardType::PatronCurrency: {
        std::string text = usual;
        // The bonus is used as a factor and the result rounded up: an amount of 50 with a bonus of
        // 0.25 adds 13, not 12.5.
        if (const Quad bonus = controller.ActiveCampaign().GetBonusPatronCurrencyPercent(); bonus > 0)
            text += Concat(" (+", Quad::Ceiling(amount * bonus), " ",
                game::Text("ACHIEVEMENTSDIALOG_BONUS_TEXT"_sym, "Bonus"), ")");
        // The note appears when a dynamic reward gives exactly what is left under the cap.
        if (reward.Dynamic && amount == reward.CapRemaining)
            text += Concat(" (", game::Text("at_weekly_cap"_sym, "At weekly cap"), ")");
        return line(text);
    }
    case RewardType::ResetCurrency: // the line of the favor includes it
        return {};
    case RewardType::TikkorCore:
        return line(" " + game::Text("new_tikkor_core"_sym, "New Tikkor Core"));
    case RewardType::GameInstance:
        return line(" " + game::Text("OBJECTIVEREWARDITEM_UNLOCK_ADDITIONAL_TEXT"_sym, "Unlock Additional Party"));
    case RewardType::CorruptedGems:
        return line(Concat(game::Text("corrupted_gems_plural"_sym, "Corrupted Gems"), ": +", Amount(amount)));
    case RewardType::Ostvar:
    case RewardType::Skin:
    case RewardType::Feat:
        // These rewards are described without an amount.
        return line(reward.Description);
    default:
        return line(usual);
    }
}

}
