#pragma once

#include "platform/graphics/forward.h"

namespace platform
{

// The list of all scene objects, for the renderer.
class Scene
{
public:
    // Objects that a camera with this subject sees: active, with a mesh or text, in drawing order. Valid until the next
    // call.
    static const std::vector<SceneObject*>& InDrawOrder(const SceneObject* subject = nullptr);

    static std::vector<SceneObject*>& Roots();
    // Call it when an object was added, removed or moved in the tree, or its sort key changed.
    static void OrderChanged() { stale = true; }

private:
    static bool stale;
};

}
