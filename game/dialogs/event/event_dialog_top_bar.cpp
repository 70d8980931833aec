/*
 * Builds the bar over an event's dialog once in the constructor and fills it for a given event in
 * Init. Init places the buttons at the right and gives the status display the width that remains.
 * Update and Close are passed on to the status display, and the close button only reports to
 * OnClose.
 */
#include "game/dialogs/event/event_dialog_top_bar.h"

#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/dialogs/event/event_status_display.h"
#include "game/dialogs/flair_container.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/user/features/special_event_handler.h"

namespace game
{

namespace
{

constexpr Vector2 plateSize{404, 76}, titleSize{390, 62}, infoSize{150, 38}, closeSize{42, 42};
// The plate is centred at x = (810 - 404) / 2 = 203. It begins 60 above the bar and, being 76
// high, reaches 16 down into it.
constexpr float plateX = (EventDialogTopBar::FixedSize.x - plateSize.x) / 2, plateY = -60;
constexpr float infoIconSize = 26, gap = 6, timerX = 16, buttonsEdge = 11;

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
    status = New<EventStatusDisplay>();
    addChild(status);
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
    // Kept as a plain pointer for ShowFAQ, so the event must outlive its use here.
    event = &shown;
    title->Clear();
    title->SetGraphicByID(shown.TitleGraphicID);
    status->Init(shown);
    const engine::Arrangement buttons = engine::Row(gap, {infoIcon, infoButton, closeButton});
    // Counted from the right edge: a row 230 wide starts at 810 - 11 - 230 = 569, which leaves the
    // status 569 - 16 = 553. The row has to be measured first, since its width sets both.
    const float buttonsX = FixedSize.x - buttonsEdge - buttons.Size().x;
    buttons.PlaceIn({buttonsX, 0, buttons.Size().x, FixedSize.y});
    status->Layout({timerX, 0, buttonsX - timerX, FixedSize.y});
}

void EventDialogTopBar::Close()
{
    status->Close();
}

void EventDialogTopBar::Update(float elapsed)
{
    status->Update(elapsed);
}

void EventDialogTopBar::ShowFAQ()
{
    // The pointer is null until Init, so Init must have run before this is called.
    GameDialogs::Instance().ShowSpecialEventFAQDialog(*event);
}

}
