/*
 * Holds the switch between the two moods. Derived classes decide when to call SetImpatient; it
 * then applies or unapplies the effect's keys and changes the poses together, so that they stay in
 * step.
 */
#include "game/effects/heroes/rexa/rexa_impatience.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

void RexaImpatience::RemoveEffect()
{
    SetImpatient(false);
}

EffectKeyHandler* RexaImpatience::SpawnKey() const
{
    return effect->GetEffectKeyByKey(spawnKey);
}

bool RexaImpatience::SeesFewMonsters() const
{
    return controller->GetArea().NumMonstersOnScreen() <= SafeRead::Int(Data(), "max_monsters"_sym);
}

void RexaImpatience::SetImpatient(bool to)
{
    // Keys are touched only on a real change, so each apply is paired with one unapply.
    // RemoveEffect also relies on this when there is no hero: she never became impatient, and the
    // code below that needs him isn't reached.
    if (std::exchange(impatient, to) == to)
        return;
    for (EffectKeyHandler* const key : {SpawnKey(), effect->GetEffectKeyByKey("change_base_attack"_sym)})
        if (key && to)
            key->ApplyEffect();
        else if (key)
            key->UnapplyEffect(UnapplyReason::MayReturn);
    // An empty value lifts the override. The figure is refreshed last, when all four are set.
    const auto pose = [to](std::int32_t sequence) { return to ? std::optional(sequence) : std::nullopt; };
    AnimationSequencesDef& poses = hero->AnimationFrames();
    poses.OverrideIdle = pose(1);
    poses.OverrideWalk = pose(3);
    poses.OverrideGetHit = pose(10);
    poses.OverrideUltimate = pose(12);
    if (FormationCharacter* const figure = Character())
        figure->SetNormalGraphicState();
}

}
