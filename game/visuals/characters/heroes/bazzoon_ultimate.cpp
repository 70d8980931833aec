/*
 * Ties the end of the attack to two things, the figure and optionally the spell, through one count
 * waiter. Start counts the figure in and casts at a frame of it; a derived Cast creates the spell
 * and may count it in with WaitFor. The spells strike and apply effects through the helpers below,
 * which do nothing once the spell is no longer running.
 */
#include "game/visuals/characters/heroes/bazzoon_ultimate.h"

#include "engine/display/node/drawable.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

void FormationCharacterAnimationBazzoonUltimate::Start(const AttackRun& run)
{
    constexpr std::int32_t castFrame = 37;
    FormationCharacterAnimationAttack::Start(run);
    figureAndSpell.Init(WhileRunning([this] { Complete(); }));
    figureAndSpell.Wait();
    Graphic().ClearFrameEvents();
    hasCast = false;
    // Shared by the frame event and the end of the figure; the flag lets whichever comes first do
    // the cast.
    const auto castOnce = [this] {
        if (!std::exchange(hasCast, true))
            Cast();
    };
    Graphic().SetFrameEvent(sequencesDef->Ultimate(), castFrame, WhileRunning(castOnce));
    PlayWithManagedCallback(Graphic(), sequencesDef->Ultimate(), Bind(this, [this, castOnce](bool) {
        // Must come before WaitDone: a Cast that calls WaitFor then adds its count while the
        // figure's is still open.
        castOnce(); // a short figure never comes to that frame
        ReturnToNormalGraphicState();
        figureAndSpell.WaitDone();
    }));
    // Until here the waiter can't complete the attack, even if the figure has ended at once.
    figureAndSpell.Go();
}

void FormationCharacterAnimationBazzoonUltimate::WaitFor(BazzoonSpell& spell)
{
    figureAndSpell.Wait();
    // After an interruption the spell may still end, but then no longer reaches the waiter.
    spell.OnEnded = WhileRunning([this] { figureAndSpell.WaitDone(); });
}

void FormationCharacterAnimationBazzoonUltimate::Deactivate(bool finished)
{
    figureAndSpell.Clear();
    Graphic().ClearFrameEvents();
    ReturnToNormalGraphicState();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

// --- Spells

BazzoonSpell::BazzoonSpell(HeroAttackInstance& attack, Symbol data, Quad damage)
    : Aftermath(attack),
      data(attack.GetAttackDef()->AnimationInfo()->AllData[data]),
      damage(damage)
{
}

void BazzoonSpell::Strike(Monster& monster)
{
    if (Running())
        Attack().DamageMonsterTarget(New<TargetInfo>(&monster.TargetReference()), damage, 1);
}

void BazzoonSpell::BringWeather(Symbol effect, WeatherType weather)
{
    if (Party().GetWeatherType() != weather)
        Give(effect, nullptr);
}

void BazzoonSpell::Give(Symbol effect, IEffectOwner* to)
{
    if (!Running())
        return; // a death has ended the area
    // Data without a usable effect under this name leaves the target as it is.
    const Ref<EffectDef> def = EffectDef::GetEffectDefFromJSONObject(data[effect]);
    if (!def)
        return;
    const auto given = New<Effect>(&Party(), Attack().Source(), def, to);
    given->RemoveOnFinish();
    given->CheckRequirementsAndApply();
}

}
