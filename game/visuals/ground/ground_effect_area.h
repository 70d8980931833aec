#pragma once

#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/visuals/forward.h"
#include "game/visuals/ground/ground_patch.h"

namespace game
{

// Names of graphics that lie in a ground effect area.
struct GroundGraphics {
    std::vector<std::string> Clouds; // play once and go
    std::vector<std::string> Debris; // plays once and goes
    std::vector<std::string> Primary; // stay
    std::int32_t Density = 0; // of places in a row
};

// A circle on the ground that gives effects to the monsters in it, and takes them away when they leave, die, or it
// ends.
class GroundEffectArea : public GroundPatch
{
public:
    // Areas of one key don't stack on a monster; those without a key do.
    static void Create(OstvarsGameController&, IEffectSource*, Symbol areaKey, Vector2, float radius, float seconds,
        std::vector<EffectDef*>, GroundGraphics);

    GroundEffectArea(IEffectSource*, Symbol areaKey, std::span<EffectDef* const>);

protected:
    void LookAtMonsters() override;
    void Ended() override;

private:
    void PlaceGraphics(OstvarsGameController&, Vector2 center, float radius, const GroundGraphics&);
    bool HasEffect(Monster&, const EffectDef&) const;
    bool IsServedByAnother(Monster&) const;
    void Give(Monster&, EffectDef&);
    void Take(Monster&, const EffectDef&);
    void MonsterGone(ActiveCampaignData&, Monster&);

    const Ref<IEffectSource> source; // nobody else keeps that of an attack
    const Symbol areaKey;
    std::vector<Ref<EffectDef>> effects;
    Dictionary<Weak<Monster>, std::vector<Ref<Effect>>> given; // no empty lists
};

}
