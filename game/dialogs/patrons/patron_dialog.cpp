/*
 * Joins a list of patrons to a tabbed set of pages about the selected one. Choosing a patron runs
 * ShowPatron, which initialises the pages, rebuilds the tabs and reselects one; each tab then asks
 * the panel holder to show its page. Show also requests the patron details, and DetailsLoaded runs
 * ShowPatron again when they arrive. Change events redraw the dialog only if they concern the
 * selected patron.
 */
#include "game/dialogs/patrons/patron_dialog.h"

#include "engine/ui/kit.h"
#include "engine/ui/widgets/tab_bar.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/progress/patron_def.h"
#include "game/defs/progress/patron_shop_item_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/panel_holder.h"
#include "game/dialogs/patron_shop_panel.h"
#include "game/dialogs/patron_summary_panel.h"
#include "game/dialogs/patrons/patron_challenges_panel.h"
#include "game/dialogs/patrons/patron_list_panel.h"
#include "game/dialogs/patrons/patron_perks_panel.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_patron_handler.h"
#include "game/user/party/user_instance_patron_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t width = 1250, height = 660;
constexpr Rect listArea{15, 42, 300, 603};
constexpr float tabHeight = 34;
// This gives y = 42 + 34 - 3 = 73 and a height of 603 - 34 + 3 = 572, so the bottom is at 645,
// level with the list's 42 + 603.
constexpr Rect panelArea{323, listArea.y + tabHeight - 3, 912, 603 - tabHeight + 3}; // the selected tab reaches into it
constexpr float border = 4;
// The position of the shop among the tabs that ShowPatron adds, counted from 0; reordering them
// means changing this.
constexpr std::int32_t shopTab = 2;

float TabWidth()
{
    const GameLanguage language = GameSettings::Instance().Language();
    return language == GameLanguage::German ? 150 : language == GameLanguage::Russian ? 130 : 112;
}

UserPatronHandler& Patrons()
{
    return UserData::Instance().PatronHandler();
}

}

PatronDialog::PatronDialog(engine::Drawable* parentClip)
    : FramedDialog(parentClip, game::Text("patrons"_sym, "Patrons"), {width, height}),
      patrons(New<PatronListPanel>(listArea.Size())),
      tabs(New<engine::TabBar>()),
      summary(New<PatronSummaryPanel>()),
      perks(New<PatronPerksPanel>()),
      shop(New<PatronShopPanel>()),
      challenges(New<PatronChallengesPanel>()),
      panels(New<PanelHolder>())
{
    engine::AddPanel(*this, "ContainerBox1", panelArea);
    patrons->SetPosition(listArea.Position());
    patrons->OnSelected = Bind<&PatronDialog::ShowPatron>(this);
    addChild(patrons);
    panels->SetPosition(panelArea.Position() + Vector2{border, border});
    // The area never changes, so one layout here will do: 904 by 564 after the borders.
    panels->Layout(std::int32_t(panelArea.width - 2 * border), std::int32_t(panelArea.height - 2 * border));
    addChild(panels);
    shop->OnLeaving = Bind(this, [this] { Hide(); });
    tabs->SetPosition({panelArea.x + 8, listArea.y});
    addChild(tabs);
    const Ref<engine::DrawableButton> faq
        = engine::AddButton(*this, "Button_SimpleGreen", game::Text("faq"_sym, "FAQ"), {70, 28});
    faq->SetPosition({panelArea.x + panelArea.width - 110, listArea.y});
    faq->OnClick = Bind<&PatronDialog::ShowFAQ>(this);
    UserEventDispatcher& events = UserData::Instance().EventDispatcher();
    events.PatronChanged.Add(Bind<&PatronDialog::PatronChanged>(this));
    events.PatronCurrencyChanged.Add(Bind<&PatronDialog::CurrencyChanged>(this));
}

void PatronDialog::Show(OstvarsGameController* of)
{
    // Set before Select, because ShowPatron passes it on to the pages.
    controller = of;
    PatronDef* const active = controller->GameInstance().PatronHandler().ActivePatron();
    patrons->Init(Patrons().AllPatrons());
    patrons->Select(active ? active : selected);
    // Set before the request, so that an answer arriving at once is not overwritten.
    isLoading = true;
    Patrons().GetPatronDetails(Bind<&PatronDialog::DetailsLoaded>(this));
    ShowDialog();
}

void PatronDialog::Hide(bool instant)
{
    FramedDialog::Hide(instant);
    Patrons().RequestPurchasePatronPerks();
}

void PatronDialog::FinishHide()
{
    FramedDialog::FinishHide();
    // The page stays open while the dialog is on its way out and is closed only when it is gone.
    panels->Close();
}

void PatronDialog::ShowFAQ()
{
    GameDialogs::Instance().ShowFAQDialog(game::Text("patron_faq"_sym, "Patron FAQ"), game::Text("patrons_faq"_sym));
}

// --- Pages

void PatronDialog::ShowPatron(PatronDef& patron)
{
    selected = &patron;
    // All pages learn of the patron before a tab can show one of them.
    for (PatronDialogPanel* const panel : std::initializer_list<PatronDialogPanel*>{summary, perks, shop, challenges})
        panel->Init(controller, patron);
    tabs->ClearTabs();
    AddTab("SUMMARY_TEXT"_sym, "Summary", *summary);
    // A locked patron gets the summary alone.
    if (patron.Unlocked()) {
        AddTab("PERKS_TEXT"_sym, "Perks", *perks);
        AddTab("SHOP_TEXT"_sym, "Shop", *shop);
        AddTab("CHALLENGES_TEXT"_sym, "Challenges", *challenges);
    }
    tabs->Layout(TabWidth(), std::int32_t(tabHeight), 8);
    // The tabs have just been replaced, so one must be chosen again for its callback to show the
    // page.
    tabs->ReselectTab();
}

void PatronDialog::AddTab(Symbol key, std::string_view english, PatronDialogPanel& panel)
{
    tabs->AddTab(game::Text(key, english), Bind(this, [this, &panel] { panels->Show(panel); }));
}

void PatronDialog::PatronChanged(std::int32_t id)
{
    if (Active() && selected && selected->ID == id)
        ShowPatron(*selected);
}

// Paid, or given back because the server refused.
void PatronDialog::CurrencyChanged(std::int32_t id)
{
    // Refreshing the shop alone avoids rebuilding the tabs after each payment.
    if (panels->Shown() == shop && selected && selected->ID == id)
        shop->Refresh();
}

void PatronDialog::DetailsLoaded()
{
    isLoading = false;
    // The answer may come after the player has closed the dialog.
    if (!Active() || IsHiding() || !selected)
        return;
    ShowPatron(*selected);
    // The waiting scroll is taken out even if another page is shown, so it cannot fire at a later
    // load.
    if (const Callback<void()> scroll = std::exchange(shop->ScrollToItemOnLoad, nullptr); panels->Shown() == shop)
        scroll();
}

// --- The shop

void PatronDialog::GoToPatronShopItem(PatronShopItemDef& item)
{
    // Select comes first because changing the patron rebuilds the tabs.
    patrons->Select(Patrons().GetPatronByID(item.PatronID));
    tabs->ClickTab(shopTab);
    // While details are loading, ShowPatron is still to run again and would set up the shop anew,
    // so the scroll waits for it. The Ref keeps the item alive until then.
    if (isLoading)
        shop->ScrollToItemOnLoad = Bind(this, [this, wanted = Ref(&item)] { shop->ScrollToItem(*wanted); });
    else
        shop->ScrollToItem(item);
}

}
