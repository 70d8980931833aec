#pragma once

#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/visuals/ground/ground_patch.h"

namespace game
{

// A circle of broken ground that slows the monsters in it. It deals no damage.
class EruptingEarth : public GroundPatch
{
public:
    static void Create(OstvarsGameController&, IEffectSource*, Vector2, float radius, float seconds, float interval);

    EruptingEarth(IEffectSource*, EffectDef* slowness);

protected:
    void LookAtMonsters() override;
    void Ended() override;

private:
    void PlaceGraphics(OstvarsGameController&, Vector2 center, float radius);
    void Slow(Monster&);

    const Ref<IEffectSource> source; // nobody else keeps that of an attack
    EffectDef* const slowness; // or none
    Dictionary<Weak<Monster>, Ref<Effect>> slowed;
};

}
