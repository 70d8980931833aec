#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace engine
{
class ScrollPaneBase;
}

namespace game
{

class ScrollingTextBox : public engine::Drawable
{
public:
    explicit ScrollingTextBox(std::string_view button = "Chat_ScrollButton", std::string_view track = "ScrollBG",
        std::string_view thumb = "Button_TinyDarkGray");
    void Init(std::string_view, std::int32_t width, std::int32_t height, std::string_view font = "Verdana12",
        std::string_view align = "left");
    void Layout(std::int32_t width, std::int32_t height);
    void SetText(std::string_view);
    void AddLine(std::string_view); // scrolls to it
    void ScrollByGamepad(float velocity);
    bool ShowScrollBar() const;
    void SetShowScrollBar(bool to);
    engine::ScrollPaneBase& ScrollPane();
    Event<void()> OnBottomReached;
    void ResetMask();
};

}
