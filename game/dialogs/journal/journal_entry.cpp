/*
 * Turns a play history entry into a title, icons with amounts and loot for display. DescribeEntry
 * makes a short-lived Writer, whose Write picks one kind of entry and lets the matching method
 * fill the shared result. Names and pictures come from the definitions, the user's events and the
 * controller's rules. GainText and TextsOfChange later turn the amounts of an icon into the texts
 * beside it.
 */
#include "game/dialogs/journal/journal_entry.h"

#include "base/text.h"
#include "engine/core/util/utils_text.h"
#include "engine/display/graphic_factory.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/utils_number.h"
#include "game/battle/offline/offline_results.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/game_text.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_data.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/special_event_token_info.h"
#include "game/user/features/user_special_events.h"
#include "game/widgets/tool_tip_data.h"
#include "game/widgets/ui_constants.h"

namespace game
{

using engine::Utils::Replace;

namespace
{

constexpr std::int32_t unknownTokenGraphic = 1;
constexpr std::int32_t areaGraphic = 6697;

// With only the first amount the icon stands for a gain, and with the second for a change. The
// difference is normally worked out from the two, so diff matters only where they are equal.
PlayHistoryIconInfo Icon(
    std::int32_t graphic, Quad first, std::optional<Quad> second = {}, std::optional<Quad> diff = {})
{
    return {.Graphic = engine::GraphicFactory::Instance().GetGraphicDefByID(graphic),
        .Value1 = first,
        .Value2 = second,
        .Diff = diff,
        .Tooltip = {}};
}

// The result ends with a space, so that a title can follow directly: Party "Foo" and then the
// text. Markup is taken out of the name so it can't affect the title. Without a name there is no
// prefix and no stray space.
std::string PartyPrefix(const PlayHistoryDef& entry)
{
    if (entry.PartyName.empty())
        return "";
    return base::Concat(Text("party"_sym, "Party"), " \"", engine::Drawable::WithoutMarkup(entry.PartyName), "\" ");
}

// Gives null for event 0, for an event that isn't found and for one without a token, so callers
// must check.
const SpecialEventTokenInfo* TokenOf(std::int32_t eventID)
{
    const SpecialEventHandler* const event
        = eventID == 0 ? nullptr : UserData::Instance().SpecialEvents().GetEvent(eventID);
    return event ? event->EventToken.Get() : nullptr;
}

// Writes the entry, one method for each kind. Things that the definitions don't know are left out.
class Writer
{
public:
    Writer(const PlayHistoryDef& entry, OstvarsGameController* controller) : entry(entry), controller(controller) { }

