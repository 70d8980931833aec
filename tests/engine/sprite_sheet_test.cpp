/*
 * Makes small sprite sheets, loads them from bytes or from JSON, and draws one graphic to see
 * whether the right part of the page appears at the right size. The loaders enter graphics and
 * textures in the graphic factory, where a Drawable then finds them by name. The page has four
 * coloured columns, so a wrong cut or scale shows up as a wrong colour. Sizes in a sheet are those
 * of the full page, even when its picture is stored smaller.
 */
#include "base/log.h"
#include "engine/display/assets/scene_loader.h"
#include "engine/display/assets/sprite_sheet_loader.h"
#include "engine/display/graphic_factory.h"
#include "platform/files/files.h"
#include "platform/files/resources.h"
#include "tests/engine/display_scene.h"
#include "tests/engine/file_writer.h"
#include "tests/support/temporary_folder.h"

namespace engine
{

using base::New;

namespace
{

// Four columns: black, red, green, blue.
std::string Page(int width, int height)
{
    constexpr base::Color32 colors[]{{0, 0, 0, 255}, {255, 0, 0, 255}, {0, 255, 0, 255}, {0, 0, 255, 255}};
    platform::Picture page{width, height, std::vector<base::Color32>(std::size_t(width) * std::size_t(height))};
    // The column follows from x * 4 / width: with a width of 20, the pixels 10 to 14 give index 2,
    // green. The index can't pass 3, since x stays below the width.
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            page.At(x, y) = colors[x * 4 / width];
    return page.ToPng();
}

class SpriteSheets : public DisplayScene
{
protected:
    ~SpriteSheets() override
    {
        // Both settings are static and outlive the test; the last cases leave the scaling switched
        // on.
        GraphicLoader::ScaleSpriteTextures = false;
        platform::Resources::SetRoot("");
    }

