#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/display_tree.h"
#include "game/battle/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// Lies on the ground, which scrolls. It does nothing before it has dripped out.
class GreasePuddle : public engine::Drawable
{
public:
    GreasePuddle(Area&, Vector2);
    void Drip();
    void SetBurning(bool);
    void FadeOut(); // removes the puddle at the end
    void Scroll(float elapsed);
    bool Active() const { return active; }
    bool Burning() const { return burning; }
    bool Covers(const Monster&) const;

    Dictionary<Weak<Monster>, std::vector<Ref<Effect>>> Caught; // what it does to those in it

private:
    void Lie();

    Area& area;
    bool active = false;
    bool burning = false;
    engine::SimpleTween fade;
};

}