    // The first match wins, so the order matters if an entry has more than one mark: an active
    // boss entry is told as such even if its chest part is active too. An entry that matches
    // nothing shows its date and text on two lines, left uncentred and without a band.
    JournalEntry Write()
    {
        if (entry.BossInfoInstance.Active)
            TellOfBoss(entry.BossInfoInstance);
        else if (entry.ChestInfoInstance.Active)
            TellOfChests(entry.ChestInfoInstance);
        else if (entry.IsAreaDef)
            told.Title = base::Concat(Text("area"_sym, "Area"), " ", entry.AreaID);
        else if (entry.NoDataLeft)
            told = {.Title = Text("loot_data_unavailable"_sym, "Loot data is unavailable before this point."),
                .HasBand = false};
        else if (entry.ResetInfoInstance.Active)
            TellOfReset(entry.ResetInfoInstance);
        else if (entry.TrialInfoInstance.Active)
            TellOfTrial(entry.TrialInfoInstance);
        else if (entry.RedeemInfoInstance.Active)
            TellOfCode(entry.RedeemInfoInstance);
        else if (entry.PremiumInfoInstance.Active)
            TellOfPurchase(entry.PremiumInfoInstance);
        else if (entry.EventTokenSpentInfoInstance.Active)
            TellOfTokens(entry.EventTokenSpentInfoInstance);
        else if (entry.BuffInfoInstance.Active)
            TellOfBuffs(entry.BuffInfoInstance);
        else if (entry.WelcomeBackInstance.Active)
            TellOfReturn(entry.WelcomeBackInstance);
        else if (entry.TalentInfoInstance.Active)
            TellOfIcons(entry.TalentInfoInstance, " ");
        else if (entry.TikkorInfoInstance.Active)
            TellOfIcons(entry.TikkorInfoInstance, " ");
        else if (entry.FamiliarInfoInstance.Active)
            TellOfFamiliar(entry.FamiliarInfoInstance);
        else if (entry.SpendCurrencyInstance.Active)
            TellOfIcons(entry.SpendCurrencyInstance, " on ");
        else if (entry.WelcomeBackV2Instance.Active)
            TellOfOfflineResults(*entry.WelcomeBackV2Instance.Results);
        else if (entry.AwardedLootInstance.Active)
            TellOfLoot(entry.AwardedLootInstance);
        else
            told = {.Title = entry.DisplayDate + "\n" + entry.DisplayString, .IsCentered = false, .HasBand = false};
        // A member isn't moved by a plain return. The writer is empty afterwards, so Write is
        // meant to be called once.
        return std::move(told);
    }

private:
    // Puts the party first and the date last: "Reset on" becomes "Reset on", a space and the date.
    // Callers whose text lacks the "on" pass it as the part between.
    void SetTitle(std::string_view text, std::string_view between = " ")
    {
        told.Title = base::Concat(PartyPrefix(entry), text, between, entry.DisplayDate);
    }
    void Add(PlayHistoryIconInfo icon) { told.Icons.push_back(std::move(icon)); }
    // The count goes in as the only value and is therefore shown as a gain, such as +3.
    void AddChests(std::int32_t id, std::int32_t count)
    {
        if (const ChestTypeDef* const chest = definitions.GetChestTypeDefByID(id))
            Add(Icon(chest->GraphicID, count));
    }
    // Falls back to the default icon both without a controller and with one that has no current
    // rules.
    std::int32_t GoldIcon() const
    {
        const GameRules* const rules = controller ? controller->CurrentRules() : nullptr;
        return rules ? rules->GoldIcon : GameRules::DefaultGoldIcon;
    }

    void TellOfBoss(const PlayHistoryBossInfo& boss)
    {
        const std::string text
            = Text("obtained_area_boss_lot_on_date"_sym, "Obtained Area $areaNumber Boss Loot on $date");
        // Placeholders let a translation put the area and the date where its grammar needs them.
        told.Title
            = PartyPrefix(entry) + Replace(Replace(text, "$areaNumber", boss.AreaNumber), "$date", entry.DisplayDate);
        // Gems that didn't change get no icon.
        if (boss.BeforeGems != boss.AfterGems)
            Add(Icon(UIConstants::GemGraphicID, boss.BeforeGems, boss.AfterGems));
        for (const auto& [chest, count] : boss.ChestIDToChestCount)
            AddChests(chest, count);
    }

    void TellOfChests(const PlayHistoryChestInfo& chests)
    {
        // A currency graphic of -1 marks chests that were opened; with another value the entry is
        // a purchase, and the currency's change is shown as well.
        if (chests.CurrencyGraphicID == -1) {
            const std::string text = Text("opened_x_chests_on_date"_sym, "Opened $number $chestName on $date");
            // Stays empty if the type isn't known, and the title is then written without a name.
            // One chest takes the singular, while 0 or 2 take the plural.
            std::string name;
            if (chests.ChestType)
                name = chests.ChestsUsed == 1 ? chests.ChestType->Name : chests.ChestType->NamePlural;
            told.Title = PartyPrefix(entry)
                + Replace(Replace(Replace(text, "$number", chests.ChestsUsed), "$chestName", name), "$date",
                    entry.DisplayDate);
        } else {
            SetTitle(Text("performed_soft_currency_purchase_on"_sym, "Performed Soft Currency Purchase on"));
            Add(Icon(chests.CurrencyGraphicID, chests.CurrencyBefore, chests.CurrencyAfter));
        }
        // Both kinds show how the stock of chests changed, provided that the type is known.
        if (chests.ChestType)
            Add(Icon(chests.ChestType->GraphicID, chests.ChestsBefore, chests.ChestsAfter));
        told.Loot = chests.Loot;
    }

