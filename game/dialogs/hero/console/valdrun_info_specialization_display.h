#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// The specializations that the player has chosen for a hero, one after the other. A click shows the next one at once.
class ValdrunInfoSpecializationDisplay : public engine::Drawable
{
public:
    ValdrunInfoSpecializationDisplay();
    void Init(const Hero& hero); // runs until StopTimers
    void StopTimers();
    void Layout(std::int32_t width, std::int32_t height);

private:
    void ShowCurrent();
    void FadeOut();
    void FadeInNext();
    void Clicked();

    const Ref<engine::Drawable> background, contents, name, description, effects;
    std::vector<Ref<UpgradeDef>> chosen;
    std::size_t current = 0;
    engine::SimpleTimer showing;
    engine::SimpleTween fading;
    Vector2 size;
};

}
