#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/display_tree.h"
#include "game/names.h"
#include "game/visuals/characters/formation_character_animation_attack.h"
#include "game/visuals/forward.h"

namespace game
{

// Kessim opens a flask of fire, from which a giant fist falls on the monsters.
class FormationCharacterAnimationKessimUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    void OpenFlask();
    void PutFlaskDown();
    void DropFist();
    void Land();
    void Strike();
    void FadeFist();
    void CloseFlask();

    struct Cloud; // what differs between the flask, the fall and the impact
    void Burn(const Cloud& ofFire, const Cloud& ofSmoke, engine::Drawable& parent);
    void SetSpawnRate(float);
    void StopBurning();

    engine::SimpleTween flaskTween;
    engine::SimpleTween fistTween;
    Ref<engine::Drawable> fist; // these: none in headless parties
    Ref<engine::Drawable> shakenFist; // inside it
    Ref<ParticleSystem> fire;
    Ref<ParticleSystem> smoke;
};

}
