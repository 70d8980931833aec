#include "engine/display/play_with_callback.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/display/drawable_settings.h"
#include "engine/display/graphic_def.h"

namespace engine
{

namespace
{

// A running play. The frame manager keeps it and its receiver alive.
class RunningPlay : public base::Object
{
public:
    base::Ref<Drawable> node;
    base::Ref<GraphicDef> graphic;
    std::int32_t sequence;
    std::int32_t startFrame;
    std::optional<std::int32_t> endFrame;
    Drawable::PlayMode playMode;
    PlayWithCallback::PlayCallback callback;

    void Begin()
    {
        active = true;
        hasParent = node->HasParent();
        EnterFrameManager::Instance().Add(
            this, base::Bind<&RunningPlay::Update>(this), FrameTime::Game, callback.GetReceiver());
        Go();
    }
    void Cancel(bool stillMakeCallback) { Done(stillMakeCallback, false); }

private:
    void Go()
    {
        if (!graphic)
            return Done(true, false);
        waits = graphic->LoadStatus == GraphicDef::LoadState::None;
        if (waits)
            return graphic->OnChange.Add(base::Bind<&RunningPlay::GraphicChanged>(this));
        if (sequence >= node->NumSequences())
            return Done(true, false);
        const bool forwards = playMode == Drawable::PlayMode::Forwards;
        const std::int32_t first = forwards ? startFrame : -(startFrame + 1);
        node->SetSequence(sequence, 0);
        const std::int32_t last = node->GetSequenceLength(sequence) - 1;
        if (endFrame)
            endFrame = std::min(*endFrame, last);
        if (startFrame >= endFrame.value_or(last)) {
            node->gotoAndStop(first);
            return Done(true, true);
        }
        if (endFrame) {
            node->SetFrameEvent(node->GetSequence(), *endFrame, base::Bind<&RunningPlay::Reached>(this), true);
        } else {
            begunIn = Drawable::FrameCounter();
            node->SetStopAtEnd(true);
            node->AnimationCompleted.Add(base::Bind<&RunningPlay::Ended>(this));
        }
        node->gotoAndPlay(first, playMode);
    }

    // The graphic has loaded or replaces a placeholder. The node was informed before.
    void GraphicChanged(GraphicDef& changed)
    {
        if (!active)
            return;
        StopWaiting();
        if (node->Graphic() != &changed)
            return Done(true, false);
        graphic = &changed;
        Go();
    }

    void StopWaiting()
    {
        if (std::exchange(waits, false))
            graphic->OnChange.Remove(base::Bind<&RunningPlay::GraphicChanged>(this));
    }

    // A play that ends during a pass is still called in that pass. The sequence is set once the graphic has loaded;
    // fast render mode doesn't wait.
    void Update()
    {
        if (!active)
            return;
        if (waits && node->Settings().FastRenderMode)
            return Done(true, true);
        const bool hadParent = std::exchange(hasParent, node->HasParent());
        const bool wasTakenAway = hadParent && !hasParent;
        if (wasTakenAway || node->Graphic() != graphic || (!waits && node->GetSequence() != sequence))
            Done(true, false);
    }

    // The node stopped by itself. Ignored before it has moved: then it is the end of an earlier play.
    void Ended()
    {
        if (Drawable::FrameCounter() != begunIn)
            Done(true, node && node->GetSequence() == sequence);
    }

    // Another listener of this frame may have started a new play.
    void Reached()
    {
        if (!active)
            return;
        const bool played = node->GetSequence() == sequence;
        if (played && node->CurrentFrame() == *endFrame)
            node->stop();
        Done(true, played);
    }

    void Done(bool makeCallback, bool played)
    {
        if (!std::exchange(active, false))
            return;
        const base::Ref<RunningPlay> self = this;
        EnterFrameManager::Instance().Remove(this);
        StopWaiting();
        if (endFrame)
            node->RemoveFrameEvent(sequence, *endFrame, base::Bind<&RunningPlay::Reached>(this));
        else
            node->AnimationCompleted.Remove(base::Bind<&RunningPlay::Ended>(this));
        node = nullptr;
        graphic = nullptr;
        if (makeCallback)
            callback.CallOnce(played);
        callback = nullptr;
    }

    bool active = false;
    bool waits = false; // waits for its graphic
    bool hasParent = false;
    std::uint64_t begunIn = 0;
};

}

PlayWithCallback::CancelFunction PlayWithCallback::Play(Drawable& node, std::int32_t sequence, PlayCallback callback,
    Drawable::PlayMode playMode, std::int32_t startFrame, std::optional<std::int32_t> endFrame)
{
    const auto play = base::New<RunningPlay>();
    play->node = &node;
    play->graphic = node.Graphic();
    play->sequence = sequence;
    play->startFrame = startFrame;
    play->endFrame = endFrame;
    play->playMode = playMode;
    play->callback = std::move(callback);
    play->Begin();
    return base::Bind<&RunningPlay::Cancel>(play);
}

}
