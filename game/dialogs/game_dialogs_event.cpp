#include "base/text.h"
#include "game/dialogs/event/event_faq_dialog.h"
#include "game/dialogs/event/hero_spotlight_dialog.h"
#include "game/dialogs/event/special_event_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/open_dialog.h"
#include "game/dialogs/promo/promo_dialog.h"
#include "game/game_text.h"
#include "game/user/features/special_event_handler.h"

namespace game
{

engine::Dialog& GameDialogs::ShowSpecialEventDialog(SpecialEventHandler& event)
{
    return OpenDialog<SpecialEventDialog>(engine::UseLayer::Dialogs, event);
}

engine::Dialog& GameDialogs::ShowSpecialEventFAQDialog(SpecialEventHandler& event)
{
    return ShowFAQDialog(
        game::Text("event_faq"_sym, "Event FAQ"), game::Text(Symbol(base::Concat("event", event.EventID, "faqs"))));
}

PromoDialog& GameDialogs::ShowPromoDialog(SpecialEventHandler& event)
{
    return OpenDialog<PromoDialog>(engine::UseLayer::Dialogs, event);
}

HeroSpotlightDialog& GameDialogs::ShowHeroSpotlightDialog(OstvarsGameController*, SpecialEventHandler& event)
{
    return OpenDialog<HeroSpotlightDialog>(engine::UseLayer::Dialogs, event);
}

}
