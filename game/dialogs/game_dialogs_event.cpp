/*
 * Opens the dialogs that belong to special events, each fed from the event's handler. The event
 * dialog is the one that depends on the platform: on consoles the active event is shown as a page
 * of the modal menu.
 */
#include "base/text.h"
#include "engine/foundation/engine_settings.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/console/menu/console_modal_menu_dialog.h"
#include "game/dialogs/event/event_faq_dialog.h"
#include "game/dialogs/event/hero_spotlight_dialog.h"
#include "game/dialogs/event/special_event_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/open_dialog.h"
#include "game/dialogs/promo/promo_dialog.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/user_special_events.h"

namespace game
{

engine::Dialog& GameDialogs::ShowSpecialEventDialog(SpecialEventHandler& event)
{
    // Both conditions are needed: the event has a token and is the very object the user data names
    // as active. Any other event gets its own dialog, even on consoles.
    const bool isInMenu = event.EventToken && &event == UserData::Instance().SpecialEvents().GetActiveEvent();
    if (isInMenu && engine::IsConsole())
        return ShowConsoleModalMenuDialog(
            Game::Instance().ActiveValdrunsInstance()->Controller(), ConsoleMenuMode::Event);
    return OpenDialog<SpecialEventDialog>(engine::UseLayer::Dialogs, event);
}

engine::Dialog& GameDialogs::ShowSpecialEventFAQDialog(SpecialEventHandler& event)
{
    // The body text is looked up by a key built from the event's ID: an EventID of 12 gives
    // "event12faqs".
    return ShowFAQDialog(
        game::Text("event_faq"_sym, "Event FAQ"), game::Text(Symbol(base::Concat("event", event.EventID, "faqs"))));
}

PromoDialog& GameDialogs::ShowPromoDialog(SpecialEventHandler& event)
{
    return OpenDialog<PromoDialog>(engine::UseLayer::Dialogs, event);
}

// The controller is ignored; the event alone is passed on.
HeroSpotlightDialog& GameDialogs::ShowHeroSpotlightDialog(OstvarsGameController*, SpecialEventHandler& event)
{
    return OpenDialog<HeroSpotlightDialog>(engine::UseLayer::Dialogs, event);
}

}
