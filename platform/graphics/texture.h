#pragma once

#include "base/object.h"
#include "platform/graphics/forward.h"

namespace platform
{

// Base of Texture2D, RenderTexture and FieldTexture. Sizes are in pixels; v = 0 is the bottom edge.
//
// It lives while a Ref holds it (materials hold theirs), or until Destroy.
class Texture : public base::Object
{
public:
    enum class Filter : std::uint8_t {
        Point,
        Bilinear,
        Trilinear
    }; // Trilinear also smooths textures that are drawn much smaller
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

    // Frees the memory at once. All Weak pointers to it become null; materials that use it draw nothing.
    virtual void Destroy();
    bool IsDestroyed() const { return destroyed; }
    // Frees the memory until it is drawn again, if its pixels can be read again.
    virtual void Rest() { }
    virtual std::size_t RestFrees() const { return 0; } // bytes, now
    double SecondsUnseen() const; // since it was last drawn

    // Lets a worker read the pixels that Handle will need, so that several textures come at once.
    virtual void ReadAhead() { }

    // Effects measure distances in units, so that they look the same on every screen.
    float PixelsPerUnit = 1;

    // Largest width and height that the graphics support.
    static int LargestSize();

    // For this folder: the OpenGL texture with current pixels; 0 without graphics.
    std::uint32_t Handle();

protected:
    Texture(int width, int height);

    // Levels of a trilinear texture: full and half size. Smaller ones would mix neighbours on a sheet.
    static constexpr int levels = 2;

    // Uploads all pixels if `fresh`, otherwise the changed ones. The texture is bound.
    virtual void Upload(bool fresh) = 0;
    bool HasHandle() const { return handle != 0; }
    void ForgetHandle();
    void Changed() { upToDate = false; }

    int width;
    int height;

private:
    void ApplySampling();

    std::string name;
    std::uint32_t handle = 0;
    std::uint32_t device = 0; // number of the device that made the handle
    double seen = 0; // time of the last frame that drew it
    Filter filter = Filter::Bilinear;
    Wrap wrap = Wrap::Clamp;
    bool upToDate = false;
    bool destroyed = false;
};

}
