/*
 * Lists the cores that are marked for the shop and that the player doesn't own yet, or a line of
 * text when none is left. Show subscribes to purchases and to changed defs, and both lead back to
 * ShowCores, which builds the whole list anew. FillItem then ties each row to its core and passes
 * its clicks on to the purchase or to the preview dialog. FinishHide ends the subscriptions.
 */
#include "game/dialogs/automation/tikkor_shop_dialog.h"

#include "engine/ui/kit.h"
#include "engine/ui/scroll/scroll_window.h"
#include "game/defs/features/tikkor_core_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/automation/tikkor_shop_item.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_tikkor_handler.h"

namespace game
{

namespace
{

// A row takes 140 + 4 = 144 in height, the 4 being the gap to the next. The list is 620 + 24 = 644
// wide, which leaves room for the scroll bar beside the rows.
constexpr std::int32_t width = 720, height = 400, barRoom = 24, shownAtOnce = 2;
constexpr std::int32_t listWidth = TikkorShopItem::FixedWidth + barRoom, step = TikkorShopItem::FixedHeight + 4;

}

TikkorShopDialog::TikkorShopDialog(engine::Drawable* parentClip)
    : FramedDialog(parentClip, game::Text("tikkor_shop"_sym, "Tikkor Shop"), {width, height}),
      list(New<engine::ScrollWindow<TikkorCoreDef*, TikkorShopItem>>()),
      soldOut(engine::AddLabel(*this,
          game::Text("TIKKORSHOPDIALOG_YOU_HAVE_TEXT"_sym, "You have purchased all available cores!"), "Zhavarr18"))
{
    SetClickBackgroundToClose(false);
    addChild(list);
    list->LendFromPool(Bind<&TikkorShopDialog::FillItem>(this));
    engine::Row(0, {soldOut}).PlaceInMiddleOf({0, 0, width, height});
}

void TikkorShopDialog::Show(OstvarsGameController* of)
{
    controller = of;
    // Cleared first, so that a second Show without a hide between doesn't subscribe twice.
    listen.Clear();
    listen(UserData::Instance().EventDispatcher().TikkorCorePurchased, Bind<&TikkorShopDialog::ShowCores>(this));
    listen(OstvarsGameDataSet::Instance().OnDefsUpdated, Bind<&TikkorShopDialog::ShowCores>(this)); // prices
    ShowCores();
    ShowDialog();
}

void TikkorShopDialog::FinishHide()
{
    listen.Clear();
    FramedDialog::FinishHide();
}

void TikkorShopDialog::ShowCores()
{
    std::vector<TikkorCoreDef*> offered;
    for (TikkorCoreDef* const core : OstvarsGameDataSet::Instance().TikkorCoreDefines())
        if (core->ShowInShop && !UserData::Instance().TikkorHandler().GetTikkorCoreData(core->ID))
            offered.push_back(core);
    soldOut->SetVisible(offered.empty());
    list->SetVisible(!offered.empty());
    // At least one row's height and at most two: 0 cores give 1, 5 cores give 2, and the rest is
    // reached by scrolling.
    const std::int32_t shown = std::clamp(std::int32_t(offered.size()), 1, shownAtOnce);
    list->Layout(listWidth, shown * step);
    list->SetItems(offered, TikkorShopItem::FixedWidth, step);
    const float top = Frame().BottomOfTitleBar();
    // The rows are centred without the bar: x is (720 - 620) / 2 = 50, and the bar's room lies to
    // their right. In height the list is centred between the title bar and the lower edge.
    list->SetPosition(
        {float(width - TikkorShopItem::FixedWidth) / 2, std::floor(top + (height - top - float(shown * step)) / 2)});
}

void TikkorShopDialog::FillItem(TikkorShopItem& item, TikkorCoreDef* const& core)
{
    item.Init(*core);
    item.OnPurchase = Bind(this, [](TikkorCoreDef& wanted) {
        UserData::Instance().TikkorHandler().PurchaseTikkorCore(wanted.ID, wanted.CostType, wanted.CostAmount);
    });
    item.OnPreview = Bind(
        this, [this](TikkorCoreDef& shown) { GameDialogs::Instance().ShowTikkorShopPreviewDialog(controller, shown); });
}

}
