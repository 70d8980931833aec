// Pictures in memory, on their way from files, and read back.
#include "base/log.h"
#include "platform/app/worker.h"
#include "platform/graphics/texture_request.h"
#include "tests/platform/test_scene.h"
#include "tests/support/temporary_folder.h"

#include <chrono>
#include <fstream>
#include <thread>

namespace platform
{
namespace
{

// Rows run from the bottom up: red and green are the lower row, and the half transparent blue is
// at (0, 1). The last pixel has color under an alpha of 0, so comparing the pixels after a round
// trip also shows that hidden color is kept.
Picture FourColors()
{
    return {2, 2, {{255, 0, 0, 255}, {0, 255, 0, 255}, {0, 0, 255, 128}, {10, 20, 30, 0}}};
}

TEST(Pictures, SurvivePngWithTheirRowsAndColors)
{
    const std::string png = FourColors().ToPng();
    const std::optional<Picture> read = Picture::FromPng(base::AsBytes(png));
    ASSERT_TRUE(read);
    EXPECT_EQ(read->width, 2);
    EXPECT_EQ(read->pixels, FourColors().pixels);
    // The file begins with the top row: its first pixel after inflating is the one above the bottom left.
    EXPECT_EQ(read->At(0, 0), (base::Color32{255, 0, 0, 255}));
    // The cuts leave nothing, the bare 8 byte signature, half the file, and all but 14 bytes. The
    // closing chunk takes 12 bytes, so the last cut reaches two bytes into what stands before it.
    for (const std::size_t length : {std::size_t(0), std::size_t(8), png.size() / 2, png.size() - 14})
        EXPECT_FALSE(Picture::FromPng(base::AsBytes(std::string_view(png).substr(0, length)))) << length;
    std::string huge = png;
    // Width and height begin at byte 16, after the signature (8), the chunk's length (4) and its
    // type (4), high byte first. The text holds zeros, so its length of 8 has to be given. The
    // product is 2^32 pixels, which would wrap to 0 in 32 bits.
    huge.replace(16, 8, std::string("\0\1\0\0\0\1\0\0", 8)); // 65536 x 65536
    EXPECT_FALSE(Picture::FromPng(base::AsBytes(huge)));
}

// Red above, blue below, 8 by 16.
constexpr std::string_view jpeg
    = "/9j/4AAQSkZJRgABAQAAAQABAAD/2wBDAA0JCgsKCA0LCgsODg0PEyAVExISEyccHhcgLikxMC4pLSwzOko+MzZGNywtQFdB"
      "RkxOUlNSMj5aYVpQYEpRUk//2wBDAQ4ODhMREyYVFSZPNS01T09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09PT09P"
      "T09PT09PT09PT09PT0//wAARCAAQAAgDAREAAhEBAxEB/8QAFQABAQAAAAAAAAAAAAAAAAAABQb/xAAUEAEAAAAAAAAAAAAA"
      "AAAAAAAA/8QAFQEBAQAAAAAAAAAAAAAAAAAABwX/xAAUEQEAAAAAAAAAAAAAAAAAAAAA/9oADAMBAAIRAxEAPwCfRiSCMQqf"
      "/9k=";

TEST(Pictures, AreReadFromJpegToo)
{
    const std::string file = base::FromBase64(jpeg).value();
    const std::optional<Picture> picture = Picture::FromPngOrJpeg(base::AsBytes(file));
    ASSERT_TRUE(picture);
    EXPECT_EQ(picture->height, 16);
    // Row 14 of 16 is near the top, row 1 near the bottom. JPEG doesn't keep colors exactly, hence
    // limits instead of equal values; it has no alpha, so pixels come out opaque.
    EXPECT_GT(picture->At(4, 14).r, 240);
    EXPECT_LT(picture->At(4, 14).b, 15);
    EXPECT_GT(picture->At(4, 1).b, 240);
    EXPECT_EQ(picture->At(4, 1).a, 255);
    for (std::size_t length = 0; length < 150; ++length)
        EXPECT_FALSE(Picture::FromPngOrJpeg(base::AsBytes(file).first(length))) << length;
    EXPECT_TRUE(Picture::FromPngOrJpeg(base::AsBytes(FourColors().ToPng())));
}

TEST(Textures, AreWrittenReadAndEncoded)
{
    OpenOffscreenWindow();
    // Whichever way the texture treats its copy in memory, reading, writing and encoding must give
    // the same results.
    for (const auto copy : {Texture2D::Copy::Keep, Texture2D::Copy::Drop}) {
        const auto texture = base::New<Texture2D>(FourColors(), copy);
        EXPECT_EQ(texture->GetPixel(1, 0), (base::Color{0, 1, 0, 1}));
        EXPECT_TRUE(Near(texture->GetPixels({0, 1, 1, 1})[0], {0, 0, 255, 128}));
        EXPECT_EQ(texture->GetPixel(2, 0), base::Color::Clear);
        // Outside the texture, reading gives Clear and writing does nothing: (0, 0) is still red
        // below.
        texture->SetPixel(-1, 0, base::Color::White);
        // Of these 5 by 5 pixels just the first, at (1, 1), lies within the 2 by 2 texture; the
        // rest is cut off.
        texture->SetPixels({1, 1, 5, 5}, std::vector<base::Color32>(25, {1, 2, 3, 255}));
        texture->Apply();
        const std::optional<Picture> again = Picture::FromPng(base::AsBytes(texture->EncodePng()));
        ASSERT_TRUE(again);
        EXPECT_EQ(again->At(1, 1), (base::Color32{1, 2, 3, 255}));
        EXPECT_EQ(again->At(0, 0), (base::Color32{255, 0, 0, 255}));

        const std::string other = Picture{3, 1, std::vector<base::Color32>(3)}.ToPng();
        EXPECT_TRUE(texture->LoadImage(base::AsBytes(other), copy));
        // Comes after the good picture on purpose: a failed load has to leave the 3 by 1 size in
        // place.
        EXPECT_FALSE(texture->LoadImage(base::AsBytes("no picture")));
        EXPECT_EQ(texture->Width(), 3);
        EXPECT_EQ(texture->Height(), 1);
    }
}

TEST(Textures, TakePartsOfWhatWasDrawn)
{
    OpenOffscreenWindow();
    const auto from = base::New<Texture2D>(FourColors());
    // Enlarged from 2 to 4, each pixel becomes a sharp block of 2 by 2. Smoothing would mix the
    // colors compared below.
    from->SetFilter(Texture::Filter::Point);
    const auto target = base::New<RenderTexture>(4, 4);
    Graphics::Blit(*from, *target);
    Graphics::SetActive(target);
    const auto to = base::New<Texture2D>(4, 4);
    // Columns 2 to 5 are asked for and 2 and 3 exist. They land in columns 1 and 2 of the new
    // texture, so 0 and 3 stay clear. Column 2 of the target shows column 1 of the source, which
    // is green.
    Graphics::ReadPixels({2, 0, 4, 4}, *to, 1, 0); // half of it lies outside
    EXPECT_EQ(to->GetPixel(0, 0), base::Color::Clear);
    EXPECT_EQ(to->GetPixel(1, 0), (base::Color{0, 1, 0, 1}));
    EXPECT_EQ(to->GetPixel(3, 0), base::Color::Clear);
    target->Destroy();
    EXPECT_FALSE(Graphics::Active());
}

TEST(Textures, AreReadWhenTheyAreFirstDrawn)
{
    OpenOffscreenWindow();
    int reads = 0;
    // The size is given at once, while the pixels come from the function at the first Blit. The
    // second Blit must use what has been read already.
    const auto from = base::New<Texture2D>(2, 2, [&reads] { return ++reads, FourColors(); });
    from->SetFilter(Texture::Filter::Point);
    EXPECT_EQ(reads, 0);
    const auto target = base::New<RenderTexture>(2, 2);
    Graphics::Blit(*from, *target);
    Graphics::Blit(*from, *target);
    EXPECT_EQ(reads, 1);
    const auto to = base::New<Texture2D>(2, 2);
    Graphics::SetActive(target);
    Graphics::ReadPixels({0, 0, 2, 2}, *to, 0, 0);
    EXPECT_EQ(to->GetPixel(1, 0), (base::Color{0, 1, 0, 1}));
    from->SetPixel(1, 0, base::Color::White);
    // Even after Drop, GetPixel has to return what was written last, not what the function
    // delivers.
    from->Apply(Texture2D::Copy::Drop);
    EXPECT_EQ(from->GetPixel(1, 0), base::Color::White);
}

struct Receiver : base::Object {
    void Take(Texture2D* texture)
    {
        // The count tells a load that failed, which calls with null, from one that hasn't answered
        // yet.
        ++calls;
        taken = texture;
    }
    int calls = 0;
    base::Ref<Texture2D> taken;
};

TEST(Textures, ComeFromFilesThroughAWorker)
{
    OpenOffscreenWindow();
    const TemporaryFolder folder;
    std::ofstream(folder.Path() + "/intact.png", std::ios::binary) << FourColors().ToPng();
    std::ofstream(folder.Path() + "/broken.png", std::ios::binary) << "no picture";
    // Start must return before the receiver is called; the result arrives through Worker::Deliver
    // on this thread. The loop gives it at least five seconds, then the count shows whether it
    // came exactly once.
    const auto load = [](const std::string& location) {
        const auto receiver = base::New<Receiver>();
        TextureRequest::Start(location, base::Bind<&Receiver::Take>(receiver));
        EXPECT_EQ(receiver->calls, 0) << "never at once";
        for (int i = 0; i < 5000 && !receiver->calls; ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            Worker::Deliver();
        }
        EXPECT_EQ(receiver->calls, 1);
        return receiver->taken;
    };
    const base::Ref<Texture2D> intact = load("file://" + folder.Path() + "/intact.png");
    ASSERT_TRUE(intact);
    EXPECT_TRUE(Near(intact->GetPixels({0, 1, 1, 1})[0], {0, 0, 255, 128}));
    EXPECT_TRUE(base::Log::TakeWarnings().empty());
    EXPECT_FALSE(load(folder.Path() + "/broken.png"));
    EXPECT_FALSE(load(folder.Path() + "/missing.png"));
    // TakeWarnings was emptied after the intact file, so these two belong to the broken and the
    // missing one.
    EXPECT_EQ(base::Log::TakeWarnings().size(), 2u);
}

}
}
