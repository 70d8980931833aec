#pragma once

#include "platform/graphics/picture.h"
#include "platform/graphics/texture.h"

namespace platform
{

// A texture whose pixels can be read and written. Changes are made in memory; Apply uploads them.
//
// Loaded textures keep no copy in memory: the first access reads it back, with slightly less exact colours where alpha
// is low. Access outside the texture is ignored.
class Texture2D : public Texture
{
public:
    enum class Copy : std::uint8_t { Keep, Drop };

    // Starts as transparent black.
    explicit Texture2D(int width = 2, int height = 2);
    explicit Texture2D(Picture picture, Copy copy = Copy::Drop, Filter filter = Filter::Bilinear);
    // Takes its picture from there when it is first drawn: for what few players see. It must have this size.
    using Source = std::function<std::optional<Picture>()>;
    Texture2D(int width, int height, Source);
    void SetSource(Source to) { source = std::move(to); } // of the pixels that it has
    // Null if the data isn't a valid PNG.
    static base::Ref<Texture2D> FromPng(base::Bytes data, Copy copy = Copy::Drop);

    // Replaces pixels and size. Returns false and changes nothing if the data isn't a valid PNG.
    bool LoadImage(base::Bytes png, Copy copy = Copy::Drop);
    void SetPicture(Picture picture, Copy copy = Copy::Drop);
    const Picture& GetPicture();
    std::string EncodePng();

    base::Color GetPixel(int x, int y);
    void SetPixel(int x, int y, const base::Color& color);
    std::vector<base::Color32> GetPixels(const PixelRect& from);
    // Rows from the bottom up.
    void SetPixels(const PixelRect& to, std::span<const base::Color32> colors);
    // Clears all pixels to transparent black.
    void Resize(int width, int height);
    void Apply(Copy copy = Copy::Keep);

    void Destroy() override;
    void Rest() override;
    std::size_t RestFrees() const override;
    void ReadAhead() override;

private:
    struct Reading;

    void Upload(bool fresh) override;
    void Reserve();
    void SetSize(int newWidth, int newHeight);
    void ReadSource();

    Picture picture; // has no pixels while there is no copy
    Copy afterUpload = Copy::Keep;
    Source source; // workers call it, too
    std::shared_ptr<Reading> reading; // of a worker, from there
};

}
