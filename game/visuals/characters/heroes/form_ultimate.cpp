/*
 * Plays the hero's ultimate sequence and applies an effect to him when the run ends, whether it
 * finished or was interrupted. The start looks up the effect and ends those of its kind that he
 * still has; the end creates and applies the new one. Both steps may change his graphic, so each
 * is wrapped in a flag that keeps the run alive.
 */
#include "game/visuals/characters/heroes/form_ultimate.h"

#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/generic/ultimate_form_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

void FormationCharacterAnimationFormUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimation::Start(run);
    // Stays null if the data yields no effect. Then the sequence still plays, but nothing is ended
    // or given.
    given = EffectDef::GetEffectDefFromJSONObject(run.Attack->GetAttackDef()->AnimationInfo()->AllData[effectName]);
    SetExpectingHeroGraphicChange(true); // the change of graphic would otherwise end the run
    if (Hero* const hero = FindHero(); hero && given)
        EndLastOne(*hero);
    SetExpectingHeroGraphicChange(false);
    PlayWithManagedCallback(Graphic(), run.Sequences->Ultimate(), Bind(this, [this](bool) { Complete(); }));
}

Hero* FormationCharacterAnimationFormUltimate::FindHero() const
{
    const FormationSlot* const slot = character->ParentSlot();
    return slot ? slot->GetHero() : nullptr;
}

void FormationCharacterAnimationFormUltimate::EndLastOne(Hero& hero)
{
    // Collected first, because ending an effect changes the collection that is being walked. The
    // references keep the keys valid until their turn.
    std::vector<Ref<EffectKey>> last;
    for (EffectKey* const key :
        hero.EffectKeys().GetEffectsByKey(given->BaseEffectKeyParams->Def->Key, ParentMode::DontIncludeParents))
        last.emplace_back(key);
    for (const Ref<EffectKey>& key : last) {
        // Ending an earlier one may have removed this key too, for example when both come from the
        // same effect.
        if (!key->IsEffectKeyAdded())
            continue;
        if (auto* const form = key->GetActiveEffectKeyHandler<UltimateFormHandler>())
            form->Cancel();
        else
            key->ParentEffect().UnApplyDestroy();
    }
}

void FormationCharacterAnimationFormUltimate::Deactivate(bool finished)
{
    // Taken out before it is applied, so that a further call, even one caused by the effect
    // itself, can't give it twice.
    const Ref<EffectDef> def = std::exchange(given, nullptr);
    if (Hero* const hero = FindHero(); hero && def) {
        OstvarsGameController& party = character->GameController();
        SetExpectingHeroGraphicChange(true);
        const auto effect = New<Effect>(&party, hero, def, hero);
        effect->RemoveOnFinish();
        effect->SetOwner(hero);
        // Strength and duration are set before the effect is applied below.
        effect->SetStaticBonusMult(hero->EffectKeys().GetEffectKeyValue(
            bonusKey, {}, 1, EffectKeyCombineMode::Multiplicative, party.ControllerQueryParams()));
        effect->SetStaticEffectTimeBuff(1);
        effect->CheckRequirementsAndApply();
        SetExpectingHeroGraphicChange(false);
    }
    FormationCharacterAnimation::Deactivate(finished);
}

}
