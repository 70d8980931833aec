#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/battle/heroes/target_info.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/visuals/characters/formation_character_animation.h"
#include "game/visuals/characters/heroes/single_hits.h"
#include "game/visuals/forward.h"

namespace game
{

using SequenceDone = Callback<void(AttackFrameSequence&)>;

struct JumpOptions {
    bool ShowBlur = false;
    Callback<void()> OnArrived;
    bool MatchDirection = false;
    bool SpeedIn2D = false;
    bool ShowDust = true;
    std::optional<float> Seconds; // instead of the speed
    bool PlaySound = true;
};

// Base of the attacks and ultimates. Start calls this one's first; then play sequences, jump, deal damage; at last
// Complete(). Whatever it binds to frames falls silent when the run ends.
//
// Its sources are split: _hits.cpp has targets, damage and the effects of frames.
class FormationCharacterAnimationAttack : public FormationCharacterAnimation
{
public:
    explicit FormationCharacterAnimationAttack(FormationCharacter&);
    void Start(const AttackRun&) override;
    void Pause() override; // the figure stands still, unless PlaysInPause; its jumps and pauses go on
    void Resume() override;
    bool IsAttack() const override { return true; }

    // Handlers change it between hits.
    Quad Damage() const { return dmg; }
    void SetDamage(Quad to) { dmg = to; }
    HeroAttackInstance* AttackInstance() const { return attackInstance; } // none when it has ended
    MonsterTargetSource* TargetSource() const { return targetSource; }
    AttackFrameSequence* RunningAttackSequence() const override { return runningAttackSequence; }
    void InterruptSequence(); // ends the sequence as if played
    void ApplyVisualEffect(std::string_view frame, const Json& details, Monster* = nullptr);

protected:
    void StopInternal() override;
    virtual bool IdlesWhenStopped() const { return false; } // true: a stop calls StandStill
    virtual bool PlaysInPause() const { return false; } // true where it moves on meanwhile: else it would slide
    void CompleteInternal() override;
    void Deactivate(bool finished) override;
    void Idle() override;
    void ReturnToNormalGraphicState();

    // Frame sequences. They play with all their frame events; the result is the number of the graphic's sequence.
    // Without a list there are no hits, shots or damage. A loop plays its events only the first time.
    std::int32_t DoAnimationSequence(
        AttackFrameSequence&, SequenceDone, bool loop = false, std::string_view prefix = {});
    std::int32_t DoAnimationSequence(
        AttackFrameSequence&, SequenceDone, TargetList* targets, bool loop = false, std::string_view prefix = {});
    std::int32_t DoAnimationSequence(
        AttackFrameSequence&, SequenceDone, TargetInfo* target, bool loop = false, std::string_view prefix = {});
    // Calls `shoot` once: at the frame, at the latest at the end of the sequence.
    void PlayAndShoot(AttackFrameSequence&, std::int32_t frame, Callback<void()> shoot, Callback<void()> done);
    // Ends with AttackAnimationSequenceComplete.
    std::int32_t DoShootAnimationSequence(TargetList&, AttackFrameSequence&);
    virtual void AttackAnimationSequenceComplete(AttackFrameSequence&) { }
    virtual void AnimationSequenceComplete(AttackFrameSequence&, const SequenceDone&);
    virtual std::int32_t GetSpecialUltimateSequence() const { return -1; } // instead of the usual one, if not −1
    std::int32_t GetAnimationDrawableSequence(const AttackFrameSequence&) const;
    std::int32_t GetShootFrame(const AttackFrameSequence&) const;
    void StandStill(); // shows the first frame of the idle sequence
    // Besides the usual keys "hit" and "hit+0.25": so many seconds after DoDamageFinished.
    void AddFrameEvent(const AttackFrameSequence*, std::int32_t sequence, Symbol frame, FrameKeyCallback,
        std::string_view prefix = {}) override;
    using FormationCharacterAnimation::AddFrameEvent;
    // For those that shoot: "projectile" and "projectile+2", so many seconds after `damaged` is raised. False for other
    // keys.
    bool AddProjectileEvent(Callbacks<void()>& damaged, Symbol frame, const FrameKeyCallback&, std::string_view prefix,
        const Callback<bool()>& playCondition = {}); // of the seconds
    // Ways
    float JumpTo(Vector2, float speed, float height, const JumpOptions& = {}); // gives the seconds
    void JumpToDefault(Callback<void()> = {});
    void EndBlur(); // otherwise the streak of a jump fades after its end
    static Vector2 BesideTarget(const MonsterTarget&, Vector2 offset = {}); // where a figure strikes from
    Vector2 BeforeFormation() const; // in the middle
    // While the timer runs, the frames of the sequence show how far it is, as long as the figure shows that sequence.
    // Call it before you start the timer, also without frames: it would show those of its last run.
    void ShowProgress(engine::SimpleTimer&, const Ref<AttackFrameSequence>&, float atEnd = 1);
    virtual void JumpUpdate(Vector2 start, Vector2 end, float height, float percent);

