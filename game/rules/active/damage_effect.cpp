/*
 * Plays the visuals of damage to a formation slot and picks the moment of the blow. Make chooses a
 * class by name, and Go stores party and slot before it calls that class's Start, so each later
 * step can use them. From there timers, tweens and animation callbacks lead to two separate calls:
 * Hit for the blow and Finish for the end of the effect. They are apart because smoke, a fade or
 * the rest of an animation can go on after the blow.
 */
#include "game/rules/active/damage_effect.h"

#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/core/util/utils_random.h"
#include "engine/display/play_with_callback.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/rain_effect.h"

namespace game
{

void DamageEffect::Go(OstvarsGameController& inParty, FormationSlot& on)
{
    controller = &inParty;
    target = &on;
    Start();
}

void DamageEffect::PlaySmoke(Callback<void()> done)
{
    const auto smoke = New<engine::Drawable>("Effect_Smoke_Bomb");
    Layer().addChild(smoke);
    smoke->SetPosition(TargetPosition());
    // The depth follows the slot's y: for y 300 it is 301. The falling drop uses the same rule.
    smoke->SetZ(TargetPosition().y + 1);
    engine::PlayWithCallback::Play(*smoke, 0,
        Bind(this,
            [smoke, done = std::move(done)] {
                // The smoke leaves the layer before done runs, since done may be the Finish that
                // ends the effect.
                smoke->RemoveFromParent();
                done();
            }),
        engine::Drawable::PlayMode::Forwards, 1);
}

Vector2 DamageEffect::TargetPosition() const
{
    return target->SlotBasePosition();
}

FormationSlot* DamageEffect::GetSlot(std::int32_t id) const
{
    const std::vector<FormationSlot*>& slots = controller->GetFormation().Slots();
    // With 10 slots, 0 to 9 are valid; any other ID, such as the -1 that stands for a missing
    // slot_id, gives null.
    return id >= 0 && id < std::ssize(slots) ? slots[std::size_t(id)] : nullptr;
}

engine::Drawable& DamageEffect::Layer() const
{
    return controller->GameScreen().CharacterLayer();
}

namespace
{

// The hero on another slot strikes.
class AttackFromSlot : public DamageEffect
{
public:
    explicit AttackFromSlot(const Json& details)
        : slotID(SafeRead::Int(details, "slot_id"_sym, -1)),
          sequence(SafeRead::Int(details, "sequence_id"_sym, -1)),
          damageFrame(SafeRead::Int(details, "damage_frame"_sym, 1))
    {
    }

private:
    void Start() override
    {
        attacker = GetSlot(slotID);
        // Without a striking hero or a sequence the effect ends at once, with Finish and no Hit.
        if (!attacker || !attacker->HasHero() || sequence < 0)
            return Finish();
        // Plays only the first part of the sequence, up to damageFrame, so that Strike is called
        // at the moment of the blow.
        engine::PlayWithCallback::Play(attacker->HeroGraphic().HeroGraphic(), sequence,
            Bind<&AttackFromSlot::Strike>(this), engine::Drawable::PlayMode::Forwards, 0, damageFrame);
    }
    void Strike(bool played)
    {
        if (!played) { // interrupted before it could hit
            AttackEnded();
            return Finish();
        }
        // The second part goes on from damageFrame. Nothing waits for it: Finish and Hit follow at
        // once, and its end only restores the hero's graphic.
        engine::PlayWithCallback::Play(attacker->HeroGraphic().HeroGraphic(), sequence,
            Bind<&AttackFromSlot::AttackEnded>(this), engine::Drawable::PlayMode::Forwards, damageFrame);
        Finish();
        Hit();
    }
    // Also called after an interruption, so that the hero doesn't stay in the pose of the attack.
    void AttackEnded() { attacker->HeroGraphic().SetNormalGraphicState(); }

