/*
 * Plays the frame sequences of an attack on a figure and turns frames into hits, shots, damage,
 * effects and sounds. Start copies the attack's data and targets into fields; a sequence then
 * passes from DoSequence through Continue, where its events are bound, and SequenceHasEnded to the
 * callback it was given. That callback may begin the next sequence or end the run, even before the
 * first call has returned, so fields are emptied before callbacks and the run is checked after
 * them. The last part moves the figure along a jump and shows a timer's progress as frames.
 */
#include "game/visuals/characters/formation_character_animation_attack.h"

#include "base/number.h"
#include "base/scoped.h"
#include "base/text.h"
#include "engine/core/sound_player.h"
#include "engine/display/graphic_factory.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/held_attack.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/effects/keys/effect_key.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/blur_line.h"
#include "game/visuals/characters/formation_character.h"

#include <numbers>

namespace game
{

using engine::Drawable;
using engine::SimpleTween;

// A frame sequence that plays.
struct FormationCharacterAnimationAttack::Play : base::Object {
    // Once more after a wait: the graphic may have come meanwhile.
    void Measure(const Drawable& graphic, std::int32_t last)
    {
        sequence = graphic.GetSequence(); // a graphic without the wanted sequence has chosen another one
        // Both ends are held to the last frame, and EndFrame counts only when it lies after
        // StartFrame. With last 19, frames 5 to 12 stay as they are, 5 to 40 becomes 5 to 19, and
        // 5 to 0 also plays up to 19.
        start = std::min(last, frames->StartFrame);
        end = frames->StartFrame < frames->EndFrame ? std::min(last, frames->EndFrame) : last;
    }

