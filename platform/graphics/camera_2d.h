#pragma once

#include "base/color.h"
#include "base/matrix.h"
#include "base/object.h"
#include "base/rect.h"
#include "platform/graphics/forward.h"

namespace platform
{

// An orthographic camera that looks along z and draws when asked. Smaller z is nearer; it sees 150 units before and
// behind its own z.
//
// All fields may be changed between renders. Restore them if the camera isn't yours.
class Camera2D : public base::Object
{
public:
    enum class Clear : std::uint8_t { Color, Nothing };

    std::uint32_t layers = 1; // one bit for each layer that it draws
    Clear clear = Clear::Color;
    base::Color background = base::Color::Black;
    base::Vector3 position{0, 0, -20};
    base::Matrix projection;
    base::Ref<RenderTexture> target; // null: the window
    // If set, only this captured object and its children are drawn, without objects that are captured again below it.
    SceneObject* subject = nullptr;
    std::uint8_t stencil = 0; // mask layers that count as covering everything

    // Shows the part of the scene that covers these pixels, at `scale` pixels per unit, y up. Returns the size of that
    // part in units.
    base::Vector2 SetView(const base::Rect& pixels, float scale);

    // Size of the target in pixels.
    base::Vector2 PixelSize() const;

    // Draws immediately. May be called anywhere in game code.
    void Render();

    // Visible distance before and behind the camera.
    static constexpr float Reach = 150;
};

}
