#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace engine
{
class ConsoleButton;
class DrawableWebGraphic;
}

namespace game
{

struct NewsButton;

// The game's news, one at a time: a picture, a text and what can be done about it. A row of numbers chooses.
class NewsPanel : public engine::Drawable
{
public:
    explicit NewsPanel(std::string_view font = "Verdana14"); // of the text
    void Init(UserData&); // shows the newest, which counts as seen from now on
    float Width() const override;
    float Height() const override { return height; }
    void TurnPage(std::int32_t by); // stays within the news
    void ScrollByGamepad(Vector2 stick); // scrolls the text
    Callback<void()> ParentLayout; // the panel's height has changed
    Callback<void()> ShowChangeLog;

private:
    void Select(std::size_t index);
    void Layout();
    void ButtonClicked(const NewsButton& button);

    std::vector<NewsDef*> news; // the oldest first
    std::size_t selected = 0;
    const Ref<engine::Drawable> pictureFrame, textFrame;
    const Ref<engine::DrawableWebGraphic> picture;
    const Ref<engine::Drawable> title, date;
    const Ref<ScrollingTextBox> contents;
    Ref<engine::ConsoleButton> left, right; // on consoles, beside the numbers
    std::vector<Ref<engine::DrawableButton>> numbers, buttons;
    std::string text;
    const std::string font;
    float height = 0;
};

}
