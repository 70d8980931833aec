#pragma once

#include "base/color.h"
#include "base/matrix.h"
#include "base/object.h"
#include "base/rect.h"
#include "platform/graphics/forward.h"

namespace platform
{

// Looks at the scene from the front, without perspective, and draws it when asked. Smaller z is nearer; it sees 150
// units before and behind its own z.
//
// All fields may be changed between renders; whoever borrows a camera puts them back.
class Camera2D : public base::Object
{
public:
    enum class Clear : std::uint8_t { Color, DepthOnly, Nothing };

    std::uint32_t layers = 1; // one bit for each layer that it draws
    Clear clear = Clear::Color;
    base::Color background = base::Color::Black;
    base::Vector3 position{0, 0, -20};
    base::Matrix projection;
    base::Ref<RenderTexture> target; // the window when there is none
    // Sees only this captured object and what is below it, but not what is captured there once more.
    SceneObject* subject = nullptr;
    std::uint8_t stencil = 0; // the layers of masks that cover everything

    // Shows the part of the scene that covers these pixels, at `scale` pixels a unit. y points up. The result is the
    // size of that part in units.
    base::Vector2 SetView(const base::Rect& pixels, float scale);

    // Of what it draws to.
    base::Vector2 PixelSize() const;

    // Draws at once, also from within game code.
    void Render();

    // How far it sees, before and behind.
    static constexpr float Reach = 150;
};

}
