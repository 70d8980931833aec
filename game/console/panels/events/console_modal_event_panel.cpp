/*
 * Shows the active special event with a list of its years and two pages for the selected one. Show
 * reads the event and fills the list; selecting a row gives the year to the panels, puts them into
 * their holders and goes back to the first page. Both pages lie on one strip, which TurnTo slides
 * behind a fixed window, and page also decides which holder's elements the gamepad reaches. Most
 * of this reads event unchecked, so without an event the list must stay empty and the content
 * hidden.
 */
#include "game/console/panels/events/console_modal_event_panel.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/gamepad/gamepad_utils.h"
#include "engine/ui/kit.h"
#include "game/console/menu/console_look.h"
#include "game/console/menu/console_selector.h"
#include "game/console/panels/events/console_event_progress_panel.h"
#include "game/console/panels/events/console_event_valdrun_panel.h"
#include "game/dialogs/event/event_description_box.h"
#include "game/dialogs/event/event_status_display.h"
#include "game/dialogs/event/event_year_locked_panel.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/panel_holder.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/user_special_events.h"

namespace game
{

using engine::GamepadButton;

namespace
{

constexpr float contentScale = 1.6f; // of the dialog's parts
constexpr Vector2 pageSize{774, 486};
// The window for the pages begins below the status line, at 6 + 42 = 48.
constexpr float statusY = 6, statusHeight = 42, windowY = statusY + statusHeight, gap = 10;
constexpr Vector2 descriptionSize{pageSize.x, 76};
constexpr float helpIconSize = 24;
// The part below the description begins at 76 + 10 = 86 on the first page.
constexpr float lowerY = descriptionSize.y + gap, belowHeight = 24;
constexpr float lockSize = 36, lockPlace = 62; // in the lower right corner of the picture
constexpr std::int32_t maskLayer = 2;
constexpr float turnTime = 0.25f;

Ref<engine::Drawable> AddBelow(engine::Drawable& to)
{
    constexpr float arrowSize = 14;
    const auto line = New<engine::Drawable>();
    to.addChild(line);
    const auto text
        = engine::AddLabel(*line, game::Text("CONSOLEEVENTEVENTPANEL_VALDRUN_DETAILS_TEXT"_sym, "Valdrun Details"),
            "Zhavarr14", {.outlined = true, .color = ConsoleLook::Pale});
    const auto arrow = engine::AddIcon(*line, "ConsoleModalSectionArrow", {arrowSize, arrowSize});
    arrow->SetTint(ConsoleLook::Arrow);
    engine::Row(8, {text, arrow}).PlaceInMiddleOf({0, pageSize.y - belowHeight, pageSize.x, belowHeight});
    arrow->SetRotation(-90); // round its corner
    arrow->SetX(arrow->X() + arrowSize);
    return line;
}

}

ConsoleModalEventPanel::ConsoleModalEventPanel(ConsoleModalMenuDialog& menu)
    : ConsoleSelectorPanel(menu),
      nothing(engine::AddLabel(*this,
          game::Text("CONSOLEMODALEVENTPANEL_NO_EVENTS_TEXT"_sym, "No Events Currently Active."), "Zhavarr36",
          {.outlined = true})),
      content(New<engine::Drawable>()),
      status(New<EventStatusDisplay>()),
      helpIcon(engine::AddIcon(*content, "Icon_InfoBubble", {helpIconSize, helpIconSize})),
      help(New<engine::ConsoleButton>()),
      window(engine::AddBox(*content, {}, Color::Black)),
      pages(New<engine::Drawable>()),
      description(New<EventDescriptionBox>(descriptionSize)),
      progressHolder(New<PanelHolder>()),
      heroHolder(New<PanelHolder>()),
      progress(New<ConsoleEventProgressPanel>()),
      locked(New<EventYearLockedPanel>()),
      hero(New<ConsoleEventValdrunPanel>()),
      below(AddBelow(*pages))
{
    addChild(content);
    content->addChild(status);
    content->addChild(help);
    help->Init(engine::ConsoleButtonData(GamepadButton::Y,
        base::Concat("$ ", game::Text("CHALLENGEDIALOG_HOW_TO_TEXT"_sym, "How to Play/FAQ")), "Zhavarr14", 26));
    content->addChild(pages);
    window->SetMouseEnabled(false);
    window->SetMask(maskLayer);
    // The strip is taller than a page; the mask cuts off whichever page is turned away.
    pages->SetMaskedBy(window);
    pages->addChild(description);
    pages->addChild(progressHolder);
    pages->addChild(heroHolder);
    locked->OnAnswered = Bind<&ConsoleModalEventPanel::YearAnswered>(this);
}

// --- Years

void ConsoleModalEventPanel::Show()
{
    event = UserData::Instance().SpecialEvents().GetActiveEvent();
    nothing->SetVisible(!event);
    content->SetVisible(event);
    if (event)
        status->Init(*event);
    const std::int32_t count = event ? std::int32_t(event->Years.size()) : 0;
    // The rows must exist before one is selected below. Without an event there are none, and
    // YearOf is never reached from here.
    List().SetRows(count, Bind<&ConsoleModalEventPanel::FillRow>(this));
    std::int32_t latestOpen = 0;
    // Rows run from the latest year down, so the first unlocked one found is the latest. If the
    // top row is locked and the next is not, row 1 is selected.
    while (latestOpen < count && !YearOf(latestOpen).Unlocked)
        ++latestOpen;
    List().Select(latestOpen, true); // without one the first year stays selected
}

void ConsoleModalEventPanel::Hide()
{
    ConsoleSelectorPanel::Hide();
    // Closing the holders also matters to YearAnswered, which takes an empty progressHolder to
    // mean that the panel was left.
    status->Close();
    progressHolder->Close();
    heroHolder->Close();
}

void ConsoleModalEventPanel::Update(float elapsed)
{
    if (!event)
        return;
    status->Update(elapsed);
    progressHolder->Update(elapsed);
}

SpecialEventYearData& ConsoleModalEventPanel::YearOf(std::int32_t row) const
{
    // Years is stored with the earliest first and the rows run the other way: of three years, row
    // 0 is Years[2] and row 2 is Years[0]. A row outside the list makes at() throw.
    return *event->Years.at(event->Years.size() - 1 - std::size_t(row));
}

void ConsoleModalEventPanel::FillRow(ConsoleSelectorRow& row, std::int32_t index)
{
    const SpecialEventYearData& year = YearOf(index);
    row.Init({.GraphicID = year.TabGraphics.empty() ? 1 : year.TabGraphics.front(),
        .Name = base::Concat(game::Text("CONSOLEEVENTSELECTORITEM_YEAR_TEXT"_sym, "Year"), " ", year.Year)});
    if (!year.Unlocked)
        row.Extra = engine::AddIcon(row, "Icon_BigLock", {lockSize, lockSize}, {lockPlace, lockPlace});
}

void ConsoleModalEventPanel::RowSelected(std::int32_t row)
{
    const SpecialEventYearData& year = YearOf(row);
    // A locked year puts the unlock panel where the progress would be; ContentButton later tells
    // the two apart by what the holder shows.
    EventYearPanel& first = year.Unlocked ? static_cast<EventYearPanel&>(*progress) : *locked;
    // SetYear counts from 0 and Year from 1, so the row named Year 3 passes 2.
    first.SetYear(*event, year.Year - 1);
    progressHolder->Show(first);
    description->Init(event->Description, game::Text("event_description_title"_sym, "Event Description:"));
    // ContentAxis reads this visibility too: without heroes the second page can't be reached.
    below->SetVisible(!year.Heroes.empty());
    hero->SetYear(*event, year.Year - 1);
    heroHolder->Show(*hero);
    // Turns back at once, or a new year could open on the hero page of the one before.
    TurnTo(Page::Event, true);
}

// Fills the pages again, because the battle goes on behind the menu, and begins with the first.
void ConsoleModalEventPanel::Entering()
{
    status->Init(*event);
    RowSelected(List().Selected());
}

void ConsoleModalEventPanel::YearAnswered()
{
    if (!progressHolder->Shown()) // the player went elsewhere meanwhile
        return;
    // The answer may have unlocked the year, so its row is filled again and loses the lock.
    List().Refresh();
    RowSelected(List().Selected());
    // TurnTo does this only while the content is entered; here it is needed in either case, as the
    // elements may have changed.
    engine::GamepadManager::Instance().RefreshOwner();
}

// --- Pages

void ConsoleModalEventPanel::LayoutContent(const Rect& area)
{
    nothing->SetPosition(area.Center() - Vector2{nothing->TextWidth(), nothing->TextHeight()} / 2);
    content->SetScale(contentScale);
    // Centred by the scaled width: 774 * 1.6 is 1238.4, which in an area 1800 wide leaves 280 on
    // the left after rounding down.
    content->SetPosition({std::floor(area.x + (area.width - pageSize.x * contentScale) / 2), area.y});
    const engine::Arrangement questions = engine::Row(6, {helpIcon, help});
    const float questionsX = pageSize.x - questions.Size().x;
    questions.PlaceIn({questionsX, statusY, questions.Size().x, statusHeight});
    // The status gets the width that the help button and its icon leave, so the two are measured
    // first.
    status->Layout({0, statusY, questionsX, statusHeight});
    window->Sprite().SetAsBox(std::int32_t(pageSize.x), std::int32_t(pageSize.y), Color::Black);
    window->SetPosition({0, windowY});
    pages->SetPosition({0, windowY});
    progressHolder->SetPosition({0, lowerY});
    // Leaves the lowest 24 of the window to the line that points to the hero page: 486 - 86 - 24 =
    // 376.
    progressHolder->Layout(std::int32_t(pageSize.x), std::int32_t(pageSize.y - lowerY - belowHeight));
    // Lies just beyond the first page, at 496 on the strip, and is 466 high. Once the strip has
    // moved up by 486, this leaves a margin of 10 at the top and bottom of the window.
    heroHolder->SetPosition({0, pageSize.y + gap});
    heroHolder->Layout(std::int32_t(pageSize.x), std::int32_t(pageSize.y - 2 * gap));
    // The strip was put back to the first page above, so the open page has to be brought into the
    // window again.
    TurnTo(page, true);
}

void ConsoleModalEventPanel::TurnTo(Page to, bool instant)
{
    page = to;
    // The strip rests at 48 for the first page and at 48 - 486 = -438 for the hero.
    const float y = windowY - (page == Page::Hero ? pageSize.y : 0);
    // Begins at the strip's present place, so turning back in the middle of a turn goes on from
    // there.
    turning.Init(
        Bind(this, [this](float at) { pages->SetY(at); }), engine::SimpleTween::CircEaseOut, pages->Y(), y, turnTime);
    if (instant) {
        // Stopped before the strip is placed, which also ends an earlier turn that would move it
        // away again.
        turning.Stop();
        pages->SetY(y);
    }
    // The other page has other elements, so the gamepad manager must ask for them anew.
    if (Entered())
        engine::GamepadManager::Instance().RefreshOwner();
}

// --- Gamepad

engine::GamepadElements ConsoleModalEventPanel::ContentElements() const
{
    return (page == Page::Hero ? heroHolder : progressHolder)->GetAllGamepadElements();
}

bool ConsoleModalEventPanel::ContentButton(GamepadButton button, engine::GamepadButtonMode mode)
{
    // Acts once for a press: releases and the repeats of a held button are left unhandled, and so
    // is everything while no event runs.
    if (!event || mode != engine::GamepadButtonMode::Down || engine::GamepadManager::Instance().IsRepeatedButtonHold())
        return false;
    if (button == GamepadButton::Y) {
        GameDialogs::Instance().ShowSpecialEventFAQDialog(*event);
        return true;
    }
    // X has a use only while the unlock panel stands in the holder; otherwise it is left to
    // others.
    if (button != GamepadButton::X || progressHolder->Shown() != locked)
        return false;
    locked->AskToUnlock();
    return true;
}

// Beyond the last element of a page comes the other one.
bool ConsoleModalEventPanel::ContentAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    if (axis != engine::GamepadAxis::LeftStick || mode != engine::GamepadAxisMode::Impulse)
        return false;
    const Vector2 way = engine::GamepadUtils::SnapVector(stick);
    // The selection moves within the page as long as it can. Only a push up or down that finds no
    // further element goes on to turn the page; one to the side is used up here.
    if (engine::GamepadManager::Instance().Moved(way, false) || way.y == 0)
        return true;
    // Down leads to the hero if there is one, up to the event. At either end next equals page and
    // the strip stays still.
    const Page next = way.y < 0 && below->Visible() ? Page::Hero : Page::Event;
    if (next != page)
        TurnTo(next, false);
    return true;
}

}
