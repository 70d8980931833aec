/*
 * Switches the figure between two forms by whether the key has stacks; the flag flips only in the
 * callback of the animation.
 */
#include "game/effects/heroes/vorrissa/vorrissa_infernal_engine_handler.h"

#include "game/effects/keys/effect_key_handler.h"

namespace game
{

void VorrissaInfernalEngineHandler::AddEffect()
{
    isInfernal = false;
    Transform();
    listen(parentEffectKeyHandler->OnComputedAmountChanged, Bind<&VorrissaInfernalEngineHandler::Transform>(this));
}

bool VorrissaInfernalEngineHandler::ShouldTransform() const
{
    // True when form and stacks disagree: 3 stacks in the plain form call for a change, 3 stacks
    // in the infernal form don't, which also ends the chain of Transform calls.
    return isInfernal != (parentEffectKeyHandler->GetStackCount() != Quad::Zero);
}

void VorrissaInfernalEngineHandler::Transform()
{
    constexpr std::int32_t transforming = 4; // a sequence of her figure
    if (!ShouldTransform())
        return;
    PlayAnimation(transforming, Bind<&VorrissaInfernalEngineHandler::ShouldTransform>(this), Bind(this, [this] {
        isInfernal = !isInfernal;
        if (isInfernal)
            TakeForm("infernal_engine_graphic_id"_sym, 21683);
        else
            LeaveForm();
        Transform(); // the stacks may have changed meanwhile
    }));
}

}
