#include "game/user/account/server_message.h"

#include "engine/core/text_defines.h"
#include "engine/foundation/safe_read.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/dialogs/message_box.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/generic_confirmation_dialog.h"
#include "game/dialogs/open_dialog.h"

namespace game
{

void ShowServerMessage(std::string_view keyOrText, std::string_view english)
{
    // Above the dialog that asked, whatever its layer.
    OpenDialog<GenericConfirmationDialog>(engine::UseLayer::DialogsOver,
        engine::TextDefines::Instance().GetTextDefineByKey(Symbol(keyOrText), english),
        ConfirmationOptions{.yesText = "Ok"});
}

void ShowDenial(const Json& answer)
{
    if (const auto reason = SafeRead::FindString(answer, "fail_message"_sym))
        ShowServerMessage(*reason);
}

void ShowNoAnswer(std::string_view key)
{
    if (!engine::DialogManager::Instance().GetActiveDialog<engine::MessageBox>(engine::UseLayer::DialogsOver))
        ShowServerMessage(key, "Something went wrong");
}

}
