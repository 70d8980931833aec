#pragma once

#include "engine/display/forward.h"
#include "game/names.h"
#include "game/visuals/characters/aftermath.h"

namespace game
{

// Hurts all monsters in it at regular intervals. It drifts with the scenery, which stands still once the pool has
// reached the party.
class AcidPool : public Aftermath
{
public:
    struct Acid {
        Quad DamagePerSecond;
        float Seconds;
        float Interval; // 0: never hurts
    };
    struct Shape {
        Vector2 Size;
        float Slant = 0; // how much x grows with y
    };

protected:
    AcidPool(HeroAttackInstance&, Vector2 center, const Acid&, const Shape&, Symbol hero);
    void Update(float elapsed) override;
    void Ended() override;

    virtual Vector2 PlaceOf(const Monster&) const; // must be in the pool to hurt it
    bool Contains(Vector2, float part = 1) const; // of its size
    float Fading() const; // 1, at last less
    // Only in parties that are drawn, when the picture has loaded.
    void ShowPicture(Ref<engine::Drawable>);
    virtual void Draw();
    virtual void Bubble(float elapsed) = 0;
    void AddBubble(Vector2);

    const Acid acid;
    Vector2 center;
    float passed = 0; // seconds
    float untilBubble = 0;
    Ref<engine::Drawable> picture;

private:
    void Drift(float elapsed);
    void Hurt();

    const Ref<AttackSource> source;
    const Shape shape;
    const Symbol hero; // key that pauses the scenery
    float untilHurt;
};

}
