/*
 * Settings for how a tooltip is presented, apart from its contents: side, alignment, size,
 * background, arrow and spacing.
 */
#pragma once

#include "game/names.h"

namespace game
{

// Side of the source.
enum class ToolTipPosition { Below, Left, Right, Above };

enum class ToolTipAlignment { Center, Left, Right, Top, Bottom };

struct ToolTipLook {
    std::string textAlignment;
    float width = -1;
    float height = -1;
    std::string consoleButtonText;
    bool hideBackground = false;
    bool showArrow = false;
    bool reduceSpacing = false;
};

}
