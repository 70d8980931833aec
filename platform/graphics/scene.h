#pragma once

#include "platform/graphics/forward.h"

namespace platform
{

// All scene objects, as the renderer sees them.
class Scene
{
public:
    // What a camera of this subject sees: all that is active and shows a mesh or a text, in the order of drawing. The
    // list stays as it is until the next call.
    static const std::vector<SceneObject*>& InDrawOrder(const SceneObject* subject = nullptr);

    static std::vector<SceneObject*>& Roots();
    // The order must be found anew: an object came, went or moved in the tree, or its sort key changed.
    static void OrderChanged() { stale = true; }

private:
    static bool stale;
};

}
