/*
 * Ties the row of favors, the favor box, the list of tiers and the conversion window together
 * around one current favor. Show picks that favor and decides whether the player is locked in;
 * ShowFavor then fills every part, and runs again whenever another favor is chosen or a conversion
 * went through. Purchases, resets and conversions go to FavorDeals, which answers through
 * callbacks that refresh the amounts or the whole view. While a conversion is forced, closing and
 * switching favors are both blocked, until Converted or Update lifts the lock.
 */
#include "game/dialogs/blessings/blessings_store_dialog.h"

#include "base/log.h"
#include "engine/core/util/utils_text.h"
#include "engine/core/util/utils_time.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/dialogs/blessings/blessing_store_convert_window.h"
#include "game/dialogs/blessings/blessing_store_scroll_window.h"
#include "game/dialogs/blessings/blessings_dialog_favor_box.h"
#include "game/dialogs/blessings/divine_favor_scroll.h"
#include "game/dialogs/blessings/favor_deals.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_reset_currency_handler.h"
#include "game/user/party/user_instance_objective_handler.h"

namespace game
{

using engine::Utils::Replace;

namespace
{

constexpr std::int32_t width = 975, height = 650;
constexpr float margin = 20, closeButtonWidth = 46, gap = 10;
constexpr float favorsTop = 36;
// The areas are stacked, each starting where the one above ends plus a gap, and the list takes the
// remaining height down to the margin. Both are 975 - 2 * 20 = 935 wide.
constexpr Rect boxArea{margin, favorsTop + DivineFavorScroll::FixedHeight + gap, width - 2 * margin, 83};
constexpr float listTop = boxArea.y + boxArea.height + gap;
constexpr Rect listArea{margin, listTop, width - 2 * margin, height - margin - listTop};
constexpr std::int32_t usualFavor = 1;

std::string AboutConversion(const ResetCurrencyDef& favor)
{
    std::string text = favor.ConvertToAll
        ? game::Text("convert_to_all_permanent_favor"_sym,
              "Convert your $favorName to permanent campaign favor. Based on the {$amount $favorName} you have "
              "accrued, you will receive a {$multiplier% boost} to your favor with all permanent campaign deities.")
        : game::Text("convert_temp_favor_to_perm_favor"_sym,
              "Convert your $favorName to a permanent campaign favor. Based on the {$amount $favorName} you have "
              "accrued, you will receive a {$multiplier% boost} to your favor with the deity of your choice.");
    // Without a multiplier or an amount, the boost would come out as 0%.
    const bool isBoosted = favor.PowerMultiplier > 0 && favor.CurrentAmount > 0;
    // Cut before the placeholders are filled, so that a full stop inside a name or a formatted
    // number can't end the text too early. A translation without any full stop is kept whole.
    if (const std::size_t end = text.find('.'); !isBoosted && end != text.npos)
        text.resize(end + 1); // the next sentence promises a boost
    const std::string named = Replace(text, "$favorName", favor.Name);
    const std::string counted = Replace(named, "$amount", engine::Utils::FormatBigNumber(favor.CurrentAmount));
    // The multiplier is a fraction: 0.25 is shown as 25 percent.
    return Replace(counted, "$multiplier", engine::Utils::FormatNumber(favor.PowerMultiplier * 100, "0.00"));
}

std::string AboutLastConversion(const ResetCurrencyDef& favor, const ConvertData& record)
{
    const std::string date
        = engine::Utils::DateTimeToFormattedString(engine::Utils::GetDateTimeFromEpochTime(record.Time),
            GameSettings::Instance().Language() != GameLanguage::English);
    const std::string converted = engine::Utils::FormatBigNumber(record.Converted, true);
    // Such a conversion has no single target, so the text names none and the lookup below is
    // skipped.
    if (favor.ConvertToAll) {
        const std::string text = game::Text("on_date_you_converted_to_all_favors"_sym,
            "On $date you converted $amount $favorName to all permanent campaign favors");
        return Replace(
            Replace(Replace(text, "$date", date), "$amount", converted), "$favorName", favor.NameFor(converted));
    }
    const ResetCurrencyDef* const target
        = UserData::Instance().ResetCurrencyHandler().GetResetCurrencyByID(record.ResetCurrencyID);
    const double* const earned = record.EarnedByCurrencyID.Find(record.ResetCurrencyID);
    // The favor may be unknown or the record may hold no amount for it. An empty text is returned
    // then, rather than a sentence with gaps.
    if (!target || !earned)
        return "";
    const std::string received = engine::Utils::FormatBigNumber(*earned);
    std::string text
        = game::Text("you_converted_into"_sym, "On $date you converted $amount1 $favorName1 to $amount2 $favorName2");
    text = Replace(Replace(text, "$date", date), "$amount1", converted);
    // NameFor gets the amount as formatted, so the name goes with the number that the player
    // reads.
    text = Replace(Replace(text, "$favorName1", favor.NameFor(converted)), "$amount2", received);
    return Replace(text, "$favorName2", target->NameFor(received));
}

}

BlessingsStoreDialog::BlessingsStoreDialog(engine::Drawable* parentClip)
    : Dialog(parentClip),
      frame(New<GenericDialogBackground>(
          game::Text("BLESSINGS_TEXT"_sym, "Blessings"), width, height, Bind<&BlessingsStoreDialog::Close>(this))),
      favors(New<DivineFavorScroll>(width - 2 * (margin + closeButtonWidth), DivineFavorScroll::Arrows::Always)),
      favorBox(New<BlessingsDialogFavorBox>(boxArea.Size())),
      tierList(New<BlessingStoreScrollWindow>(listArea.Size())),
      convertWindow(New<BlessingStoreConvertWindow>(listArea.Size())),
      deals(New<FavorDeals>())
{
    deals->OnChanged = Bind<&BlessingsStoreDialog::ShowAmounts>(this);
    deals->OnConverted = Bind<&BlessingsStoreDialog::Converted>(this);
    // The refusal may arrive when the dialog is closing or closed. Filling it then would rebuild
    // the list that FinishHide emptied, and could pause the party with nobody there to convert.
    deals->OnRefused = Bind(this, [this] {
        if (Active() && !IsHiding())
            ShowFavor(*current);
    });
    addChild(frame);
    // Inset by the close button's width on both sides, which keeps the row clear of the button and
    // centred: 975 - 2 * 66 = 843 wide.
    favors->SetPosition({margin + closeButtonWidth, favorsTop});
    favors->OnChosen = Bind<&BlessingsStoreDialog::ShowFavor>(this);
    addChild(favors);
    favorBox->SetPosition(boxArea.Position());
    favorBox->ResetButtonClicked = Bind<&BlessingsStoreDialog::ResetClicked>(this);
    favorBox->WarningsToggled = Bind<&FavorDeals::SetWarnings>(deals.Get());
    addChild(favorBox);
    tierList->SetPosition(listArea.Position());
    tierList->OnPurchase = Bind<&BlessingsStoreDialog::PurchaseClicked>(this);
    addChild(tierList);
    convertWindow->SetPosition(listArea.Position());
    convertWindow->SetOnConvert(Bind<&FavorDeals::Convert>(deals.Get()));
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
    // A forced call takes the given favor, any other call the one of the current adventure. If
    // that gives null, even in a forced call, the usual favor steps in below.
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
    // The view is filled before ShowDialog, so current is set by the time the dialog is active and
    // the callbacks may use it.
    favors->Init(FavorDeals::ShownFavors(favor), favor);
    ShowFavor(*favor);
    ShowDialog();
}

void BlessingsStoreDialog::SetClosable(bool to)
{
    // Hide checks this flag, so it holds for every way of closing that goes through Hide; the
    // lines below only make the lock visible and stop clicks. Disabling the row keeps the player
    // from moving to another favor instead of converting.
    AllowClose = to;
    SetClickBackgroundToClose(to);
    frame->CloseButton().SetEnabled(to);
    favors->SetEnabled(to);
}

void BlessingsStoreDialog::ShowFavor(ResetCurrencyDef& favor)
{
    current = &favor;
    favorBox->Init(controller, favor);
    const std::vector<ResetTierDef*> tiers = FavorDeals::TiersOf(favor);
    tierList->Init(tiers);
    tierList->SetVisible(!tiers.empty());
    comingSoon->SetVisible(favor.IsPermanent && tiers.empty());
    convertWindow->SetVisible(!favor.IsPermanent);
    if (favor.IsPermanent) {
        // Init of the conversion window, which would end an earlier pause, isn't reached for a
        // lasting favor, so the pause has to be ended here.
        convertWindow->UnPauseAfterConvert();
        return;
    }
    // The conversion window asks the same function, so the text in the box and the panel below
    // agree on whether a record is shown.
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
    // The favor may be gone without a conversion here, when the account was read again.
    if (isForced && current->CurrentAmount <= 0) {
        isForced = false;
        SetClosable(true);
    }
    // Hide has already ended the pause while the dialog fades out. A refresh during that time
    // could pause the party again.
    if (convertWindow->Visible() && !IsHiding())
        convertWindow->Update(elapsed);
    tierList->Animate(elapsed);
}

void BlessingsStoreDialog::Hide(bool instant)
{
    // Leaves before anything is sent or resumed, so a blocked attempt to close has no effect at
    // all.
    if (!AllowClose)
        return;
    deals->Send();
    convertWindow->UnPauseAfterConvert();
    Dialog::Hide(instant);
}

void BlessingsStoreDialog::FinishHide()
{
    // Emptied only now, so the list stays filled while the dialog is still disappearing. It
    // remembers its scroll position for the next time.
    tierList->Init({});
    Dialog::FinishHide();
}

// --- The player's actions

void BlessingsStoreDialog::PurchaseClicked(ResetUpgradeDef& blessing, engine::DrawableButton& clicked)
{
    // A failed purchase also ends a held click, which would otherwise go on trying.
    if (!deals->Buy(blessing))
        clicked.StopClickAndHold();
}

void BlessingsStoreDialog::ResetClicked()
{
    deals->TakeBack(*current);
}

void BlessingsStoreDialog::Converted()
{
    // Lifted here at once; Update would do so only after seeing the amount at 0. ShowFavor then
    // replaces the choice by the record, if there is one to show.
    isForced = false;
    SetClosable(true);
    ShowFavor(*current); // also ends the pause
}

}
