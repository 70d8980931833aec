#pragma once

#include "game/dialogs/shop3/graphics/multi_item_display.h"

namespace game
{

// A row of dots, one for each page, of which the current one is bright.
// Nothing in the game makes one yet.
class DotDisplay : public engine::Drawable
{
public:
    DotDisplay();
    void Init(std::int32_t count); // the first is selected
    // Growing amounts from 0 to 1 fade from the selected dot to this one, which is selected at 1.
    void SetSelected(std::int32_t dot, float amount);
    void Layout(float gap, float scale);
    void Clear();
    float Width() const override { return row->Width(); }
    float Height() const override { return row->Height(); }

private:
    void SetDotAlpha(std::int32_t dot, float alpha);

    Ref<MultiItemDisplay<engine::Drawable>> row;
    std::vector<Ref<engine::Drawable>> dots; // kept for reuse; the first dotCount are in the row
    std::int32_t dotCount = 0;
    std::int32_t selectedDot = 0;
};

}
