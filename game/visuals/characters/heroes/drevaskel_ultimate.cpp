/*
 * Plays the ultimate sequence, then gives the hero an effect on himself and covers the field with
 * fog. The fog is an aftermath with its own clock, so it goes on after the animation has
 * completed. It takes part in drawing only if it could add the full-screen effect itself;
 * otherwise its pointer stays empty and it merely lets its time pass.
 */
#include "game/visuals/characters/heroes/drevaskel_ultimate.h"

#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/fog_effect.h"

namespace game
{

namespace
{

constexpr std::int32_t givenEffect = 289;
constexpr float fogTime = 20, fadeTime = 1;

}

void FormationCharacterAnimationDrevaskelUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimation::Start(run);
    // The attack is held weakly because it may be gone when the sequence ends; the run is
    // completed in either case.
    PlayWithManagedCallback(
        Graphic(), run.Sequences->Ultimate(), Bind(this, [this, attack = Weak<HeroAttackInstance>(run.Attack)](bool) {
            if (attack)
                BringFog(*attack);
            Complete();
        }));
}

void FormationCharacterAnimationDrevaskelUltimate::BringFog(HeroAttackInstance& attack)
{
    Hero* const hero = attack.GetHero();
    if (EffectDef* const def = OstvarsGameDataSet::Instance().GetEffectDefByID(givenEffect)) {
        const auto given = New<Effect>(&character->GameController(), hero, def, hero);
        given->SetOwner(hero);
        given->RemoveOnFinish();
        given->CheckRequirementsAndApply();
    }
    // The old fog must end before the new one is made: the constructor of DrevaskelFog shows
    // nothing if it finds a fog effect still in place.
    if (fog)
        fog->End();
    const auto brought = New<DrevaskelFog>(attack);
    brought->Begin(fogTime + fadeTime, AftermathLimit::Adventure);
    fog = brought;
}

// --- The fog

DrevaskelFog::DrevaskelFog(HeroAttackInstance& attack) : Aftermath(attack)
{
    if (!IsDrawn() || Party().GetFullScreenEffect<FogEffect>())
        return;
    fog = &Party().AddFullScreenEffect<FogEffect>();
    fog->SetAlpha(0);
}

void DrevaskelFog::Update(float elapsed)
{
    passed += elapsed;
    // The smaller of time passed and time left sets the alpha over 21 seconds in all: 0.5 at 0.5
    // s, 1 at 10 s, 0.25 at 20.75 s.
    if (fog)
        fog->SetAlpha(std::clamp(std::min(passed, fogTime + fadeTime - passed) / fadeTime, 0.f, 1.f));
}

void DrevaskelFog::Ended()
{
    if (!fog)
        return;
    Party().RemoveFullScreenEffect<FogEffect>();
    fog->SetAlpha(1); // the weather uses it too
}

}
