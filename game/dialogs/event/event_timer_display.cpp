/*
 * Counts whole seconds down to 0 and shows them with a title above or below. Init sets the time,
 * and Update gathers fractions of a second until one is full, then lowers the count and rewrites
 * the text. Nothing runs by itself, so the owner has to keep calling Update.
 */
#include "game/dialogs/event/event_timer_display.h"

#include "engine/core/util/utils_time.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr float usualWidth = 175, height = 35;
const Color titleColour = Color::FromHex(0x9d8cb8);

}

EventTimerDisplay::EventTimerDisplay()
    : EventTimerDisplay(engine::IsConsole()
              ? game::Text("CONSOLEEVENTTIMERDISPLAY_EVENT_ENDS_TEXT"_sym, "Event ends in:")
              : game::Text("event_ends"_sym, "EVENT ENDS"))
{
    // The constructor delegated to has already laid the parts out with the title below, so after
    // this change Layout must run again.
    isTitleAbove = engine::IsConsole();
    Layout();
}

EventTimerDisplay::EventTimerDisplay(std::string_view titleText)
    : background(engine::AddPanel(*this, "FancyInnerContainerBox", {0, 0, usualWidth, height})),
      title(engine::AddLabel(
          *this, titleText, "Verdana9", {.width = usualWidth, .align = "center", .color = titleColour})),
      text(engine::AddLabel(*this, "", "Verdana11", {.width = usualWidth, .align = "center"}))
{
    Layout();
}

void EventTimerDisplay::Init(OstvarsGameController* of, std::int32_t secondsLeft)
{
    controller = of;
    // An event that is already over gives a negative time, which is shown as 0.
    timeRemaining = std::max(secondsLeft, 0);
    timeFraction = 0;
    ShowTime();
    Layout();
}

void EventTimerDisplay::Update(float elapsed)
{
    // Elapsed time is divided by the party's speed, so the countdown doesn't run faster in a
    // faster game: at speed 2, an elapsed 0.5 counts as 0.25. Without a controller the speed is 1,
    // and the lower bound of 0.01 prevents division by zero.
    const float speed = controller ? controller->GameInstance().CurrentTimeScaleMultiplier() : 1;
    timeFraction += elapsed / std::max(speed, 0.01f);
    if (timeFraction < 1)
        return;
    timeFraction = 0;
    timeRemaining = std::max(timeRemaining - 1, 0);
    ShowTime();
}

void EventTimerDisplay::ShowTime()
{
    const std::string left = engine::Utils::FormatTime(timeRemaining, timeRemaining < 60);
    text->SetText(left, "Verdana11", "center");
    // The larger font has to be set before it can be measured; if its lower edge passes the box's
    // height of 35, the smaller one replaces it.
    if (text->Y() + text->TextHeight() > height)
        text->SetText(left, "Verdana9", "center");
}

void EventTimerDisplay::Layout()
{
    const float titleHeight = std::ceil(title->TextHeight());
    // A title 12 high stands at 35 - 12 - 4 = 19 when below, with the time at 2; when above, it
    // stands at 4 and the time at 14.
    title->SetPosition({0, isTitleAbove ? 4 : height - titleHeight - 4});
    text->SetPosition({0, isTitleAbove ? titleHeight + 2 : 2});
}

void EventTimerDisplay::ForceWidth(std::int32_t width)
{
    background->SetWidth(float(width));
    title->SetTextAreaWidth(float(width));
    text->SetTextAreaWidth(float(width));
    // The text is set again so that the choice of font is made for the new width.
    ShowTime();
}

}
