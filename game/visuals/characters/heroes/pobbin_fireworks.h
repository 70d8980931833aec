#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/display_tree.h"
#include "game/battle/forward.h"
#include "game/names.h"
#include "game/visuals/characters/aftermath.h"

namespace game
{

// Volleys of fireworks over the battlefield. When the first has burnt down, every monster is hurt once.
class PobbinFireworks : public Aftermath
{
public:
    // Without a damage they deal what the attack would deal at that moment.
    PobbinFireworks(
        HeroAttackInstance&, std::int32_t graphic, std::optional<Quad> damage, Callback<void()> onLastVolley);
    void Go(float delay = 0);

protected:
    void Update(float elapsed) override;

private:
    void AddFirework();

    const std::int32_t graphic;
    const std::optional<Quad> damage;
    const Ref<AttackSource> source;
    const Callback<void()> onLastVolley;
    float passed = 0; // seconds since the first
    std::int32_t volleys = 0;
    bool isNear = false; // the next one, to the party
    bool hasHurt = false;
};

// Pobbin's name in smoke, in the middle between the party and the edge of the screen.
class PobbinTitle : public engine::Drawable
{
public:
    PobbinTitle(OstvarsGameController&, std::int32_t graphic);
    void PlayOnce();
    void Hover(); // until one of these
    void Leave();
    void Vanish(); // at once

private:
    void Float(float seconds);

    Vector2 place;
    engine::SimpleTween tween;
};

}
