#pragma once

#include "engine/display/node/display_tree.h"
#include "game/battle/forward.h"
#include "game/names.h"
#include "game/visuals/characters/aftermath.h"
#include "game/visuals/characters/formation_character_animation_attack.h"
#include "game/visuals/forward.h"

namespace game
{

// Sends a swarm and waits for its return.
class FormationCharacterAnimationTarvuUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void StopInternal() override;
    void Deactivate(bool finished) override;

private:
    void Send();
    void SwarmIsBack();

    std::int32_t pauseFrame = 0; // held while the swarm is away
};

// Small pointed things that fly out in wide arcs and come back. They hurt each monster that they pass, on the way back
// twice as much.
class TarvuSwarm : public Aftermath
{
public:
    TarvuSwarm(HeroAttackInstance&, const FormationSlot&, Quad damage);
    Callback<void()> OnGone;

protected:
    void Update(float elapsed) override;
    void Ended() override;

private:
    struct Thing {
        float age; // seconds, below 0 before it leaves
        float seconds; // out and back
        float distance;
        float amplitude;
        float angle; // radians
        float above; // the ground
        Vector2 offset; // from the start
        Ref<engine::Drawable> node; // none in headless parties
        Ref<FloatMovement> wobble; // none without the node
        bool Returns() const { return age > seconds / 2; }
    };

    void Fly(Thing&, float elapsed) const;
    static void TakeAway(const Thing&);
    void Pass(float front, std::optional<float> back); // how far it reaches; back: with those that return

    const Vector2 start;
    const Quad damage;
    std::vector<Thing> things;
    std::vector<Weak<Monster>> outward; // monsters that it hasn't passed
    std::vector<Weak<Monster>> homeward; // those that it has passed once
};

}
