#include "game/user/account/server_message.h"

#include "engine/core/text_defines.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/dialogs/message_box.h"
#include "game/dialogs/game_dialogs.h"

namespace game
{

void ShowServerMessage(std::string_view keyOrText, std::string_view english)
{
    GameDialogs::Instance().ShowGenericConfirmationDialog(
        engine::TextDefines::Instance().GetTextDefineByKey(Symbol(keyOrText), english), {.yesText = "Ok"});
}

void ShowNoAnswer(std::string_view key)
{
    if (!engine::DialogManager::Instance().GetActiveDialog<engine::MessageBox>(engine::UseLayer::DialogsOver))
        ShowServerMessage(key, "Something went wrong");
}

}
