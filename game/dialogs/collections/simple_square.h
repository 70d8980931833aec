#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// The framed box in which most things of the collections stand. Large frames round whole lists are panels
// ("BGStandard").
class SimpleSquare : public engine::Drawable
{
public:
    SimpleSquare();
    virtual void SetSize(std::int32_t width, std::int32_t height);
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }
    // From the top down, or from the left; one colour fills it evenly.
    void SetFillColour(Color start, std::optional<Color> end = {}, bool horizontal = false);
    void SetBorderColour(Color color);
    std::int32_t Padding() const { return padding; }
    void SetPadding(std::int32_t to); // how thick its line is: 1, 2 or 4
    void AddBelowLine(engine::Drawable& picture); // one that reaches to its edges

    // Isn't called when the click drags a list.
    Callback<void()> OnClick;
    Callback<void()> OnMouseIn;
    Callback<void()> OnMouseOut;

protected:
    Ref<engine::Drawable> fill;
    Ref<engine::Drawable> border;

private:
    void DrawFill();
    void Clicked();
    void Entered() { OnMouseIn(); }
    void Left() { OnMouseOut(); }

    Vector2 size;
    std::int32_t padding = 2;
    Color fillStart;
    Color fillEnd;
    bool fillHorizontal = false;
};

}
