#pragma once

#include "engine/display/play_with_callback.h"
#include "game/battle/forward.h"
#include "game/names.h"
#include "game/visuals/characters/heroes/semparra_summons.h"

namespace game
{

// Calls three urchins.
class FormationCharacterAnimationSemparraUltimateUrchinPranks : public FormationCharacterAnimationSemparraSummons
{
public:
    using FormationCharacterAnimationSemparraSummons::FormationCharacterAnimationSemparraSummons;
    void Start(const AttackRun&) override;
};

// Appears, throws things for a while and leaves.
class Urchin : public SemparraSummon
{
public:
    // Whom any of them has aimed at: others come first.
    struct Victims : base::Object {
        std::vector<Weak<Monster>> monsters;
    };
    Urchin(const Call&, Victims&);
    void Go() override;

protected:
    void Update(float elapsed) override;
    void Ended() override;

private:
    void Aim(MonsterTargetSource&);
    void Play(std::int32_t sequence, void (Urchin::*then)());
    void Arrived();

    const Ref<Victims> victims;
    std::int32_t throwsLeft;
    float cooldown = 0; // seconds
    float secondsLeft = 0; // in which it throws
    engine::PlayWithCallback::CancelFunction playing;
};

}
