#pragma once

#include "engine/display/node/display_tree.h"
#include "engine/names.h"

namespace engine
{

class ConsoleSplitProgressBar : public Drawable
{
public:
    ConsoleSplitProgressBar(
        std::string_view border, std::string_view background, std::string_view bar, std::string_view secondBar);
    void Init(double amount, double maximum, double second);
    void Layout(float width, float height);
    float BorderHeight = 0;
};

}
