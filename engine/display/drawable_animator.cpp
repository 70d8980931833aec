/*
 * Runs steps from a queue, where each step is a callback that ConsumeNextAction takes from the
 * front and calls. The chain continues because a step calls ConsumeNextAction again: instant steps
 * right after their code, others when their tween, timer, animation, frame or graphic is done. The
 * Create methods only build steps; the node is touched when a step runs. Pausing and the final
 * callback don't advance, so the queue stands still there. Whatever a step can wait for also has
 * to be stopped in ForceFinish, or its late end would advance a queue that was filled anew.
 */
#include "engine/display/drawable_animator.h"

#include "base/log.h"
#include "engine/display/graphic_def.h"

namespace engine
{

namespace
{

// Returns an idle timer or tween; creates one if needed.
template <class T>
T& FreeOne(std::vector<base::Ref<T>>& all)
{
    // The objects live outside the vector, so a returned reference stays valid when the vector
    // grows.
    for (const base::Ref<T>& one : all)
        if (!one->Active())
            return *one;
    return *all.emplace_back(base::New<T>());
}

}

DrawableAnimator::DrawableAnimator(Finished onFinished) : DrawableAnimator(base::New<Drawable>(), std::move(onFinished))
{
    drawable->SetMouseEnabled(false);
    drawable->SetMouseChildren(false);
}

// Queue the steps before this call, since the closing steps go behind what is there now and the
// last one doesn't advance. The first step runs within the call; with instant steps only,
// onFinished is also called before it returns. A condition that is left out replaces an earlier
// one with none.
void DrawableAnimator::StartAnimation(Condition timersRun, Condition tweensRun, bool autoRemoveFromParentAtEnd)
{
    shouldTimersRun = std::move(timersRun);
    shouldTweensRun = std::move(tweensRun);
    if (autoRemoveFromParentAtEnd)
        AppendActionRemoveFromParent();
    AppendAction(CreateFireOnFinishAction());
    ConsumeNextAction();
}

void DrawableAnimator::ConsumeNextAction()
{
    // Counted even if the queue is empty, so that Instant notices each advance made by its code.
    ++advances;
    isAnimatorPaused = false;
    if (actionQueue.empty())
        return;
    // Taken out before it runs, because the step may itself add to the queue, clear it or advance
    // it.
    const Action next = std::move(actionQueue.front());
    actionQueue.pop_front();
    next();
}

// Does nothing unless paused, so a surplus call can't cut a running step short.
void DrawableAnimator::ResumeAnimatorPlayback()
{
    if (isAnimatorPaused)
        ConsumeNextAction();
}

// The queue is emptied first, so nothing that ends during the stops below can start another step.
// The callback comes last, when all waits are gone, and may therefore fill and start the animator
// again.
void DrawableAnimator::ForceFinish(bool withFinishCallback)
{
    actionQueue.clear();
    for (const base::Ref<SimpleTween>& tween : tweens)
        tween->Stop();
    for (const base::Ref<SimpleTimer>& timer : timers)
        timer->Stop();
    plays.Cancel();
    StopWaitingForGraphic();
    StopWaitingForFrame();
    if (withFinishCallback)
        FireOnFinished();
}

void DrawableAnimator::ForceClearFrameEvents(std::optional<std::int32_t> sequence)
{
    if (sequence)
        drawable->ClearFrameEvents(*sequence);
    else
        drawable->ClearFrameEvents();
}

// Without consumeNextActionAfter the action itself has to see to it that ConsumeNextAction is
// called, or the queue stops at it.
void DrawableAnimator::AppendAction(Action action, bool consumeNextActionAfter)
{
    if (consumeNextActionAfter)
        action = Instant([action = std::move(action)](Drawable&) { action(); });
    actionQueue.push_back(std::move(action));
}

void DrawableAnimator::AppendActions(const std::vector<Action>& actions)
{
    actionQueue.insert(actionQueue.end(), actions.begin(), actions.end());
}

void DrawableAnimator::PrependActions(const std::vector<Action>& actions)
{
    actionQueue.insert(actionQueue.begin(), actions.begin(), actions.end());
}

// --- Steps without duration

template <class Code>
DrawableAnimator::Action DrawableAnimator::Instant(Code code)
{
    return base::Bind(this, [this, code = std::move(code)] {
        // If the code starts the animator again, the counter goes from, say, 5 to 6 and the new
        // run already has its own step under way. A second advance would start the following step
        // too early.
        const std::uint32_t before = advances;
        code(*drawable);
        if (advances == before) // the code may have restarted the animator
            ConsumeNextAction();
    });
}

DrawableAnimator::Action DrawableAnimator::CreateRemoveFromParentAction()
{
    return Instant([](Drawable& node) { node.RemoveFromParent(); });
}

DrawableAnimator::Action DrawableAnimator::CreateSetParentAction(Drawable* parent)
{
    // The step may run long after it was created. A parent destroyed by then reads as null, which
    // takes the node out of its present parent.
    return Instant([parent = base::Weak<Drawable>(parent)](Drawable& node) { node.SetParent(parent); });
}

DrawableAnimator::Action DrawableAnimator::CreateSetParentIndexedAction(Drawable* parent, std::int32_t index)
{
    return Instant([parent = base::Weak<Drawable>(parent), index](Drawable& node) {
        if (parent.Get())
            parent->addChildAt(&node, index);
        else
            node.RemoveFromParent();
    });
}

DrawableAnimator::Action DrawableAnimator::CreateDrawableCallbackAction(NodeCallback callback)
{
    return Instant([callback = std::move(callback)](Drawable& node) { callback(node); });
}

DrawableAnimator::Action DrawableAnimator::CreateSetPositionAction(base::Vector2 position, bool updateZDepth)
{
    return Instant([position, updateZDepth](Drawable& node) {
        node.SetXYUnrounded(position.x, position.y);
        if (updateZDepth)
            node.SetZ(position.y);
    });
}

DrawableAnimator::Action DrawableAnimator::CreateSetZAction(float z)
{
    return Instant([z](Drawable& node) { node.SetZ(z); });
}

DrawableAnimator::Action DrawableAnimator::CreateSetScaleAction(base::Vector2 scale)
{
    return Instant([scale](Drawable& node) {
        node.SetScaleX(scale.x);
        node.SetScaleY(scale.y);
    });
}

DrawableAnimator::Action DrawableAnimator::CreateSetScaleXAction(float scale)
{
    return Instant([scale](Drawable& node) { node.SetScaleX(scale); });
}

DrawableAnimator::Action DrawableAnimator::CreateSetScaleYAction(float scale)
{
    return Instant([scale](Drawable& node) { node.SetScaleY(scale); });
}

DrawableAnimator::Action DrawableAnimator::CreateSetRotationAction(float degrees)
{
    return Instant([degrees](Drawable& node) { node.SetRotation(degrees); });
}

DrawableAnimator::Action DrawableAnimator::CreateSetAlphaAction(float alpha)
{
    return Instant([alpha](Drawable& node) { node.SetAlpha(alpha); });
}

DrawableAnimator::Action DrawableAnimator::CreateSetFramerateAction(std::optional<float> framerate)
{
    // An empty value means 30.
    return Instant([framerate](Drawable& node) { node.SetFramerate(framerate.value_or(30)); });
}

// --- Steps with duration

DrawableAnimator::Action DrawableAnimator::CreateTweenAction(
    TweenCallback callback, float time, SimpleTween::TweenFunction curve)
{
    const SimpleTween::UpdateCallback update
        = base::Bind(this, [this, callback = std::move(callback)](float t) { callback(*drawable, t); });
    // The curve is settled when the step is created, but the tween and its condition are chosen
    // when it runs. A stored step therefore follows the condition of the latest StartAnimation.
    return base::Bind(this, [this, update, time, curve = curve ? curve : &SimpleTween::EaseLinear] {
        SimpleTween& tween = FreeOne(tweens);
        tween.PlayCondition = shouldTweensRun;
        tween.Init(update, curve, 0, 1, time);
        tween.OnFinish = base::Bind<&DrawableAnimator::ConsumeNextAction>(this);
        // Applies the curve's start value at once. Without a duration this is left out, as a curve
        // that divides by the time would get zero.
        if (time > 0) // the node is drawn twice before the tween moves
            update(curve(0, 0, 1, time));
    });
}

DrawableAnimator::Action DrawableAnimator::CreateWaitDelayAction(float waitTime)
{
    return base::Bind(this, [this, waitTime] {
        SimpleTimer& timer = FreeOne(timers);
        // Set for every wait, because a reused timer may still have the condition of an earlier
        // run.
        timer.PlayCondition = shouldTimersRun;
        timer.Start(waitTime, base::Bind<&DrawableAnimator::ConsumeNextAction>(this));
    });
}

// Waits for the next pass. Each wait has a registration of its own, because one that is stopped within a pass is still
// called in that pass and must not end a new wait.
struct DrawableAnimator::FrameWait : base::Object {
    explicit FrameWait(DrawableAnimator& animator) : animator(animator) { }
    DrawableAnimator& animator; // kept by the registration

