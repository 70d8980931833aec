#pragma once

#include "base/subscriptions.h"
#include "engine/core/simple_timer.h"
#include "game/names.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Fey creatures gather around the hero and later run off again. On both ways they trample all who stand between them.
class FormationCharacterAnimationOshvelUltimate : public FormationCharacterAnimationAttack
{
public:
    explicit FormationCharacterAnimationOshvelUltimate(FormationCharacter&);
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    enum class Way { In, Out };
    struct Creature;

    void CallCreatures();
    void BindRun(Way, std::int32_t firstFrame, std::int32_t lastFrame);
    void Run(Way, float part);
    void Trample(float from, float to);
    void Gathered();
    void ShowWaiting();
    void WaitIsOver();

    std::vector<Ref<Creature>> creatures;
    Set<Ref<MonsterTarget>> trampled; // on this way
    engine::SimpleTimer wait;
    base::Subscriptions whileWaiting;
};

}
