#pragma once

#include "base/object.h"
#include "platform/graphics/forward.h"

namespace platform
{

// A picture that can be drawn: Texture2D, RenderTexture or FieldTexture. Sizes are in pixels; v = 0 is the bottom edge.
//
// It lives while a Ref holds it (a material that shows it does), or until Destroy.
class Texture : public base::Object
{
public:
    enum class Filter : std::uint8_t { Point, Bilinear, Trilinear }; // the last also smooths what is drawn much smaller
    enum class Wrap : std::uint8_t { Clamp, Repeat };

    ~Texture() override;

    int Width() const { return width; }
    int Height() const { return height; }
    const std::string& Name() const { return name; }
    void SetName(std::string to) { name = std::move(to); }
    Filter GetFilter() const { return filter; }
    void SetFilter(Filter to);
    Wrap GetWrap() const { return wrap; }
    void SetWrap(Wrap to);

    // Gives its memory back at once. Every Weak to it reads null from now on; what still shows it draws nothing.
    virtual void Destroy();
    bool IsDestroyed() const { return destroyed; }

    // Gives its pixels to the graphics chip now, not at its first drawing.
    void Prepare() { Handle(); }

    // Effects count distances in units, so that they look alike on every screen.
    float PixelsPerUnit = 1;

    // The largest width and height that can be drawn here.
    static int LargestSize();

    // For this folder: the texture's number in OpenGL, with its pixels brought up to date; 0 when there is none.
    std::uint32_t Handle();

protected:
    Texture(int width, int height);

    // Fills the new, bound texture, or what has changed since.
    virtual void Upload(bool fresh) = 0;
    void ForgetHandle();
    void Changed() { upToDate = false; }

    int width;
    int height;

private:
    void ApplySampling();

    std::string name;
    std::uint32_t handle = 0;
    std::uint32_t device = 0; // the one that made the handle
    Filter filter = Filter::Bilinear;
    Wrap wrap = Wrap::Clamp;
    bool upToDate = false;
    bool destroyed = false;
};

}
