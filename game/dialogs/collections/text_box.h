#pragma once

#include "game/dialogs/collections/simple_square.h"
#include "game/names.h"

namespace game
{

// Texts in a frame.
class TextBox : public engine::Drawable
{
public:
    TextBox();
    void SetTitle(std::string_view to); // empty: none
    void SetBody(std::string_view to);
    void Layout(float width); // as high as its texts
    float Width() const override { return background->Width(); }
    float Height() const override { return background->Height(); }

private:
    Ref<SimpleSquare> background;
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> body;
};

}
