/*
 * Opens the stream dialog and the video player on the Dialogs layer. The player gets two
 * addresses, for the file and for the site, in that order.
 */
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/open_dialog.h"
#include "game/dialogs/stream/stream_dialog.h"
#include "game/dialogs/stream/video_player_dialog.h"

namespace game
{

StreamDialog& GameDialogs::ShowStreamDialog()
{
    return OpenDialog<StreamDialog>(engine::UseLayer::Dialogs);
}

VideoPlayerDialog& GameDialogs::ShowVideoPlayerDialog(std::string_view fileUrl, std::string_view siteUrl)
{
    return OpenDialog<VideoPlayerDialog>(engine::UseLayer::Dialogs, fileUrl, siteUrl);
}

}
