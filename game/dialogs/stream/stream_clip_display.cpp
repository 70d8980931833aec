/*
 * Shows the still picture of a clip in a frame and plays the clip on a click or a gamepad press.
 * Init hides the display and starts loading the picture; only when that succeeds is it shown,
 * placed and reported through OnThumbnailLoaded. Place computes the geometry for both Layout and
 * the finished loading, as either may come first. Play asks the server about the page, and
 * OpenClip acts on the answer.
 */
#include "game/dialogs/stream/stream_clip_display.h"

#include "engine/core/util/utils_geometry.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/drawable_web_graphic.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/dialogs/game_dialogs.h"
#include "game/server/server_requests.h"

namespace game
{

namespace
{

constexpr std::int32_t secondsKept = 60;
constexpr Vector2 border{4, 4}, borders{8, 9}; // of the frame: left and top, both sides
// How opaque the play icon is while the pointer is elsewhere.
constexpr float calm = 0.8f;

void OpenClip(const std::string& page, const Json& answer)
{
    // Without a positive answer the page itself is opened outside the game.
    if (engine::SafeRead::Bool(answer, "okay"_sym))
        GameDialogs::Instance().ShowVideoPlayerDialog(engine::SafeRead::GetString(answer, "video_url"_sym), page);
    else
        Game::Instance().OpenURL(page);
}

}

StreamClipDisplay::StreamClipDisplay()
    : frame(engine::AddPanel(*this, "ContainerBox1")),
      thumbnail(New<engine::DrawableWebGraphic>()),
      playIcon(engine::AddGraphic(*this, "Stream_PlayButton"))
{
    // Index 1 puts the picture over the frame and under the play icon.
    addChildAt(thumbnail, 1);
    // The picture and the icon lie over the frame but take no mouse input, so that clicks and
    // hovering reach the frame, where the listeners are.
    thumbnail->SetMouseEnabled(false);
    playIcon->SetMouseEnabled(false);
    playIcon->SetAlpha(calm);
    engine::DrawableEventDispatcher& events = frame->Events();
    events.MouseClick.Add(Bind<&StreamClipDisplay::Play>(this));
    events.MouseEnter.Add(Bind<&StreamClipDisplay::PointerEntered>(this));
    events.MouseExit.Add(Bind<&StreamClipDisplay::PointerLeft>(this));
    if (engine::IsConsole()) {
        prompt = New<engine::ConsoleButton>();
        prompt->Init(engine::ConsoleButtonData("[X]"));
        prompt->Layout();
        prompt->SetVisible(false);
        addChild(prompt);
    }
    SetVisible(false);
}

void StreamClipDisplay::Init(std::string_view page, std::string_view clipStillUrl)
{
    clipUrl = page;
    // Hides the previous clip's picture, which would no longer match the page that a click opens.
    SetVisible(false);
    thumbnail->LoadFromURL(std::string(clipStillUrl), Bind<&StreamClipDisplay::ThumbnailLoaded>(this), secondsKept);
}

void StreamClipDisplay::ThumbnailLoaded(bool success)
{
    // After a failed load the display stays hidden and the owner isn't told.
    if (!success)
        return;
    // Has to come before Place, which measures the picture only while the display is visible.
    SetVisible(true);
    Place();
    // Called last, so that the owner can already read the final Width and Height.
    OnThumbnailLoaded();
}

void StreamClipDisplay::Layout(std::int32_t width, std::int32_t height)
{
    most = {float(width), float(height)};
    Place();
}

void StreamClipDisplay::Place()
{
    // While hidden, the frame simply takes all the room there is.
    Vector2 size = most;
    if (Visible()) {
        // Back to its own size for measuring, or the scale of an earlier call would be counted in.
        thumbnail->SetScale(1);
        const Vector2 base{thumbnail->Width(), thumbnail->Height()};
        // A side that is still 0, as before the first Layout, stays 0 instead of becoming -8 or
        // -9.
        const Vector2 room{most.x > 0 ? most.x - borders.x : 0, most.y > 0 ? most.y - borders.y : 0};
        const float scale = engine::Utils::FindScaleToFit(base.x, base.y, room.x, room.y);
        thumbnail->SetScale(scale);
        // A picture of 480 by 270 in a room of 240 by 135 gets the scale 0.5, and its frame 248 by
        // 144.
        size = Vector2{base.x * scale, base.y * scale} + borders;
    }
    frame->SetWidth(size.x);
    frame->SetHeight(size.y);
    // A side without a given room starts at 0, since centring in it would give a negative
    // position.
    frame->SetPosition({most.x > 0 ? (most.x - size.x) / 2 : 0, most.y > 0 ? (most.y - size.y) / 2 : 0});
    thumbnail->SetPosition(frame->Position() + border);
    const Rect area{frame->X(), frame->Y(), size.x, size.y};
    engine::Arrangement(playIcon).PlaceInMiddleOf(area);
    if (prompt)
        prompt->SetPosition({area.x + (size.x - prompt->Width()) / 2, area.y + (size.y - prompt->Height()) / 2});
}

float StreamClipDisplay::Width() const
{
    // The size of the frame with its border, which may be smaller than the room passed to Layout.
    return frame->Width();
}

float StreamClipDisplay::Height() const
{
    return frame->Height();
}

void StreamClipDisplay::PointerEntered()
{
    playIcon->SetAlpha(1);
}

void StreamClipDisplay::PointerLeft()
{
    playIcon->SetAlpha(calm);
}

// The server knows where the video of a page is.
void StreamClipDisplay::Play()
{
    // The page is copied into the callback, so an answer that arrives after another Init still
    // opens the page it was asked for.
    ServerRequests::Instance().GetVideo(
        clipUrl, Bind(this, [page = clipUrl](const Json& answer) { OpenClip(page, answer); }));
}

bool StreamClipDisplay::OnGamepadSelectionChanged(bool selected)
{
    // The prompt exists only on consoles; the green tint marks the selection everywhere.
    if (prompt)
        prompt->SetVisible(selected);
    frame->SetTint(selected ? Color{0, 1, 0, 1} : Color::White);
    return true;
}

bool StreamClipDisplay::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // Letting the button go is ignored, so one push sends one request.
    if (button != engine::GamepadButton::X || mode != engine::GamepadButtonMode::Down)
        return false;
    Play();
    return true;
}

}