    void Ended()
    {
        if (animator.frameWait != this)
            return;
        // Stopped before advancing: the next step may be another frame wait, which this call would
        // otherwise remove.
        animator.StopWaitingForFrame();
        animator.ConsumeNextAction();
    }
};

DrawableAnimator::Action DrawableAnimator::CreateWaitFrameAction()
{
    return base::Bind(this, [this] {
        // A wait may be left over if its step was skipped by an outside advance; only the newest
        // one may continue the queue.
        StopWaitingForFrame();
        frameWait = base::New<FrameWait>(*this);
        EnterFrameManager::Instance().Add(
            frameWait, base::Bind<&FrameWait::Ended>(frameWait.Get()), FrameTime::Game, this);
    });
}

void DrawableAnimator::StopWaitingForFrame()
{
    // The member is cleared before the removal, and without a wait nothing happens, so this may be
    // called at any time.
    if (const base::Ref<FrameWait> ended = std::exchange(frameWait, nullptr))
        EnterFrameManager::Instance().Remove(ended);
}

DrawableAnimator::Action DrawableAnimator::CreatePlayAnimationSeqAction(
    std::int32_t sequence, PlayMode playMode, std::int32_t startFrame, std::optional<std::int32_t> endFrame)
{
    return base::Bind(this, [=, this] {
        // Only these two modes hold up the queue until the animation ends, and only they use
        // endFrame. Repeating starts from frame 0 whatever startFrame says, Stopped shows
        // startFrame, and both go on at once. A negative sequence leaves the node alone and just
        // continues.
        if (sequence >= 0 && (playMode == PlayMode::Once || playMode == PlayMode::Once_Reverse)) {
            plays.Play(*drawable, sequence, base::Bind<&DrawableAnimator::ConsumeNextAction>(this),
                playMode == PlayMode::Once ? Drawable::PlayMode::Forwards : Drawable::PlayMode::Backwards, startFrame,
                endFrame);
            return;
        }
        if (sequence >= 0) {
            if (playMode == PlayMode::Repeating)
                drawable->SetStopAtEnd(false);
            drawable->SetSequence(sequence);
            if (playMode == PlayMode::Repeating)
                drawable->gotoAndPlay(0);
            else
                drawable->gotoAndStop(startFrame);
        }
        ConsumeNextAction();
    });
}

// The graphic may be ready within the call. Until then the frame manager keeps the animator alive.
template <class Code>
void DrawableAnimator::LoadGraphic(const Code& load)
{
    // Flag and listener are in place before the load, because a graphic that is ready at once
    // reports from inside it. Set afterwards, they would wait for an event that has already
    // passed.
    waitsForGraphic = true;
    drawable->OnGraphicReady.Add(base::Bind<&DrawableAnimator::GraphicReady>(this));
    EnterFrameManager::Instance().AddPostFrame(this, {});
    load();
}

// May also be called after another listener has stopped or restarted the animator.
void DrawableAnimator::GraphicReady()
{
    // A report for a graphic that isn't loaded yet is ignored and the wait goes on.
    if (!waitsForGraphic || !drawable->Loaded())
        return;
    // Comes before the advance, since the next step may load another graphic and register its own
    // wait.
    StopWaitingForGraphic();
    ConsumeNextAction();
}

void DrawableAnimator::StopWaitingForGraphic()
{
    waitsForGraphic = false;
    // The listener is found by an equal binding, so method and object must match those in
    // LoadGraphic.
    drawable->OnGraphicReady.Remove(base::Bind<&DrawableAnimator::GraphicReady>(this));
    EnterFrameManager::Instance().RemovePostFrame(this);
}

DrawableAnimator::Action DrawableAnimator::CreateLoadGraphicAction(std::int32_t graphicId)
{
    return base::Bind(this, [this, graphicId] {
        if (drawable->GraphicID() == graphicId)
            ConsumeNextAction();
        else
            LoadGraphic([&] { drawable->LoadFromGraphicID(graphicId); });
    });
}

DrawableAnimator::Action DrawableAnimator::CreateLoadGraphicAction(std::string_view graphicName)
{
    // The name is copied because the view may be gone when the step runs.
    return base::Bind(this, [this, graphicName = std::string(graphicName)] {
        if (drawable->GraphicName() == graphicName)
            ConsumeNextAction();
        else
            LoadGraphic([&] { drawable->LoadFromGraphicName(graphicName); });
    });
}

DrawableAnimator::Action DrawableAnimator::CreateLoadGraphicAction(NodeCallback loadAction)
{
    return base::Bind(this, [this, loadAction = std::move(loadAction)] {
        if (!loadAction)
            return ConsumeNextAction();
        // Holding the old graphic keeps its address from being reused by a new one, which would
        // make the comparison below see no change.
        const base::Ref<GraphicDef> before = drawable->Graphic();
        const std::uint32_t advancesBefore = advances;
        LoadGraphic([&] { loadAction(*drawable); });
        // A new graphic means that the wait is running or already over. A changed counter means
        // that the queue has moved on during the call. If neither happened, no report can be
        // expected, so the step logs an error and continues instead of leaving the queue stuck.
        // Loading the same graphic again also counts as no change.
        if (drawable->Graphic() != before || advances != advancesBefore)
            return;
        base::Log::Error("loadAction callback doesn't appear to have updated the drawables graphic!");
        StopWaitingForGraphic();
        ConsumeNextAction();
    });
}

DrawableAnimator::Action DrawableAnimator::CreatePauseAnimatorPlaybackAction()
{
    // Sets only the flag and doesn't advance; the next ConsumeNextAction, from whatever caller,
    // clears it.
    return base::Bind(this, [this] { isAnimatorPaused = true; });
}

// Ends the chain, as it doesn't advance. Steps queued behind it stay there until something else
// calls ConsumeNextAction.
DrawableAnimator::Action DrawableAnimator::CreateFireOnFinishAction()
{
    return base::Bind<&DrawableAnimator::FireOnFinished>(this);
}

}
