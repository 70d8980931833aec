#pragma once

#include "game/effects/generic/held_animation.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// While monsters attack him Hazzleby is the wolf Gruvlow, with another base attack. The stacks of his pet's ability
// grow then, and shrink otherwise.
class GruvlowHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void Update(float elapsed);
    void BecomeWolf();
    void TakeWolfForm();
    void BecomeHuman();
    void LeaveWolfForm();
    void UpdatePet(float elapsed);
    void CountTimeAtMaximum(float elapsed);

    bool isWolf = false; // or about to be
    HeldAnimation change;
    Ref<Effect> form;
    Ref<Effect> obligations;
    float sinceStack = 0; // seconds
    double timeAtMaximum = 0; // seconds, of the account
};

}
