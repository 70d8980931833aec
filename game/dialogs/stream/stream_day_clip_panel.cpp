/*
 * Shows either a day's clip or a mystery picture with a note that says when to come back. Init
 * chooses between them by whether the day has a clip, and Layout gives both choices the same area
 * inside the frame. Gamepad buttons reach the clip through this panel, which hands them on while
 * the clip can be seen.
 */
#include "game/dialogs/stream/stream_day_clip_panel.h"

#include "engine/core/util/utils_time.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/defs/features/stream_day_def.h"
#include "game/defs/features/stream_def.h"
#include "game/defs/features/stream_week_def.h"
#include "game/dialogs/stream/stream_clip_display.h"
#include "game/dialogs/stream/stream_generic_content_panel.h"
#include "game/game_text.h"

namespace game
{

StreamDayClipPanel::StreamDayClipPanel()
    : panel(New<StreamGenericContentPanel>()),
      note(engine::AddLabel(*this, "", "Verdana16", {.align = "center"})),
      mystery(engine::AddIcon(*this, "", {})),
      clip(New<StreamClipDisplay>())
{
    // The label and the icon became children while the members were being initialised, so the
    // frame has to go in beneath them.
    addChildAt(panel, 0);
    addChild(clip);
    // The clip is told once that it is selected, since this panel passes the buttons to it
    // directly.
    if (engine::IsConsole())
        clip->OnGamepadSelectionChanged(true);
}

void StreamDayClipPanel::Init(StreamDayDef& day)
{
    note->SetVisible(!day.HasClip());
    mystery->SetVisible(!day.HasClip());
    // Done without a clip as well, so that the one shown before does not stay.
    clip->Init(day.ClipUrl, day.ClipStillUrl);
    if (day.HasClip())
        return;
    // Needs the day's links to its week and its stream; the time in the note is worked out here
    // and does not run on by itself.
    mystery->SetGraphicByID(day.Week->Stream->MysteryClipGraphicID);
    engine::ChangeText(*note,
        game::Text("check_back_to_see_your_influence"_sym,
            "Check back after $time to see how your votes influenced the stream!",
            {{"$time", engine::Utils::TimeUntilToWeekdayMonthDay(float(day.Week->TimeToStream()))}}));
}

void StreamDayClipPanel::Layout(std::int32_t width, std::int32_t height)
{
    panel->LayoutWidth(width);
    panel->LayoutTotalHeight(height);
    const auto x = float(panel->ContentX()), y = float(panel->ContentY()), room = float(panel->ContentWidth());
    // With a height of 300 and a content offset of 10, the content is 280 high, the picture 180
    // square, and the note's space begins at 10 + 180 + 8 = 198.
    const float high = float(height) - 2 * y, side = std::floor(0.6f * float(height)), below = y + side + 8;
    mystery->SetSize(side, side);
    mystery->SetPosition({x + (room - side) / 2, y});
    note->SetTextAreaWidth(room);
    note->SetPosition({x, below + (high - below - note->TextHeight()) / 2});
    clip->SetPosition({x, y});
    clip->Layout(std::int32_t(room), std::int32_t(high));
}

float StreamDayClipPanel::Height() const
{
    return panel->Height();
}

bool StreamDayClipPanel::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // False while no clip is visible, so the caller can use the button for something else.
    return clip->Visible() && clip->OnGamepadButton(button, mode);
}

}
