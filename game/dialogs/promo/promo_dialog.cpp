/*
 * Presents one event at a time: its buff on the left, its chests on the right, and the time left
 * below. Show stores the event first, since the helpers read it, then fills the parts, lays them
 * out and opens the dialog. Update closes it when the event is gone or no longer active. Consoles
 * get gamepad prompts and a time label in place of the shop button and the timer.
 */
#include "game/dialogs/promo/promo_dialog.h"

#include "base/text.h"
#include "engine/core/util/utils_time.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/dialogs/promo/buff_display.h"
#include "game/dialogs/promo/promo_countdown_timer.h"
#include "game/dialogs/promo/triple_chest_display.h"
#include "game/game_text.h"
#include "game/user/account/user_analytics_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/features/special_event_handler.h"

namespace game
{

namespace
{

constexpr Vector2 dialogSize{700, 416}, headerSize{360, 56};
constexpr float edge = 24, gap = 10, lineHeight = 40, buffWidth = 410;

// Needs an active party, as the instance is used without a check.
OstvarsGameController* Controller()
{
    return Game::Instance().ActiveValdrunsInstance()->Controller();
}

}

PromoDialog::PromoDialog(engine::Drawable* parentClip)
    : FramedDialog(parentClip, "", dialogSize),
      header(engine::AddIcon(*this, "", headerSize)),
      buff(New<BuffDisplay>()),
      chest(New<ChestDisplay>()),
      chests(New<TripleChestDisplay>()),
      timeLeft(New<PromoCountdownTimer>()),
      consoleTimeLeft(engine::AddLabel(*this, "", "Verdana16", {.width = buffWidth, .align = "center"})),
      shopButton(engine::AddButton(*this, "Button_SimpleBlue", game::Text("SHOP_TEXT"_sym, "Shop")))
{
    SetClickBackgroundToClose(false);
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{buff, chest, chests, timeLeft})
        addChild(part);
    shopButton->OnClick = Bind<&PromoDialog::OpenShop>(this);
    SetButtonAction(engine::GamepadButton::A, Bind<&PromoDialog::OpenShop>(this));
    SetButtonAction(engine::GamepadButton::X, Bind<&PromoDialog::ShowActiveBuffs>(this));
    // The label was added before the panels and lies over the buff panel, so it is moved in front
    // of them.
    setChildIndex(consoleTimeLeft, -1);
    timeLeft->SetVisible(!engine::IsConsole());
}

void PromoDialog::Show(SpecialEventHandler& shown)
{
    event = &shown;
    // A header graphic replaces the written title, so only one of them shows.
    Frame().SetTitle(shown.PromoHeader > 0 ? "" : shown.Name);
    header->SetVisible(shown.PromoHeader > 0);
    if (header->Visible())
        header->SetGraphicByID(shown.PromoHeader);
    buff->SetVisible(shown.BuffInfo.has_value());
    buff->Init(shown);
    ShowChests();
    if (engine::IsConsole())
        ShowPrompts();
    timeLeft->Init(Controller(), std::int32_t(shown.TimeLeft()));
    ShowConsoleTime();
    Layout();
    ShowDialog();
}

// Reads event without a check, so it may be called only after Show has set it and while the event
// still exists.
bool PromoDialog::SellsChests() const
{
    return event->IsUserOffer || !event->Chests().empty();
}

void PromoDialog::ShowPrompts()
{
    std::vector prompts{GetCMBData(engine::GamepadButton::X,
        "$" + game::Text("CONSOLEMODALBUFFPANEL_ACTIVE_BUFFS_TEXT"_sym, "Active Buffs"), "Zhavarr20", -1)};
    // The shop prompt appears only if OpenShop would do something.
    if (SellsChests())
        prompts.push_back(
            GetCMBData(engine::GamepadButton::A, "$" + game::Text("SHOP_TEXT"_sym, "Shop"), "Zhavarr20", -1));
    SetBottomContextMenu(prompts, true, "ConsoleContextBG", true, game::Text("CLOSE_TEXT"_sym, "Close"));
}

