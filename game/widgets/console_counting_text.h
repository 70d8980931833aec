#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

class ConsoleCountingText : public engine::Drawable
{
public:
    void SetValues(Quad, double percent, bool animate, std::string_view font = {}, std::string_view align = {});
    void SetInitialValue(Quad, double percent);
    std::string Prefix;
    std::string Postfix;
    Color BaseColor;
    Color ValuePositiveColor;
    Color ValueNegativeColor;
};

}