    Ref<AttackFrameSequence> frames;
    // What the graphic really plays, which can differ from what was asked for; events must be
    // bound to this number.
    std::int32_t sequence = 0;
    std::int32_t start = 0;
    std::int32_t end = 0;
    SequenceDone done;
    Ref<TargetList> targets; // never the animation's own: it would hold itself during a pause
    bool strikesOwnTargets = false;
    bool loop = false;
    std::string prefix;
};

FormationCharacterAnimationAttack::FormationCharacterAnimationAttack(FormationCharacter& character)
    : FormationCharacterAnimation(character)
{
}

void FormationCharacterAnimationAttack::Start(const AttackRun& attack)
{
    FormationCharacterAnimation::Start(attack);
    effectFramesPlayed.Clear();
    jumpTween.Stop();
    uniqueHits.Clear();
    runningAttackSequence = nullptr;
    lastAnimationSequenceCallback = nullptr;
    OnMeleeHit = nullptr;
    OnMeleeHitFinished = nullptr;

    sequencesDef = attack.Sequences;
    attackInstance = attack.Attack;
    attackDef = attack.Attack ? attack.Attack->GetAttackDef() : nullptr;
    targetSource = attack.Targets;
    // A list of its own: entries added to or removed from the source later don't change it.
    targets.clear();
    if (targetSource)
        targets.assign(targetSource->Targets().begin(), targetSource->Targets().end());
    dmg = attack.Damage;
    if (attackDef && attackDef->AnimationInfo()
        && SafeRead::Bool(attackDef->AnimationInfo()->AllData, "both_characters_animate"_sym))
        AnimatePartner();
}

void FormationCharacterAnimationAttack::AnimatePartner()
{
    FormationSlot* slot = character->ParentSlot();
    if (!slot)
        return;
    // The partner is the other figure of the slot: the companion for the hero, the hero for the
    // companion.
    FormationCharacter* partner = &slot->HeroGraphic() != character ? &slot->HeroGraphic() : slot->Companion();
    if (!partner || !partner->HasGraphic())
        return;
    Drawable& graphic = partner->HeroGraphic();
    graphic.ClearFrameEvents();
    graphic.SetStopAtEnd(true);
    graphic.AnimationCompleted = Bind<&FormationCharacterAnimationAttack::OtherCharAnimationComplete>(this);
    graphic.SetSequence(partner->AniFrames().Attack());
    graphic.gotoAndPlay(0);
}

void FormationCharacterAnimationAttack::OtherCharAnimationComplete(Drawable& graphic)
{
    // Removed first, or the end of a later animation on this graphic would bring the partner back
    // to its normal state once more.
    graphic.AnimationCompleted.Remove(Bind<&FormationCharacterAnimationAttack::OtherCharAnimationComplete>(this));
    FormationSlot* slot = character->ParentSlot();
    if (!slot)
        return;
    if (&slot->HeroGraphic().HeroGraphic() == &graphic)
        slot->HeroGraphic().SetNormalGraphicState();
    else if (FormationCharacter* companion = slot->Companion())
        companion->SetNormalGraphicState();
}

void FormationCharacterAnimationAttack::Pause()
{
    FormationCharacterAnimation::Pause();
    if (!PlaysInPause())
        Graphic().stop();
}

void FormationCharacterAnimationAttack::Resume()
{
    FormationCharacterAnimation::Resume();
    if (!PlaysInPause())
        Graphic().play();
}

void FormationCharacterAnimationAttack::StopInternal()
{
    if (IdlesWhenStopped())
        StandStill();
    FormationCharacterAnimation::StopInternal();
    jumpTween.Stop();
    uniqueHits.Clear();
}

void FormationCharacterAnimationAttack::CompleteInternal()
{
    // Applied while the run is still active and before Deactivate unqueues the targets.
    if (attackDef && attackDef->AnimationInfo() && attackDef->AnimationInfo()->CompleteEffect)
        ApplyAnimationEffect("complete", *attackDef->AnimationInfo()->CompleteEffect);
    FormationCharacterAnimation::CompleteInternal();
}

void FormationCharacterAnimationAttack::Deactivate(bool finished)
{
    const AttackAnimationInfo* info = attackDef ? attackDef->AnimationInfo() : nullptr;
    // A run that is cut short hands its power-up, first attack and cooldown sequences to
    // ApplyEffectsOnCancel, with prefixes that keep equal frame keys apart: "powerup_5" is not
    // "5". The call of front() requires at least one attack sequence in the definition.
    if (!finished && info && attackInstance) {
        ApplyEffectsOnCancel(info->PowerUpSequence, "powerup_");
        ApplyEffectsOnCancel(info->AttackFrameSequences.front(), {});
        ApplyEffectsOnCancel(info->CooldownSequence, "cooldown_");
    }
    jumpTween.Stop();
    uniqueHits.Clear();
    runningAttackSequence = nullptr;
    lastAnimationSequenceCallback = nullptr;
    RestoreFramerate();
    for (const Ref<TargetInfo>& target : targets)
        target->Unqueue();
    // Last, because it calls doneCallback, which may start the next attack on this very object;
    // the clearing above would then wipe out the new run's fields.
    FormationCharacterAnimation::Deactivate(finished);
}

void FormationCharacterAnimationAttack::Idle()
{
    FormationCharacterAnimation::Idle();
    ReturnToNormalGraphicState();
}

void FormationCharacterAnimationAttack::ReturnToNormalGraphicState()
{
    FormationCharacterAnimation::ReturnToNormalGraphicState(attackInstance ? &attackInstance->Controller() : nullptr);
}

void FormationCharacterAnimationAttack::PlaySound(std::int32_t id, float volume)
{
    if (attackInstance && attackInstance->Controller().GameInstance().IsForgroundInstance())
        engine::SoundPlayer::Instance().PlaySound(id, volume);
}

// --- Frame sequences

std::int32_t FormationCharacterAnimationAttack::GetAnimationDrawableSequence(const AttackFrameSequence& frames) const
{
    // A name goes before a number, and -1 means that no number is set; only then does the kind of
    // attack decide.
    if (!frames.SequenceName.IsEmpty())
        return sequencesDef->GetAnimation(frames.SequenceName);
    if (frames.Sequence != -1)
        return frames.Sequence;
    const FormationSlot* slot = character->ParentSlot();
    if (!slot || &slot->HeroGraphic() != character || !attackDef)
        return sequencesDef->Attack();
    if (attackDef->IsUltimate()) {
        const std::int32_t special = GetSpecialUltimateSequence();
        return special != -1 ? special : sequencesDef->Ultimate();
    }
    const Hero* hero = attackInstance ? attackInstance->GetHero() : nullptr;
    if (hero && attackInstance->IsRegularHeroAttack())
        for (EffectKey* changer : hero->AttackAnimationChangers())
            if (attackInstance->CheckShouldApplyEffect(*changer) > 0)
                return sequencesDef->GetAnimation(
                    SafeRead::GetSymbol(changer->Data(), "alternate_attack_sequence"_sym));
    return sequencesDef->Attack();
}

std::int32_t FormationCharacterAnimationAttack::GetShootFrame(const AttackFrameSequence& frames) const
{
    const Hero* hero = attackInstance ? attackInstance->GetHero() : nullptr;
    const HeroSkinDef* skin = hero ? hero->SkinDef() : nullptr;
    // Below 0 the skin has no frame of its own; 0 is a real frame and wins over the attack's. A
    // hero with a skin needs attackDef to be set here.
    const std::int32_t ofSkin = skin ? skin->GetShootFrame(attackDef->ID) : -1;
    return ofSkin >= 0 ? ofSkin : frames.ShootFrame;
}

void FormationCharacterAnimationAttack::StandStill()
{
    Graphic().SetSequence(sequencesDef->Idle());
    Graphic().gotoAndStop(0);
}

// A graphic that hasn't come yet counts the frames that the attack names, so that its hits land all the same.
std::int32_t FormationCharacterAnimationAttack::LastFrame(const AttackFrameSequence& frames) const
{
    if (Graphic().Loaded())
        return Graphic().TotalFrames() - 1;
    // With start and end 0, nothing to shoot, damage at 8 and hits at 4 and 12, the last frame is
    // taken as 12.
    std::int32_t last = std::max({frames.StartFrame, frames.EndFrame, frames.DamageFrame, GetShootFrame(frames)});
    for (const std::int32_t frame : frames.HitFrames)
        last = std::max(last, frame);
    return last;
}

std::int32_t FormationCharacterAnimationAttack::DoAnimationSequence(
    AttackFrameSequence& frames, SequenceDone done, bool loop, std::string_view prefix)
{
    return DoSequence(frames, GetAnimationDrawableSequence(frames), std::move(done), nullptr, loop, prefix);
}

std::int32_t FormationCharacterAnimationAttack::DoAnimationSequence(
    AttackFrameSequence& frames, SequenceDone done, TargetInfo* target, bool loop, std::string_view prefix)
{
    // No target makes an empty list, not a null one: the play still counts as striking and
    // DoDamage is called, with nobody in the list.
    const auto list = New<TargetList>();
    if (target)
        list->push_back(target);
    return DoAnimationSequence(frames, std::move(done), list, loop, prefix);
}

std::int32_t FormationCharacterAnimationAttack::DoAnimationSequence(
    AttackFrameSequence& frames, SequenceDone done, TargetList* attackTargets, bool loop, std::string_view prefix)
{
    return DoSequence(frames, GetAnimationDrawableSequence(frames), std::move(done), attackTargets, loop, prefix);
}

// Sets the graphic up and starts the play, at once or after PauseAtStart, and returns the sequence
// that the graphic really took. Hits, shots and damage are bound only if attackTargets is given. A
// very short sequence may be over, and its callback called, by the time this returns, so a caller
// has to check that its run still goes on.
std::int32_t FormationCharacterAnimationAttack::DoSequence(AttackFrameSequence& frames, std::int32_t sequence,
    SequenceDone done, TargetList* attackTargets, bool loop, std::string_view prefix)
{
    Drawable& graphic = Graphic();
    // Events of the sequence before must not fire in this one. For the same reason a caller adds
    // its own events after this method, not ahead of it.
    graphic.ClearFrameEvents();
    graphic.SetSequence(sequence);
    graphic.AnimationCompleted = nullptr;
    character->SetBaseScale(frames.ScaleX, frames.ScaleY);

    const auto play = New<Play>();
    play->frames = &frames;
    play->Measure(graphic, LastFrame(frames));
    sequence = play->sequence;
    play->done = std::move(done);
    play->strikesOwnTargets = attackTargets == &targets;
    play->targets = play->strikesOwnTargets ? nullptr : attackTargets;
    play->loop = loop;
    play->prefix = prefix;
    if (frames.PauseAtStart) {
        graphic.gotoAndStop(play->start);
        StartTimer(pauseTimer, *frames.PauseAtStart, Bind(this, [this, play] {
            play->Measure(Graphic(), LastFrame(*play->frames));
            Continue(play);
        }));
    } else {
        Continue(play);
    }
    return sequence;
}

void FormationCharacterAnimationAttack::Continue(const Ref<Play>& play)
{
    Drawable& graphic = Graphic();
    AttackFrameSequence& frames = *play->frames;
    // Before the rate is read below: if the last play changed 24 to 30, reading now would keep 30
    // as the usual rate and lose the 24.
    RestoreFramerate();
    if (frames.AllData.Has("frame_rate"_sym)) {
        framerateBefore = graphic.Framerate();
        graphic.SetFramerate(SafeRead::Float(frames.AllData, "frame_rate"_sym, 30));
    }
    graphic.SetStopAtEnd(!play->loop);
    graphic.gotoAndPlay(play->start);

    // Effects keyed "start" and DoDamage run inside this method and can end the run or begin
    // another, so its number is remembered for the check below.
    const std::uint32_t thisRun = Run();
    const Ref<TargetList> struck = play->strikesOwnTargets ? &targets : play->targets.Get();
    if (struck)
        AddHitFrameEvents(*struck, play->sequence, frames.HitFrames);
    BindFrames(frames, play->sequence, play->prefix);
    // Here 0 means that the attack has no shoot frame; a skin's frame only replaces one that the
    // attack has.
    if (struck && frames.ShootFrame != 0)
        AddTargetEvent(*struck, play->sequence, GetShootFrame(frames), &FormationCharacterAnimationAttack::Shoot);
    // A damage frame of 0 isn't bound; damage then falls as the play begins, at the end of this
    // method.
    if (struck && frames.DamageFrame != 0)
        AddTargetEvent(*struck, play->sequence, frames.DamageFrame, &FormationCharacterAnimationAttack::DoDamage);

    // With less than one frame to go, such as a graphic of one frame with start and end 0, no end
    // event is bound: damage falls now and the sequence ends within this call. A loop just stays
    // where it is, without an end.
    if (play->start < 0 || play->end - play->start < 1) {
        if (struck)
            DoDamage(*struck);
        if (play->loop || Run() != thisRun || !Active())
            return;
        lastAnimationSequenceCallback = std::exchange(play->done, nullptr);
        SequenceHasEnded(play);
        return;
    }
    runningAttackSequence = &frames;
    lastAnimationSequenceCallback = std::exchange(play->done, nullptr);
    BindEnd(play);
    if (struck && frames.DamageFrame == 0)
        DoDamage(*struck);
}

void FormationCharacterAnimationAttack::BindEnd(const Ref<Play>& play)
{
    lastPlay = play;
    Graphic().SetFrameEvent(play->sequence, play->end, WhileRunning([this, play] {
        if (lastPlay != play.Get()) // another play has begun since the frame was reached
            return;
        if (play->loop) {
            // This also removes hits, shots, effects and sounds, so they come in the first round
            // only; later rounds have just the end event, bound anew with frames measured again.
            Graphic().ClearFrameEvents();
            play->Measure(Graphic(), LastFrame(*play->frames));
            BindEnd(play);
            Graphic().gotoAndPlay(play->start);
            return;
        }
        SequenceHasEnded(play);
    }),
        true);
}

void FormationCharacterAnimationAttack::RestoreFramerate()
{
    if (framerateBefore)
        Graphic().SetFramerate(*std::exchange(framerateBefore, {}));
}

void FormationCharacterAnimationAttack::SequenceHasEnded(const Ref<Play>& play)
{
    RestoreFramerate();
    if (!play->frames->PauseAtEnd) {
        ContinueEndHandler(*play->frames);
        return;
    }
    // Deactivate stops the run's timers, so the handler can't come after a stop. After a play of
    // normal length runningAttackSequence is still set, and InterruptSequence can cut the wait
    // short.
    Graphic().stop();
    StartTimer(pauseTimer, *play->frames->PauseAtEnd, Bind(this, [this, play] { ContinueEndHandler(*play->frames); }));
}

void FormationCharacterAnimationAttack::ContinueEndHandler(AttackFrameSequence& frames)
{
    attackInstance->AnimationSequenceFinished(frames);
    // Taken out of the field before it is called: done may begin the next sequence, which stores
    // its own callback there.
    const SequenceDone done = std::exchange(lastAnimationSequenceCallback, nullptr);
    AnimationSequenceComplete(frames, done);
}

void FormationCharacterAnimationAttack::AnimationSequenceComplete(AttackFrameSequence& frames, const SequenceDone& done)
{
    runningAttackSequence = nullptr;
    Graphic().stop();
    done(frames);
}

void FormationCharacterAnimationAttack::InterruptSequence()
{
    const Ref<AttackFrameSequence> interrupted = std::exchange(runningAttackSequence, nullptr);
    if (!interrupted)
        return;
    const SequenceDone done = std::exchange(lastAnimationSequenceCallback, nullptr);
    // Otherwise a running PauseAtEnd would end the same sequence a second time.
    pauseTimer.Stop();
    RestoreFramerate();
    attackInstance->AnimationSequenceFinished(*interrupted);
    done(*interrupted);
}

void FormationCharacterAnimationAttack::PlayAndShoot(
    AttackFrameSequence& frames, std::int32_t frame, Callback<void()> shoot, Callback<void()> done)
{
    // Fired by the frame event or by the end of the sequence, whichever comes first, and CallOnce
    // keeps it to one shot. If the frame is 30 and the sequence stops at 19, the shot comes right
    // before done.
    pendingShot = std::move(shoot);
    const std::int32_t sequence = DoAnimationSequence(frames, Bind(this, [this, done = std::move(done)] {
        pendingShot.CallOnce();
        done();
    }));
    // Bound after the sequence begins because beginning it clears the frame events. A short one
    // may already have ended the run, and then nothing is bound.
    if (Active())
        AddFrameEvent(sequence, frame, Bind(this, [this] { pendingShot.CallOnce(); }));
}

std::int32_t FormationCharacterAnimationAttack::DoShootAnimationSequence(
    TargetList& shootTargets, AttackFrameSequence& frames)
{
    const bool usual = frames.SequenceName.IsEmpty() && frames.Sequence == -1;
    const std::int32_t wanted = !usual ? GetAnimationDrawableSequence(frames)
        : attackDef->IsUltimate()      ? sequencesDef->UltimateShoot()
                                       : sequencesDef->Shoot();
    const std::uint32_t thisRun = Run();
    // Gets no targets, as hits and shots are bound below with the list given here; nothing is
    // struck at DamageFrame.
    const std::int32_t sequence = DoSequence(frames, wanted,
        Bind<&FormationCharacterAnimationAttack::AttackAnimationSequenceComplete>(this), nullptr, false, {});
    if (Run() != thisRun || !Active())
        return sequence;
    AddHitFrameEvents(shootTargets, sequence, frames.HitFrames);
    const std::int32_t last = LastFrame(frames);
    const std::int32_t shootFrame = std::clamp(GetShootFrame(frames), 0, std::max(last, 0));
    AddTargetEvent(shootTargets, sequence, shootFrame, &FormationCharacterAnimationAttack::Shoot);
    // A play that starts at 6 doesn't pass a shoot frame of 4, and a graphic of one frame doesn't
    // advance at all, so the shot goes off now.
    if (frames.StartFrame >= shootFrame || last < 1)
        Shoot(shootTargets);
    return sequence;
}

// --- Frame events

void FormationCharacterAnimationAttack::AddTargetEvent(TargetList& struck, std::int32_t sequence, std::int32_t frame,
    void (FormationCharacterAnimationAttack::*action)(TargetList&))
{
    // Of 20 frames the last is 19, so an event asked for at 25 comes there and isn't lost. Before
    // the graphic has loaded, its length isn't known and the frame is taken as it is.
    const std::int32_t last = Graphic().Loaded() ? Graphic().GetSequenceLength(sequence) - 1 : frame;
    Graphic().SetFrameEvent(sequence, std::clamp(frame, 0, std::max(last, 0)),
        WhileRunning([this, action, list = Ref<TargetList>(&struck)] { (this->*action)(*list); }), true);
}

void FormationCharacterAnimationAttack::AddHitFrameEvents(
    TargetList& struck, std::int32_t sequence, std::span<const std::int32_t> hitFrames)
{
    for (const std::int32_t frame : hitFrames)
        AddTargetEvent(struck, sequence, frame, &FormationCharacterAnimationAttack::DoHits);
}

void FormationCharacterAnimationAttack::BindFrames(
    AttackFrameSequence& frames, std::int32_t sequence, std::string_view prefix)
{
    // Most sequences have none of these, and each closure takes memory.
    if (!frames.EffectFrames.IsEmpty())
        AddFrameEvents<Ref<EffectDef>>(&frames, sequence, frames.EffectFrames,
            Bind(this,
                [this](std::string_view key, const Ref<EffectDef>& effect) { ApplyAnimationEffect(key, *effect); }),
            prefix);
    if (!frames.VisualEffectFrames.IsEmpty())
        AddFrameEvents<Json>(&frames, sequence, frames.VisualEffectFrames,
            Bind(this, [this](std::string_view key, const Json& details) { ApplyVisualEffect(key, details); }), prefix);
    if (!frames.SoundFrames.IsEmpty() && !character->GameController().GameInstance().IsHeadless())
        AddFrameEvents<std::int32_t>(sequence, frames.SoundFrames,
            Bind(this, [this](std::string_view, const std::int32_t& sound) { PlaySound(sound); }));
    for (const auto& [key, details] : frames.VisualEffectFrames)
        if (SafeRead::GetSymbol(details, "effect"_sym) == "animated_clip"_sym && details.Has("graphic_id"_sym))
            engine::GraphicFactory::Instance().LoadGraphicByID(SafeRead::Int(details, "graphic_id"_sym));
}

void FormationCharacterAnimationAttack::AddFrameEvent(const AttackFrameSequence* frames, std::int32_t sequence,
    Symbol frame, FrameKeyCallback callback, std::string_view prefix)
{
    const std::string_view key = frame.Text();
    // A key with "hit" in it waits for the melee hit, not for a frame. "hit+0.5" waits half a
    // second more, "hit+2_b" gives 2, and "hit" alone, or with anything but a plus after it, gives
    // 0.
    const std::size_t hit = key.find("hit");
    if (hit == std::string_view::npos) {
        FormationCharacterAnimation::AddFrameEvent(frames, sequence, frame, std::move(callback), prefix);
        return;
    }
    std::string_view delay = key.substr(hit + 3);
    delay
        = delay.starts_with('+') ? delay.substr(1, delay.find_first_not_of("0123456789.", 1) - 1) : std::string_view();
    HitFrameEvent(base::ParseReal(delay).value_or(0), std::move(callback), base::Concat(prefix, key));
}

bool FormationCharacterAnimationAttack::AddProjectileEvent(Callbacks<void()>& damaged, Symbol frame,
    const FrameKeyCallback& callback, std::string_view prefix, const Callback<bool()>& playCondition)
{
    const std::string_view key = frame.Text(), word = "projectile";
    const std::size_t at = key.find(word);
    if (at == std::string_view::npos)
        return false;
    // Unlike hits, projectiles take whole seconds: "projectile+2" gives 2, "projectile+1.5" stops
    // at the point and gives 1, "projectile" gives 0.
    const std::string_view rest = key.substr(at + word.size());
    const std::string_view digits = rest.substr(0, rest.find_first_not_of("0123456789", 1));
    const std::int64_t seconds = rest.starts_with('+') ? base::ParseInteger(digits.substr(1)).value_or(0) : 0;
    damaged.Add(Bind(this, [this, seconds, callback, name = base::Concat(prefix, key), playCondition] {
        TellAfterHit(static_cast<float>(seconds), callback, name, playCondition);
    }));
    return true;
}

void FormationCharacterAnimationAttack::HitFrameEvent(double delay, FrameKeyCallback callback, std::string key)
{
    // Start empties OnMeleeHitFinished, so an entry whose hit never came doesn't pass into the
    // next attack.
    OnMeleeHitFinished.Add(Bind(this, [this, delay, callback = std::move(callback), key = std::move(key)] {
        TellAfterHit(static_cast<float>(delay), callback, key);
    }));
}

// Also when the run has ended meanwhile: the hit still belongs to its attack.
void FormationCharacterAnimationAttack::TellAfterHit(
    float seconds, const FrameKeyCallback& callback, const std::string& key, const Callback<bool()>& playCondition)
{
    // Without a delay the callback comes at once and playCondition isn't asked.
    if (seconds <= 0)
        return callback(key);
    const auto tell = [this, thisRun = Run(), attack = HeldAttack(attackInstance), def = attackDef, callback, key] {
        // The number changes with the next Begin, not at the end of a run, so as long as no other
        // run has begun the fields still belong to this attack.
        if (Run() == thisRun)
            return callback(key);
        // Another run owns the fields by now. For the length of the callback they hold the old
        // attack and an empty record of played effects, then Scoped puts the new run's values
        // back.
        const base::Scoped ofAttack(attackInstance, Weak<HeroAttackInstance>(attack.Get()));
        const base::Scoped ofDef(attackDef, def);
        const base::Scoped played(effectFramesPlayed, {});
        callback(key);
    };
    // Not started through StartTimer, whose timers stop with the run.
    New<engine::SimpleTimer>(seconds, Bind(this, tell))->PlayCondition = playCondition;
}

// --- Ways

float FormationCharacterAnimationAttack::JumpTo(Vector2 to, float speed, float height, const JumpOptions& options)
{
    const Vector2 from = character->Position();
    const Vector2 way = to - from;
    // A way of at most one unit in each direction gets neither blur nor dust, but the tween still
    // runs.
    const bool moves = std::abs(way.x) > 1 || std::abs(way.y) > 1;
    Drawable* layer = character->CharacterLayer();
    if (moves && options.ShowBlur && layer && !character->GameController().GameInstance().IsHeadless()) {
        if (!blur)
            blur = New<BlurLine>();
        blur->UseCenterPivot = true;
        blur->Init(35, 0.45f, -1, true);
        layer->addChild(blur);
        blur->Fade();
    }
    // Time normally follows the horizontal way alone: for 300 in x and 400 in y at speed 1000 it
    // is 0.3 seconds; with SpeedIn2D the way is 500 and it takes 0.5. A given Seconds overrides
    // both, and a speed of 0 or less gives 0.
    const float distance = options.SpeedIn2D ? std::hypot(way.x, way.y) : std::abs(way.x);
    const float duration = options.Seconds ? *options.Seconds : speed > 0 ? distance / speed : 0;
    if (options.MatchDirection)
        character->SetBaseScale(way.x < 0 ? -1.f : 1.f, {});
    if (options.PlaySound && attackDef && attackDef->AnimationInfo())
        PlaySound(attackDef->AnimationInfo()->JumpSound);
    wayStart = from;
    wayEnd = to;
    wayHeight = height;
    jumpTween.Init(Bind<&FormationCharacterAnimationAttack::MoveOnWay>(this), SimpleTween::EaseLinear, 0, 1, duration);
    jumpTween.OnFinish = options.OnArrived;
    if (moves && options.ShowDust)
        AddDustPuff(false);
    return duration;
}

void FormationCharacterAnimationAttack::JumpToDefault(Callback<void()> arrived)
{
    JumpTo(character->DefaultPosition, 10000, 100, {.OnArrived = std::move(arrived)});
}

void FormationCharacterAnimationAttack::EndBlur()
{
    if (blur)
        blur->RemoveFromParent();
}

Vector2 FormationCharacterAnimationAttack::BesideTarget(const MonsterTarget& struck, Vector2 offset)
{
    return struck.Position() + Vector2{-90, 1} + offset;
}

Vector2 FormationCharacterAnimationAttack::BeforeFormation() const
{
    const Formation& formation = character->GameController().GetFormation();
    float y = 0;
    // Each slot adds its share, which makes y the mean of the slots: 100, 140 and 180 give 140.
    // Without slots nothing is divided and y stays 0.
    for (const FormationSlot* slot : formation.Slots())
        y += slot->SlotBasePosition().y / static_cast<float>(formation.Slots().size());
    return {formation.FormationBounds().Right() + 150, y};
}

void FormationCharacterAnimationAttack::ShowProgress(
    engine::SimpleTimer& timer, const Ref<AttackFrameSequence>& frames, float atEnd)
{
    timer.OnUpdate = nullptr;
    if (!frames || !Active())
        return;
    const std::int32_t sequence = GetAnimationDrawableSequence(*frames);
    const auto show = [this, frames, sequence, atEnd](float part) {
        Drawable& graphic = Graphic();
        // Another sequence has taken over the graphic, and its frames aren't touched.
        if (graphic.GetSequence() != sequence)
            return;
        const auto first = static_cast<float>(frames->StartFrame), last = static_cast<float>(frames->EndFrame);
        // atEnd is the share of the way reached when the timer is full: from frame 10 to 20 with
        // atEnd 0.5, half the time gives 12.5, rounded to the even 12.
        const std::int32_t frame = base::ToInt32(base::RoundEven(first + (last - first) * part * atEnd));
        if (frame != graphic.CurrentFrame())
            graphic.gotoAndStop(frame);
    };
    timer.OnUpdateMode = engine::SimpleTimer::UpdateCallbackMode::T;
    timer.OnUpdate = Bind(this, show);
    show(0);
}

void FormationCharacterAnimationAttack::MoveOnWay(float percent)
{
    JumpUpdate(wayStart, wayEnd, wayHeight, percent);
}

void FormationCharacterAnimationAttack::JumpUpdate(Vector2 start, Vector2 end, float height, float percent)
{
    Vector2 at = Lerp(start, end, std::clamp(percent, 0.f, 1.f));
    // An arc over the straight line: nothing at both ends, the whole height taken off y halfway,
    // about 71 of 100 at a quarter.
    at.y += std::sin(-std::numbers::pi_v<float> * percent) * height;
    character->SetHeroPos(at, true);
    if (!blur || !blur->HasParent())
        return;
    blur->SetLine(character->Position(), start, true); // ends at the figure, also to the left
    blur->SetPosition(start - Vector2{0, Graphic().Height() / 2});
    blur->SetZ(character->Z() - 1);
}

}
