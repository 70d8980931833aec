#pragma once

#include "engine/display/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/visuals/characters/formation_character_animation_attack.h"
#include "game/visuals/movement/leap_movement.h"

namespace game
{

// Base of the ultimates of a hero who is two persons in turn. The one who rests comes and strikes, and the run ends
// when he leaps to their slot.
class FormationCharacterAnimationPartnerUltimate : public FormationCharacterAnimationAttack
{
public:
    void Start(const AttackRun&) override;

protected:
    FormationCharacterAnimationPartnerUltimate(FormationCharacter&, std::size_t form);
    void WhenPartnerLoaded(Callback<void()>); // at once if his graphic is there
    void ShowPartner(Vector2);
    void MovePartner(Vector2);
    void PartnerAttacks(float speedBack);
    virtual void PartnerStrikes() = 0; // at the attack's damage frame
    void Deactivate(bool finished) override;

    const Ref<engine::Drawable> partner;

private:
    const HeroDef& PartnerDef() const; // of a hero without forms his own
    std::int32_t PartnerGraphic() const;
    void Strike();

    const std::size_t form;
    std::int32_t special = 0; // the sequence
    bool struck = false;
    LeapMovement leapToSlot;
};

}
