/*
 * Shows the player why something was refused or failed. ShowDenial looks for a reason in the
 * answer and hands it to ShowServerMessage. Without a reason it goes through ShowNoAnswer, which
 * uses a general text and ends in ShowServerMessage too, unless a message box is already open on
 * that layer.
 */
#include "game/user/account/server_message.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/dialogs/message_box.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/generic_confirmation_dialog.h"
#include "game/dialogs/open_dialog.h"
#include "game/game_text.h"

namespace game
{

namespace
{

std::string ReasonOf(const Json& denial)
{
    // The answer's own fields go before those of the nested results, and fail_message before
    // error_msg. An empty text counts as missing, so the search goes on.
    for (const Json& part : {denial, denial["purchase_result"_sym], denial["redeem_result"_sym]})
        for (const Symbol key : {"fail_message"_sym, "error_msg"_sym})
            if (std::string reason = SafeRead::GetString(part, key); !reason.empty())
                return reason;
    return {};
}

}

void ShowServerMessage(std::string_view keyOrText, std::string_view english)
{
    // Above the dialog that asked, whatever its layer.
    OpenDialog<GenericConfirmationDialog>(
        engine::UseLayer::DialogsOver, Text(Symbol(keyOrText), english), ConfirmationOptions{.yesText = "Ok"});
}

void ShowDenial(const Json& answer, std::string_view keyWithoutReason)
{
    if (answer.IsNothing())
        return;
    if (const std::string reason = ReasonOf(answer); reason.empty())
        ShowNoAnswer(keyWithoutReason);
    else
        ShowServerMessage(reason);
}

void ShowNoAnswer(std::string_view key, std::string_view reason)
{
    if (engine::DialogManager::Instance().GetActiveDialog<engine::MessageBox>(engine::UseLayer::DialogsOver))
        return;
    const std::string text = Text(Symbol(key), "Something went wrong");
    ShowServerMessage(reason.empty() ? text : base::Concat(text, "\n\n", reason));
}

}
