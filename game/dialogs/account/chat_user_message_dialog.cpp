/*
 * Shows a chat user, optionally with one of their messages, and offers to mute or report them;
 * admins can also time out or ban. Show() stores the user, the handler and the message, sets what
 * is visible and enabled, and then calls Layout(), which gives rows to the same parts. The buttons
 * act on this stored state through the chat handler. Kicking and banning ask first, while muting
 * and reporting take effect at once.
 */
#include "game/dialogs/account/chat_user_message_dialog.h"

#include "engine/ui/kit.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/game_text.h"
#include "game/server/chat_handler.h"
#include "game/server/chat_message_def.h"
#include "game/server/chat_user_def.h"

namespace game
{

namespace
{

constexpr std::int32_t width = 500;
constexpr float edge = 24;
constexpr std::string_view font = "Zhavarr20";
constexpr Vector2 buttonSize{130, 34}, reportSize{180, 34};

}

ChatUserMessageDialog::ChatUserMessageDialog(engine::Drawable* parentClip)
    : FramedDialog(parentClip, "Chat User", {width, 300})
{
    name = engine::AddLabel(*this, "", font);
    muteLabel = engine::AddLabel(*this, game::Text("mute_colon"_sym, "Mute:"), font);
    // The English label is a placeholder; ShowMuted() sets the translated one on each Show().
    muteButton = engine::AddButton(*this, "Button_SimpleRed", "Mute", buttonSize);
    messageLabel = engine::AddLabel(*this, game::Text("MESSAGE_TEXT"_sym, "Message:"), font);
    messageFrame = engine::AddPanel(*this, "BGThin");
    // The width is 500 - 2 * 24 - 20 = 432. Together with the frame's padding of 10 on both sides
    // this fills the 452 that Layout() gives the frame.
    messageText = engine::AddLabel(*this, "", "Zhavarr12", {.width = float(width) - 2 * edge - 20});
    reportButton = engine::AddButton(*this, "Button_SimpleRed", "Report and Mute", reportSize);
    adminLabel = engine::AddLabel(
        *this, game::Text("CHATUSERMESSAGEDIALOG_ADMIN_ACTIONS_TEXT"_sym, "Admin Actions"), "Zhavarr16");
    kickButton = engine::AddButton(*this, "Button_SimpleRed", "Timeout", buttonSize);
    banButton = engine::AddButton(*this, "Button_SimpleRed", "Ban", buttonSize);
    muteButton->OnClick = Bind<&ChatUserMessageDialog::ToggleMuted>(this);
    reportButton->OnClick = Bind<&ChatUserMessageDialog::Report>(this);
    kickButton->OnClick = Bind<&ChatUserMessageDialog::AskToKick>(this);
    banButton->OnClick = Bind<&ChatUserMessageDialog::AskToBan>(this);
}

// One dialog serves all users, so everything that depends on the user, the message or the rights
// is set anew here. The handler is kept as a plain pointer and must outlive its use by the
// buttons.
void ChatUserMessageDialog::Show(ChatUserDef& shownUser, ChatHandler& handler, ChatMessageDef* shownMessage)
{
    user = &shownUser;
    chat = &handler;
    message = shownMessage;
    // Names and messages are typed by users, so markup is taken out before they reach the labels.
    engine::ChangeText(*name, game::Text("NAME_TEXT"_sym, "Name:") + " " + WithoutMarkup(user->Name));
    engine::ChangeText(*messageText, message ? WithoutMarkup(message->Message) : "");
    // Players can't mute or report themselves. This also enables the report button again after
    // Report() has switched it off.
    const bool isOther = user->ID != chat->UserID;
    muteButton->SetEnabled(isOther);
    reportButton->SetEnabled(isOther);
    // Without a message there is nothing to quote or report. This keeps Report() from being
    // clicked while the message is null.
    for (engine::Drawable* const part :
        std::initializer_list<engine::Drawable*>{messageLabel, messageFrame, messageText, reportButton})
        part->SetVisible(message != nullptr);
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{adminLabel, kickButton, banButton})
        part->SetVisible(chat->IsAdminUser());
    // The button gets its label before the rows are placed.
    ShowMuted();
    Layout();
    ShowDialog();
}

// Places the rows for the current state and fits the dialog's height to them. The conditions must
// match those in Show(); otherwise a visible part would get no place, or a hidden one would leave
// a gap.
void ChatUserMessageDialog::Layout()
{
    std::vector<engine::Arrangement> rows{name, engine::Row(10, {muteLabel, muteButton})};
    if (message) {
        rows.emplace_back(messageLabel);
        rows.push_back(engine::Framed(messageFrame, 10, messageText, {float(width) - 2 * edge, 0}));
        rows.emplace_back(reportButton);
    }
    if (chat->IsAdminUser())
        rows.push_back(engine::Row(20, {adminLabel, kickButton, banButton}));
    const Vector2 place{edge, Frame().BottomOfTitleBar() + edge};
    const Vector2 size = engine::Column(15, std::move(rows)).PlaceAt(place);
    Resize({width, place.y + size.y + edge});
}

// --- Actions

void ChatUserMessageDialog::ShowMuted()
{
    // The label names what a click will do, not the present state: a muted user gets "Unmute".
    muteButton->SetButtonText(
        chat->IsUserMuted(user->ID) ? game::Text("UNMUTE_TEXT"_sym, "Unmute") : game::Text("mute"_sym, "Mute"));
}

void ChatUserMessageDialog::ToggleMuted()
{
    if (chat->IsUserMuted(user->ID))
        chat->UnmuteUser(user->ID);
    else
        chat->MuteUser(user->ID);
    // Asks the handler again, so the label follows what it now holds.
    ShowMuted();
}

void ChatUserMessageDialog::Report()
{
    // Needs a message; the button is visible just when there is one.
    chat->ReportMessage(*message);
    GameDialogs::Instance().ShowPrettyMessageBox(
        game::Text("CHATUSERMESSAGEDIALOG_THIS_MESSAGE_TEXT"_sym,
            "This message has been reported. Appropriate action will be taken."),
        {}, game::Text("CLOSE_TEXT"_sym, "Close"));
    // Prevents a second report of the same message until the next Show().
    reportButton->SetEnabled(false);
    // ToggleMuted() would unmute a user who is already muted, so it is called just for the others.
    if (!chat->IsUserMuted(user->ID))
        ToggleMuted();
}

void ChatUserMessageDialog::AskToKick()
{
    // The id is copied when the question is asked. If the dialog shows someone else before the
    // answer comes, the kick still goes to the user that the question was about.
    GameDialogs::Instance().ShowPrettyMessageBox(game::Text("want_to_kick"_sym, "Are you sure you want to kick?"),
        "Yes", "Oops", Bind(this, [this, id = user->ID](bool ok) {
            if (ok)
                chat->KickUser(id);
        }));
}

void ChatUserMessageDialog::AskToBan()
{
    // Keeps the id for the same reason as AskToKick(); any answer but yes does nothing.
    GameDialogs::Instance().ShowPrettyMessageBox(game::Text("want_to_ban"_sym, "Are you sure you want to ban?"), "Yes",
        "Oops", Bind(this, [this, id = user->ID](bool ok) {
            if (ok)
                chat->BanUser(id);
        }));
}

}
