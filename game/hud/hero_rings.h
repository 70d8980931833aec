#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"
#include "platform/graphics/forward.h"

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
        enum class Kind : std::uint8_t { Health, Temporary, Attack };
        Arc(Kind, Vector2 radius, float thickness);
        void Set(float from, float to);

    private:
        // The colours across an arc, from its inner to its outer edge. All arcs share the texture.
        static Ref<platform::Texture2D> Strips();

        const Kind kind;
        const Vector2 radius;
        const float thickness;
        const Ref<platform::Texture2D> strips;
        Vector2 drawn;
    };

    const Ref<Arc> healthArc, temporaryArc, attackArc;
};

}