    // Actions of the frames
    virtual void DoDamage(TargetList&); // call this one, deal the damage, then DoDamageFinished
    void DoDamageFinished();
    virtual void Shoot(TargetList&) { }
    virtual void DoHits(TargetList&); // hits without damage
    virtual void DoHit(TargetInfo&);
    void AnnounceDamage(TargetInfo&); // all of it, so that others leave a doomed monster alone
    void DealDamage(TargetInfo&); // with its unique hits
    void DealDamageToAll(TargetList&); // as long as there is an attack: a death may end it
    void ShakeOnHit();
    // Counts it. The number for DamageMonsterTarget is then UniqueHitMultiplier, else 0.
    bool ShouldDoTargetUniqueHit(MonsterTarget&);
    void UpdateAOETargets(TargetList& fill, TargetInfo& from); // the attack's radius and the hero's effects
    void AddAOETargetInfo(TargetList& fill, MonsterTargetSource&, Vector2 centre, float radius, double damageModifier);
    float GetAOERadius(float radius) const; // with the hero's effects
    virtual bool ShouldApplyEffect(EffectKey&) const { return true; } // "add_aoe_targets_mod"
    void ApplyAnimationEffect(std::string_view frame, EffectDef&);
    virtual void ApplyVisualEffectInternal(Symbol effect, const Json& details, Monster*);
    void PlaySound(std::int32_t id, float volume = 0.5f); // in the foreground party
    static void CreateCarnage( // blood
        OstvarsGameController&, engine::Drawable& parent, Vector2, std::optional<float> rotation = {});
    static constexpr Vector2 DefaultShootOffset = {30, -60};

    Weak<HeroAttackInstance> attackInstance;
    AttackDef* attackDef = nullptr;
    Ref<const AnimationSequencesDef> sequencesDef;
    Quad dmg;
    MonsterTargetSource* targetSource = nullptr; // may be none
    TargetList targets; // a copy of the source's
    engine::SimpleTween jumpTween;
    Callbacks<void()> OnMeleeHit; // both once
    Callbacks<void()> OnMeleeHitFinished;
    Ref<BlurLine> blur; // of a jump; none before the first

private:
    struct Play;
    std::int32_t DoSequence(
        AttackFrameSequence&, std::int32_t sequence, SequenceDone, TargetList*, bool loop, std::string_view prefix);
    void Continue(const Ref<Play>&);
    void SequenceHasEnded(const Ref<Play>&);
    void RestoreFramerate();
    void ContinueEndHandler(AttackFrameSequence&);
    void BindEnd(const Ref<Play>&);
    void BindFrames(AttackFrameSequence&, std::int32_t sequence, std::string_view prefix);
    void AddHitFrameEvents(TargetList&, std::int32_t sequence, std::span<const std::int32_t> hitFrames);
    void AddTargetEvent(TargetList&, std::int32_t sequence, std::int32_t frame,
        void (FormationCharacterAnimationAttack::*action)(TargetList&));
    std::int32_t LastFrame(const AttackFrameSequence&) const;
    void AnimatePartner();
    void OtherCharAnimationComplete(engine::Drawable&);
    void HitFrameEvent(double delay, FrameKeyCallback, std::string key);
    void TellAfterHit(
        float seconds, const FrameKeyCallback&, const std::string& key, const Callback<bool()>& playCondition = {});
    void MoveOnWay(float percent);
    void HitOne(TargetInfo&);
    void ApplyEffectsOnCancel(const AttackFrameSequence*, std::string_view prefix);
    void FireVisualProjectile(const Json& details);
    void ShowAnimatedClip(const Json& details, Monster*);

    Vector2 wayStart; // of the last JumpTo
    Vector2 wayEnd;
    float wayHeight = 0;
    Ref<AttackFrameSequence> runningAttackSequence;
    Weak<Play> lastPlay;
    SequenceDone lastAnimationSequenceCallback;
    Callback<void()> pendingShot; // of PlayAndShoot
    engine::SimpleTimer pauseTimer;
    std::optional<float> framerateBefore; // of a sequence that has its own
    Set<std::string> effectFramesPlayed;
    SingleHits uniqueHits; // of this run
};

}
