#pragma once

#include "game/battle/heroes/forward.h"
#include "game/names.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// The usual melee attack: power up, leap, strike, home. Base of the ultimates of Vostrag, Lindrow and Tobrand.
class FormationCharacterAnimationJumpAttack : public FormationCharacterAnimationAttack
{
public:
protected:
    virtual void Jump(bool useChargeSequence);
    virtual void JumpDone();
    virtual void StartJumpBack();
    void CheckComplete(); // cool down, then complete
    Ref<TargetInfo> target; // may be none
    Vector2 startLoc;
    Vector2 endLoc;
    float jumpTime = 0;
    bool reverseSideJump = false;
    bool jumpCenter = false;
    bool jumpBack = false;
    bool fadeBack = false;
    bool powerupAfterJump = false;
    Callbacks<void()> OnJumpBack; // frame key "jump_back"
    bool IsInPowerUpSequence() const;
};

}
