#pragma once

#include "engine/display/node/drawable.h"
#include "engine/names.h"
#include "engine/ui/forward.h"

namespace engine
{

class DropShadowText;

// A hero's health, with a second part behind it for the health that a shield adds for a time.
class ConsoleSplitProgressBar : public Drawable
{
public:
    ConsoleSplitProgressBar(
        std::string_view border, std::string_view background, std::string_view bar, std::string_view secondBar);
    void Init(double amount, double maximum, double second);
    void Layout(float width, float height);

    float BorderHeight = 34; // unscaled

private:
    void Measure();
    void UpdateBars();

    Ref<Drawable> background;
    std::array<Ref<ProgressBar>, 2> bars; // masks of the graphics
    std::array<Ref<Drawable>, 2> graphics;
    Ref<Drawable> border;
    Ref<DropShadowText> text;
    Vector2 borderThickness;
    Vector2 barSize;
    Vector2 wanted{-1, -1}; // size of the last layout
    double amount = 0;
    double maximum = 0;
    double second = 0;
};

}
