#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/play_with_callback.h"

#include <deque>

namespace engine
{

// Runs a queue of steps on a display node: wait, move, play, fade, call back. Steps without duration run at once,
// others continue with the next step when they finish.
//
//     animator.AppendActionLoadGraphic(graphic);
//     animator.AppendActionTween(base::Bind(this, [](Drawable& node, float t) { node.SetAlpha(t); }), 0.5f);
//     animator.AppendActionWaitDelay(2);
//     animator.StartAnimation();
//
// A running animator keeps itself alive until its queue is done, except while it is paused. Animators from a pool
// return to it if the pool's ReturnObject is their onFinished.
class DrawableAnimator : public base::Object
{
public:
    enum class PlayMode : std::int32_t { Stopped, Once, Once_Reverse, Repeating };
    using Action = base::Callback<void()>;
    using Finished = base::Callback<void(DrawableAnimator*)>;
    using Condition = base::Callback<bool()>;
    using NodeCallback = base::Callback<void(Drawable&)>;
    using TweenCallback = base::Callback<void(Drawable&, float)>;

    explicit DrawableAnimator(Finished onFinished = {}); // creates a node that ignores the pointer
    explicit DrawableAnimator(Drawable* node, Finished onFinished = {})
        : drawable(node),
          onFinished(std::move(onFinished))
    {
    }

    Drawable& GetDrawable() const { return *drawable; }
    bool IsAnimatorPaused() const { return isAnimatorPaused; }

    // Timers and tweens pause while the condition returns false. At the end the node is removed from its parent, then
    // onFinished is called.
    void StartAnimation(
        Condition shouldTimersRun = {}, Condition shouldTweensRun = {}, bool autoRemoveFromParentAtEnd = true);
    void ConsumeNextAction(); // called by steps with duration when they finish
    void ResumeAnimatorPlayback();
    void ForceFinish(bool withFinishCallback = true); // drops the remaining steps; the node stays as it is
    void ForceRemoveFromParent() { drawable->RemoveFromParent(); }
    void ForceClearFrameEvents(std::optional<std::int32_t> sequence = {});
    void FireOnFinished() { onFinished(this); }

    // With consumeNextActionAfter the animator continues by itself after the action.
    void AppendAction(Action action, bool consumeNextActionAfter = false);
    void AppendActions(const std::vector<Action>& actions);
    void PrependAction(Action action) { actionQueue.push_front(std::move(action)); }
    void PrependActions(const std::vector<Action>& actions); // keeps their order

    // --- Steps to store or insert: PrependAction(animator.CreateWaitDelayAction(1))

    Action CreateRemoveFromParentAction();
    Action CreateSetParentAction(Drawable* parent); // null removes the node from its parent
    Action CreateSetParentIndexedAction(Drawable* parent, std::int32_t index);
    Action CreateDrawableCallbackAction(NodeCallback callback);
    Action CreateSetPositionAction(base::Vector2 position, bool updateZDepth = false);
    Action CreateSetZAction(float z);
    Action CreateSetScaleAction(float scale) { return CreateSetScaleAction({scale, scale}); }
    Action CreateSetScaleAction(base::Vector2 scale);
    Action CreateSetScaleXAction(float scale);
    Action CreateSetScaleYAction(float scale);
    Action CreateSetRotationAction(float degrees);
    Action CreateSetAlphaAction(float alpha);
    Action CreateSetFramerateAction(std::optional<float> framerate); // nothing resets it to 30
    // The callback gets values from 0 to 1; linear without a curve.
    Action CreateTweenAction(TweenCallback callback, float time, SimpleTween::TweenFunction curve = nullptr);
    Action CreatePlayAnimationSeqAction(std::int32_t sequence, PlayMode playMode, std::int32_t startFrame = 0,
        std::optional<std::int32_t> endFrame = {});
    Action CreateWaitDelayAction(float seconds);
    Action CreateWaitFrameAction();
    Action CreateLoadGraphicAction(std::int32_t graphicId);
    Action CreateLoadGraphicAction(std::string_view graphicName);
    Action CreateLoadGraphicAction(NodeCallback loadAction); // for callbacks that change the node's graphic
    Action CreatePauseAnimatorPlaybackAction(); // until ResumeAnimatorPlayback
    Action CreateFireOnFinishAction();

