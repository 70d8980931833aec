/*
 * Opens the dialogs for account transfer, referrals and chat messages, passing the arguments on
 * unchanged.
 */
#include "game/dialogs/account/account_transfer_dialog.h"
#include "game/dialogs/account/chat_user_message_dialog.h"
#include "game/dialogs/account/recruit_a_friend_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/open_dialog.h"

namespace game
{

using engine::UseLayer;

// This and the referrals dialog go to DialogsOver, while the chat dialog goes to Dialogs.
AccountTransferDialog& GameDialogs::ShowAccountTransferDialog()
{
    return OpenDialog<AccountTransferDialog>(UseLayer::DialogsOver);
}

RecruitAFriendDialog& GameDialogs::ShowReferralsDialog(ReferralRewardDef& programme, MarketingPromotionDef* promotion)
{
    return OpenDialog<RecruitAFriendDialog>(UseLayer::DialogsOver, programme, promotion);
}

// message is the one argument that may be null; it is passed on unchecked.
ChatUserMessageDialog& GameDialogs::ShowUserMessageDialog(ChatUserDef& user, ChatHandler& chat, ChatMessageDef* message)
{
    return OpenDialog<ChatUserMessageDialog>(UseLayer::Dialogs, user, chat, message);
}

}
