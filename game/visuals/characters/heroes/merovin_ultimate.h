#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/display_tree.h"
#include "game/names.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Brings a thunderstorm, and a bolt that jumps from monster to monster. It strikes all before it strikes one again. The
// attack ends with the last strike.
class FormationCharacterAnimationMerovinUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    const Json& Data() const;
    Vector2 Offset(Symbol x, Symbol y, float usualY) const;
    Vector2 PlaceOfTarget() const;
    bool IsDrawn() const;
    void OpenFan();
    void Shoot();
    void FlyToTarget(float seconds, bool turns);
    void MoveBolt(float part);
    void Strike();
    void ShowImpact() const;
    Ref<TargetInfo> ChooseNext();

    Color tint;
    Ref<TargetInfo> target; // none before the bolt flies
    std::vector<Weak<Monster>> struck; // those that it leaves out
    std::int32_t strikes = 0;
    engine::SimpleTween flight; // goes on while the party's timers wait
    Vector2 from;
    bool turnsBolt = false;
    // None in headless parties
    Ref<engine::Drawable> fan;
    Ref<engine::Drawable> bolt;
};

}
