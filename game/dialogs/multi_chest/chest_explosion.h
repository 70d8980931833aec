#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// A burst of light that grows and shrinks again. A new one begins from nothing.
// Nothing in the game makes one yet.
class ChestExplosion : public engine::Drawable
{
public:
    ChestExplosion();
    void StartExplosion();

private:
    void Show(float part);
    void Shrink();
    void Gone();

    Ref<engine::Drawable> light;
    engine::SimpleTween growth;
};

}
