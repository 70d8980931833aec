#pragma once

#include "engine/display/node/drawable.h"
#include "engine/display/world_camera.h"

namespace engine
{

// Shows a node at a position in a 3D world, always facing the viewer. The node's position is an offset from there.
// Visible from SetClip until its owner calls Clear. Nothing in the game makes one yet.
class DrawableWorldAttachment : public base::Object
{
public:
    DrawableWorldAttachment();
    void SetClip(Drawable* clip, WorldCamera* worldCamera);
    void Clear();

    base::Vector3 Position;
    float RequestedPixelsPerWorldUnit = 100; // of the node's pixels
    float DepthOffset = 0; // moves it back in the drawing order without making it smaller
    float MaxScale = 2;
    std::optional<bool> NeedsRecache; // true: draw the picture anew with the next frame, false: never, none: always

private:
    void Update();
    void TakePicture();

    base::Ref<Drawable> holder;
    base::Ref<Drawable> clip;
    base::Ref<WorldCamera> worldCamera;
    base::Ref<platform::SceneObject> picture;
};

}
