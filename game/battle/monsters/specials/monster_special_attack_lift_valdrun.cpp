/*
 * Plays a hero's flight with an animator while a looping timer deals the damage. Activation queues
 * the steps lift, bob and drop, holds the hero, and starts the timer and the animator under the
 * same condition, so both pause together. The attack ends through Finish, whether the animation
 * has run out, the hero has been killed, the area has changed or the attack is cancelled.
 */
#include "game/battle/monsters/specials/monster_special_attack_lift_valdrun.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/visuals/characters/formation_character.h"

#include <numbers>

namespace game
{

using engine::Drawable;
using engine::SimpleTween;

MonsterSpecialAttackLiftValdrun::MonsterSpecialAttackLiftValdrun()
    : heroAnimator(New<engine::DrawableAnimator>(Bind<&MonsterSpecialAttackLiftValdrun::Finish>(this)))
{
}

bool MonsterSpecialAttackLiftValdrun::ActivateMelee(const Json& details)
{
    // The order matters: the target is checked before use, and an escort takes his damage inside
    // this condition, so he gets no saving throw.
    if (!HasFighters() || !HeldHero::CanHold(*target) || HitEscort() || TargetResists(details)) {
        CallOnDone();
        return true;
    }
    damageMod = SafeRead::Float(details, "damage_mod"_sym, 1);
    SetupAnimation(details);
    held.Hold(*controller, *source, *target);
    const auto condition = Bind<&OstvarsGameController::ShouldGameTimersRun>(controller);
    damageTimer.PlayCondition = condition;
    // The timer isn't tied to the bobbing. With the default 1, 8 and 1 seconds it runs through
    // lift and drop too, about 10 seconds in all.
    damageTimer.Start(1, Bind(this, [this] { HitTarget(damageMod); }), engine::Repeat::Loop);
    heroAnimator->StartAnimation(condition, condition);
    ActiveCampaignEventDispatcher& events = controller->ActiveCampaign().EventDispatcher();
    listen(events.HeroKilled, Bind<&MonsterSpecialAttackLiftValdrun::HeroKilled>(this));
    listen(events.AreaChanged, Bind<&MonsterSpecialAttackLiftValdrun::Finish>(this));
    return true;
}

void MonsterSpecialAttackLiftValdrun::SetupAnimation(const Json& details)
{
    const FormationSlot& slot = *target->Slot();
    const Vector2 start = slot.SlotBasePosition();
    // Y grows downwards, so the default of -100 lifts a hero from 600 to 500.
    const Vector2 top = start + Vector2{0, float(SafeRead::Int(details, "lift_pos_y"_sym, -100))};
    const float bobTime = SafeRead::Float(details, "bob_time"_sym, 8);
    const float bobInterval = SafeRead::Float(details, "bob_interval"_sym, 1);
    // Whole bobs bring the sine back to 0, so the drop starts at the top without a jump: 8 seconds
    // at an interval of 3 give 2 bobs, not 2.67. An interval of 0 or less gives none, and the hero
    // hangs still.
    const float bobs = bobInterval > 0 ? std::floor(bobTime / bobInterval) : 0;
    const float height = SafeRead::Float(details, "bob_height"_sym, 25);
    const auto place = [](Drawable& node, Vector2 at) {
        node.SetPosition(at);
        node.SetZ(node.Y() + 100);
    };
    engine::DrawableAnimator& animator = *heroAnimator;
    animator.AppendActionLoadGraphic(target->HeroGraphic());
    animator.AppendActionPlayAnimationSeq(
        slot.HeroGraphic().AniFrames().Idle(), engine::DrawableAnimator::PlayMode::Repeating);
    animator.AppendActionSetParent(&controller->GameScreen().CharacterLayer());
    animator.AppendActionSetPosition(slot.HeroGraphic().Position());
    animator.AppendActionSetScale(1);
    animator.AppendActionSetRotation(0);
    animator.AppendActionTween(
        Bind(this, [=](Drawable& node, float t) { place(node, start + (top - start) * std::clamp(t, 0.f, 1.f)); }),
        SafeRead::Float(details, "lift_time"_sym, 1), SimpleTween::QuadEaseOut);
    animator.AppendActionTween(Bind(this,
                                   [=](Drawable& node, float t) {
                                       // With 8 bobs and a height of 25, t = 1/32 gives pi / 2,
                                       // which is 25 below the top.
                                       const float angle = 2 * t * std::numbers::pi_v<float> * bobs;
                                       place(node, {node.X(), top.y + height * std::sin(angle)});
                                   }),
        bobTime);
    animator.AppendActionTween(
        Bind(this, [=](Drawable& node, float t) { node.SetPosition(top + (start - top) * std::clamp(t, 0.f, 1.f)); }),
        SafeRead::Float(details, "drop_time"_sym, 1), SimpleTween::QuadEaseOut);
}

void MonsterSpecialAttackLiftValdrun::HeroKilled(ActiveCampaignData&, Hero& hero)
{
    if (&hero == target)
        Finish();
}

void MonsterSpecialAttackLiftValdrun::Finish()
{
    // Since both fighters are cleared first, a nested call returns here, for instance if stopping
    // the animator reports its end, and the attack is reported done once.
    if (!source && !target)
        return;
    source = nullptr;
    target = nullptr;
    listen.Clear();
    held.Release();
    damageTimer.Stop();
    heroAnimator->ForceFinish(false);
    heroAnimator->ForceRemoveFromParent();
    CallOnDone();
}

}
