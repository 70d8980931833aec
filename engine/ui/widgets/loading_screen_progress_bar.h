#pragma once

#include "engine/display/node/drawable.h"
#include "engine/names.h"

namespace engine
{

class LoadingScreenProgressBar : public Drawable
{
public:
    explicit LoadingScreenProgressBar(std::int32_t barWidth);
    void UpdateBar(double fraction);
    void UpdateBar(double progress, double required); // also writes both, or that it is complete

private:
    Ref<Drawable> fill;
    Ref<Drawable> text;
    float fullWidth;
};

}
