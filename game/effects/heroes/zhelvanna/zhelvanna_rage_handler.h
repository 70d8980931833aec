#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/play_with_callback.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class ZhelvannaRisingFuryHandler;

// With enough fury the hero rages, and the more the longer it lasts. Between two attacks she takes a beast's form,
// which has another base attack.
class ZhelvannaRageHandler : public BaseActiveEffectKeyHandler
{
public:
    static bool GetIsRaging(Hero*);
    static Event<void(ZhelvannaRageHandler&, bool raging)>& RageStateUpdated() // in any party
    {
        static Event<void(ZhelvannaRageHandler&, bool)> event;
        return event;
    }

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void FuryUpdated(ZhelvannaRisingFuryHandler&, std::int32_t fury);
    void CheckFury(std::int32_t fury);
    EffectStacks* RageStacks() const; // none while they are off
    void AddRageStack();
    void ClearRageStacks();
    void UpdateForm();
    void Transformed();
    void SetFormAttack(bool ofBeast);

    bool raging = false;
    engine::SimpleTimer rage;
    bool isBeast = false; // or is changing into one
    engine::SimpleTimer asBeast;
    bool changing = false;
    engine::ManagedAnimationCallbackSet change;
};

}