// An offer for the user shows the triple display, even with no chests in its list. Other events
// show only their first chest, or neither display if they have none.
void PromoDialog::ShowChests()
{
    const std::vector<ChestTypeDef*>& onSale = event->Chests();
    chest->SetVisible(!event->IsUserOffer && !onSale.empty());
    chests->SetVisible(event->IsUserOffer);
    shopButton->SetVisible(SellsChests() && !engine::IsConsole());
    if (chest->Visible())
        chest->Init(event->PromoChestDesc, *onSale.front());
    else if (chests->Visible())
        chests->Init(game::Text("weekly_party_dialog_chest_subtitle"_sym,
                         "A selection of chests chosen specifically for the Valdruns in your party!"),
            onSale, game::Text("weekly_party_dialog_chest_title"_sym, "Weekly Party Chests"));
}

void PromoDialog::ShowConsoleTime()
{
    if (!engine::IsConsole())
        return;
    const auto left = std::int32_t(event->TimeLeft());
    engine::ChangeText(*consoleTimeLeft,
        base::Concat(game::Text("PROMODIALOG_PROMO_ENDS_TEXT"_sym, "Promo Ends in"), " ",
            engine::Utils::FormatTime(left, left < 60)));
}

void PromoDialog::Layout()
{
    Resize(dialogSize);
    const bool isConsole = engine::IsConsole();
    // On consoles the panels start below the title bar, elsewhere below the close button.
    const float top = isConsole ? Frame().BottomOfTitleBar() + gap : Frame().CloseButtonBottom() + 4;
    const float bottom = dialogSize.y - edge - lineHeight;
    // Off consoles the panels end at 342, which leaves a gap above the row with timer and shop
    // button at 352. Consoles have no such row, and the panels reach down to 392.
    const float height = (isConsole ? dialogSize.y - edge : bottom - gap) - top;
    // The chests start at 24 + 410 + 10 = 444 and get 700 - 24 - 444 = 232 of the width.
    const float chestX = edge + buffWidth + gap, chestWidth = dialogSize.x - edge - chestX;
    header->SetPosition({(dialogSize.x - headerSize.x) / 2, Frame().BottomOfTitleBar() - headerSize.y});
    buff->Layout(buffWidth, height);
    buff->SetPosition({edge, top});
    // Both displays are placed whether visible or not. Layout is virtual, so the triple one still
    // arranges its own three chests through the base pointer.
    for (ChestDisplay* const display : {chest.Get(), static_cast<ChestDisplay*>(chests.Get())}) {
        display->Layout(chestWidth, height);
        display->SetPosition({chestX, top});
    }
    timeLeft->SetPosition({edge, bottom});
    // Inside the buff panel, 12 above its lower edge.
    consoleTimeLeft->SetPosition({edge, top + height - 12 - consoleTimeLeft->TextHeight()});
    shopButton->SetDimensions(std::int32_t(chestWidth), std::int32_t(lineHeight));
    shopButton->SetPosition({chestX, bottom});
}

void PromoDialog::Update(float elapsed)
{
    FramedDialog::Update(elapsed);
    timeLeft->Update(elapsed);
    // The event is held weakly and may vanish while the dialog is open, so it is checked before
    // ShowConsoleTime reads it.
    if (!event || !event->Active)
        return Hide();
    ShowConsoleTime();
}

void PromoDialog::OpenShop()
{
    // Gamepad A leads here even when nothing is sold and the shop button is hidden. Past this
    // check, an event that isn't a user offer has at least one chest, which front() below relies
    // on.
    if (!event || !SellsChests())
        return;
    UserData::Instance().AnalyticsHandler().SendShopOpenEventContext(event->AnalyticsName());
    constexpr std::string_view source = "weekend_promo_dialog_chest_button";
    if (event->IsUserOffer)
        GameDialogs::Instance().ShowShopDialog(
            source, Controller(), {.category = "recommend"_sym, .itemKey = "user_offer_1", .itemView = true});
    else
        GameDialogs::Instance().ShowChestInShopDialog(source, Controller(), event->Chests().front());
    Hide();
}

void PromoDialog::ShowActiveBuffs()
{
    // Gamepad X is bound on every platform, but this menu is for consoles only.
    if (!engine::IsConsole())
        return;
    GameDialogs::Instance().ShowConsoleModalMenuDialog(Controller(), ConsoleMenuMode::Buffs);
    Hide();
}

}
