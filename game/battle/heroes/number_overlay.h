#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

// A number on a picture, for an overlay's SetManualGraphic.
class NumberOverlay : public engine::Drawable
{
public:
    explicit NumberOverlay(std::int32_t graphicID, std::string_view font = "Zhavarr22");
    void SetNumber(double number, std::int32_t digits = 0); // in the middle
    void PutNumberAbove(); // call it after each SetNumber
    void SetColors(Color inside, Color outline);

private:
    const Ref<engine::Drawable> text;
};

}
