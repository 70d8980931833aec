#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

class Chest;

// The burst of a chest that opens: two stars, streaks and sparks, and a haze that lingers.
class ChestExplosionEffects : public engine::Drawable
{
public:
    ChestExplosionEffects();
    void Init(Chest& chest); // the one that bursts next; it must be in the tree
    void StartExposion(Callback<void()> done, Callback<void()> midWay = {});

private:
    void SetUpStreaks();
    void SetUpSparks();
    void SetStars(float part);
    void StopSpawning();
    void AtBrightest();
    void StarsGone();
    void HazeGone();

    Ref<engine::Drawable> star;
    Ref<engine::Drawable> smallStar; // beside the chest, half as large
    Ref<engine::Drawable> haze;
    Ref<ParticleSystem> sparks;
    Ref<ParticleSystem> streaks;
    Chest* chest = nullptr; // owns this
    Callback<void()> whenDone;
    Callback<void()> whenMidWay;
    engine::SimpleTween growth;
    engine::SimpleTween hazeFade;
    engine::SimpleTimer spawning;
};

}
