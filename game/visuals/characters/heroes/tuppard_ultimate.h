#pragma once

#include "engine/display/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"
#include "game/visuals/characters/aftermath.h"
#include "game/visuals/characters/formation_character_animation_attack.h"
#include "game/visuals/forward.h"

namespace game
{

// Calls a holy cloud.
class FormationCharacterAnimationTuppardUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;
    // In any party: the cloud has struck, and goes away again.
    static Event<void(std::int32_t partyID)>& UltimateStarted();
    static Event<void(std::int32_t partyID)>& UltimateEnded();
};

// Comes down over the battlefield, strikes the attack's targets, and stays for a while. The pictures follow the time,
// so that it takes as long in headless parties.
class HolyCloud : public Aftermath
{
public:
    HolyCloud(HeroAttackInstance&, Quad damage, float seconds);
    void Go();

protected:
    void Update(float elapsed) override;
    void Ended() override;

private:
    void Strike();
    void Hurt();
    void Leave();
    void AddPictures();
    void Draw();
    void TurnLights();

    const Quad damage;
    const float seconds; // between the strike and its leave
    float passed = 0;
    bool hasStruck = false, hasHurt = false, hasLeft = false;
    std::vector<Ref<MonsterTarget>> struck;
    Ref<engine::Drawable> cloud; // these are none in headless parties
    std::vector<Ref<engine::Drawable>> lights;
    Ref<LightningEffect> darkness;
};

}
