/*
 * Decodes PNG and JPEG data into RGBA pixels, writes PNGs, and converts or shrinks pictures in
 * memory. Rows are stored from the bottom up, so the decoders and the PNG writer turn pictures
 * over on the way. The `multiplied` flag records whether colours are multiplied by alpha; the two
 * conversions switch it, and scaling weights colours according to it. Failed decoding gives no
 * picture, and failed encoding an empty string.
 */
#include "platform/graphics/picture.h"

#include "base/log.h"
#include "base/text.h"

#include <png.h>
#include <turbojpeg.h>

namespace platform
{

namespace
{

// Small files may declare huge pictures.
constexpr std::uint32_t largestSide = 16384;
// About 33.5 million pixels, or 128 MiB at four bytes each. 16384 x 2048 is just allowed, 16384 x
// 2049 isn't.
constexpr std::uint64_t mostPixels = 32 << 20;

bool IsTooLarge(std::uint32_t width, std::uint32_t height)
{
    const bool large = width > largestSide || height > largestSide || std::uint64_t(width) * height > mostPixels;
    if (large)
        base::Log::Warning(base::Concat("a picture of ", width, " x ", height, " pixels is too large"));
    return large;
}

}

// A PNG starts with a signature, the header's length and name, then width and height.
std::optional<std::pair<int, int>> Picture::SizeOfPng(base::Bytes data)
{
    // 8 bytes of signature, 4 of length, 4 of name and 4 for each side. Only the two sides are
    // read, so nothing is decoded.
    if (data.size() < 24)
        return {};
    const auto side = [data](std::size_t at) {
        std::uint32_t value = 0;
        // The highest byte comes first: 0, 0, 1, 44 is 1 * 256 + 44 = 300.
        for (std::size_t i = 0; i < 4; ++i)
            value = value << 8 | std::uint32_t(data[at + i]);
        return value;
    };
    const std::uint32_t width = side(16), height = side(20);
    if (IsTooLarge(width, height))
        return {};
    return std::pair(int(width), int(height));
}

std::optional<Picture> Picture::FromPng(base::Bytes data)
{
    png_image image = {};
    image.version = PNG_IMAGE_VERSION;
    // Frees what libpng has allocated on every way out, including the early returns.
    const std::unique_ptr<png_image, void (*)(png_image*)> cleanUp(&image, &png_image_free);
    if (data.empty() || !png_image_begin_read_from_memory(&image, data.data(), data.size()))
        return {};
    // The header alone gives the size, so oversized pictures are turned away before memory for
    // their pixels is requested.
    if (IsTooLarge(image.width, image.height))
        return {};
    image.format = PNG_FORMAT_RGBA;
    Picture picture{int(image.width), int(image.height), {}};
    picture.pixels.resize(std::size_t(image.width) * image.height);
    // A negative stride stores the rows from the bottom up.
    const png_int_32 stride = -png_int_32(image.width * 4);
    if (!png_image_finish_read(&image, nullptr, picture.pixels.data(), stride, nullptr))
        return {};
    return picture;
}

std::optional<Picture> Picture::FromJpeg(base::Bytes data)
{
    const std::unique_ptr<void, int (*)(tjhandle)> reader(tjInitDecompress(), &tjDestroy);
    int width = 0, height = 0, sampling = 0, colors = 0;
    if (!reader || tjDecompressHeader3(reader.get(), data.data(), data.size(), &width, &height, &sampling, &colors) != 0
        || width <= 0 || height <= 0 || IsTooLarge(std::uint32_t(width), std::uint32_t(height)))
        return {};
    Picture picture{width, height, {}};
    picture.pixels.resize(std::size_t(width) * std::size_t(height));
    // A row length of 0 stands for tightly packed rows. JPEG has no transparency; the RGBA format
    // fills alpha with 255.
    if (tjDecompress2(reader.get(), data.data(), data.size(), reinterpret_cast<std::uint8_t*>(picture.pixels.data()),
            width, 0, height, TJPF_RGBA, TJFLAG_BOTTOMUP)
        != 0)
        return {};
    return picture;
}

std::optional<Picture> Picture::FromPngOrJpeg(base::Bytes data)
{
    // JPEG data starts with the bytes FF D8. Everything else is tried as PNG, where libpng rejects
    // what it can't read.
    return data.size() > 2 && data[0] == 0xFF && data[1] == 0xD8 ? FromJpeg(data) : FromPng(data);
}

std::string Picture::ToPng() const
{
    png_image image = {};
    image.version = PNG_IMAGE_VERSION;
    image.width = png_uint_32(width);
    image.height = png_uint_32(height);
    image.format = PNG_FORMAT_RGBA;
    const png_int_32 stride = -png_int_32(width * 4);
    // An upper limit for the encoded size. Writing replaces it by the real size, to which the
    // string is then cut. Pixels are written as they are, so multiplied colours should be divided
    // first.
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
    std::string data(size, '\0');
    if (width <= 0 || height <= 0
        || !png_image_write_to_memory(&image, data.data(), &size, 0, pixels.data(), stride, nullptr))
        return {};
    data.resize(size);
    return data;
}

void Picture::MultiplyByAlpha()
{
    // The flag makes a second call harmless; otherwise colours would darken each time.
    if (std::exchange(multiplied, true))
        return;
    for (base::Color32& p : pixels) {
        // Division by 255 with rounding.
        const auto times = [a = unsigned(p.a)](unsigned c) {
            // For c = 200 and a = 128, the product is 25728; adding its upper part, 100, and
            // shifting gives 100, as 200 * 128 / 255 = 100.4 does.
            const unsigned product = c * a + 128;
            return std::uint8_t((product + (product >> 8)) >> 8);
        };
        p = {times(p.r), times(p.g), times(p.b), p.a};
    }
}

void Picture::DivideByAlpha()
{
    if (!std::exchange(multiplied, false))
        return;
    for (base::Color32& p : pixels) {
        // Additive drawings leave colour without alpha; raise alpha to the strongest channel.
        const unsigned a = std::max({p.r, p.g, p.b, p.a});
        // At 0 there is nothing to divide by, and at 255 the colours are right already; only alpha
        // may have to be raised.
        if (a == 0 || a == 255) {
            p.a = std::uint8_t(a);
            continue;
        }
        // Adding half of the divisor rounds the result: 60 with alpha 120 gives (15300 + 60) / 120
        // = 128. No channel exceeds `a`, so the result never exceeds 255.
        const auto over = [a](unsigned c) { return std::uint8_t((c * 255 + a / 2) / a); };
        p = {over(p.r), over(p.g), over(p.b), std::uint8_t(a)};
    }
}

Picture Picture::Scaled(float by) const
{
    Picture small;
    small.width = std::max(1, int(float(width) * by));
    small.height = std::max(1, int(float(height) * by));
    small.multiplied = multiplied;
    small.pixels.resize(std::size_t(small.width) * std::size_t(small.height));
    for (int y = 0; y < small.height; ++y)
        for (int x = 0; x < small.width; ++x) {
            // Each new pixel averages a block of old ones. From 5 columns to 2, the blocks are
            // columns 0 to 1 and 2 to 4. When enlarging, a block could be empty, so it is given at
            // least one column.
            const int left = x * width / small.width, right = std::max(left + 1, (x + 1) * width / small.width);
            const int bottom = y * height / small.height, top = std::max(bottom + 1, (y + 1) * height / small.height);
            unsigned r = 0, g = 0, b = 0, a = 0, count = 0;
            for (int v = bottom; v < top; ++v)
                for (int u = left; u < right; ++u) {
                    const base::Color32& p = At(u, v);
                    // An opaque red pixel beside a transparent black one stays fully red with
                    // alpha 127, instead of turning dark. Multiplied colours contain this weight
                    // already and are averaged evenly.
                    const unsigned weight = multiplied ? 255 : p.a; // colours of transparent pixels don't count
                    r += p.r * weight;
                    g += p.g * weight;
                    b += p.b * weight;
                    a += p.a;
                    ++count;
                }
            // If all pixels are transparent, the sums are 0 as well; dividing by 1 keeps them so.
            const unsigned weight = std::max(1u, multiplied ? 255 * count : a);
            small.At(x, y) = {
                std::uint8_t(r / weight), std::uint8_t(g / weight), std::uint8_t(b / weight), std::uint8_t(a / count)};
        }
    return small;
}

}
