#pragma once

#include "engine/display/node/display_tree.h"
#include "engine/names.h"

namespace engine
{

class LoadingScreenProgressBar : public Drawable
{
public:
    explicit LoadingScreenProgressBar(std::int32_t barWidth);
    void UpdateBar(double fraction);
    void UpdateBar(double progress, double required);
};

}
