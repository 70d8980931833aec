#pragma once

#include "base/subscriptions.h"
#include "engine/display/forward.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

// A circle of the battlefield's floor that acts on the monsters in it for a while: base of GroundEffectArea and
// EruptingEarth. It fades in and out, scrolls with the ground, and stops the scenery right before the party, so that
// nobody walks past it. It runs by itself and ends with its time or with the level.
class GroundPatch : public base::Object
{
protected:
    struct Place {
        Vector2 Center;
        float Radius;
        float Seconds;
        float Interval; // between two looks at the monsters
    };

    explicit GroundPatch(Symbol pauseKey) : pauseKey(pauseKey) { }
    void Begin(OstvarsGameController&, const Place&); // after the graphics are placed
    // The place to draw it: lower than its centre if it would cross the upper edge of the ground. Monsters are still
    // sought round the centre.
    Vector2 GraphicsCenter(OstvarsGameController&, const Place&);

    virtual void LookAtMonsters() = 0;
    virtual void Ended() = 0; // takes back what it gave

    OstvarsGameController& Controller() const { return *controller; }
    float GroundTop() const { return groundTop; } // above it lies the scenery; from GraphicsCenter on
    bool Holds(Vector2 point) const { return (point - center).Length() < radius; }

    engine::Drawable& AddGraphic(std::string_view name, engine::Drawable& layer, Vector2);
    void PlayAndRemove(engine::Drawable&); // plays the first sequence once

    base::Subscriptions listen;

private:
    void Update(float elapsed);
    void Scroll(float by);
    void LevelChanged() { age = seconds; }
    void End();
    float Alpha() const;
    void Remove(engine::Drawable&);

    const Symbol pauseKey; // of the scenery
    OstvarsGameController* controller = nullptr;
    Vector2 center;
    Vector2 graphicsCenter;
    float groundTop = 0;
    float radius = 0;
    float seconds = 0;
    float interval = 0;
    float age = 0;
    float untilNextLook = 0;
    std::vector<Ref<engine::Drawable>> graphics;
};

}
