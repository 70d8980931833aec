#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/forward.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// In the light of the sun she runs off the right end of the field, hits all whom she passes, and comes back from the
// left.
class FormationCharacterAnimationQuinnavelUltimate : public FormationCharacterAnimationAttack
{
public:
    explicit FormationCharacterAnimationQuinnavelUltimate(FormationCharacter&);
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;
    void JumpUpdate(Vector2 start, Vector2 end, float height, float percent) override;

private:
    void WindUp(float part);
    void Charge();
    void ComeBack();
    void Shine(float strength) const;
    void RaiseDust();
    void HitAllBetween(Vector2 from, Vector2 to);

    engine::SimpleTween windUp;
    bool charges = false;
    Set<Weak<Monster>> hit;
    // None in headless parties
    Ref<engine::Drawable> sunBeam;
    Ref<engine::Drawable> sunSpot;
    Ref<LightningEffect> light; // over the battlefield
    Ref<ParticleSystem> dust;
};

}
