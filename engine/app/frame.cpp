/*
 * Drives the engine's work for one pass in a fixed order, with each timed phase in its own scope
 * so that its TimingBlock ends before the next phase begins. Exceptions handed to
 * EnterFrameManager's OnException go to Failures, which turns them into log lines. RunPass
 * installs that handler only when none is set, so one installed earlier stays in use.
 */
#include "engine/app/frame.h"

#include "base/dictionary.h"
#include "base/log.h"
#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/display/drawable_settings.h"
#include "engine/display/graphic_factory.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/instrumentation_handler.h"
#include "engine/ui/gamepad/gamepad_manager.h"

namespace engine
{

namespace
{

class Failures : public base::Object, public base::Singleton<Failures>
{
public:
    void Report(const std::exception_ptr& failure)
    {
        // Kept for a thrown value that isn't a std::exception.
        std::string message = "unknown exception";
        try {
            std::rethrow_exception(failure);
        } catch (const std::exception& error) {
            message = error.what();
        } catch (...) {
        }
        // The count is tested first: once 1000 different messages are stored, a new one is neither
        // added nor logged.
        if (reported.Count() < mostMessages && reported.Add(message))
            base::Log::Error(base::Concat("exception in a callback: ", message));
    }

private:
    static constexpr std::int32_t mostMessages = 1000; // messages may contain changing numbers, so limit the list
    base::Set<std::string> reported;
};

}

void RunPass(const Pass& pass)
{
    EnterFrameManager& callbacks = EnterFrameManager::Instance();
    if (!callbacks.OnException)
        callbacks.OnException = base::Bind<&Failures::Report>(&Failures::Instance());

    {
        const TimingBlock block("DoQueuedFrameEvents"_sym);
        Drawable::DoQueuedFrameEvents();
    }
    {
        const TimingBlock block("EnterFrame"_sym);
        callbacks.EnterFrame(pass.time, pass.realTime);
    }
    if (!Drawable::GlobalSettings().FastRenderMode) {
        const TimingBlock block("MouseUpdaterUpdate"_sym);
        callbacks.Guarded([&] { MouseUpdater::Instance().Update(pass.realTime); });
    }
    // Existing may give null, and the selection is followed once a frame, in the pass that draws.
    if (GamepadManager* const gamepads = GamepadManager::Existing(); gamepads && pass.draws)
        callbacks.Guarded([&] { gamepads->FollowSelection(); });
    {
        const TimingBlock block("DrawableUpdate"_sym);
        callbacks.Guarded([&] { Drawable::DoDrawableUpdate(pass.time, pass.realTime, pass.treePaused, pass.draws); });
    }
    {
        const TimingBlock block("PostFrame"_sym);
        callbacks.PostFrame(pass.time, pass.realTime);
    }
    // Later passes of a slow frame carry 0, so the frame's real time is counted here only once.
    if (pass.realTime > 0)
        callbacks.Guarded([&] { GraphicFactory::Instance().UpdateUnreferencedGraphics(pass.realTime); });
    base::Object::Sweep();
}

}
