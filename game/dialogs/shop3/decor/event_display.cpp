/*
 * Draws a box with a heading on top, an event's logo in the middle and a running countdown below.
 * Init hands over the logo and the time, Layout places the three, and Clear stops the countdown.
 * When the time runs out the box hides itself.
 */
#include "game/dialogs/shop3/decor/event_display.h"

#include "engine/display/scaling_text.h"
#include "engine/ui/kit.h"
#include "game/game_text.h"

namespace game
{

namespace
{

Ref<engine::ScalingText> AddText(engine::Drawable& to)
{
    const auto text = New<engine::ScalingText>(engine::ScalingText::Effect::Outline);
    to.addChild(text);
    return text;
}

}

EventDisplay::EventDisplay()
    : logo(engine::AddIcon(Content(), "", {100, 50})),
      heading(AddText(Content())),
      timeText(AddText(Content())),
      countdown(*timeText)
{
    heading->SetText(game::Text("next_event"_sym, "Next Event"), "Verdana14", "center");
    timeText->SetText("", "Verdana14", "center");
    countdown.OnOver = Bind(this, [this] { SetVisible(false); });
}

void EventDisplay::Init(std::int32_t logoGraphicID, const engine::SimpleTimeRemaining& left)
{
    logo->SetGraphicByID(logoGraphicID);
    countdown.Init(left, "$time");
}

void EventDisplay::Layout(float width, float height, float scale)
{
    // The texts take a row each and the logo gets the rest: at scale 1 and a content height of
    // 148, its room is 100 high, from 24 to 124, where the time begins.
    const float margin = 4 * scale, line = 20 * scale;
    Box::Layout(width, height, scale);
    const float room = ContentWidth - 2 * margin;
    logo->SetSize(room, ContentHeight - 2 * (line + margin), 4);
    logo->SetPosition({margin, line + margin});
    heading->LayoutSize(room, line, "center");
    heading->SetPosition({margin, margin});
    timeText->LayoutSize(room, line, "center");
    timeText->SetPosition({margin, ContentHeight - margin - line});
}

void EventDisplay::Clear()
{
    Box::Clear();
    countdown.Stop();
    logo->Clear();
}

}
