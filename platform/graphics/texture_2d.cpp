/*
 * Moves a picture between a copy in memory, the OpenGL texture and a source function that can
 * deliver it again. Readers and writers go through GetPicture, which fetches the pixels into
 * memory if they aren't there. Apply marks them as changed and calls Handle, which calls back into
 * Upload. The texture holds colours multiplied by alpha, while GetPicture hands them out divided.
 */
#include "platform/graphics/texture_2d.h"

#include "platform/app/worker.h"

#include <epoxy/gl.h>

#include <mutex>

namespace platform
{

Texture2D::Texture2D(int width, int height) : Texture(width, height)
{
    Resize(width, height);
}

Texture2D::Texture2D(Picture from, Copy copy, Filter filter) : Texture(from.width, from.height)
{
    SetFilter(filter);
    SetPicture(std::move(from), copy);
}

// Uploads nothing yet. Copy::Drop lets the pixels leave memory after each upload, since the source
// can deliver them again.
Texture2D::Texture2D(int width, int height, Source source)
    : Texture(width, height),
      afterUpload(Copy::Drop),
      source(std::move(source))
{
}

// A picture that is read once, by the worker or by the main thread, whichever begins first. The other one waits for it.
struct Texture2D::Reading {
    explicit Reading(Source source) : source(std::move(source)) { }
    void Run()
    {
        // Whoever comes second blocks until the first has finished, so the picture is complete for
        // both when Run returns.
        std::call_once(once, [this] { picture = source(); });
    }

