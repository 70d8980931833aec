#pragma once

#include "engine/display/node/drawable.h"
#include "engine/display/world_camera.h"

namespace engine
{

// Shows a node at a place in a world with depth, always facing whoever looks. The node's own position is its offset
// from there. It is shown from SetClip to Clear, which whoever made this calls.
class DrawableWorldAttachment : public base::Object
{
public:
    DrawableWorldAttachment();
    void SetClip(Drawable* clip, WorldCamera* worldCamera);
    void Clear();

    base::Vector3 Position;
    float RequestedPixelsPerWorldUnit = 100; // of the node's pixels
    float DepthOffset = 0; // farther away for what it may cover, not for its size
    float MaxScale = 2;
    std::optional<bool> NeedsRecache; // a new picture: with the next frame, not before that is asked for, or always

private:
    void Update();
    void TakePicture();

    base::Ref<Drawable> holder;
    base::Ref<Drawable> clip;
    base::Ref<WorldCamera> worldCamera;
    base::Ref<platform::SceneObject> picture;
};

}
