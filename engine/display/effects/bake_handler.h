#pragma once

#include "base/event.h"
#include "engine/display/forward.h"

namespace engine
{

// Replaces a part of the interface by a single picture while nothing in it changes. Owned by its node.
class BakeHandler : public base::Object
{
public:
    explicit BakeHandler(Drawable& parentDrawable);

    // The player's option, for all handlers.
    static bool BakingAllowed();
    static void SetBakingAllowed(bool allowed);
    static void BakeAnew(); // call it when the screen's size has changed

    void AllowBake(bool allowed); // set by the owner
    void ChangeUnbakeableChildren(std::int32_t change); // counts children that are moving
    bool Baked() const; // also true if it is about to be baked
    void NodeEnds(); // the frame manager may keep this for another pass

private:
    void EnterNextFrame();
    void Reconsider();

    static constexpr std::int32_t framesUntilRebake = 30;

    Drawable& parentDrawable;
    bool bakeAllowed = false;
    std::int32_t unbakeableChildren = 0;
    std::int32_t waitedFrames = -1; // nothing while baking isn't planned
};

}
