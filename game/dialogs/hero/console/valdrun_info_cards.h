#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "game/names.h"

namespace game
{

// Cards in columns that scroll sideways, with arrows where they don't all fit. Places that are left over are empty.
class ValdrunInfoCards : public engine::Drawable
{
public:
    // So many columns are in view. What the cards show is enlarged, since rows of the desktop's sheet are small.
    ValdrunInfoCards(std::int32_t columns, std::int32_t rows, float contentsScale);
    // `make` is asked for what a card shows whenever that comes into view. Long ones are shrunk.
    void SetCards(std::int32_t count, Callback<Ref<engine::Drawable>(std::int32_t, float width)> make);
    void ScrollToStart();
    void Layout(std::int32_t width, std::int32_t height);
    bool OnAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick); // both sticks scroll

private:
    void FillList();
    Ref<engine::Drawable> MakeCard(const std::int32_t& index) const;
    void Step(bool right);
    void Scrolled();

    const std::int32_t columns, rows;
    const float contentsScale;
    const Ref<engine::ScrollWindow<std::int32_t, engine::Drawable>> list;
    const Ref<engine::LeftRightButtons> arrows;
    Callback<Ref<engine::Drawable>(std::int32_t, float width)> makeContents;
    std::int32_t count = 0;
    Vector2 size, card;
};

}
