#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/names.h"

namespace engine
{
class ScrollPaneBase;
}

namespace game
{

// A long text that scrolls. Only lines in view have nodes.
class ScrollingTextBox : public engine::Drawable
{
public:
    ScrollingTextBox();
    // Before each showing.
    void Init(std::string_view text, std::int32_t width, std::int32_t height, std::string_view font = "Verdana12",
        std::string_view align = "left");
    void Layout(std::int32_t width, std::int32_t height);
    void SetText(std::string_view to);
    void AddLine(std::string_view line); // scrolls to the line; the next layout drops it
    Event<void()> OnBottomReached; // once after Init

    void ScrollByGamepad(Vector2 stick);
    engine::ScrollPaneBase& ScrollPane() const;
    bool ShowScrollBar() const;
    void SetShowScrollBar(bool to); // the text's width changes at the next layout
    void ResetMask();
    float Width() const override { return float(width); }
    float Height() const override { return float(height); }

private:
    using Lines = engine::ScrollWindow<std::string, engine::Drawable>;

    void Append(std::string_view line);
    void LinesChanged();
    void Write(engine::Drawable& node, const std::string& line) const;
    void Scrolled();

    Ref<Lines> lines;
    Ref<engine::Drawable> measure; // never shown
    std::string text;
    std::string font = "Verdana12";
    std::string align = "left";
    std::int32_t width = 0;
    std::int32_t height = 0;
    bool bottomReached = false;
};

}
