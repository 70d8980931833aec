#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"
#include "game/visuals/characters/aftermath.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

class VashkulFireLine;

// Charges at the first target and strikes all whom he passes. His way burns for a while.
class FormationCharacterAnimationVashkulUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;
    void DoDamage(TargetList&) override;
    void JumpUpdate(Vector2 start, Vector2 end, float height, float percent) override;

private:
    struct Passed {
        float Distance; // from where he begins
        Ref<TargetInfo> Info;
    };

    void Charge();
    void SetFire();
    void Arrive();

    Ref<TargetInfo> aim; // or none
    std::vector<Passed> ahead; // the farthest first
    bool charges = false;
    Weak<VashkulFireLine> fire; // the fire that follows him
};

// Burns along a straight line, and in regular strokes hurts all monsters near it. The party doesn't walk on meanwhile.
class VashkulFireLine : public Aftermath
{
public:
    VashkulFireLine(HeroAttackInstance&, Vector2 start, Quad damage, float interval, std::int32_t graphic);
    void Extend(Vector2 end);

protected:
    void Update(float elapsed) override;

private:
    void Burn();

    const Ref<AttackSource> source;
    const Vector2 start;
    Vector2 end;
    const Quad damage; // of each stroke
    const float interval; // seconds; 0: no strokes
    float untilStroke;
    const std::int32_t graphic;
    std::int32_t flames = 0;
};

}