    const std::int32_t slotID;
    const std::int32_t sequence;
    const std::int32_t damageFrame;
    FormationSlot* attacker = nullptr;
};

// Something flies from another slot.
class ShootFromSlot : public DamageEffect
{
public:
    ShootFromSlot(const Json& details, std::int32_t slotID)
        : slotID(slotID),
          projectile(New<engine::Drawable>(SafeRead::Int(details, "graphic_id"_sym)))
    {
    }

private:
    void Start() override
    {
        const FormationSlot* const from = GetSlot(slotID);
        if (!from)
            return Finish();
        start = from->SlotBasePosition();
        Layer().addChild(projectile);
        // Mirrored when it flies to the left, as from x 500 to x 200.
        if (TargetPosition().x < start.x)
            projectile->SetScaleX(-1);
        tween.Init(Bind<&ShootFromSlot::Fly>(this), engine::SimpleTween::EaseLinear, 0, 1, 0.2f);
        // Calls Fly right away, so that the projectile stands at its start before the tween's
        // first step.
        tween.ForceUpdateCall();
        tween.OnFinish = Bind<&ShootFromSlot::Arrived>(this);
    }
    // The target's position is read on each step, so the flight still ends on the slot if that
    // moves. From x 500 to x 200, part 0.5 gives 350.
    void Fly(float part) { projectile->SetPosition(start + (TargetPosition() - start) * part); }
    void Arrived()
    {
        projectile->RemoveFromParent();
        // Finish waits for the smoke, while the blow falls on arrival.
        PlaySmoke(Bind<&ShootFromSlot::Finish>(this));
        Hit();
    }

    const std::int32_t slotID;
    const Ref<engine::Drawable> projectile;
    Vector2 start;
    engine::SimpleTween tween;
};

// An animation on the slot.
class SimpleAnimation : public DamageEffect
{
public:
    explicit SimpleAnimation(const Json& details)
        : details(details),
          delay(SafeRead::Float(details, "delay"_sym, -1)),
          hitFrame(SafeRead::NullableInt(details, "hit_frame"_sym))
    {
    }

protected:
    void Start() override
    {
        // A negative delay, which is also the default, plays at once; 0 still goes through the
        // timer.
        if (delay < 0)
            return Play();
        timer.PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(controller);
        timer.Start(delay, Bind<&SimpleAnimation::Play>(this));
    }

    const Json details;
    const float delay; // seconds; below 0: none
    // Lightning uses this timer for its own wait first and starts it again for the one in Start.
    engine::SimpleTimer timer;

private:
    void Play()
    {
        animation = New<engine::Drawable>(SafeRead::Int(details, "graphic_id"_sym));
        const std::int32_t frames = animation->TotalFrames();
        // A still image or a hit frame past the end has no moment to wait for, so smoke and blow
        // come at once. With 20 frames, hit_frame 20 goes this way and 19 is played. The frame
        // count is relied on only once the graphic has loaded.
        if (animation->Loaded() && (frames < 2 || hitFrame.value_or(0) >= frames)) {
            PlaySmoke({});
            Hit();
            return Finish();
        }
        const base::Vector3 offset = SafeRead::Vector3(details, "offset"_sym);
        const base::Vector3 tint = SafeRead::Vector3(details, "tint"_sym, {1, 1, 1});
        const float scale = SafeRead::Float(details, "scale"_sym, -1);
        // A scale in the data is squared, so 0.5 is drawn at 0.25; the default for a missing one
        // is used as it is.
        animation->SetScale(details.Has("scale"_sym) ? scale * scale : scale); // the data mean it so
        animation->SetPosition(TargetPosition() + Vector2{offset.x, offset.y});
        animation->SetRotation(SafeRead::Float(details, "rotation"_sym, -1));
        animation->SetTint(Color{tint.x, tint.y, tint.z, 1});
        Layer().addChild(animation);
        // The z of the offset shifts only the depth: y 300 with an offset z of 5 gives 306.
        animation->SetZ(offset.z + TargetPosition().y + 1);
        engine::PlayWithCallback::Play(
            *animation, 0, Bind<&SimpleAnimation::Strike>(this), engine::Drawable::PlayMode::Forwards, 1, hitFrame);
    }
    void Strike()
    {
        // With a hit frame there are frames left, which play on beside the smoke. Without one the
        // animation is at its end and can go now.
        if (hitFrame)
            engine::PlayWithCallback::Play(*animation, 0, Bind<&engine::Drawable::RemoveFromParent>(animation.Get()),
                engine::Drawable::PlayMode::Forwards, *hitFrame);
        else
            animation->RemoveFromParent();
        PlaySmoke(Bind<&SimpleAnimation::SmokeDone>(this));
        Hit();
    }
    void SmokeDone()
    {
        // Ends the animation together with the smoke, even if frames after the hit are still to
        // come.
        animation->RemoveFromParent();
        Finish();
    }

