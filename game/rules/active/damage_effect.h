#pragma once

#include "engine/display/forward.h"
#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

// The picture of a rule's damage to a hero. For one slot, once. It lives as long as it plays.
class DamageEffect : public base::Object
{
public:
    // "drop", "from_slot,3", "attack_from_slot", "simple_animation", "lightning"; none for others.
    static Ref<DamageEffect> Make(std::string_view kind, const Json& details);

    void Go(OstvarsGameController&, FormationSlot& target);
    Callback<void(FormationSlot&)> OnDamage; // at the moment of the hit
    Callback<void()> OnDone; // exactly once

protected:
    virtual void Start() = 0;
    void Hit() { OnDamage.CallOnce(*target); }
    void Finish() { OnDone.CallOnce(); }
    void PlaySmoke(Callback<void()> done); // on the target
    Vector2 TargetPosition() const;
    FormationSlot* GetSlot(std::int32_t id) const; // or none
    engine::Drawable& Layer() const;

    OstvarsGameController* controller = nullptr;
    FormationSlot* target = nullptr;
};

}
