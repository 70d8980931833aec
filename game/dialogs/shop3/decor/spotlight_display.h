#pragma once

#include "game/dialogs/shop3/box.h"

namespace game
{

// Opens the film about a hero in the browser, after a question.
class SpotlightDisplay : public Box
{
public:
    SpotlightDisplay();
    void Init(const HeroDef& hero);
    void Layout(float width, float height, float scale) override;

private:
    void PointedAt();
    void PointedAway();
    void AskToOpen();

    Ref<engine::Drawable> playButton;
    Ref<engine::ScalingText> text;
    std::string address;
};

}
