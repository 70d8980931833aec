/*
 * Decides when a node is shown as a baked picture. The global switch, the owner's permission and a
 * zero count of unbakeable children must all agree, and Reconsider compares them with the present
 * state after a change. It then either starts a countdown in EnterNextFrame or drops the picture
 * at once. The switch reaches the handlers through one shared event, which a handler joins in its
 * constructor and leaves in NodeEnds.
 */
#include "engine/display/effects/bake_handler.h"

#include "base/singleton.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/display/drawable_settings.h"
#include "engine/display/node/drawable.h"

namespace engine
{

namespace
{

struct BakingSwitch : base::Object, base::Singleton<BakingSwitch> {
    bool allowed = true;
    base::Event<void()> changed;
};

}

bool BakeHandler::BakingAllowed()
{
    return BakingSwitch::Instance().allowed;
}

void BakeHandler::SetBakingAllowed(bool allowed)
{
    BakingSwitch& state = BakingSwitch::Instance();
    if (std::exchange(state.allowed, allowed) != allowed)
        state.changed();
}

void BakeHandler::BakeAnew()
{
    if (!BakingAllowed())
        return;
    // Switching off drops the baked pictures, and switching on starts a new countdown for each
    // handler that still wants one.
    SetBakingAllowed(false);
    SetBakingAllowed(true);
}

BakeHandler::BakeHandler(Drawable& parentDrawable) : parentDrawable(parentDrawable)
{
    BakingSwitch::Instance().changed.Add(base::Bind<&BakeHandler::Reconsider>(this));
}

void BakeHandler::NodeEnds()
{
    // Existing() is used so that a node ending late doesn't create the singleton again.
    if (BakingSwitch* const state = BakingSwitch::Existing())
        state->changed.Remove(base::Bind<&BakeHandler::Reconsider>(this));
    if (EnterFrameManager* const frames = EnterFrameManager::Existing())
        frames->Remove(this);
}

bool BakeHandler::Baked() const
{
    return parentDrawable.HasTempFrame() || waitedFrames >= 0;
}

void BakeHandler::AllowBake(bool allowed)
{
    if (std::exchange(bakeAllowed, allowed) != allowed)
        Reconsider();
}

void BakeHandler::ChangeUnbakeableChildren(std::int32_t change)
{
    unbakeableChildren = std::max(0, unbakeableChildren + change);
    Reconsider();
}

void BakeHandler::Reconsider()
{
    const bool wanted = BakingAllowed() && bakeAllowed && unbakeableChildren == 0;
    if (wanted == Baked())
        return;
    if (wanted) {
        waitedFrames = 0;
        EnterFrameManager::Instance().Add(this, base::Bind<&BakeHandler::EnterNextFrame>(this));
    } else {
        waitedFrames = -1;
        parentDrawable.RemoveBakedFrame();
    }
}

void BakeHandler::EnterNextFrame()
{
    if (waitedFrames >= 0 && !parentDrawable.Settings().FastRenderMode && ++waitedFrames >= framesUntilRebake) {
        parentDrawable.BakeLiveEffects();
        // Without a picture the count restarts at 0, so the next try is 30 frames later. The
        // minimum keeps a -1 that was set during the bake.
        waitedFrames
            = parentDrawable.HasTempFrame() ? -1 : std::min(waitedFrames, 0); // the node is hidden: try again later
    }
    if (waitedFrames < 0)
        EnterFrameManager::Instance().Remove(this);
}

}