    const std::optional<std::int32_t> hitFrame; // none: at the end
    Ref<engine::Drawable> animation;
};

// The rain flashes, and later the animation plays. Both wait for the same time, one after the other.
class Lightning : public SimpleAnimation
{
public:
    using SimpleAnimation::SimpleAnimation;

private:
    void Start() override
    {
        // With a delay of 1.5 this timer waits 1.5 seconds and SimpleAnimation::Start as long
        // again, so the animation begins after 3. The flash below waits for neither. A negative
        // delay makes the first wait 0 and leaves out the second.
        if (details.Has("delay"_sym)) {
            timer.PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(controller);
            timer.Start(std::max(0.0f, delay), Bind(this, [this] { SimpleAnimation::Start(); }));
        } else {
            SimpleAnimation::Start();
        }
        if (RainEffect* const rain = controller->GetFullScreenEffect<RainEffect>())
            rain->DoLightningNow();
    }
};

// Something falls from above and bounces, with smoke at each landing.
class Drop : public DamageEffect
{
public:
    explicit Drop(const Json& details)
        : graphicIDs(SafeRead::ListInt(details, "graphic_ids"_sym)),
          scale(SafeRead::DoubleRangeNoTag(details, "scale"_sym, 1)),
          dropTime(std::max(shortest, SafeRead::Float(details, "drop_time"_sym, 0.8f))),
          bounceTime(std::max(shortest, SafeRead::Float(details, "bounce_time"_sym, 0.6f))),
          bounceAmount(SafeRead::Float(details, "bounce_amount"_sym, 0.5f)),
          bounces(std::clamp(SafeRead::Int(details, "bounces"_sym, 2), 0, mostBounces)),
          damageTime(details.Has("damage_time"_sym)
                  ? static_cast<float>(SafeRead::Int(details, "damage_time"_sym)) // whole seconds
                  : 0.6f),
          fadeDelay(SafeRead::Float(details, "fade_delay"_sym, 1)),
          fadeTime(SafeRead::Float(details, "fade_time"_sym, 1)),
          animate(SafeRead::Bool(details, "animate"_sym)),
          rotation(SafeRead::Float(details, "rotation"_sym)),
          startX(SafeRead::Float(details, "offset_x"_sym)),
          totalTime(dropTime + bounceTime * static_cast<float>(bounces))
    {
        // A single graphic_id joins the list, so it is drawn by lot along with any graphic_ids.
        if (details.Has("graphic_id"_sym))
            graphicIDs.push_back(SafeRead::Int(details, "graphic_id"_sym));
    }

private:
    static constexpr float startY = -50;
    // Update and GetWay divide by bounceTime, so a 0 in the data must not get through; it becomes
    // 0.01.
    static constexpr float shortest = 0.01f; // seconds
    static constexpr std::int32_t mostBounces = 20;

    void Start() override
    {
        // With nothing to drop, the blow still has to fall, so Hit comes before Finish.
        if (graphicIDs.empty()) {
            Hit();
            return Finish();
        }
        // Borrowed from the pool; Update gives it back when the effect ends.
        drop = engine::Drawable::GetPoolDrawable();
        drop->LoadFromGraphicID(*engine::Utils::GetRandom(graphicIDs));
        drop->SetScale(
            engine::Utils::RandomFloatInRange(static_cast<float>(scale.first), static_cast<float>(scale.second)));
        Layer().addChild(drop);
        drop->SetPosition({TargetPosition().x, startY});
        drop->SetZ(TargetPosition().y + 1);
        drop->SetRotation(rotation);
        if (animate)
            drop->gotoAndPlay(1);
        fadeTimer.PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(controller);
        engine::EnterFrameManager::Instance().Add(this, Bind<&Drop::Update>(this));
    }

