#pragma once

#include "engine/display/forward.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

// Darkens the far part of the area where monsters are: black at the edge, fading towards the party.
class GradientDarknessOverlay : public base::Object
{
public:
    GradientDarknessOverlay();

    void ReadData(const Json&); // only what it has
    void Show(OstvarsGameController&);
    void Hide();

private:
    void Resize();

    float partOfMonsterArea = 0.85f;
    float partAsGradient = 0.6f; // of the darkness
    float alpha = 0.9f;
    const Ref<engine::Drawable> darkness;
    const Ref<engine::Drawable> gradient;
    OstvarsGameController* controller = nullptr;
};

}
