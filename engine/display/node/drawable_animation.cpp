/*
 * Keeps a node's animation position, made of sequence, frame and play state, and moves it along
 * with time. The setters record the position and raise change callbacks, and UpdateAnimation turns
 * elapsed time into frame steps by way of MoveToFrame. Frame events and the end of an animation
 * are queued on the DisplayTree instead of being called on the spot. MatchFrame then hands the
 * position to the skeletal animation or the sprite. A frame asked for before the graphic has come
 * is also kept in frameToCome, and a named sequence that the skeletal animation can't start is
 * requested from the avatar and begun once loaded.
 */
#include "base/number.h"
#include "engine/display/assets/animation_avatar.h"
#include "engine/display/assets/skeletal_animation_controller.h"
#include "engine/display/graphic_def.h"
#include "engine/display/node/display_tree.h"
#include "engine/display/sprite/simple_sprite.h"

namespace engine
{

// A named sequence that the avatar is still loading.
struct Drawable::AvatarRequest : base::Object {
    std::string name;
    // Start frame as the caller gave it, so a negative value still counts from the end when it
    // reaches StartFrame.
    std::int32_t frame;
    // Play state to restore after loading; SetPlaying keeps it up to date in the meantime.
    bool playing;
};

// --- Sequences

std::int32_t Drawable::NumSequences() const
{
    if (HasSkelAnim())
        return skelAnim->NumSequences();
    // Counts as one sequence before loading, so index 0 is valid from the start.
    return Loaded() ? sprite->NumSequences() : 1;
}

std::int32_t Drawable::GetSequenceLength(std::int32_t wanted) const
{
    // With 3 sequences, 7 becomes 2 and -1 becomes 0. The inner max keeps the upper bound from
    // dropping below the lower one, which std::clamp forbids.
    wanted = std::clamp(wanted, 0, std::max(NumSequences() - 1, 0));
    return HasSkelAnim() ? skelAnim->GetSequenceLength(wanted) : sprite->GetSequenceLength(wanted);
}

std::int32_t Drawable::GetSequenceLength(std::string_view wanted) const
{
    return HasSkelAnim() ? skelAnim->GetSequenceLength(wanted) : sprite->GetSequenceLength(wanted);
}

void Drawable::StoreFrame(std::int32_t to)
{
    // The new value is stored before the callback runs, so a handler that reads the frame sees the
    // new one. An equal value raises nothing.
    if (std::exchange(frame, to) != to)
        OnFrameChanged(to);
}

void Drawable::StoreSequence(std::int32_t to)
{
    if (std::exchange(sequence, to) != to)
        OnSequenceChanged(to);
}

// Sets the first frame of a new sequence; negative values count from its end.
void Drawable::StartFrame(std::int32_t wanted, std::int32_t length)
{
    // MoveToFrame wraps by this length, so it has to be set together with each new sequence.
    sequenceFrames = length;
    // The unresolved number is kept, since a negative one can't be counted from the end until the
    // real length is known.
    if (GraphicIsComing())
        frameToCome = wanted;
    // With 10 frames, -1 gives 9, while -20 gives -10 and is then clamped to 0.
    if (wanted < 0)
        wanted += length;
    StoreFrame(std::clamp(wanted, 0, std::max(length - 1, 0)));
    // Marked dirty even if the frame number stayed the same, because the sequence around it may
    // have changed.
    dirtyFrame = sprite->FrameDirty = true;
}

void Drawable::SetSequence(std::int32_t wanted, std::int32_t startFrame, bool force)
{
    wanted = std::max(wanted, 0);
    // Compares with the number last asked for, not the one shown, so asking again for a number
    // that is too high doesn't restart the animation.
    if (wanted == lastAttemptedSequence && !force)
        return;
    // An avatar request still under way loses its claim here; its late answer no longer changes
    // the sequence.
    avatarRequest = nullptr;
    lastAttemptedSequence = wanted;
    lastAttemptedSequenceName.clear();
    // An empty name marks a numbered sequence for MatchFrame and ClearFrameEvents.
    sequenceName.clear();
    // The number of sequences is unknown until the graphic has loaded.
    const std::int32_t shown = GraphicIsComing() ? wanted : std::max(std::min(NumSequences() - 1, wanted), 0);
    // With 4 sequences loaded, a wanted 9 is stored as 3, while lastAttemptedSequence stays 9.
    StoreSequence(shown);
    if (HasSkelAnim())
        skelAnim->InitSequence(shown);
    StartFrame(startFrame, GetSequenceLength(shown));
}

Drawable::SetNamedSequenceResult Drawable::SetSequence(std::string_view wanted, std::int32_t startFrame, bool force)
{
    if (wanted == lastAttemptedSequenceName && !force)
        return SetNamedSequenceResult::Success;
    avatarRequest = nullptr;
    const std::string named(wanted); // a copy, since it may refer to one of these
    // Numbers are raised to at least 0 before they are compared, so after this -1 the next
    // numbered request counts as new.
    lastAttemptedSequence = -1;
    lastAttemptedSequenceName = sequenceName = named;
    StoreSequence(-1);
    // A sprite gets the name unchecked. Only a skeletal animation can turn it down, and then the
    // avatar is asked.
    if (!HasSkelAnim() || skelAnim->InitSequence(named)) {
        StartFrame(startFrame, GetSequenceLength(named));
        return SetNamedSequenceResult::Success;
    }

    // Read before SetPlaying clears it, or the sequence would stay stopped once it has loaded.
    const bool wasPlaying = playing;
    SetPlaying(false);
    if (!animationAvatar || !animationAvatar->HasAnimation(named))
        return SetNamedSequenceResult::Failed;
    const auto waiting = base::New<AvatarRequest>();
    waiting->name = named;
    waiting->frame = startFrame;
    waiting->playing = wasPlaying;
    // Stored before the avatar is asked, so that an answer given during the call would already
    // find its request current.
    avatarRequest = waiting;
    // The callback holds the request too, so it outlives a later SetSequence that drops
    // avatarRequest.
    const bool known = animationAvatar->GetAnimation(named,
        base::Bind(
            this, [this, waiting](SkeletalAnimationSequenceData* loaded) { AvatarAnimationLoaded(loaded, *waiting); }));
    return known ? SetNamedSequenceResult::Loading : SetNamedSequenceResult::Failed;
}

void Drawable::AvatarAnimationLoaded(SkeletalAnimationSequenceData* loaded, AvatarRequest& waiting)
{
    if (!loaded)
        return;
    // Requests are told apart by address, not by name. This must be decided first, because
    // SetSequence below resets avatarRequest.
    const bool current = avatarRequest == &waiting;
    if (current) {
        SetPlaying(waiting.playing);
        // Forced, since the name equals lastAttemptedSequenceName and the call would otherwise
        // return at once.
        SetSequence(waiting.name, waiting.frame, true);
    }
    // Listeners hear of the loaded animation even if another sequence was chosen meanwhile; the
    // flag tells them which case it is.
    OnNewAnimationLoaded(waiting.name, current);
}

const std::string& Drawable::GetSequenceName() const
{
    return sequenceName;
}

// --- Frames

void Drawable::SetFrame(std::int32_t to)
{
    if (GraphicIsComing())
        frameToCome = to;
    MoveToFrame(to);
}

void Drawable::MoveToFrame(std::int32_t to)
{
    // Guards the remainder below against division by zero.
    if (sequenceFrames <= 0) {
        StoreFrame(0);
        return;
    }
    // With 10 frames, 12 becomes 2. The remainder keeps the sign in C++, so -1 stays -1 and gets
    // 10 added, giving 9.
    if (to < 0 || to >= sequenceFrames) { // a division takes long
        to %= sequenceFrames;
        to += to < 0 ? sequenceFrames : 0;
    }
    StoreFrame(to);
    dirtyFrame = true;
}

void Drawable::SetPlaying(bool to)
{
    playing = to;
    // Calling play or stop while the avatar loads thus decides whether the sequence plays when it
    // arrives.
    if (avatarRequest)
        avatarRequest->playing = to;
    SetLively();
}

void Drawable::gotoAndPlay(std::int32_t to, PlayMode mode)
{
    SetFrame(to);
    play(mode);
}

void Drawable::gotoAndStop(std::int32_t to)
{
    SetFrame(to);
    stop();
}

void Drawable::play(PlayMode mode)
{
    playMode = mode;
    SetPlaying(true);
}

void Drawable::stop()
{
    SetPlaying(false);
}

void Drawable::SetFrameByPercentOfSequence(float percent, std::optional<std::int32_t> length)
{
    // The percentage applies to the last index, not the count: with 11 frames, 0.5 gives frame 5
    // and 1 gives frame 10. A length of 0 leads to frame 0.
    const std::int32_t last = std::max(0, length.value_or(sequenceFrames) - 1);
    SetFrame(base::ToInt32(base::RoundEven(std::clamp(percent, 0.f, 1.f) * float(last))));
}

void Drawable::gotoAndPlayByPercentOfSequence(float percent, PlayMode mode, std::optional<std::int32_t> length)
{
    SetFrameByPercentOfSequence(percent, length);
    play(mode);
}

void Drawable::gotoAndStopByPercentOfSequence(float percent, std::optional<std::int32_t> length)
{
    SetFrameByPercentOfSequence(percent, length);
    stop();
}

bool Drawable::LooksLikeSequenceFrames() const
{
    // True for a graphic whose frames are each stored as a sequence of their own: at least two
    // sequences, none longer than one frame.
    if (!Loaded() || NumSequences() < 2)
        return false;
    for (std::int32_t i = 0; i < NumSequences(); ++i)
        if (GetSequenceLength(i) > 1)
            return false;
    return true;
}

bool Drawable::LooksLikeSingleSequence() const
{
    return Loaded() && NumSequences() <= 1 && GetSequenceLength(0) > 1;
}

float Drawable::Framerate() const
{
    return framerate;
}

void Drawable::SetFramerate(float framesPerSecond)
{
    framerate = framesPerSecond;
    // 25 frames per second give 0.04. UpdateAnimation takes no steps if the result isn't positive.
    frameTime = 1 / framesPerSecond;
}

bool Drawable::StopAtEnd() const
{
    return stopAtEnd;
}

void Drawable::SetStopAtEnd(bool stop)
{
    stopAtEnd = stop;
}

Drawable::FrameEvent* Drawable::FindFrameEvent(std::int32_t inSequence, std::int32_t atFrame)
{
    // The result points into frameEvents, so it must not be kept while events are added or erased.
    for (FrameEvent& event : frameEvents)
        if (event.sequence == inSequence && event.frame == atFrame)
            return &event;
    return nullptr;
}

// There is one entry per sequence and frame, with its callbacks linked from newest to oldest.
// Adding B after A gives B, then A; without add, B replaces the whole list.
void Drawable::SetFrameEvent(std::int32_t inSequence, std::int32_t atFrame, FrameCallback callback, bool add)
{
    const auto callbacks = base::New<FrameCallbacks>();
    callbacks->newest = std::move(callback);
    FrameEvent* known = FindFrameEvent(inSequence, atFrame);
    if (!known) {
        frameEvents.push_back({inSequence, atFrame, callbacks});
        return;
    }
    if (add)
        callbacks->before = known->callbacks;
    known->callbacks = callbacks;
}

// Builds a new list instead of changing the old one, which may already be queued. Removing B from
// C, B, A copies C and shares A. Only the newest match is removed.
base::Ref<Drawable::FrameCallbacks> Drawable::Without(const FrameCallback& callback, FrameCallbacks* from)
{
    if (!from)
        return nullptr;
    // An empty element stands in for the last callback, because a null list in the queue means
    // that the animation has completed.
    if (from->newest == callback)
        return from->before ? from->before : base::New<FrameCallbacks>();
    const auto rest = Without(callback, from->before);
    // An unchanged rest means the callback wasn't found, so nothing is copied.
    if (rest == from->before)
        return from;
    const auto shorter = base::New<FrameCallbacks>();
    shorter->newest = from->newest;
    shorter->before = rest;
    return shorter;
}

void Drawable::RemoveFrameEvent(std::int32_t inSequence, std::int32_t atFrame, const FrameCallback& callback)
{
    if (FrameEvent* known = FindFrameEvent(inSequence, atFrame))
        known->callbacks = Without(callback, known->callbacks);
}

void Drawable::ClearFrameEvents()
{
    frameEvents.clear();
    // A named sequence is left out: its number is -1, which would be clamped to 0 and give the
    // length of another sequence.
    if (Loaded() && sequenceName.empty())
        sequenceFrames = GetSequenceLength(sequence); // without the room that was made for them
}

void Drawable::ClearFrameEvents(std::int32_t inSequence)
{
    std::erase_if(frameEvents, [&](const FrameEvent& event) { return event.sequence == inSequence; });
}

void Drawable::PauseAnimation()
{
    // Separate from playing, so that resuming doesn't start nodes that were stopped.
    animPaused = true;
    for (const auto& child : children)
        child->PauseAnimation();
    for (const auto& piece : Pieces())
        piece->PauseAnimation();
}

void Drawable::ResumeAnimation()
{
    animPaused = false;
    for (const auto& child : children)
        child->ResumeAnimation();
    for (const auto& piece : Pieces())
        piece->ResumeAnimation();
}

bool Drawable::IsAnimPaused() const
{
    return animPaused;
}

// Frames until the next event, or to the end if the animation stops there.
std::int32_t Drawable::FramesToNextEvent() const
{
    std::int32_t least = std::numeric_limits<std::int32_t>::max(); // none comes
    const auto consider = [&](std::int32_t at) {
        if (at < 0 || at >= sequenceFrames)
            return;
        // At frame 8 of 10 playing forwards, an event at frame 2 is -6 + 10 = 4 steps away. One at
        // the current frame is a whole round away, not 0.
        const std::int32_t way = playMode == PlayMode::Forwards ? at - frame : frame - at;
        least = std::min(least, way > 0 ? way : way + sequenceFrames);
    };
    for (const FrameEvent& event : frameEvents)
        if (event.sequence == sequence)
            consider(event.frame);
    if (stopAtEnd)
        consider(playMode == PlayMode::Forwards ? sequenceFrames - 1 : 0);
    return least;
}

// Fast render mode never waits: frames are counted without the graphic.
bool Drawable::AnimationWaits() const
{
    const bool loads = usingLoadQueue || (graphic && graphic->LoadStatus == GraphicDef::LoadState::None);
    return loads && !settings->FastRenderMode;
}

// Without its graphic, or in another one, a sequence is long enough for its frame events until they are cleared:
// attacks depend on them.
void Drawable::MakeRoomForFrameEvents()
{
    // An event at frame 12 needs a length of at least 13.
    for (const FrameEvent& event : frameEvents)
        if (event.sequence == sequence)
            sequenceFrames = std::max(sequenceFrames, event.frame + 1);
}

void Drawable::UpdateAnimation(const Pass& pass)
{
    if (playing && !animPaused && !AnimationWaits()) {
        const bool withoutGraphic = GraphicIsComing();
        if (withoutGraphic)
            MakeRoomForFrameEvents();
        auto& queue = DisplayTree::Instance().queuedFrameEvents;
        timeToUse += UseRealTime ? pass.realTime : pass.time;
        while (timeToUse > frameTime && frameTime > 0) {
            // Skips frames that nobody listens to.
            const std::int32_t most = OnFrameChanged.IsEmpty() ? FramesToNextEvent() : 1;
            std::int32_t steps = 0;
            // With a frameTime of 0.04 and 0.13 to use, three steps are taken in one move and
            // about 0.01 remains. The limit keeps the move from jumping over an event.
            do {
                timeToUse -= frameTime;
                ++steps;
            } while (timeToUse > frameTime && steps < most);
            MoveToFrame(playMode == PlayMode::Forwards ? frame + steps : frame - steps);
            const FrameEvent* event = FindFrameEvent(sequence, frame);
            if (event)
                queue.push_back({this, event->callbacks, GetIdentity()});
            // An event ends this update's steps; the unused time stays in timeToUse for the next
            // update.
            bool ends = event;
            if (stopAtEnd && frame == (playMode == PlayMode::Forwards ? sequenceFrames - 1 : 0)) {
                SetPlaying(false);
                // Drops whole frames left over, so that a later play doesn't leap ahead.
                timeToUse = std::fmod(timeToUse, frameTime);
                // The null list marks completion as opposed to a frame event.
                if (AnimationCompleted)
                    queue.push_back({this, nullptr, GetIdentity()});
                ends = true;
            }
            if (ends)
                break;
        }
        if (withoutGraphic && sequenceFrames > 1)
            frameToCome = frame; // continue from this frame
        // A single frame with a listener keeps playing until one step wraps back to frame 0 and
        // reports the end.
        const bool endIsAwaited = sequenceFrames == 1 && stopAtEnd && AnimationCompleted;
        if (sequenceFrames <= 1 && !endIsAwaited && Loaded()) {
            // A sequence that the avatar is still loading will play later.
            playing = false;
            // The flag was set directly, as SetPlaying would also clear the one in avatarRequest.
            SetLively();
        }
    }
    // Runs for stopped and paused nodes too.
    if (skelAnim && HasSkelAnim() && skelAnim->UsingAnimation())
        skelAnim->UpdateAnimatedPieces(pass.time, pass.draws);
}

void Drawable::MatchFrame()
{
    // The skeletal animation gets the frame on each call, the sprite only after a change.
    if (HasSkelAnim()) {
        skelAnim->SetFrame(frame);
    } else if (dirtyFrame) {
        if (sequenceName.empty())
            sprite->SetSequence(sequence, frame);
        else
            sprite->SetKeySequence(sequenceName, frame);
    }
    dirtyFrame = false;
}

}
