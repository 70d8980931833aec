#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

// The circle below a hero, with thin arcs along its far edge: health and temporary hit points outside, the base
// attack's cooldown inside.
class HeroRings : public engine::Drawable
{
public:
    HeroRings();
    void SetHealth(double health, double maxHealth, double temporary);
    void SetAttack(float part); // 1: ready

private:
    // Part of an ellipse with an edge of ink. Its ends are parts of the whole arc.
    class Arc : public engine::Drawable
    {
    public:
        Arc(Vector2 radius, float thickness, const Color&);
        void Set(float from, float to);

    private:
        const Vector2 radius;
        const float thickness;
        const Color color;
        Vector2 drawn;
    };

    const Ref<Arc> healthArc, temporaryArc, attackArc;
};

}
