#pragma once

#include "engine/display/forward.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace engine
{
class DrawableAnimator;
}

namespace game
{

// The picture of a patch of fire: sparks fly out of its middle and light small fires. Its user moves it.
class OphriFlames : public base::Object
{
public:
    explicit OphriFlames(OstvarsGameController& party) : party(party) { }
    void Light(Vector2 middle, float radius, const Json& sparks);
    void Update(float scrolled, float secondsLeft); // the flames shrink in the last second
    void GoOut();

private:
    struct Flame {
        Ref<engine::Drawable> node;
        float size;
    };
    void SparkLands(Vector2);

    OstvarsGameController& party;
    std::vector<Flame> flames;
    std::vector<Weak<engine::DrawableAnimator>> puffs; // these play once
    float part = 1; // of their size
    bool out = false;
};

}
