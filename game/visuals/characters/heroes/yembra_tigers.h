#pragma once

#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Yembra calls the tigers that stand beside her, and puts on her mask. If she still has them, they leave first.
class FormationCharacterAnimationYembraTigers : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;
    bool WaitingForCompletion() const { return waits; } // for the end of her last ultimate
    // How they come and go.
    static void Leap(FormationCharacter& tiger, Vector2 to, Callback<void(bool finished)>);

protected:
    void ApplyVisualEffectInternal(Symbol effect, const Json& details, Monster*) override;
    void StopInternal() override;
    void Deactivate(bool finished) override;

private:
    void Play();
    void Played();
    void SetMasked(bool);
    void CallTiger(std::int32_t index);
    void CheckFinished();

    bool waits = false;
    bool played = false;
    std::int32_t leaping = 0; // tigers
};

}