    void TellOfReset(const PlayHistoryResetInfo& reset)
    {
        SetTitle(Text("reset_on"_sym, "Reset on"));
        if (reset.BeforeGems != reset.AfterGems) {
            Add(Icon(UIConstants::GemGraphicID, reset.BeforeGems, reset.AfterGems));
            // These gems are written out in full instead of as a shortened big number. The icon
            // was added just before, so it is the last one.
            told.Icons.back().ShouldFormat = false;
        }
        for (const auto& [chest, count] : reset.ChestIdAndChangeAmount)
            AddChests(chest, count);
        // The gain is passed along with both amounts. If these are equal, say 500 and 500 with a
        // gain of 20, the text still reads (+20).
        if (reset.GainedCurrency != 0)
            Add(Icon(
                reset.ResetCurrencyGraphic, reset.BeforeResetCurrency, reset.AfterResetCurrency, reset.GainedCurrency));
    }

    void TellOfTrial(const PlayHistoryTrialInfo& trial)
    {
        // Unlike the other titles with a date, this one has no party prefix.
        told.Title = base::Concat("Trial Rewards Claimed on ", entry.DisplayDate);
        for (const PlayHistoryChangeInfo& item : trial.Items)
            if (item.After != item.Before)
                Add(Icon(item.GraphicID, item.Before, item.After, item.After - item.Before));
    }

    void TellOfCode(const PlayHistoryRedeemInfo& code)
    {
        // The entry's own text is the whole title here, and no date is added to it.
        told.Title = PartyPrefix(entry) + entry.DisplayString;
        for (const auto& [chest, count] : code.ChestIdsAndCounts)
            AddChests(chest, count);
        for (const auto& [id, count] : code.BuffIdsAndCounts)
            if (const BuffDef* const buff = definitions.GetBuffDefByID(id))
                Add(Icon(buff->Graphic, count));
        if (code.TimegateKeyPieces > 0)
            Add(Icon(UIConstants::TimeGatePieceGraphicID, code.TimegateKeyPieces));
    }

    void TellOfPurchase(const PlayHistoryPremiumInfo& purchase)
    {
        SetTitle(Text("performed_a_purchase_on"_sym, "Performed a purchase on"));
        // Goes through the chests held afterwards, so one that is listed only in ChestsBefore
        // isn't shown. Unchanged amounts are left out too.
        for (const auto& [id, after] : purchase.ChestsAfter) {
            const ChestTypeDef* const chest = definitions.GetChestTypeDefByID(id);
            const std::int32_t before = purchase.ChestsBefore.Get(id);
            if (chest && before != after)
                Add(Icon(chest->GraphicID, before, after));
        }
        told.Loot = purchase.Loot;
    }

    void TellOfTokens(const PlayHistoryEventTokenSpentInfo& spent)
    {
        SetTitle(Text("spent_event_tokens_on"_sym, "Spent event tokens on"));
        const SpecialEventTokenInfo* const token = TokenOf(spent.EventID);
        // The spent amount is shown even if the event or its token can't be found, with a
        // substitute picture. TellOfReturn leaves the tokens out in that case.
        Add(Icon(token ? token->GraphicID : unknownTokenGraphic, spent.TokensBefore, spent.TokensAfter));
    }

    void TellOfBuffs(const PlayHistoryBuffInfo& used)
    {
        SetTitle(Text("used_buffs_on"_sym, "Used Buffs on"));
        for (const auto& [id, before] : used.BuffsBefore) {
            BuffDef* const buff = definitions.GetBuffDefByID(id);
            const std::int32_t* const after = used.BuffsAfter.Find(id);
            // A buff needs a definition and an amount in both maps, otherwise no change can be
            // told.
            if (!buff || !after)
                continue;
            Add(Icon(buff->Graphic, before, *after));
            // Icon leaves the tooltip empty, so it is attached once the icon is in the list.
            told.Icons.back().Tooltip = New<ToolTipData>(controller);
            told.Icons.back().Tooltip->BuildFrom(*buff, false, false, false);
        }
    }

    void TellOfReturn(const PlayHistoryWelcomeBackInfo& away)
    {
        SetTitle(Text("welcome_back_no_exclamation"_sym, "Welcome Back"));
        Add(Icon(GoldIcon(), away.GoldBefore, away.GoldAfter));
        if (const SpecialEventTokenInfo* const token = TokenOf(away.EventID))
            Add(Icon(token->GraphicID, away.TokensBefore, away.TokensAfter));
        // Shown only for progress from a known area: 10 to 12 appears, but 12 to 12 and 0 to 12
        // don't.
        if (away.AreaBefore > 0 && away.AreaBefore < away.AreaAfter)
            Add(Icon(areaGraphic, away.AreaBefore, away.AreaAfter));
    }

