/*
 * Runs a clip from request to end: Show mutes the game and starts the player while the frame and
 * picture stay hidden. The player then calls back, either to lay out and reveal them at the clip's
 * real size, or to close the dialog and open the clip's page. Hide undoes what Show began,
 * stopping the clip and giving the game its sound back.
 */
#include "game/dialogs/stream/video_player_dialog.h"

#include "engine/core/sound_player.h"
#include "engine/core/util/utils_geometry.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_transitioner.h"
#include "engine/ui/gamepad/gamepad_bottom_context_menu.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/app/idle_video_player.h"
#include "game/game_text.h"
#include "game/user/account/user_analytics_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_options.h"

namespace game
{

namespace
{

constexpr float border = 10, closeEdge = 4;

// Nothing of it is saved: the player's own setting stays.
void SilenceGame(bool silent)
{
    // The volumes are set again after each change of the mute, on the way in and on the way out.
    engine::MusicChannel::SetMute("video", silent);
    UserOptions::Instance().SetVolumes();
}

}

VideoPlayerDialog::VideoPlayerDialog(engine::Drawable* parentClip)
    : Dialog(parentClip),
      frame(engine::AddPanel(*this, "BGThick")),
      player(New<IdleVideoPlayer>())
{
    addChild(player);
    player->OnVideoLoaded.Add(Bind<&VideoPlayerDialog::VideoLoaded>(this));
    player->OnVideoFailed.Add(Bind<&VideoPlayerDialog::VideoFailed>(this));
    if (engine::IsConsole())
        SetBottomContextMenu({}, true, "ConsoleContextBG", true, game::Text("CLOSE_TEXT"_sym, "Close"));
    else {
        closeButton = engine::AddButton(*this, "UI_CloseButton", "");
        closeButton->OnClick = Bind<&VideoPlayerDialog::Close>(this);
    }
    SetClickBackgroundToClose(true);
}

void VideoPlayerDialog::Show(std::string_view fileUrl, std::string_view siteUrl)
{
    page = siteUrl;
    UserData::Instance().AnalyticsHandler().SendPlayStreamClip();
    SilenceGame(true);
    ShowParts(false);
    // The parts are hidden before the player starts, because VideoLoaded shows them again and has
    // to have the last word.
    player->PlayVideo(fileUrl, siteUrl);
    Layout();
    ShowDialog(true);
}

void VideoPlayerDialog::Hide(bool)
{
    // A second call while the dialog is closed or closing ends here, so the clip stops and the
    // mute is lifted once for a showing.
    if (!Active() || IsHiding())
        return;
    player->StopVideo();
    SilenceGame(false);
    Dialog::Hide(true);
}

void VideoPlayerDialog::ShowParts(bool show)
{
    // A part that doesn't exist is skipped. The close button isn't in the list, so it stays usable
    // while the clip loads.
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{frame, player, BottomContextMenu()})
        if (part)
            part->SetVisible(show);
}

void VideoPlayerDialog::VideoLoaded()
{
    // Show could only lay out for the screen's size. The clip's size is known now, and the
    // position is taken after it has been applied.
    Layout();
    SetPosition(Transitioner->GetTargetPosition());
    ShowParts(true);
}

void VideoPlayerDialog::VideoFailed()
{
    Close();
    if (!page.empty())
        Game::Instance().OpenURL(page);
}

void VideoPlayerDialog::Layout()
{
    const GameSettings& settings = GameSettings::Instance();
    const Vector2 screen = engine::EngineSettings::Instance().ScreenSize();
    // The width is 0 until a clip has loaded; the screen's size stands in for it, so that there is
    // no scaling from nothing.
    const Vector2 video = player->VideoWidth() > 0 ? Vector2{player->VideoWidth(), player->VideoHeight()} : screen;
    const float scale = engine::Utils::FindScaleToFit(video.x, video.y, screen.x - 2 * float(settings.UnsafeSpaceEnd()),
        screen.y - 2 * float(settings.UnsafeSpaceSide()));
    // With a scale of 1.5, a clip of 1280 by 720 makes a dialog of 1920 by 1080; the player gets
    // 1900 by 1060 of it, a border of 10 on each side.
    DialogWidth = std::int32_t(video.x * scale);
    DialogHeight = std::int32_t(video.y * scale);
    frame->SetWidth(float(DialogWidth));
    frame->SetHeight(float(DialogHeight));
    player->SetPosition({border, border});
    player->Layout(DialogWidth - std::int32_t(2 * border), DialogHeight - std::int32_t(2 * border));
    if (closeButton)
        closeButton->SetPosition({float(DialogWidth) - closeEdge - closeButton->Width(), closeEdge});
    else
        LayoutBottomContextMenu();
}

void VideoPlayerDialog::ResolutionChanged(std::int32_t width, std::int32_t height)
{
    Layout();
    Dialog::ResolutionChanged(width, height);
}

bool VideoPlayerDialog::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // The player is asked first; the dialog gets only those buttons that the player leaves
    // unhandled.
    return player->OnGamepadButton(button, mode) || Dialog::OnGamepadOwnerButton(button, mode);
}

bool VideoPlayerDialog::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    return player->OnGamepadAxis(axis, mode, stick) || Dialog::OnGamepadOwnerAxis(axis, mode, stick);
}

}
