/*
 * Starts a band of skeletons that dash at random monsters, while the caster's own animation plays
 * and completes apart from them. At a steady interval the next skeleton in turn joins a queue.
 * When the one at its front is free, it gets a monster, announces its damage there and dashes. Its
 * timers tell when the blow lands, and only then is the announcement withdrawn and the damage
 * dealt. The band ends when all strikes have been called and carried out.
 */
#include "game/visuals/characters/heroes/teshka_ultimate.h"

#include "engine/core/util/looks_random.h"
#include "engine/core/util/utils_random.h"
#include "engine/display/drawable_animator.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/character_target.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/blur_line.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

using engine::Drawable;

void FormationCharacterAnimationTeshkaUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    New<TeshkaSkeletons>(*attackInstance, dmg)->Begin(0);
    Graphic().ClearFrameEvents();
    PlayWithManagedCallback(Graphic(), sequencesDef->Ultimate(), Bind(this, [this](bool) { Complete(); }));
}

void FormationCharacterAnimationTeshkaUltimate::Deactivate(bool finished)
{
    ReturnToNormalGraphicState();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

// --- A skeleton. How long it takes doesn't depend on its picture.

namespace
{

constexpr float fadeTime = 0.25f, dashTime = 0.25f; // seconds

}

// Has two halves. The timers busy and untilHit, with the target, decide when it strikes and run in
// headless parties too. The walking, the poses and the streak follow them and need a node.
class TeshkaSkeletons::Skeleton : public base::Object
{
public:
    explicit Skeleton(const Json& data)
        : hitTime(static_cast<float>(SafeRead::Int(data, "damage_frame"_sym, 7)) / 30),
          graphicID(SafeRead::Int(data, "graphic_id"_sym, 15726))
    {
        // The defaults come first, so that the data replaces only what it names.
        poses->SetAsMonsterDefaults();
        if (data.Has("anim_sequences"_sym))
            poses->ReadData(data["anim_sequences"_sym]);
    }

    // As busy begins at fadeTime, a new skeleton can't strike until it has faded in.
    bool CanStrike() const { return busy <= 0; }
    // Call it only when CanStrike. With a hitTime of 0.23 the blow lands after 0.48 seconds and
    // the skeleton is free after 0.71, so the old target has been taken by the time a new one is
    // set.
    void Dash(MonsterTarget& at, Ref<QueuedDamageToken> token)
    {
        target = &at;
        announced = std::move(token);
        untilHit = dashTime + hitTime;
        busy = untilHit + hitTime;
        if (node)
            ShowDash(at.Position());
    }
    bool Update(float elapsed) // true when it hits
    {
        const bool wasBusy = !CanStrike();
        busy -= elapsed;
        if (node)
            Walk(elapsed);
        // Walks off once its fade-in or its blow is over. This comes after Walk, which may still
        // have to start the attack pose.
        if (node && wasBusy && CanStrike())
            Roam();
        // The timer runs only with a target. It stays true until TakeTarget is called, so the
        // caller has to take the target at once.
        return target && (untilHit -= elapsed) <= 0;
    }
    // Serves a blow that lands as well as one that is called off. Without a target it does nothing
    // and returns null.
    Ref<MonsterTarget> TakeTarget() // its announced damage is taken back
    {
        if (const Ref<QueuedDamageToken> token = std::exchange(announced, nullptr))
            target->UnqueueDamage(token);
        return std::exchange(target, nullptr);
    }

    // Appearance
    void Appear(Drawable& layer, const Rect& field)
    {
        ground = field;
        node = New<Drawable>(graphicID);
        node->SetMouseEnabled(false);
        Place({ground.x + ground.width * engine::LooksPart(), ground.y + ground.height * engine::LooksPart()});
        // Both ends are the same and wayTime is still 0, so Walk leaves it in its place and sees
        // no arrival until Roam sends it off.
        wayFrom = wayTo = node->Position();
        node->SetAlpha(0);
        Loop(poses->Idle());
        layer.addChild(node);
    }
    void Vanish()
    {
        // The node is let go first, so that Walk no longer touches it while the animator fades it.
        // A second call finds none and returns.
        const Ref<Drawable> gone = std::exchange(node, nullptr);
        if (!gone)
            return;
        gone->SetSequence(poses->GetHit());
        const auto animator = New<engine::DrawableAnimator>(gone);
        animator->AppendActionTween(Bind(animator,
                                        [](Drawable& fading, float part) {
                                            fading.gotoAndStopByPercentOfSequence(part);
                                            fading.SetAlpha(1 - part);
                                        }),
            fadeTime);
        animator->StartAnimation();
    }

private:
    void Place(Vector2 at)
    {
        node->SetXYUnrounded(at);
        node->SetZ(at.y);
    }
    void Loop(std::int32_t sequence)
    {
        node->SetStopAtEnd(false);
        node->SetSequence(sequence);
        node->gotoAndPlay(0);
    }
    void Go(Vector2 to, float seconds)
    {
        wayFrom = node->Position();
        wayTo = to;
        // A way of no length still needs some time: Walk divides by it, and would otherwise never
        // see the arrival that sets off the next step.
        wayTime = std::max(seconds, 0.01f);
        walked = 0;
        node->SetScaleX(wayTo.x >= wayFrom.x ? 1.f : -1.f);
        Loop(poses->Walk());
    }
    void Roam()
    {
        constexpr float speed = 100;
        const float distance = std::lerp(50.f, 500.f, engine::LooksPart());
        const Vector2 to
            = node->Position() + Vector2{engine::LooksPart() < 0.5f ? distance : -distance, engine::LooksJitter(100)};
        const Vector2 inside{std::clamp(to.x, ground.x, ground.Right()), std::clamp(to.y, ground.y, ground.Bottom())};
        // Timed by the way left after the clamp, so the speed stays the same at the edges: 300
        // takes 3 seconds.
        Go(inside, (inside - node->Position()).Length() / speed);
    }
    void ShowDash(Vector2 to)
    {
        streak = New<BlurLine>();
        streak->UseCenterPivot = true;
        streak->Init(35, 0.45f, -1, true);
        // Stays at the starting point of the dash, while Walk draws its other end along with the
        // skeleton.
        streak->SetPosition(node->Position() + breast);
        node->Parent()->addChild(streak);
        streak->Fade();
        Go(to, dashTime);
    }
    void Walk(float elapsed)
    {
        age += elapsed;
        node->SetAlpha(std::min(1.f, age / fadeTime));
        // True in just one update for each way: with a wayTime of 0.25, a step from 0.2 to 0.3
        // arrives, and the next one doesn't.
        const bool arrives = walked < wayTime && walked + elapsed >= wayTime;
        walked += elapsed;
        Place(Lerp(wayFrom, wayTo, std::min(1.f, walked / wayTime)));
        if (streak && streak->HasParent()) {
            streak->SetLine(node->Position() + breast - streak->Position(), true); // ends at it, also to the left
            streak->SetZ(node->Z() - 1);
        }
        if (arrives && target) {
            node->SetScaleX(target->Position().x >= node->X() ? 1.f : -1.f); // the monster has walked on
            node->SetStopAtEnd(true);
            node->SetSequence(poses->Attack());
            node->gotoAndPlay(0);
        } else if (arrives) {
            Roam();
        }
    }

    const float hitTime; // seconds from its arrival
    const std::int32_t graphicID;
    const Ref<AnimationSequencesDef> poses = New<AnimationSequencesDef>();
    float busy = fadeTime; // seconds left
    float untilHit = 0;
    Ref<MonsterTarget> target; // none when it has struck
    Ref<QueuedDamageToken> announced;

    Ref<Drawable> node; // none in headless parties
    static constexpr Vector2 breast{0, -100};
    Ref<BlurLine> streak; // behind the last dash, or none
    Rect ground;
    Vector2 wayFrom;
    Vector2 wayTo;
    float wayTime = 0;
    float walked = 0; // seconds
    float age = 0;
};

// --- All skeletons

TeshkaSkeletons::TeshkaSkeletons(HeroAttackInstance& attack, Quad damage)
    : Aftermath(attack),
      damage(damage),
      from(New<CharacterTarget>(*attack.Character()))
{
    const Json& data = attack.GetAttackDef()->AnimationInfo()->AllData;
    strikesLeft = SafeRead::Int(data, "total_attack_ticks"_sym, 15);
    // The lower limit allows at most ten calls a second.
    interval = std::max(0.1f, SafeRead::Float(data, "attack_tick_rate"_sym, 1));
    untilNext = interval;
    constexpr float margin = 100;
    const Rect field = Party().PlayAreaRect().PlayArea();
    const float left = Party().GetFormation().FormationBounds().Right();
    // The sizes can't go below 0, since Roam clamps to this area and needs its left and top not to
    // lie beyond its right and bottom.
    const Rect ground{
        left, field.y + margin, std::max(0.f, field.Right() - margin - left), std::max(0.f, field.height - 2 * margin)};
    for (const Json& one : data["skeletons"_sym].Items()) {
        skeletons.push_back(New<Skeleton>(one));
        if (IsDrawn())
            skeletons.back()->Appear(Party().GameScreen().CharacterLayer(), ground);
    }
    Hero* const hero = attack.GetHero();
    for (const Ref<EffectDef>& def :
        EffectDef::GetEffectDefsFromJSONObjectList(data["confusion_of_battle_effects"_sym].Items()))
        Apply(def, *hero, {.Owner = hero});
    HoldScenery();
}

void TeshkaSkeletons::Update(float elapsed)
{
    // A hit may end everything and empty the list, so the loop uses a copy. Ended also takes the
    // targets away, so the rest of the copy reports no more hits.
    for (const Ref<Skeleton>& skeleton : std::vector(skeletons))
        if (skeleton->Update(elapsed))
            Hit(*skeleton);
    // Catches up after a long step: with an interval of 1 and 0.5 left, a step of 2.7 calls three
    // strikes and leaves 0.8.
    for (untilNext -= elapsed; untilNext <= 0 && strikesLeft > 0; untilNext += interval) {
        --strikesLeft;
        if (!skeletons.empty())
            waiting.push_back(skeletons[called++ % skeletons.size()]);
    }
    BeginStrikes();
    // The last call has moved untilNext on by one interval, and that is waited out as well.
    if (strikesLeft <= 0 && untilNext <= 0 && waiting.empty()
        && std::ranges::all_of(skeletons, [](const Ref<Skeleton>& one) { return one->CanStrike(); }))
        End();
}

// Keeps to the order of the calls: a busy skeleton at the front holds up those behind it. If there
// is no monster to hit, the queue stays as it is and the next update tries again, so a strike is
// put off and not lost.
void TeshkaSkeletons::BeginStrikes()
{
    while (!waiting.empty() && waiting.front()->CanStrike()) {
        const auto chosen = engine::Utils::GetRandom(
            Party().GetArea().GetAllMonstersAvailableForDamage(MonsterDamageCategory::Other, 0));
        if (!chosen)
            return;
        MonsterTarget& target = (*chosen)->TargetReference();
        waiting.front()->Dash(target, target.QueueDamage(damage, 1, from, {}, Attack().GetAttackDef()));
        waiting.pop_front();
    }
}

void TeshkaSkeletons::Hit(Skeleton& skeleton)
{
    // There is a target, because Update reported the hit. Taking it also withdraws the announced
    // damage before the real damage is dealt. If the monster has died in the meantime, the strike
    // is spent.
    const Ref<MonsterTarget> target = skeleton.TakeTarget();
    if (Monster* const monster = target->GetMonster(); monster && monster->IsAlive())
        monster->DamageMonster(
            damage, MonsterDamageCategory::Other, Attack().Source(), {.PopDamage = true, .IgnoreDebuffs = true});
}

void TeshkaSkeletons::Ended()
{
    waiting.clear();
    for (const Ref<Skeleton>& skeleton : std::exchange(skeletons, {})) {
        // Withdraws the damage announced for blows that won't land any more.
        skeleton->TakeTarget();
        skeleton->Vanish();
    }
}

}
