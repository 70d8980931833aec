/*
 * Shows a day's clip or, if the day has none, a text in its place, and passes on the news that a
 * picture has come with itself as the argument, so that an owner of several displays knows which
 * one grew.
 */
#include "game/dialogs/stream/stream_clips_day_display.h"

#include "engine/ui/kit.h"
#include "game/defs/features/stream_day_def.h"
#include "game/dialogs/stream/stream_clip_display.h"
#include "game/game_text.h"

namespace game
{

StreamClipsDayDisplay::StreamClipsDayDisplay()
    : noClip(engine::AddLabel(*this, game::Text("STREAMCLIPSPANEL_NO_CLIP_TEXT"_sym, "No clip available"), "Verdana16",
          {.align = "center"})),
      clip(New<StreamClipDisplay>())
{
    IsGamepadTraversible = true;
    addChild(clip);
    clip->OnThumbnailLoaded = Bind<&StreamClipsDayDisplay::ClipLoaded>(this);
}

void StreamClipsDayDisplay::Init(StreamDayDef& shown)
{
    noClip->SetVisible(!shown.HasClip());
    clip->Init(shown.ClipUrl, shown.ClipStillUrl); // without one it forgets what it was loading
}

void StreamClipsDayDisplay::ClipLoaded()
{
    OnClipLoaded(*this);
}

void StreamClipsDayDisplay::Layout(std::int32_t width, std::int32_t height)
{
    clip->Layout(width, height);
    noClip->SetTextAreaWidth(float(width));
    // In a height of 100 a text 20 high starts at 40; with height 0 there is nothing to centre it
    // in, so it stays at the top.
    noClip->SetPosition({0, height > 0 ? (float(height) - noClip->TextHeight()) / 2 : 0});
}

// A day whose clip still waits for its picture shows neither part, hence the 0.
float StreamClipsDayDisplay::Height() const
{
    return clip->Visible() ? clip->Height() : noClip->Visible() ? noClip->TextHeight() : 0;
}

}
