#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// A monster that has all of the required debuffs is stunned, and explodes after a while.
class TeodrinElementalAdeptHandler : public BaseActiveEffectKeyHandler
{
public:
    static float GetElementalAdeptTimer(IEffectSource*); // seconds until it explodes
    static Event<void(Hero&, Monster&)>& ElementalAdeptTriggered(); // a monster of his will explode

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    float Delay() const;
    std::vector<EffectCollectionHandler*> Debuffs() const; // of his other abilities
    void DebuffAdded(EffectCollectionHandler&, IEffectOwner&, Effect&);
    void CheckMonster(IEffectOwner&);
    void Update(float elapsed);
    void Explode(const std::vector<Monster*>&);

    Dictionary<Weak<Monster>, double> countdowns; // seconds
};

}
