/*
 * Declares the dialog for acting on a chat user. The parts are built once in the constructor,
 * while the user, handler and message change with each Show().
 */
#pragma once

#include "engine/display/forward.h"
#include "game/dialogs/forward.h"
#include "game/dialogs/framed_dialog.h"
#include "game/names.h"
#include "game/server/forward.h"

namespace game
{

// Actions for a user of the chat, and for one of their messages.
class ChatUserMessageDialog : public FramedDialog
{
public:
    explicit ChatUserMessageDialog(engine::Drawable* parentClip);
    // The message may be null; its text, frame and report button are then left out.
    void Show(ChatUserDef&, ChatHandler&, ChatMessageDef*);

private:
    void Layout();
    void ShowMuted();
    void ToggleMuted();
    void Report();
    void AskToKick();
    void AskToBan();

    Ref<engine::Drawable> name;
    Ref<engine::Drawable> muteLabel;
    Ref<engine::DrawableButton> muteButton;
    Ref<engine::Drawable> messageLabel;
    Ref<engine::Drawable> messageFrame;
    Ref<engine::Drawable> messageText;
    Ref<engine::DrawableButton> reportButton;
    Ref<engine::Drawable> adminLabel;
    Ref<engine::DrawableButton> kickButton;
    Ref<engine::DrawableButton> banButton;
    // Not owned, and null before the first Show(), so the actions must not run earlier.
    ChatHandler* chat = nullptr;
    Ref<ChatUserDef> user;
    Ref<ChatMessageDef> message; // or none
};

}
