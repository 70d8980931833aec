/*
 * Plays the hero's attack sequence and, beside it, sends out a spirit that crosses the field on
 * its own. Start clears the target source, creates the spirit with the run's damage and plays the
 * first attack sequence, whose end raises the hero's stacks and completes the run. The spirit
 * stands at its place until its first sequence has played; then Rush sets the flag that lets
 * Update move it and strike. The animation holds it only by a weak reference, through which
 * StopInternal can end it early.
 */
#include "game/visuals/characters/heroes/thyvarn_ultimate.h"

#include "engine/display/node/drawable.h"
#include "engine/display/play_with_callback.h"
#include "game/battle/area.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/heroes/thyvarn/thyvarn_cause_for_celebration_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

using engine::Drawable;

namespace
{

constexpr std::int32_t thyvarnID = 73, spiritGraphic = 9356;
constexpr float speed = 2000, reach = 25, pushedBack = 100;

// The default graphic is used when the user has no such hero, and is also handed to the skin's
// lookup.
std::int32_t SpiritGraphic()
{
    const Hero* const thyvarn = UserData::Instance().HeroHandler().GetHeroByID(thyvarnID);
    return thyvarn ? thyvarn->SkinGraphic("djiin_graphic_id"_sym, spiritGraphic) : spiritGraphic;
}

}

void FormationCharacterAnimationThyvarnUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    if (targetSource)
        targetSource->ClearTargets();
    const auto made = New<ThyvarnSpirit>(
        *attackInstance, *character->CharacterLayer(), character->Position() + Vector2{100, 0}, dmg);
    spirit = made;
    made->Begin(0);
    DoAnimationSequence(*attackDef->AnimationInfo()->AttackFrameSequences.front(),
        Bind(this,
            [this] {
                Celebrate();
                Complete();
            }),
        &targets);
}

void FormationCharacterAnimationThyvarnUltimate::Celebrate() const
{
    Hero* const thyvarn = UserData::Instance().HeroHandler().GetHeroByID(thyvarnID);
    // A hero of another controller is left alone, so a run changes stacks only in the party that
    // it belongs to.
    if (!thyvarn || thyvarn->Controller() != &character->GameController())
        return;
    if (auto* const handler = ActiveEffectKeyHandler::GetHandler<ThyvarnCauseForCelebrationHandler>(thyvarn))
        handler->SetMorbidExcitementStacksToMax();
}

void FormationCharacterAnimationThyvarnUltimate::StopInternal()
{
    // The reference is weak and may be null here, as the spirit can have ended by itself before
    // the run is stopped.
    if (spirit)
        spirit->End();
    FormationCharacterAnimationAttack::StopInternal();
}

void FormationCharacterAnimationThyvarnUltimate::Deactivate(bool finished)
{
    // Cleared first, so that a sequence ending later can't call back into a run that is over.
    Graphic().AnimationCompleted = nullptr;
    if (attackDef->AnimationInfo()->ReturnToFormation)
        character->RestoreDefaultPosition();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

// --- The spirit

// Appears in an unseen party as well: its graphic decides how long that takes.
ThyvarnSpirit::ThyvarnSpirit(HeroAttackInstance& attack, Drawable& layer, Vector2 place, Quad damage)
    : Aftermath(attack),
      node(New<Drawable>(SpiritGraphic())),
      damage(damage)
{
    node->SetMouseEnabled(false);
    node->SetXYUnrounded(place);
    node->SetZ(place.y + 100);
    Show(*node, layer);
    engine::PlayWithCallback::Play(*node, 0, Bind<&ThyvarnSpirit::Rush>(this));
}

void ThyvarnSpirit::Rush()
{
    // Until this is set Update returns at once. The new sequence has to loop, because the way to
    // the right edge and not the sequence decides when the spirit ends.
    rushes = true;
    node->SetStopAtEnd(false);
    node->SetSequence(1);
    node->gotoAndPlay(0);
}

void ThyvarnSpirit::Update(float elapsed)
{
    if (!rushes)
        return;
    // With 0.05 seconds elapsed it moves 100. From x 500 the way is 500 to 600, and with the reach
    // on both sides it strikes monsters between 475 and 625. The stretches of two passes overlap,
    // so struck is needed to keep a monster from being hit in both.
    const float from = node->X(), to = from + speed * elapsed;
    node->SetXYUnrounded(to, node->Y());
    // The whole way of this pass, so that it skips nobody in long ones.
    for (Monster* const monster : Party().GetArea().GetActiveMonstersWhere(Bind(this, [&](Monster& one) {
             return one.IsAlive() && one.X() > from - reach && one.X() < to + reach && !struck.Contains(&one);
         })))
        if (Running())
            Strike(*monster);
    // Checked after the strikes, so monsters on the last stretch are still hit.
    if (to > static_cast<float>(Party().PlayAreaRect().PlayAreaRight()) + 100)
        End();
}

void ThyvarnSpirit::Strike(Monster& monster)
{
    // Noted before the damage, so the monster counts as struck whatever the damage sets off, and a
    // survivor who is pushed back isn't hit again.
    struck.Add(&monster);
    monster.DoMonsterHitEffect(damage, true);
    if (!monster.DamageMonster(damage, MonsterDamageCategory::Other, Attack().Source(), {.PopDamage = true}).Killed)
        monster.PushBack(pushedBack, true, {}, "hit"_sym);
}

}
