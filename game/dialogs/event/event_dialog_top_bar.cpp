#include "game/dialogs/event/event_dialog_top_bar.h"

#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/dialogs/event/currency_box.h"
#include "game/dialogs/flair_container.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/special_event_token_info.h"

namespace game
{

namespace
{

constexpr Vector2 plateSize{404, 76}, titleSize{390, 62}, infoSize{150, 38}, closeSize{38, 38};
constexpr float plateX = (EventDialogTopBar::FixedSize.x - plateSize.x) / 2, plateY = -60;
constexpr float infoIconSize = 26, gap = 6, timerX = 16;

}

EventDialogTopBar::EventDialogTopBar()
{
    const auto background = engine::AddPanel(*this, "BGThick", {0, 0, FixedSize.x, FixedSize.y});
    const auto ornaments = New<FlairContainer>();
    ornaments->Init();
    ornaments->SetPositions(*background);
    ornaments->TopLeft().SetVisible(false);
    ornaments->TopRight().SetVisible(false);
    addChild(ornaments);
    engine::AddPanel(*this, "UI_Event_TitleBox", {plateX, plateY, plateSize.x, plateSize.y});
    title = engine::AddIcon(*this, "", titleSize, Vector2{plateX, plateY} + (plateSize - titleSize) / 2);
    timeLeft = New<EventTimerDisplay>();
    tokens = New<CurrencyBox>();
    favor = New<CurrencyBox>();
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{timeLeft, tokens, favor})
        addChild(part);
    infoIcon = engine::AddIcon(*this, "Icon_InfoBubble", {infoIconSize, infoIconSize});
    infoButton = engine::AddButton(
        *this, "Button_SimpleGreen", game::Text("CHALLENGEDIALOG_HOW_TO_TEXT"_sym, "How to Play/FAQ"), infoSize);
    infoButton->OnClick = Bind<&EventDialogTopBar::ShowFAQ>(this);
    closeButton = engine::AddButton(*this, "UI_CloseButton", "", closeSize);
    closeButton->OnClick = Bind<&EventDialogTopBar::CloseClicked>(this);
    closeButton->SetName("close event");
    if (engine::IsConsole())
        infoButton->SetConsoleButton(engine::GamepadButton::X);
}

void EventDialogTopBar::Init(SpecialEventHandler& shown)
{
    event = &shown;
    listenWhileShown.Clear();
    UserEventDispatcher& events = UserData::Instance().EventDispatcher();
    listenWhileShown(events.EventTokensChanged, Bind<&EventDialogTopBar::TokensChanged>(this));
    listenWhileShown(events.EventDisplayTokensChanged, Bind<&EventDialogTopBar::TokensChanged>(this)); // one arrived
    title->Clear();
    title->SetGraphicByID(shown.TitleGraphicID);
    timeLeft->Init(Game::Instance().ActiveValdrunsInstance()->Controller(), std::int32_t(shown.TimeLeft()));
    tokens->SetVisible(shown.EventToken);
    if (const SpecialEventTokenInfo* const token = shown.EventToken)
        tokens->Init(token->MiniGraphicID, token->DisplayCount(), token->NamePlural);
    const ResetCurrencyDef* const currency = shown.Campaign ? shown.Campaign->GetResetCurrency() : nullptr;
    favor->SetVisible(currency);
    if (currency)
        favor->Init(currency->MiniGraphicID, shown.ResetCurrencyAmount, currency->Name);
    Layout();
}

void EventDialogTopBar::Layout()
{
    const Rect area{timerX, 0, FixedSize.x - timerX - 8, FixedSize.y};
    engine::Row(gap,
        {timeLeft, engine::Spring(), tokens, engine::Spring(), favor, engine::Spring(), infoIcon, infoButton,
            closeButton})
        .PlaceIn(area);
}

void EventDialogTopBar::TokensChanged()
{
    if (event->EventToken)
        tokens->UpdateText(event->EventToken->DisplayCount(), event->EventToken->NamePlural);
}

void EventDialogTopBar::Update(float elapsed)
{
    timeLeft->Update(elapsed);
}

void EventDialogTopBar::ShowFAQ()
{
    GameDialogs::Instance().ShowSpecialEventFAQDialog(*event);
}

}
