#pragma once

#include "platform/graphics/picture.h"
#include "platform/graphics/texture.h"

namespace platform
{

// A texture whose pixels the program writes and reads. Writing changes a copy in memory; Apply shows it.
//
// Textures that were loaded keep no copy: the first reading fetches one from the graphics chip, where faint colours are
// a little coarser. Reading or writing outside the texture does nothing.
class Texture2D : public Texture
{
public:
    enum class Copy : std::uint8_t { Keep, Drop };

    // Transparent black.
    explicit Texture2D(int width = 2, int height = 2);
    explicit Texture2D(Picture picture, Copy copy = Copy::Drop);
    // None when the data isn't a sound PNG.
    static base::Ref<Texture2D> FromPng(base::Bytes data, Copy copy = Copy::Drop);

    // As packaged: "Textures/IconPack". None when there is no such picture.
    static base::Ref<Texture2D> FromResource(std::string_view path, Copy copy = Copy::Drop);

    // Takes over the picture with its size; false, and nothing changes, when it isn't a sound PNG.
    bool LoadImage(base::Bytes png, Copy copy = Copy::Drop);
    void SetPicture(Picture picture, Copy copy = Copy::Drop);
    const Picture& GetPicture();
    std::string EncodePng();

    base::Color GetPixel(int x, int y);
    void SetPixel(int x, int y, const base::Color& color);
    std::vector<base::Color32> GetPixels(const PixelRect& from);
    // Row by row, from the bottom.
    void SetPixels(const PixelRect& to, std::span<const base::Color32> colors);
    // Its pixels become transparent black.
    void Resize(int width, int height);
    void Apply(Copy copy = Copy::Keep);

    void Destroy() override;

private:
    void Upload(bool fresh) override;

    Picture picture; // without pixels while there is no copy
    Copy afterUpload = Copy::Keep;
};

}