    // The green column is shown, `width` x 20 pixels large.
    void ExpectGreen(std::string_view graphic, float width)
    {
        const auto node = New<Drawable>(graphic);
        ASSERT_TRUE(node->Loaded());
        EXPECT_EQ(node->GetBounds(), (base::Rect{0, 0, width, 20}));
        root->addChild(node);
        const platform::Picture screen = Draw();
        // Two points near opposite ends of the column have to be green, and one just beyond its
        // right edge has to be background. A cut that is shifted or too wide would bring in red or
        // blue.
        EXPECT_EQ(At(screen, 4, 10), "00FF00");
        EXPECT_EQ(At(screen, int(width) - 4, 18), "00FF00");
        EXPECT_EQ(At(screen, int(width) + 1, 10), "000000");
        // The node is removed so that the next call doesn't draw over it and pass because of the
        // old picture.
        node->Destroy();
    }
};

}

TEST_F(SpriteSheets, MayHoldSmallerPictures)
{
    // The same sheet with different headers. The scale is written only in the two cases that have
    // -2 in the header, and their pictures are 40 and 20 wide in place of 80. The last two cases
    // try the halving of textures on a small and on a large page.
    const struct {
        std::vector<std::int32_t> header;
        float scale; // none when 0
        int width, height; // of the picture
        bool littleMemory;
    } cases[] = {{{1}, 0, 80, 20, false}, {{-1, 0, 1}, 0, 80, 20, false}, {{-2, 1}, 0.5f, 40, 10, false},
        {{-1, 0, -2, 1}, 0.25f, 20, 5, false}, {{1}, 0, 80, 20, true}, {{1}, 0, 320, 20, true}};
    for (const auto& [header, scale, width, height, littleMemory] : cases) {
        // Each case registers "green" again, so it needs an empty factory; otherwise a graphic
        // from the case before could be the one found.
        GraphicFactory::Install(New<GraphicFactory>());
        GraphicLoader::ScaleSpriteTextures = littleMemory;
        // With a scale, the sheet still speaks of 80 x 20: a picture of 40 x 10 at 0.5 and one of
        // 20 x 5 at 0.25 both stand for that size.
        const int fullWidth = scale == 0 ? width : 80;
        FileWriter file;
        for (const std::int32_t value : header)
            file.Ints({value});
        if (scale > 0)
            file.Floats({scale});
        file.Ints({fullWidth, 20}).Text(Page(width, height)).Ints({1});
        const float column = float(fullWidth) / 4;
        // The third column in full-size units: for a page of 80 it begins at 40 and is 20 wide.
        file.Text("green").Ints({1, 1, 0}).Floats({column * 2, 0, column, 20, 0, 0});
        New<SpriteSheetLoader>()->LoadFromBytes("sheet", file.data);
        ExpectGreen("green", column);
        const GraphicDef& graphic = *GraphicFactory::Instance().GetGraphicDefByName("green");
        platform::Texture* texture = GraphicFactory::Instance().GetTextureByID(graphic.Sequences[0]->TextureIDs[0]);
        // Only pages wider than 256 are halved: 320 becomes 160, while 80 stays. The graphic keeps
        // its size on screen either way.
        EXPECT_EQ(texture->Width(), littleMemory && width > 256 ? width / 2 : width);
        // After resting, the texture has nothing more to free. Drawing once again shows that it
        // comes back when needed.
        texture->Rest();
        EXPECT_EQ(texture->RestFrees(), 0u);
        ExpectGreen("green", column);
    }
}

TEST_F(SpriteSheets, AreReadFromJSON)
{
    const TemporaryFolder folder;
    platform::Resources::SetRoot(folder.Path());
    std::filesystem::create_directories(folder.Path() + "/Textures");
    const auto write = [&](std::string_view name, std::string_view text) {
        platform::WriteFile(folder.Path() + "/Textures/" + std::string(name), text);
    };
    write("page.png", Page(40, 10));
    // Positions are in full-size units here too: at a scale of 0.5, tx 40 and tw 20 mean the
    // pixels 20 to 29 of the 40 wide page, its green column.
    write("sheet.json", R"({"files": ["page.png"], "texture_scale": 0.5, "graphics": [{"name": "green", "sequences":
        [[{"tx": 40, "tw": 20, "th": 20}]]}]})");
    New<SpriteSheetLoaderJSON>()->LoadFromResource("Textures/sheet");
    ExpectGreen("green", 20);

    write("people.json", R"({"files": ["page.png"], "characters": []})");
    // The scene names "people.x" although the file is people.json, so the extension given there
    // isn't taken literally. The clip is moved to 30, 5 and stretched by 2, which makes the 20
    // wide graphic 40 wide.
    write("room.json", R"({"name": "room_", "skeletal_asset": "people.x", "graphic_asset": "sheet.json", "clips":
        [{"type": 1, "name": "green", "x": 30, "y": 5, "sx": 2, "sy": 1}]})");
    New<SceneLoaderJSON>()->LoadFromResource("Textures/room");
    const auto room = New<Drawable>("room_");
    EXPECT_TRUE(room->Loaded());
    EXPECT_EQ(room->GetBounds(), (base::Rect{30, 5, 40, 20}));

    // Static, because the callback below captures nothing and still has to reach it.
    static std::string results;
    results.clear();
    write("no_page.json", R"({"files": ["other.png"]})");
    // Texture 1 doesn't exist, since the only page has index 0.
    write("wrong_page.json", R"({"files": ["page.png"], "graphics": [{"sequences": [[{"texture": 1}]]}]})");
    write("text.json", "{");
    write("alone.json", R"({"name": "alone", "skeletal_asset": "none"})");
    const auto load = [](GraphicLoader& loader, const char* resource) {
        loader.OnComplete = [](GraphicLoader&, GraphicLoadResult is) { results += char('0' + int(is)); };
        loader.LoadFromResource(resource);
    };
    for (const char* sheet : {"Textures/none", "Textures/no_page", "Textures/wrong_page", "Textures/text"})
        load(*New<SpriteSheetLoaderJSON>(), sheet);
    load(*New<SceneLoaderJSON>(), "Textures/alone");
    // One digit for each load, in order: a missing sheet and a missing page give 1; a wrong
    // texture index, broken JSON and a scene without its skeletal asset give 2. Each load reports
    // before its call returns, so there is nothing to wait for.
    EXPECT_EQ(results, "11222");
    base::Log::TakeWarnings({"there is no picture other", "Loading Failed"});
}

}
