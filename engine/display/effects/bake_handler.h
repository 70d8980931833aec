#pragma once

#include "base/event.h"
#include "engine/display/forward.h"

namespace engine
{

// Shows a part of the interface as one picture while nothing in it moves. It belongs to the node.
class BakeHandler : public base::Object
{
public:
    explicit BakeHandler(Drawable& parentDrawable);

    // The player's choice, for all of them.
    static bool BakingAllowed();
    static void SetBakingAllowed(bool allowed);
    static void BakeAnew(); // the screen has another size

    void AllowBake(bool allowed); // the owner's
    void ChangeUnbakeableChildren(std::int32_t change); // parts that begin or cease to move
    bool Baked() const; // or about to be

private:
    void EnterNextFrame();
    void Reconsider();

    static constexpr std::int32_t framesUntilRebake = 30;

    Drawable& parentDrawable;
    bool bakeAllowed = false;
    std::int32_t unbakeableChildren = 0;
    std::int32_t waitedFrames = -1; // none while nothing is to be baked
};

}
