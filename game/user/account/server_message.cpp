#include "game/user/account/server_message.h"

#include "engine/core/text_defines.h"
#include "game/dialogs/game_dialogs.h"

namespace game
{

void ShowServerMessage(std::string_view keyOrText, std::string_view english)
{
    GameDialogs::Instance().ShowGenericConfirmationDialog(
        engine::TextDefines::Instance().GetTextDefineByKey(Symbol(keyOrText), english), {.yesText = "Ok"});
}

}