    void TellOfOfflineResults(const OfflineResults& results)
    {
        SetTitle(Text("welcome_back_no_exclamation"_sym, "Welcome Back"));
        // Without a reset the gold is one change from start to end. A reset splits it in two: with
        // 100 at the start, 900 at the reset and 50 at the end, the icons read 100 to 900, the
        // number of resets, then 0 to 50.
        if (results.Resets < 1) {
            Add(Icon(GoldIcon(), results.GoldStart, results.GoldEnd));
            return;
        }
        Add(Icon(GoldIcon(), results.GoldStart, results.GoldAtReset));
        // Looked up by name, unlike the gold, and given a single value, so that two resets read
        // +2.
        Add({.Graphic = engine::GraphicFactory::Instance().GetGraphicDefByName("Icon_Prestige"),
            .Value1 = results.Resets,
            .Value2 = {},
            .Diff = {},
            .Tooltip = {}});
        Add(Icon(GoldIcon(), 0, results.GoldEnd));
    }

    void TellOfFamiliar(const PlayHistoryFamiliarInfo& bought)
    {
        SetTitle(bought.Title, " on ");
        // Without a familiar the title stands alone, and its price isn't shown either.
        if (!bought.Familiar)
            return;
        Add(Icon(bought.CurrencyGraphicId, bought.CurrencyBefore, bought.CurrencyAfter));
        Add(Icon(bought.Familiar->GraphicID, 1));
    }

    void TellOfLoot(const PlayHistoryAwardedLootInfo& awarded)
    {
        SetTitle(awarded.Title, " on ");
        told.Loot = awarded.Loot;
    }

    void TellOfIcons(const PlayHistoryIconsInfo& info, std::string_view between)
    {
        // An empty title counts as gems only if there are icons. With neither, the title is just
        // the part between and the date, after the party if there is one.
        const bool isOfGems = info.Title.empty() && !info.Icons.empty(); // other currencies have no icon
        SetTitle(isOfGems ? Text("spent_gems"_sym, "Spent gems") : info.Title, between);
        told.Icons = info.Icons;
    }

    // Held by reference, so the entry must outlive the writer. DescribeEntry ensures this by using
    // the writer within one statement.
    const PlayHistoryDef& entry;
    OstvarsGameController* const controller;
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    JournalEntry told;
};

// Shared by all amount texts, so that the numbers of one icon are written in the same style.
std::string Amount(const PlayHistoryIconInfo& icon, Quad amount)
{
    return icon.ShouldFormat ? engine::Utils::FormatBigNumber(amount) : amount.ToString();
}

}

JournalEntry DescribeEntry(const PlayHistoryDef& entry, OstvarsGameController* controller)
{
    return Writer(entry, controller).Write();
}

// Only a positive value gets a sign added: 3 gives +3, while 0 stays without one.
std::string GainText(const PlayHistoryIconInfo& icon)
{
    return (icon.Value1 > 0 ? "+" : "") + Amount(icon, icon.Value1);
}

// From 3 to 5 gives x3, x5 and (+2), and from 5 to 3 gives (-2). Without a second value the amount
// counts as unchanged, and Diff alone supplies the difference.
ChangeTexts TextsOfChange(const PlayHistoryIconInfo& icon)
{
    const Quad after = icon.Value2.value_or(icon.Value1);
    Quad difference = after - icon.Value1;
    if (difference == 0)
        difference = icon.Diff.value_or(0);
    const std::string_view sign = difference > 0 ? "+" : difference < 0 ? "-" : "";
    // The sign is written separately and the number made positive, so that a loss doesn't get two
    // minus signs. An old amount of 0 has no x, but a new one does.
    return {.Before = (icon.Value1 > 0 ? "x" : "") + Amount(icon, icon.Value1),
        .After = "x" + Amount(icon, after),
        .Difference = base::Concat("(", sign, Amount(icon, difference < 0 ? -difference : difference), ")")};
}

}
