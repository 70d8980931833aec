/*
 * Shows an event's remaining time, its tokens and its favor side by side. Init fills the three
 * parts and starts listening for token changes, which then refresh the token text alone; the favor
 * amount is read just once, by Init. The countdown moves only when the owner calls Update. Close
 * ends the listening, and a later Init starts it again.
 */
#include "game/dialogs/event/event_status_display.h"

#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/dialogs/event/currency_box.h"
#include "game/dialogs/event/event_timer_display.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/special_event_token_info.h"

namespace game
{

EventStatusDisplay::EventStatusDisplay()
    : timeLeft(New<EventTimerDisplay>()),
      tokens(New<CurrencyBox>()),
      favor(New<CurrencyBox>())
{
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{timeLeft, tokens, favor})
        addChild(part);
}

void EventStatusDisplay::Init(SpecialEventHandler& shown)
{
    event = &shown;
    // Init may be called again for another event; without this, each call would add a further pair
    // of subscriptions.
    listenWhileShown.Clear();
    UserEventDispatcher& events = UserData::Instance().EventDispatcher();
    listenWhileShown(events.EventTokensChanged, Bind<&EventStatusDisplay::TokensChanged>(this));
    listenWhileShown(events.EventDisplayTokensChanged, Bind<&EventStatusDisplay::TokensChanged>(this)); // one arrived
    timeLeft->Init(Game::Instance().ActiveValdrunsInstance()->Controller(), std::int32_t(shown.TimeLeft()));
    // An event without a token hides the box and leaves its old contents unread.
    tokens->SetVisible(shown.EventToken);
    if (const SpecialEventTokenInfo* const token = shown.EventToken)
        tokens->Init(token->MiniGraphicID, token->DisplayCount(), token->NameOfCount());
    // Both the campaign and its currency may be missing; either case gives null and hides the
    // favor box.
    const ResetCurrencyDef* const currency = shown.Campaign ? shown.Campaign->GetResetCurrency() : nullptr;
    favor->SetVisible(currency);
    if (currency)
        favor->Init(currency->MiniGraphicID, shown.ResetCurrencyAmount,
            currency->NameFor(engine::Utils::FormatBigNumber(shown.ResetCurrencyAmount)));
}

void EventStatusDisplay::TokensChanged()
{
    // The notice brings no amount with it, so count and name are both read anew. An event without
    // a token has nothing to refresh.
    if (event->EventToken)
        tokens->UpdateText(event->EventToken->DisplayCount(), event->EventToken->NameOfCount());
}

void EventStatusDisplay::Update(float elapsed)
{
    timeLeft->Update(elapsed);
}

void EventStatusDisplay::Layout(const Rect& area)
{
    // A spring also follows the last part, so spare width is shared out behind favor as well and
    // favor isn't pushed to the right edge.
    engine::Row(0, {timeLeft, engine::Spring(), tokens, engine::Spring(), favor, engine::Spring()}).PlaceIn(area);
}

}
