/*
 * Moves a pet figure in a loop: it hops to a monster, clings to it, and goes on when the owner
 * calls PickNewEnemy, or home when it calls Finish. Each hop ends in a callback, which picks the
 * next step. `target` is set when a monster is chosen, `monster` only once the figure has landed
 * on it. LeaveMonster is the one way off a monster, so it also ends what Cling began. Once
 * goesHome is set, no new monster is picked until the next Start.
 */
#include "game/visuals/characters/formation_character_animation_nibbo_attack.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/looks_random.h"
#include "engine/core/util/utils_geometry.h"
#include "engine/display/drawable_animator.h"
#include "engine/display/node/drawable.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/monster_damage.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/formation_character.h"

#include <numbers>

namespace game
{

using engine::LooksPart;
using engine::SimpleTween;

// The state of an earlier run is reset here, since the same object can be started again. The
// figure is put on its perch first because the hop starts from its current position, and Begin
// comes before PickNewEnemy, which does nothing while the animation is inactive.
void FormationCharacterAnimationNibboAttack::Start(Callback<void(Monster&)> started,
    Callback<void(Monster&, bool cancelled)> ended, Callback<void()> noMoreEnemies, bool repeats)
{
    startAttack = std::move(started);
    endAttack = std::move(ended);
    whenNoMoreEnemies = std::move(noMoreEnemies);
    allowRepeats = repeats;
    goesHome = false;
    visited.Clear();
    Graphic().SetSequence(0);
    Graphic().gotoAndPlay(0);
    character->SetHeroPos(Perch(), true);
    Begin();
    PickNewEnemy(false);
}

Vector2 FormationCharacterAnimationNibboAttack::Perch() const
{
    const FormationCharacter& hero = character->ParentSlot()->HeroGraphic();
    return hero.Position() + Vector2{0, 0.8f * hero.GetBounds().y};
}

// --- From one to the next

void FormationCharacterAnimationNibboAttack::PickNewEnemy(bool jumpedToCenter)
{
    // Read before LeaveMonster empties `monster`, because the search below still needs it.
    Monster* const previous = monster;
    LeaveMonster();
    // Checked after LeaveMonster, because endAttack may have sent the pet home or ended the
    // animation.
    if (goesHome || !Active())
        return;
    target = nullptr;
    for (const Monster* const found :
        character->GetArea()->GetMonstersForTarget(AttackTarget::RANDOM, MonsterDamageCategory::DPS,
            character->ParentSlot()->SlotBasePosition().x, 1, {&previous, previous ? 1u : 0u}))
        if (allowRepeats || !visited.Contains(&found->TargetReference()))
            target = &found->TargetReference();
    if (target) {
        visited.Add(target);
        // The hop aims at the place where the monster stands now. If it walks on meanwhile, Cling
        // corrects the position on landing.
        HopTo(target->Position(), Bind<&FormationCharacterAnimationNibboAttack::LandOnEnemy>(this));
    } else if (whenNoMoreEnemies) {
        // An owner that gave this callback decides what happens next. The pet then neither hops to
        // the centre nor waits.
        whenNoMoreEnemies();
    } else if (jumpedToCenter) {
        // True comes from LandOnEnemy and MonsterCame. It also covers a monster lost during the
        // hop, so the pet then waits where it landed.
        WaitForMonster();
    } else {
        // `target` is null here, so LandOnEnemy searches once more on arrival and waits if there
        // is still nothing.
        HopTo(character->GameController().PlayAreaRect().PlayArea().Center(),
            Bind<&FormationCharacterAnimationNibboAttack::LandOnEnemy>(this));
    }
}

void FormationCharacterAnimationNibboAttack::WaitForMonster()
{
    whileWaiting.Clear();
    whileWaiting(character->GameController().ActiveCampaign().EventDispatcher().MonsterOnScreen,
        Bind<&FormationCharacterAnimationNibboAttack::MonsterCame>(this));
}

void FormationCharacterAnimationNibboAttack::MonsterCame()
{
    // HopTo and Deactivate empty whileWaiting, so a call that still arrives after them is ignored
    // and cannot start a second hop.
    if (!whileWaiting.IsEmpty())
        PickNewEnemy(true);
}

void FormationCharacterAnimationNibboAttack::HopTo(Vector2 to, Callback<void()> arrived)
{
    constexpr float speed = 1500; // a second
    whileWaiting.Clear();
    // Both ends stay fixed during the hop, since MoveOnHop changes the character's position. The
    // time follows from the distance: 750 units take 0.5 seconds.
    hopStart = character->Position();
    hopEnd = to;
    hopTween.Init(Bind<&FormationCharacterAnimationNibboAttack::MoveOnHop>(this), SimpleTween::EaseLinear, 0, 1,
        (hopEnd - hopStart).Length() / speed);
    hopTween.OnFinish = std::move(arrived);
}

// A long way is a row of arcs.
void FormationCharacterAnimationNibboAttack::MoveOnHop(float part)
{
    // A way of up to 300 is a straight line. On a way of 600, part 0.25 is 150 into the first arc,
    // where the sine is 1 and the figure is 80 higher; at part 0.5 it touches the line again and
    // the second arc begins.
    constexpr float arc = 300, height = 80;
    const float way = (hopEnd - hopStart).Length();
    Vector2 at = Lerp(hopStart, hopEnd, part);
    if (way > arc)
        at.y -= height * std::sin(std::numbers::pi_v<float> * std::fmod(way * part, arc) / arc);
    character->SetHeroPos(at, true);
}

void FormationCharacterAnimationNibboAttack::LandOnEnemy()
{
    // There is no target after a hop to the centre, and a chosen monster may be gone by the time
    // the pet lands.
    if (target && target->HasRealMonster())
        Cling(*target->GetMonster());
    else
        PickNewEnemy(true);
}

// --- On a monster

void FormationCharacterAnimationNibboAttack::Cling(Monster& to)
{
    constexpr std::int32_t sparks = 5;
    monster = &to;
    // Follows the monster each frame until LeaveMonster clears the subscription.
    whileClinging(
        engine::EnterFrameManager::Instance(), Bind<&FormationCharacterAnimationNibboAttack::FollowMonster>(this));
    if (!character->GameController().GameInstance().IsHeadless()) {
        for (std::int32_t i = 0; i < sparks; ++i)
            Spark(to);
        BounceUp();
    }
    // Places the figure at once instead of on the next frame. startAttack comes last, because the
    // owner may call PickNewEnemy or Finish in it, and these need the clinging state to be
    // complete.
    FollowMonster();
    startAttack(to);
}

void FormationCharacterAnimationNibboAttack::FollowMonster()
{
    // The reference is weak: when the monster is gone, the figure stays at its last place until it
    // is sent on.
    if (!monster)
        return;
    character->SetPosition(target->Position());
    character->SetZ(target->Y() + 1);
}

// May be called when the pet clings to nothing. `monster` is emptied before endAttack, so if the
// owner calls PickNewEnemy or Finish from there, the nested call finds nothing to leave and
// endAttack is not repeated.
void FormationCharacterAnimationNibboAttack::LeaveMonster()
{
    whileClinging.Clear();
    bounceTween.Stop();
    Monster* const left = std::exchange(monster, nullptr);
    if (!left)
        return;
    // Takes back the offset of the bounce, whose tween was stopped above and can no longer write
    // it.
    Graphic().SetPosition({});
    character->RestoreDefaultDepth();
    endAttack(*left, false);
}

void FormationCharacterAnimationNibboAttack::Spark(Monster& on)
{
    // `speed` is the whole distance flown, since the tween multiplies it by a part from 0 to 1.
    // With LooksPart at 0.5, the spark flies 35 units in 0.5 seconds.
    const float angle = 360 * LooksPart(), speed = 20 + 30 * LooksPart(), seconds = 0.25f + 0.5f * LooksPart();
    const Vector2 start = on.Position();
    const Vector2 way = engine::Utils::AngleToVector2(angle * std::numbers::pi_v<float> / 180) * speed;
    const auto spark = New<engine::DrawableAnimator>();
    spark->AppendActionLoadGraphic(193);
    spark->AppendActionSetPosition(start);
    spark->AppendActionSetZ(999);
    spark->AppendActionSetRotation(angle);
    spark->AppendActionSetParent(on.Parent());
    // Start and way are captured by value because the tween runs on after this method has
    // returned.
    spark->AppendActionTween(Bind(spark.Get(),
                                 [start, way](engine::Drawable& node, float part) {
                                     node.SetXYUnrounded(start + way * part);
                                     node.SetAlpha(1 - part);
                                 }),
        seconds);
    spark->StartAnimation();
}

void FormationCharacterAnimationNibboAttack::BounceUp()
{
    // Negative y is up. With LooksPart at 0.5 the top is {0, -34}.
    bounceTop = {10 - 20 * LooksPart(), 22 * LooksPart() - 45};
    bounceTween.Init(Bind<&FormationCharacterAnimationNibboAttack::ShowBounce>(this), SimpleTween::EaseLinear, 0, 1,
        0.03f + 0.06f * LooksPart());
    // BounceUp and BounceDown start each other until LeaveMonster stops the tween. Only BounceUp
    // picks a new top, so the figure comes down the way it went up.
    bounceTween.OnFinish = Bind<&FormationCharacterAnimationNibboAttack::BounceDown>(this);
}

void FormationCharacterAnimationNibboAttack::BounceDown()
{
    bounceTween.Init(Bind<&FormationCharacterAnimationNibboAttack::ShowBounce>(this), SimpleTween::EaseLinear, 1, 0,
        0.03f + 0.05f * LooksPart());
    bounceTween.OnFinish = Bind<&FormationCharacterAnimationNibboAttack::BounceUp>(this);
}

void FormationCharacterAnimationNibboAttack::ShowBounce(float part)
{
    Graphic().SetXYUnrounded(bounceTop * part);
}

// --- Home

void FormationCharacterAnimationNibboAttack::Finish()
{
    // goesHome is set before LeaveMonster, so a PickNewEnemy called from endAttack cannot replace
    // the hop home.
    if (!Active() || std::exchange(goesHome, true))
        return;
    LeaveMonster();
    character->SetBaseScale(-1, {});
    HopTo(Perch(), Bind(this, [this] { Complete(); }));
}

// goesHome is set first, so endAttack cannot start a new hop while the animation is being taken
// down. The scale is reset because Finish mirrors the figure.
void FormationCharacterAnimationNibboAttack::Deactivate(bool finished)
{
    goesHome = true;
    whileWaiting.Clear();
    hopTween.Stop();
    LeaveMonster();
    character->SetBaseScale(1, {});
    FinishedCallback.CallOnce();
    visited.Clear();
    target = nullptr;
    FormationCharacterAnimation::Deactivate(finished);
}

}
