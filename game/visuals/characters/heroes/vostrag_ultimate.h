#pragma once

#include "engine/display/forward.h"
#include "game/names.h"
#include "game/visuals/characters/aftermath.h"
#include "game/visuals/characters/heroes/jump_attack.h"

namespace game
{

// After the strike the hero leaps before his party, and spits a pool of acid.
class FormationCharacterAnimationVostragUltimate : public FormationCharacterAnimationJumpAttack
{
public:
    using FormationCharacterAnimationJumpAttack::FormationCharacterAnimationJumpAttack;
    void Start(const AttackRun&) override;

protected:
    void StartJumpBack() override;

private:
    float WhereToSpitFrom() const; // x
    void Retch();
    void Spit();

    bool hasSpat = false; // in this run
};

// Hurts all monsters in it at regular intervals. It drifts with the scenery, which stands still once the pool has
// reached the party.
class AcidVomitPool : public Aftermath
{
public:
    struct Acid {
        Quad DamagePerSecond;
        float Seconds;
        float Interval; // 0: never hurts
    };
    AcidVomitPool(HeroAttackInstance&, Vector2 center, const Acid&);

protected:
    void Update(float elapsed) override;
    void Ended() override;

private:
    bool Contains(Vector2, float part = 1) const; // of its size
    void Drift(float elapsed);
    void Hurt();
    void Draw();
    void Bubble(float elapsed);
    void AddBubble(Vector2);

    const Ref<AttackSource> source;
    const Acid acid;
    const float scale; // of the grown pool
    Vector2 center;
    float passed = 0; // seconds
    float untilHurt;
    float untilBubble;
    Ref<engine::Drawable> puddle; // none where nobody sees it
};

}