    void Update(float elapsed)
    {
        // Time stops at totalTime. The branch isn't entered again after that, so the fade timer is
        // started just once.
        if (time < totalTime) {
            time = std::min(totalTime, time + elapsed);
            if (time >= totalTime)
                fadeTimer.Start(fadeDelay, Bind<&Drop::Fade>(this));
        }
        if (time >= dropTime) {
            // Counts the landing after the fall and one after each bounce. With the default times
            // it is 1 from 0.8 seconds, 2 from 1.4 and 3 at 2.0. The end is a case of its own,
            // because rounding in the division could lose the last landing.
            const std::int32_t landings = time >= totalTime
                ? bounces + 1
                : static_cast<std::int32_t>(std::floor((time - dropTime) / bounceTime)) + 1;
            // A loop, since one long frame can pass several landings.
            for (; smokesStarted < landings; ++smokesStarted)
                PlaySmoke(Bind(this, [this] { ++smokesDone; }));
        }
        if (time >= dropTime + damageTime)
            Hit();
        const float way = GetWay();
        drop->SetPosition({std::lerp(startX, TargetPosition().x, way), std::lerp(startY, TargetPosition().y, way)});
        // Waits for the fade and for the smoke of each landing, 3 with two bounces, because the
        // smoke callbacks still count in this object. Update is taken off the frame manager before
        // drop is emptied, as it uses drop without a test.
        if (faded && smokesDone == bounces + 1) {
            engine::EnterFrameManager::Instance().Remove(this);
            engine::Drawable::ReturnPoolDrawable(std::exchange(drop, nullptr));
            Finish();
        }
    }

    // 0 above, 1 on the slot. Each bounce is lower than the one before.
    float GetWay() const
    {
        if (time < dropTime)
            return engine::SimpleTween::QuadEaseIn(time, 0, 1, dropTime);
        // With the defaults, 1.1 seconds is the middle of the first bounce: height 0.5 and part
        // 0.5 give a way of 0.5. The second bounce rises 0.5 * 0.65 = 0.325, so its top is at
        // 0.675. At the start of a bounce the way is 1, on the slot.
        const float bounce = std::floor((time - dropTime) / bounceTime);
        const float height = bounceAmount * std::pow(0.65f, bounce);
        const float part = (time - dropTime - bounceTime * bounce) / bounceTime;
        return part < 0.5f ? engine::SimpleTween::QuadEaseOut(part, 1, -height, 0.5f)
                           : engine::SimpleTween::QuadEaseIn(part - 0.5f, 1 - height, height, 0.5f);
    }

    void Fade()
    {
        // The end of the fade only sets a flag; Update does the cleaning up, since smoke may still
        // be playing.
        fadeTween.Init(Bind<&engine::Drawable::SetAlpha>(drop.Get()), engine::SimpleTween::EaseLinear, 1, 0, fadeTime);
        fadeTween.OnFinish = Bind(this, [this] { faded = true; });
    }

    std::vector<std::int32_t> graphicIDs; // any of them
    const std::pair<double, double> scale; // any between them
    const float dropTime; // seconds, like all times
    const float bounceTime;
    const float bounceAmount; // of the first one, as a part of the fall
    const std::int32_t bounces;
    const float damageTime; // after the fall
    const float fadeDelay;
    const float fadeTime;
    const bool animate;
    const float rotation;
    const float startX;
    // Must stay declared after dropTime, bounceTime and bounces, because members are initialised
    // in that order. The defaults give 0.8 + 2 * 0.6 = 2 seconds.
    const float totalTime;
    Ref<engine::Drawable> drop;
    float time = 0;
    std::int32_t smokesStarted = 0;
    std::int32_t smokesDone = 0;
    bool faded = false;
    engine::SimpleTimer fadeTimer;
    engine::SimpleTween fadeTween;
};

}

Ref<DamageEffect> DamageEffect::Make(std::string_view kind, const Json& details)
{
    // The kind can carry an argument after a comma: "from_slot,3" shoots from slot 3, and plain
    // "from_slot" from slot 0.
    const std::vector<std::string_view> words = base::Split(kind, ",");
    const std::string_view name = words.empty() ? kind : words.front();
    if (name == "drop")
        return New<Drop>(details);
    if (name == "from_slot")
        return New<ShootFromSlot>(details, words.size() > 1 ? Json(words[1]).To<std::int32_t>(0) : 0);
    if (name == "attack_from_slot")
        return New<AttackFromSlot>(details);
    if (name == "simple_animation")
        return New<SimpleAnimation>(details);
    if (name == "lightning")
        return New<Lightning>(details);
    // An unknown kind gives null, which the caller has to expect.
    return nullptr;
}

}
