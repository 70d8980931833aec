#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/names.h"
#include "game/server/forward.h"

namespace game
{

class ChatMessageItem;

// The messages of a chat room, or its users.
class ChatList : public engine::Drawable
{
public:
    explicit ChatList(std::int32_t maskLayer);
    void Layout(std::int32_t width, std::int32_t height);
    void Add(Ref<ChatMessageDef>); // the oldest ones go; who reads the last ones sees it
    void SetRows(std::vector<Ref<ChatMessageDef>>);
    void ScrollToStart();
    void ScrollToEnd();
    float Height() const override { return size.y; }
    Callback<void(ChatMessageDef&)> OnClicked;

private:
    using Window = engine::ScrollWindow<Ref<ChatMessageDef>, ChatMessageItem>;

    Ref<ChatMessageItem> MakeRow(const Ref<ChatMessageDef>&);
    void Fill();
    void AddToWindow(const Ref<ChatMessageDef>&);
    void RowClicked(ChatMessageDef&);

    Ref<engine::Drawable> background;
    Ref<Window> window;
    std::vector<Ref<ChatMessageDef>> rows;
    float rowWidth = 0;
    Vector2 size;
};

}
