/*
 * A heading measured by its text: the width runs from the heading's left edge over arrow and gap
 * to the end of the title, while the height is the title's alone.
 */
#pragma once

#include "engine/display/text/uniform_scaled_graphic.h"
#include "game/names.h"

namespace game
{

// A title behind an arrow, over quests.
class SeasonHeading : public engine::Drawable
{
public:
    explicit SeasonHeading(std::string_view font, std::string_view text = {});
    void SetTitle(std::string_view to);
    float TextLeft() const { return title->X(); }
    float Width() const override { return title->X() + title->TextWidth(); }
    float Height() const override { return title->TextHeight(); }

private:
    Ref<engine::UniformScaledGraphic> arrow;
    Ref<engine::Drawable> title;
};

}
