/*
 * Composes the text about a party's time away, one line each for the greeting, the time, the gold,
 * the areas passed, each kind of loot and the reason for stopping. The lines are joined into one
 * string for a message box, which gets the caller's callback.
 */
#include "game/debug/welcome_back_box.h"

#include "base/text.h"
#include "engine/core/util/utils_time.h"
#include "engine/foundation/safe_read.h"
#include "engine/foundation/utils_number.h"
#include "game/defs/features/notification_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr std::string_view gold = "#FFCF06";

// Puts the text in braces with the colour behind them: "250 Gold" becomes "{250 Gold}#FFCF06".
std::string Marked(std::string_view text)
{
    return base::Concat("{", text, "}", gold);
}

// "Gold Chest x3"
std::vector<std::string> DescribeLoot(const Json::List& loot)
{
    // Adds up by name, so entries with 1 and 2 of the same chest give a single line with x3.
    Dictionary<std::string, std::int32_t> counts;
    for (const Json& entry : loot) {
        if (const ChestTypeDef* const chest
            = OstvarsGameDataSet::Instance().GetChestTypeDefByID(SafeRead::Int(entry, "add_chest"_sym)))
            counts[chest->Name] += SafeRead::Int(entry, "count"_sym);
        // Runs for every entry, whether it names a chest or not. The row for gems may therefore
        // stay at 0, and the check for a positive count below drops it.
        counts["Gems"] += SafeRead::Int(entry, "add_soft_currency"_sym);
    }
    std::vector<std::string> lines;
    for (const auto& [name, count] : counts)
        if (count > 0)
            lines.push_back(base::Concat(name, " x", count));
    return lines;
}

}

void ShowWelcomeBackBox(const NotificationDef& won, Callback<void(bool)> closed)
{
    std::vector<std::string> lines{Text("welcome_back_caps"_sym, "WELCOME BACK!"),
        base::Replace(Text("you_were_away_for_offline"_sym, "You were away for $offlineTime."), "$offlineTime",
            engine::Utils::FormatTime(won.TimeAway)),
        base::Concat(Text("you_earned_colon"_sym, "You earned: "),
            Marked(base::Concat(
                engine::Utils::FormatBigNumber(won.GoldReceived), " ", Text("goober_gold_name"_sym, "Gold"))))};
    // Left out when the party ended where it started. From area 12 to 15 the default text becomes
    // "Progressed From {Area 12 to 15}".
    if (won.EndArea > won.StartArea)
        lines.push_back(base::Replace(
            base::Replace(Text("progressed_from_area_to"_sym, "Progressed From {Area $startArea to $summedAreas}"),
                "$startArea", base::Concat(won.StartArea)),
            "$summedAreas", base::Concat(won.EndArea)));
    for (const std::string& loot : DescribeLoot(won.BossLoot))
        lines.push_back(loot);
    lines.push_back(won.StoppedReason);
    GameDialogs::Instance().ShowPrettyMessageBox(
        base::Join(lines, "\n"), Text("okay"_sym, "Okay"), {}, std::move(closed));
}

}