    // --- Adds the same steps to the end of the queue

    void AppendActionRemoveFromParent() { AppendAction(CreateRemoveFromParentAction()); }
    void AppendActionSetParent(Drawable* parent) { AppendAction(CreateSetParentAction(parent)); }
    void AppendActionSetParentIndexed(Drawable* parent, std::int32_t index)
    {
        AppendAction(CreateSetParentIndexedAction(parent, index));
    }
    void AppendActionDrawableCallback(NodeCallback callback)
    {
        AppendAction(CreateDrawableCallbackAction(std::move(callback)));
    }
    void AppendActionSetPosition(base::Vector2 position, bool updateZDepth = false)
    {
        AppendAction(CreateSetPositionAction(position, updateZDepth));
    }
    void AppendActionSetZ(float z) { AppendAction(CreateSetZAction(z)); }
    void AppendActionSetScale(float scale) { AppendAction(CreateSetScaleAction(scale)); }
    void AppendActionSetScale(base::Vector2 scale) { AppendAction(CreateSetScaleAction(scale)); }
    void AppendActionSetScaleX(float scale) { AppendAction(CreateSetScaleXAction(scale)); }
    void AppendActionSetScaleY(float scale) { AppendAction(CreateSetScaleYAction(scale)); }
    void AppendActionSetRotation(float degrees) { AppendAction(CreateSetRotationAction(degrees)); }
    void AppendActionSetAlpha(float alpha) { AppendAction(CreateSetAlphaAction(alpha)); }
    void AppendActionSetFramerate(std::optional<float> framerate) { AppendAction(CreateSetFramerateAction(framerate)); }
    void AppendActionTween(TweenCallback callback, float time, SimpleTween::TweenFunction curve = nullptr)
    {
        AppendAction(CreateTweenAction(std::move(callback), time, curve));
    }
    void AppendActionPlayAnimationSeq(std::int32_t sequence, PlayMode playMode, std::int32_t startFrame = 0,
        std::optional<std::int32_t> endFrame = {})
    {
        AppendAction(CreatePlayAnimationSeqAction(sequence, playMode, startFrame, endFrame));
    }
    void AppendActionWaitDelay(float seconds) { AppendAction(CreateWaitDelayAction(seconds)); }
    void AppendActionWaitFrame() { AppendAction(CreateWaitFrameAction()); }
    void AppendActionLoadGraphic(std::int32_t graphicId) { AppendAction(CreateLoadGraphicAction(graphicId)); }
    void AppendActionLoadGraphic(std::string_view graphicName) { AppendAction(CreateLoadGraphicAction(graphicName)); }
    void AppendActionLoadGraphic(NodeCallback loadAction)
    {
        AppendAction(CreateLoadGraphicAction(std::move(loadAction)));
    }
    void AppendActionPauseAnimatorPlayback() { AppendAction(CreatePauseAnimatorPlaybackAction()); }

private:
    struct FrameWait;

    template <class Code>
    Action Instant(Code code); // runs the code, then continues
    template <class Code>
    void LoadGraphic(const Code& load);
    void StopWaitingForGraphic();
    void GraphicReady();
    void StopWaitingForFrame();

    base::Ref<Drawable> drawable;
    Finished onFinished;
    std::deque<Action> actionQueue;
    std::uint32_t advances = 0; // tells whether a step has already continued
    bool isAnimatorPaused = false;
    bool waitsForGraphic = false;
    base::Ref<FrameWait> frameWait;
    Condition shouldTimersRun;
    Condition shouldTweensRun;
    // Reused for the next step of the same kind. Several run if a step was skipped before its end.
    std::vector<base::Ref<SimpleTween>> tweens;
    std::vector<base::Ref<SimpleTimer>> timers;
    ManagedAnimationCallbackSet plays;
};

}