    // A copy of its own, so Apply can clear the texture's source while a worker is still reading.
    const Source source;
    std::once_flag once;
    std::optional<Picture> picture;
};

void Texture2D::ReadAhead()
{
    if (!source || reading || HasHandle() || !picture.pixels.empty())
        return;
    reading = std::make_shared<Reading>(source);
    // The worker shares ownership of the Reading, which therefore outlives the texture if need be.
    Worker::Run([reading = reading] { reading->Run(); });
}

void Texture2D::ReadSource()
{
    if (!source || !picture.pixels.empty())
        return;
    // Takes over what ReadAhead began, or else reads on this thread now. Either way the Reading is
    // used up, and a later call starts a new one.
    const auto read = reading ? std::exchange(reading, nullptr) : std::make_shared<Reading>(source);
    read->Run();
    // A picture of another size is dropped, because width and height are already known to the
    // users of this texture. Upload then sends transparent black.
    if (read->picture && read->picture->width == width && read->picture->height == height)
        picture = std::move(*read->picture);
}

base::Ref<Texture2D> Texture2D::FromPng(base::Bytes data, Copy copy)
{
    if (std::optional<Picture> decoded = Picture::FromPng(data))
        return base::New<Texture2D>(std::move(*decoded), copy);
    return nullptr;
}

bool Texture2D::LoadImage(base::Bytes png, Copy copy)
{
    std::optional<Picture> decoded = Picture::FromPng(png);
    if (decoded)
        SetPicture(std::move(*decoded), copy);
    return decoded.has_value();
}

void Texture2D::SetPicture(Picture to, Copy copy)
{
    // Upload reads width × height colours from the vector, so a 4 × 4 picture must bring exactly
    // 16. Otherwise the texture stays as it was.
    if (to.width <= 0 || to.height <= 0 || to.pixels.size() != std::size_t(to.width) * to.height)
        return;
    SetSize(to.width, to.height);
    picture = std::move(to);
    Apply(copy);
}

void Texture2D::Apply(Copy copy)
{
    // Without pixels in memory there is no change to upload, and a source stays in place.
    if (IsDestroyed() || picture.pixels.empty())
        return;
    // From now on the pixels in memory are the valid ones. A source that stayed would bring the
    // old picture back after Rest.
    source = nullptr;
    reading = nullptr;
    afterUpload = copy;
    Changed();
    Handle(); // upload now, so that no frame is delayed later
}

const Picture& Texture2D::GetPicture()
{
    ReadSource();
    if (picture.pixels.empty() && !IsDestroyed()) {
        picture = {width, height, std::vector<base::Color32>(std::size_t(width) * height, base::Color32{0, 0, 0, 0})};
        if (const std::uint32_t handle = Handle()) {
            glBindTexture(GL_TEXTURE_2D, handle);
            glGetTexImage(GL_TEXTURE_2D, 0, GL_RGBA, GL_UNSIGNED_BYTE, picture.pixels.data());
            // Upload sent multiplied colours, so the same come back. The flag has to be set before
            // DivideByAlpha below.
            picture.multiplied = true;
        }
    }
    picture.DivideByAlpha();
    return picture;
}

std::string Texture2D::EncodePng()
{
    return GetPicture().ToPng();
}

base::Color Texture2D::GetPixel(int x, int y)
{
    // Checked before GetPicture, so that a place outside doesn't cause a slow read from the
    // graphics memory.
    if (IsDestroyed() || x < 0 || y < 0 || x >= width || y >= height)
        return base::Color::Clear;
    return GetPicture().At(x, y).ToColor();
}

void Texture2D::SetPixel(int x, int y, const base::Color& color)
{
    const base::Color32 bytes = color.ToBytes();
    SetPixels({x, y, 1, 1}, {&bytes, 1});
}

std::vector<base::Color32> Texture2D::GetPixels(const PixelRect& from)
{
    // Parts of the rectangle outside the texture stay transparent. With from.x = -2 and from.width
    // = 5, x runs from 2 to 4 and reads columns 0 to 2; the first two results of each row keep
    // their initial value.
    std::vector<base::Color32> result(
        std::size_t(std::max(from.width, 0)) * std::max(from.height, 0), base::Color32{0, 0, 0, 0});
    if (IsDestroyed())
        return result;
    const Picture& all = GetPicture();
    for (int y = std::max(0, -from.y); y < from.height && from.y + y < height; ++y)
        for (int x = std::max(0, -from.x); x < from.width && from.x + x < width; ++x)
            result[std::size_t(y) * from.width + x] = all.At(from.x + x, from.y + y);
    return result;
}

void Texture2D::SetPixels(const PixelRect& to, std::span<const base::Color32> colors)
{
    // The colours must cover the whole rectangle, including parts outside the texture, since rows
    // are found by the rectangle's full width.
    if (IsDestroyed() || to.width <= 0 || to.height <= 0 || colors.size() < std::size_t(to.width) * to.height)
        return;
    // Called for its effect: it fills `picture`, so that pixels outside the rectangle keep their
    // colours. The change shows only after Apply.
    GetPicture();
    for (int y = std::max(0, -to.y); y < to.height && to.y + y < height; ++y)
        for (int x = std::max(0, -to.x); x < to.width && to.x + x < width; ++x)
            picture.At(to.x + x, to.y + y) = colors[std::size_t(y) * to.width + x];
}

void Texture2D::Resize(int newWidth, int newHeight)
{
    SetSize(std::max(newWidth, 1), std::max(newHeight, 1));
    picture = {width, height, std::vector<base::Color32>(std::size_t(width) * height, base::Color32{0, 0, 0, 0})};
    Apply();
}

void Texture2D::SetSize(int newWidth, int newHeight)
{
    // The storage has a fixed size. Without a handle, the next Handle counts as fresh and reserves
    // new storage.
    if (newWidth != width || newHeight != height)
        ForgetHandle();
    width = newWidth;
    height = newHeight;
}

void Texture2D::Destroy()
{
    picture = {};
    Texture::Destroy();
}

void Texture2D::Rest()
{
    // Without a source, the texture may hold the only pixels there are, so it is kept.
    if (source)
        ForgetHandle();
}

std::size_t Texture2D::RestFrees() const
{
    const std::size_t bytes = source && HasHandle() ? sizeof(base::Color32) * width * height : 0;
    // The half-size level adds a quarter: 512 × 512 takes 1048576 bytes, or 1310720 with it.
    return GetFilter() == Filter::Trilinear ? bytes + bytes / 4 : bytes;
}

// glTexStorage2D fails if it is asked for more levels than the size allows. A 1 × 1 texture has no
// half size, so it takes the other branch.
void Texture2D::Reserve()
{
    // Otherwise drivers make room for all levels, and only once the pixels have a place already.
    if (GetFilter() == Filter::Trilinear && std::max(width, height) > 1
        && (epoxy_gl_version() >= 42 || epoxy_has_gl_extension("GL_ARB_texture_storage")))
        glTexStorage2D(GL_TEXTURE_2D, levels, GL_RGBA8, width, height);
    else
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
}

void Texture2D::Upload(bool fresh)
{
    // Storage is reserved only for a fresh texture; later uploads overwrite the pixels in place.
    const auto send = [this, fresh](const Picture& pixels) {
        if (fresh)
            Reserve();
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.pixels.data());
    };
    ReadSource();
    if (picture.pixels.empty()) { // there is neither a copy nor a source
        send({width, height, std::vector<base::Color32>(std::size_t(width) * height, base::Color32{0, 0, 0, 0})});
    } else if (afterUpload == Copy::Drop) {
        // Multiplied in place, which saves a second picture, since this one is emptied right
        // after.
        picture.MultiplyByAlpha();
        send(picture);
        picture = {};
    } else {
        // The kept copy must stay unmultiplied: rounding to bytes would lose colour at low alpha
        // with every round trip.
        Picture multiplied = picture;
        multiplied.MultiplyByAlpha();
        send(multiplied);
    }
}

}
