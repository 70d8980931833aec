#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/battle/heroes/target_info.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/visuals/characters/formation_character_animation.h"
#include "game/visuals/forward.h"

namespace game
{

using SequenceDone = Callback<void(AttackFrameSequence&)>;

struct JumpOptions {
    bool ShowBlur = false;
    Callback<void()> OnArrived;
    bool MatchDirection = false;
    bool SpeedIn2D = false;
};

// Base of the attacks and ultimates. Start calls this one's first; then play sequences, jump, deal damage; at last
// Complete().
class FormationCharacterAnimationAttack : public FormationCharacterAnimation
{
public:
    // Handlers change it between hits.
    Quad Damage() const;
    void SetDamage(Quad to);
    HeroAttackInstance* AttackInstance() const;
    MonsterTargetSource* TargetSource() const;
    AttackFrameSequence* RunningAttackSequence() const;
    void InterruptSequence(); // ends the sequence as if played
    void ApplyVisualEffect(std::string_view frame, const Json& details, Monster* = nullptr);

    // Frame keys "hit", "hit+0.25": seconds after DoDamageFinished.

protected:
    HeroAttackInstance* attackInstance = nullptr;
    AttackDef* attackDef = nullptr;
    const AnimationSequencesDef* sequencesDef = nullptr;
    Quad dmg;
    MonsterTargetSource* targetSource = nullptr;
    TargetList targets; // a copy of the source's
    engine::SimpleTween jumpTween;
    Ref<BlurLine> blur;
    Callbacks<void()> OnMeleeHit;
    Callbacks<void()> OnMeleeHitFinished; // once each
    virtual void DoDamage(TargetList&); // (damage frame; call the base, deal, then DoDamageFinished())
    virtual void Shoot(TargetList&); // shoot frame; empty
    virtual void DoHits(TargetList&); // hit frames: hits without damage
    virtual void JumpUpdate(Vector2 start, Vector2 end, float height, float percent);
    virtual bool ShouldApplyEffect(EffectKey&) const; // true
    virtual void AttackAnimationSequenceComplete(AttackFrameSequence&);
    virtual std::int32_t GetSpecialUltimateSequence() const;
    virtual void ApplyVisualEffectInternal(Symbol effect, const Json& details, Monster*);
    // Plays it with all its frame events and gives its number; without a list no hits, shots or damage.
    std::int32_t DoAnimationSequence(AttackFrameSequence&, SequenceDone, TargetList* targets = nullptr,
        bool loop = false, std::string_view prefix = {});
    std::int32_t DoAnimationSequence(
        AttackFrameSequence&, SequenceDone, TargetInfo* target, bool loop = false, std::string_view prefix = {});
    // Ends with AttackAnimationSequenceComplete.
    std::int32_t DoShootAnimationSequence(TargetList&, AttackFrameSequence&);
    float JumpTo(Vector2, float speed, float height, const JumpOptions& = {}); // gives the seconds
    void JumpToDefault(Callback<void()> = {});
    void DoHit(TargetInfo&);
    void DoDamageFinished();
    // Counts it; the number for DamageMonsterTarget is then UniqueHitMultiplier, else 0.
    bool ShouldDoTargetUniqueHit(MonsterTarget&) const;
    void UpdateAOETargets(TargetList& fill, TargetInfo& from); // the attack's radius and the hero's effects
    void AddAOETargetInfo(TargetList& fill, MonsterTargetSource&, Vector2 centre, float radius, double damageModifier);
    void PlaySound(std::int32_t id); // in the foreground party
    std::int32_t GetShootFrame(AttackFrameSequence&) const;
    std::int32_t GetAnimationDrawableSequence(AttackFrameSequence&) const;
    void ApplyAnimationEffect(std::string_view frame, EffectDef&);
    void ReturnToNormalGraphicState();
    // Blood.
    static void CreateCarnage(
        OstvarsGameController&, engine::Drawable& parent, Vector2, std::optional<float> rotation = {});
    static inline Vector2 DefaultShootOffset = {30, -60};
};

}
