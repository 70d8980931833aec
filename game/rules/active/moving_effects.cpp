/*
 * Builds wandering markers from JSON and starts and stops them with the rule. SlotWanderer moves a
 * marker and calls back into it: Arrived makes a new effect on the slot, and Leaving takes that
 * effect away again. The definition stays with the marker and serves for each effect it makes.
 */
#include "game/rules/active/moving_effects.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/effects/core/effect.h"
#include "game/rules/active/slot_wanderer.h"

namespace game
{

namespace
{

class MovingEffect : public SlotWanderer, public IEffectSource
{
public:
    MovingEffect(const Json& forAll, const Json& own, Ref<EffectDef> def) : def(std::move(def))
    {
        SetPicture(SafeRead::Int(forAll, "graphic_id"_sym, 1));
        ReadTargetSlots(forAll);
        ignoreEmptySlots = SafeRead::Bool(forAll, "ignore_empty_slots"_sym);
        // Type and height are gathered from both details before they are combined, as they may
        // come from different ones. A shared "leap" with an own leap_height of 90 gives 90; with
        // no height in either it is 150. For other types leapHeight isn't touched here.
        Symbol moves;
        float height = 150;
        for (const Json* const details : {&forAll, &own}) {
            ReadData(*details);
            restTime = SafeRead::Float(*details, "time"_sym, restTime);
            moves = SafeRead::GetSymbol(*details, "transition_type"_sym, moves);
            height = SafeRead::Float(*details, "leap_height"_sym, height);
        }
        if (moves == "leap"_sym)
            leapHeight = height;
    }
    base::Object& AsObject() override { return *this; }

private:
    void Arrived(FormationSlot& slot) override
    {
        effect = New<Effect>(controller, this, def, &slot);
        effect->CheckRequirementsAndApply();
    }
    void Leaving() override
    {
        // The member is emptied before the effect is destroyed, so a further call finds nothing to
        // end.
        if (const Ref<Effect> ended = std::exchange(effect, nullptr))
            ended->UnApplyDestroy();
    }

    const Ref<EffectDef> def;
    Ref<Effect> effect;
};

}

MovingEffects::MovingEffects(const Json& details) : initialSlots(SafeRead::ListInt(details, "initial_slots"_sym))
{
    // An entry without a usable effect makes no marker, and those after it move up. If the first
    // of three is left out, the second gets initialSlots[0].
    for (const Json& marker : details["moving_effects"_sym].Items())
        if (Ref<EffectDef> def = EffectDef::GetEffectDefFromJSONObject(marker["effect"_sym]))
            markers.push_back(New<MovingEffect>(details, marker, std::move(def)));
}

void MovingEffects::ApplyEffects(OstvarsGameController& controller)
{
    for (std::size_t i = 0; i < markers.size(); ++i) {
        markers[i]->Start(controller);
        if (i < initialSlots.size())
            markers[i]->SetSlot(initialSlots[i]);
    }
}

void MovingEffects::RemoveEffects()
{
    for (const Ref<SlotWanderer>& marker : markers)
        marker->Stop();
}

}
