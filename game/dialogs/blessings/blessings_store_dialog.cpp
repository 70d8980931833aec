#include "game/dialogs/blessings/blessings_store_dialog.h"

#include "base/log.h"
#include "engine/core/util/utils_text.h"
#include "engine/core/util/utils_time.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/reset_tier_def.h"
#include "game/defs/progress/reset_upgrade_def.h"
#include "game/dialogs/blessings/blessing_store_convert_window.h"
#include "game/dialogs/blessings/blessing_store_scroll_window.h"
#include "game/dialogs/blessings/blessings_dialog_favor_box.h"
#include "game/dialogs/blessings/divine_favor_scroll.h"
#include "game/dialogs/blessings/favor_text.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/user_reset_currency_handler.h"
#include "game/user/features/user_reset_upgrade_handler.h"
#include "game/user/features/user_special_events.h"
#include "game/user/party/user_instance_objective_handler.h"

namespace game
{

using engine::Utils::Replace;

namespace
{

constexpr std::int32_t width = 975, height = 650;
constexpr float margin = 20, closeButtonWidth = 46, gap = 10;
constexpr float favorsTop = 36;
constexpr Rect boxArea{margin, favorsTop + DivineFavorScroll::FixedHeight + gap, width - 2 * margin, 83};
constexpr float listTop = boxArea.y + boxArea.height + gap;
constexpr Rect listArea{margin, listTop, width - 2 * margin, height - margin - listTop};
constexpr std::int32_t usualFavor = 1;
constexpr std::int32_t allTargets = -1;

std::vector<ResetCurrencyDef*> ShownFavors(const ResetCurrencyDef* current)
{
    std::vector<ResetCurrencyDef*> favors;
    for (ResetCurrencyDef* const favor : OstvarsGameDataSet::Instance().ResetCurrencyDefines())
        if (!favor->IsSeasons || GameSettings::Instance().SeasonsEnabled || favor == current)
            favors.push_back(favor);
    const SpecialEventHandler* const event = UserData::Instance().SpecialEvents().GetActiveEvent();
    DivineFavorScroll::Sort(favors, event ? event->EventID : 0);
    return favors;
}

std::string AboutConversion(const ResetCurrencyDef& favor)
{
    std::string text = favor.ConvertToAll
        ? game::Text("convert_to_all_permanent_favor"_sym,
            "Convert your $favorName to permanent campaign favor. Based on the {$amount $favorName} you have "
            "accrued, you will receive a {$multiplier% boost} to your favor with all permanent campaign deities.")
        : game::Text("convert_temp_favor_to_perm_favor"_sym,
            "Convert your $favorName to a permanent campaign favor. Based on the {$amount $favorName} you have "
            "accrued, you will receive a {$multiplier% boost} to your favor with the deity of your choice.");
    if (const std::size_t end = text.find('.'); favor.PowerMultiplier == 0 && end != text.npos)
        text.resize(end + 1); // the next sentence promises a boost
    const std::string named = Replace(text, "$favorName", favor.Name);
    const std::string counted = Replace(named, "$amount", engine::Utils::FormatBigNumber(favor.CurrentAmount));
    return Replace(counted, "$multiplier", engine::Utils::FormatNumber(favor.PowerMultiplier * 100, "0.00"));
}

std::string AboutLastConversion(const ResetCurrencyDef& favor, const ConvertData& record)
{
    const std::string date
        = engine::Utils::DateTimeToFormattedString(engine::Utils::GetDateTimeFromEpochTime(record.Time),
            GameSettings::Instance().Language() != GameLanguage::English);
    const std::string converted = engine::Utils::FormatBigNumber(record.Converted, true);
    if (favor.ConvertToAll) {
        const std::string text = game::Text("on_date_you_converted_to_all_favors"_sym,
            "On $date you converted $amount $favorName to all permanent campaign favors");
        return Replace(Replace(Replace(text, "$date", date), "$amount", converted), "$favorName", favor.Name);
    }
    const ResetCurrencyDef* const target
        = UserData::Instance().ResetCurrencyHandler().GetResetCurrencyByID(record.ResetCurrencyID);
    const double* const earned = record.EarnedByCurrencyID.Find(record.ResetCurrencyID);
    if (!target || !earned)
        return "";
    std::string text
        = game::Text("you_converted_into"_sym, "On $date you converted $amount1 $favorName1 to $amount2 $favorName2");
    text = Replace(Replace(text, "$date", date), "$amount1", converted);
    text = Replace(Replace(text, "$favorName1", favor.Name), "$amount2", engine::Utils::FormatBigNumber(*earned));
    return Replace(text, "$favorName2", target->Name);
}

}

BlessingsStoreDialog::BlessingsStoreDialog(engine::Drawable* parentClip)
    : Dialog(parentClip),
      frame(New<GenericDialogBackground>(
          game::Text("BLESSINGS_TEXT"_sym, "Blessings"), width, height, Bind<&BlessingsStoreDialog::Close>(this))),
      favors(New<DivineFavorScroll>(width - 2 * (margin + closeButtonWidth))),
      favorBox(New<BlessingsDialogFavorBox>(boxArea.Size())),
      tierList(New<BlessingStoreScrollWindow>(listArea.Size())),
      convertWindow(New<BlessingStoreConvertWindow>(listArea.Size()))
{
    addChild(frame);
    favors->SetPosition({margin + closeButtonWidth, favorsTop});
    favors->OnChosen = Bind<&BlessingsStoreDialog::ShowFavor>(this);
    addChild(favors);
    favorBox->SetPosition(boxArea.Position());
    favorBox->ResetButtonClicked = Bind<&BlessingsStoreDialog::ResetClicked>(this);
    favorBox->WarningsToggled = Bind<&BlessingsStoreDialog::SetWarnings>(this);
    addChild(favorBox);
    tierList->SetPosition(listArea.Position());
    tierList->OnPurchase = Bind<&BlessingsStoreDialog::PurchaseClicked>(this);
    addChild(tierList);
    convertWindow->SetPosition(listArea.Position());
    convertWindow->SetOnConvert(Bind<&BlessingsStoreDialog::ConvertClicked>(this));
    addChild(convertWindow);
    comingSoon = engine::AddLabel(
        *this, game::Text("BLESSINGSSTOREDIALOG_COMING_SOON_TEXT"_sym, "Coming Soon"), "Zhavarr36", {.outlined = true});
    engine::Arrangement(comingSoon).PlaceInMiddleOf(listArea);
    DialogWidth = width;
    DialogHeight = height;
}

void BlessingsStoreDialog::Show(OstvarsGameController* of, bool forceConvert, ResetCurrencyDef* toConvert)
{
    controller = of;
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    ResetCurrencyDef* favor = forceConvert ? toConvert
        : controller                       ? controller->GameInstance().ObjectiveHandler().ResetCurrency()
                                           : nullptr;
    if (!favor)
        favor = definitions.GetResetCurrencyDefByID(usualFavor);
    if (!favor) {
        base::Log::Warning("There is no favor that the blessings store could show");
        return;
    }
    // A favor that becomes nothing must not lock the player in.
    isForced = forceConvert && !favor->GetAllConvertToCurrencies().empty();
    SetClosable(!isForced);
    favors->Init(ShownFavors(favor), favor);
    ShowFavor(*favor);
    ShowDialog();
}

void BlessingsStoreDialog::SetClosable(bool to)
{
    AllowClose = to;
    SetClickBackgroundToClose(to);
    frame->CloseButton().SetEnabled(to);
    favors->SetEnabled(to);
}

void BlessingsStoreDialog::ShowFavor(ResetCurrencyDef& favor)
{
    current = &favor;
    favorBox->Init(controller, favor);
    std::vector<ResetTierDef*> tiers;
    for (ResetTierDef* const tier : UserData::Instance().ResetUpgradeHandler().ResetTierDefs())
        if (favor.IsPermanent && tier->ResetCurrencyId == favor.ID)
            tiers.push_back(tier);
    tierList->Init(tiers);
    tierList->SetVisible(!tiers.empty());
    comingSoon->SetVisible(favor.IsPermanent && tiers.empty());
    convertWindow->SetVisible(!favor.IsPermanent);
    if (favor.IsPermanent) {
        convertWindow->UnPauseAfterConvert();
        return;
    }
    const ConvertData* const record = BlessingStoreConvertWindow::RecordToShow(favor);
    favorBox->SetConvertString(record ? AboutLastConversion(favor, *record) : AboutConversion(favor));
    convertWindow->Init(controller, favor);
}

void BlessingsStoreDialog::ShowAmounts()
{
    favorBox->UpdateCurrentCurrency();
    tierList->UpdateItems();
}

void BlessingsStoreDialog::Update(float elapsed)
{
    Dialog::Update(elapsed);
    // It may be gone without a conversion here, when the account was read anew.
    if (isForced && current->CurrentAmount <= 0) {
        isForced = false;
        SetClosable(true);
    }
    if (convertWindow->Visible() && !IsHiding())
        convertWindow->Update(elapsed);
    tierList->Animate(elapsed);
}

void BlessingsStoreDialog::Hide(bool instant)
{
    if (!AllowClose)
        return;
    UserData::Instance().ResetUpgradeHandler().RequestPurchaseResetUpgrades(
        Bind<&BlessingsStoreDialog::PurchaseAnswered>(this));
    convertWindow->UnPauseAfterConvert();
    Dialog::Hide(instant);
}

void BlessingsStoreDialog::FinishHide()
{
    tierList->Init({});
    Dialog::FinishHide();
}

void BlessingsStoreDialog::ReapplyEffects() const
{
    if (controller)
        controller->GameInstance().ObjectiveHandler().ReapplyEffects();
}

// --- Buying

void BlessingsStoreDialog::PurchaseClicked(ResetUpgradeDef& blessing, engine::DrawableButton& clicked)
{
    const double cost = blessing.GetCost().GetLevelCost(blessing.Progress);
    const double available = current->CurrentAmount;
    if (cost > available || blessing.Progress >= blessing.Levels)
        return;
    if (cost <= available * 0.01 || GameSettings::Instance().DontShowUpgradeWarning) {
        Buy(blessing);
        return;
    }
    clicked.StopClickAndHold();
    std::string question;
    if (cost > available * 0.1)
        question = game::Text("are_you_sure_spend_currency"_sym,
            "Are you REALLY sure you want to spend $percent% of your $currency?",
            {{"$percent", engine::Utils::FormatNumber(cost / available * 100, "0.00")}});
    else
        question
            = game::Text("are_you_sure_spend_amount_currency"_sym, "Are you sure you want to spend $amount $currency?",
                {{"$amount", engine::Utils::FormatBigNumber(cost, true)}});
    const std::string advice = game::Text("be_careful_how_you_spend"_sym,
        "Be careful to balance how you spend favor on blessings. Blessings provide powerful bonuses, unspent favor "
        "greatly increases your gold find. Spending too much favor can greatly reduce your rate of progress.");
    GameDialogs::Instance().ShowResetUpgradeWarningMessage(
        base::Concat(Replace(question, "$currency", current->Name), " (", advice, ")"),
        Bind(this,
            [this, chosen = Ref(&blessing)](bool yes) {
                if (yes)
                    Buy(*chosen);
            }),
        Bind(this, [this](bool dontShowAgain) { SetWarnings(!dontShowAgain); }));
}

void BlessingsStoreDialog::Buy(ResetUpgradeDef& blessing)
{
    // The question may have been answered after the player went on to another favor.
    if (blessing.ResetCurrencyID == current->ID
        && UserData::Instance().ResetUpgradeHandler().PurchaseResetUpgrade(blessing))
        ShowAmounts();
}

void BlessingsStoreDialog::PurchaseAnswered(bool success)
{
    if (!success)
        GameDialogs::Instance().ShowPrettyMessageBox(
            game::Text("BLESSINGSSTOREDIALOG_COULD_NOT_TEXT"_sym, "Could not process blessing purchases"),
            game::Text("OK_TEXT"_sym, "Ok"), game::Text("CLOSE_TEXT"_sym, "Close"));
    ShowAmounts();
}

void BlessingsStoreDialog::SetWarnings(bool enabled)
{
    favorBox->SetWarningsEnabled(enabled);
    GameSettings::Instance().DontShowUpgradeWarning = !enabled;
    GameSettings::Instance().SaveLocalSettings();
}

// --- Giving blessings back

void BlessingsStoreDialog::ResetClicked()
{
    const std::string question = game::Text("are_you_sure_reset"_sym,
        "Are you sure you would like to reset all of your Blessings? You will be refunded $amount $currency.",
        {{"$amount", engine::Utils::FormatBigNumber(current->GetAmountFromReset())}});
    GameDialogs::Instance().ShowPrettyMessageBox(Replace(question, "$currency", current->Name),
        game::Text("yep"_sym, "Yep"), game::Text("nope"_sym, "Nope"), Bind<&BlessingsStoreDialog::Reset>(this));
}

void BlessingsStoreDialog::Reset(bool confirmed)
{
    if (confirmed)
        UserData::Instance().ResetUpgradeHandler().ResetResetUpgrades(
            current->ID, Bind<&BlessingsStoreDialog::ResetAnswered>(this));
}

void BlessingsStoreDialog::ResetAnswered(bool success)
{
    if (!success) {
        base::Log::Warning("Stuff went wrong while resetting reset upgrades.");
        return;
    }
    ShowFavor(*current);
}

// --- Converting

void BlessingsStoreDialog::ConvertClicked(ResetCurrencyDef& from, ResetCurrencyDef* to)
{
    if (!to && !from.ConvertToAll)
        return;
    std::string question;
    if (!to)
        question = game::Text("are_you_sure_convert_all"_sym,
            "Are you sure you would like to convert all of your $favorName to favor for all permanent campaigns?",
            {{"$favorName", from.Name}});
    else {
        const double amount = from.GetConversionAmount(to->ID, ConvertAmountType::ConvertFullAmount);
        question = game::Text("are_you_sure_convert"_sym,
            "Are you sure you would like to convert all of your $currency1 to $amount $currency2?",
            {{"$currency1", from.Name}, {"$currency2", to->Name},
                {"$amount", engine::Utils::FormatBigNumber(amount, true)}});
    }
    GameDialogs::Instance().Ask(
        question, Bind(this, [this, fromID = from.ID, toID = to ? to->ID : allTargets] { Convert(fromID, toID); }));
}

void BlessingsStoreDialog::Convert(std::int32_t from, std::int32_t to)
{
    UserData::Instance().ResetCurrencyHandler().ConvertResetCurrency(from, to);
    ReapplyEffects();
    isForced = false;
    SetClosable(true);
    ShowFavor(*current); // also ends the pause
}

}
