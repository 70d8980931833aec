#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"
#include "game/server/forward.h"

namespace game
{

// A line of the chat, or the name of a user.
class ChatMessageItem : public engine::Drawable
{
public:
    ChatMessageItem(ChatMessageDef&, float width);
    float Height() const override { return text->TextHeight(); }
    Callback<void(ChatMessageDef&)> OnClick;

private:
    void Clicked() { OnClick(*message); }

    Ref<ChatMessageDef> message;
    Ref<engine::Drawable> text;
    Ref<engine::Drawable> clickRegion;
};

}
