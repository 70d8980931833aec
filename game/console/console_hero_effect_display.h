#pragma once

#include "base/subscriptions.h"
#include "engine/display/node/drawable.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// The formation abilities that reach a hero, as a row of boxes; the last one counts those that find no room.
class ConsoleHeroEffectDisplay : public engine::Drawable
{
public:
    ConsoleHeroEffectDisplay();
    void Init(Hero*); // follows him; or none
    void Layout(float width, float height);

private:
    void Show();
    void PlaceIcons();

    struct Box {
        Ref<engine::Drawable> Background;
        // Shown if the box has an ability
        Ref<engine::Drawable> Border;
        Ref<engine::UniformScaledGraphic> Ability, Arrow;
    };
    std::array<Box, 6> boxes;
    Ref<engine::Drawable> more;
    Weak<Hero> hero;
    base::Subscriptions listen;
    float boxSize = 64;
};

}
