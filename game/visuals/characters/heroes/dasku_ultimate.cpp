/*
 * Start reads the effect from the attack's data and begins two things side by side, the figure's
 * sequence and the growth of the hero. A counter completes the run when both are done. The effect
 * itself is applied in Deactivate, so a run that is cut short gives it too.
 */
#include "game/visuals/characters/heroes/dasku_ultimate.h"

#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

FormationCharacterAnimationDaskuUltimate::FormationCharacterAnimationDaskuUltimate(FormationCharacter& character)
    : FormationCharacterAnimation(character),
      running(engine::CountWaiterMode::WaitForGo)
{
}

void FormationCharacterAnimationDaskuUltimate::Start(const AttackRun& run)
{
    constexpr float growTime = 1.7f;
    FormationCharacterAnimation::Start(run);
    given = EffectDef::GetEffectDefFromJSONObject(
        run.Attack->GetAttackDef()->AnimationInfo()->AllData["dasku_effect"_sym]);
    running.Init(WhileRunning([this] { Complete(); }));
    // One wait is for the growth timer and one for the sequence. Both are taken before Go, so
    // neither can complete the run alone.
    running.Wait();
    running.Wait();
    // The scale change and the timer below share growTime, so the run does not complete before the
    // hero has reached 1.2.
    run.Attack->GetHero()->SetScaleMod("dasku_ultimate"_sym, 1.2f, false, growTime);
    StartTimer(growTime, Bind<&engine::CountWaiter::WaitDone>(&running));
    // The flag is ignored: a sequence that was cut short also counts as done, or the run would
    // hang.
    PlayWithManagedCallback(Graphic(), run.Sequences->Ultimate(), Bind(this, [this](bool) { running.WaitDone(); }));
    running.Go();
}

void FormationCharacterAnimationDaskuUltimate::Deactivate(bool finished)
{
    running.Clear();
    // Taken out of the field at once, so one Start gives the effect at most once, even if
    // Deactivate is called again.
    const Ref<EffectDef> def = std::exchange(given, nullptr);
    // The figure may have no slot or the slot no hero by now, and then no effect is given.
    Hero* const hero = character->ParentSlot() ? character->ParentSlot()->GetHero() : nullptr;
    if (hero && def) {
        SetExpectingHeroGraphicChange(true); // the change of graphic would otherwise end the run
        GiveEffect(*hero, *def);
        SetExpectingHeroGraphicChange(false);
    }
    FormationCharacterAnimation::Deactivate(finished);
}

void FormationCharacterAnimationDaskuUltimate::GiveEffect(Hero& hero, EffectDef& def)
{
    OstvarsGameController& party = character->GameController();
    // Multiplies the hero's bonuses for one key, starting from 1. Strength and duration have
    // separate keys, so one can grow without the other.
    const auto factor = [&](Symbol key) {
        return hero.EffectKeys().GetEffectKeyValue(
            key, {}, 1, EffectKeyCombineMode::Multiplicative, party.ControllerQueryParams());
    };
    const auto effect = New<Effect>(&party, &hero, &def, &hero);
    effect->RemoveOnFinish();
    effect->SetOwner(&hero);
    effect->SetStaticBonusMult(factor("buff_dasku_ultimate"_sym));
    effect->SetStaticEffectTimeBuff(static_cast<double>(factor("buff_dasku_ultimate_time"_sym)));
    effect->CheckRequirementsAndApply();
}

}
