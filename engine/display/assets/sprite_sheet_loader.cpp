/*
 * Builds graphics with sequences of sheet frames from binary or JSON data. Pages reads the start
 * of a binary file; it is used to extract the pictures and again in Read, where it supplies the
 * page sizes and brings the reader to the graphics. Frames of both formats go through
 * AddSheetFrame, which needs the page size in the same logical pixels as the box. A binary file
 * may end with JSON that adds data to graphics by name.
 */
#include "engine/display/assets/sprite_sheet_loader.h"

namespace engine
{

using namespace base::literals;

namespace
{

// The part of the file before the graphics.
struct Pages {
    std::int32_t version = 0;
    float scale = 1;
    std::vector<base::Vector2> sizes; // in logical pixels, like frames
    std::vector<base::Bytes> pictures;

    explicit Pages(ByteReader& file)
    {
        auto count = file.Read<std::int32_t>();
        // Negative counts are markers: -1, 2, -2, 3, 0.5 means version 2, 3 pages and scale 0.5. A
        // file that starts with 3 has version 0 and scale 1.
        if (count == -1) {
            version = file.Read<std::int32_t>();
            count = file.Read<std::int32_t>();
        }
        if (count == -2) {
            count = file.Read<std::int32_t>();
            scale = file.Read<float>();
        }
        // Written this way, the test also rejects a scale that is NaN.
        if (count < 0 || !(scale > 0))
            file.Fail();
        for (; count > 0 && !file.Failed(); --count) {
            const float width = ReadSide(file), height = ReadSide(file);
            sizes.push_back({width, height});
            pictures.push_back(file.Take(std::size_t(file.ReadCount())));
        }
    }

private:
    // Rounded to whole pixels of the scaled image.
    float ReadSide(ByteReader& file) const
    {
        // A side of 101 at scale 0.5 has 50 whole pixels, which gives 100.
        return std::trunc(std::trunc(float(file.Read<std::int32_t>()) * scale) / scale);
    }
};

void ReadFrame(ByteReader& file, SpriteSequenceDef& sequence, const std::vector<base::Vector2>& pageSizes)
{
    const auto page = file.Read<std::int32_t>();
    float values[6];
    for (float& value : values)
        value = file.Read<float>();
    // A negative page becomes a huge unsigned number, so one comparison covers both ends. It must
    // come before the page is indexed.
    if (std::size_t(page) >= pageSizes.size()
        || !AddSheetFrame(sequence, page, pageSizes[std::size_t(page)], {values[0], values[1], values[2], values[3]},
            {values[4], values[5]}))
        file.Fail();
}

}

bool AddSheetFrame(
    SpriteSequenceDef& sequence, std::int32_t page, base::Vector2 pageSize, const base::Rect& box, base::Vector2 center)
{
    if (pageSize.x <= 0 || pageSize.y <= 0)
        return false;
    const base::Rect uv{box.x / pageSize.x, 1 - box.y / pageSize.y, box.width / pageSize.x, box.height / pageSize.y};
    // The UV starts at the top edge, this box at the bottom edge with y upward: on a page of
    // height 100, a box with y 10 and height 30 gives 0.9 and 60.
    sequence.AddFrame(page, center, uv, {box.x, pageSize.y - box.y - box.height, box.width, box.height}, 1);
    return true;
}

SpriteSheetLoader::SpriteSheetLoader()
    : GraphicLoader({false, 0.5f, [](ByteReader& file) { return Pages(file).pictures; }, 256})
{
}

bool SpriteSheetLoader::Read(ByteReader& file)
{
    const Pages pages(file);
    textureScale = pages.scale;

    // The pointers are used after more graphics were added, so AddGraphic must return references
    // that stay valid. If a name occurs twice, the last graphic gets the additional data.
    base::Dictionary<std::string, GraphicDef*> byName;
    for (std::int32_t graphics = file.ReadCount(8, sizeof(GraphicDef)); graphics > 0 && !file.Failed(); --graphics) {
        const std::string graphicName = file.ReadBytes();
        GraphicDef& graphic = AddGraphic(graphicName);
        byName[graphicName] = &graphic;
        if (pages.version > 0 && file.ReadBool()) {
            // Version 1 doesn't have this flag; the short circuit keeps ReadBool from consuming a
            // part of the width.
            graphic.Size.Default = pages.version > 1 && file.ReadBool();
            graphic.Size.Width = file.Read<std::int32_t>();
            graphic.Size.Height = file.Read<std::int32_t>();
        }
        for (std::int32_t sequences = file.ReadCount(4, sizeof(SpriteSequenceDef)); sequences > 0 && !file.Failed();
            --sequences) {
            const auto& sequence = graphic.Sequences.emplace_back(base::New<SpriteSequenceDef>());
            // 28 bytes are the page number and six floats of ReadFrame.
            for (std::int32_t frames = file.ReadCount(28); frames > 0 && !file.Failed(); --frames)
                ReadFrame(file, *sequence, pages.sizes);
        }
    }

    if (file.Left() == 0)
        return !file.Failed();
    const std::string text = file.ReadBytes();
    if (!file.Allow(text.size(), sizeof(base::Json)))
        return false;
    const auto more = base::Json::Parse(text);
    // Text that can't be parsed isn't an error: the graphics are kept without additional data.
    if (const auto* entries = more ? more->AsDictionary() : nullptr)
        for (const auto& [key, value] : *entries)
            if (auto* graphic = byName.Find(key.Text()); graphic && value.AsDictionary())
                (*graphic)->AdditionalData = value;
    return !file.Failed();
}

bool SpriteSheetLoaderJSON::ReadJSON(const base::Json& sheet)
{
    textureScale = sheet.Read("texture_scale"_sym, 1.f);
    if (textures.empty() || !(textureScale > 0))
        return false;
    for (const base::Json& record : sheet["graphics"_sym].Items()) {
        GraphicDef& graphic = AddGraphic(record.Read("name"_sym, std::string()));
        graphic.Size = {true, true, record.Read("sizeX"_sym, 0), record.Read("sizeY"_sym, 0)};
        for (const base::Json& frames : record["sequences"_sym].Items()) {
            const auto& sequence = graphic.Sequences.emplace_back(base::New<SpriteSequenceDef>());
            for (const base::Json& frame : frames.Items()) {
                const auto number = [&frame](base::Symbol key) { return frame.Read(key, 0.f); };
                const std::int32_t page = frame.Read("texture"_sym, 0);
                // Boxes are in logical pixels, so a page side of 512 at scale 0.5 counts as 1024.
                const base::Vector2 pixels = PageSize(page) / textureScale;
                if (!AddSheetFrame(*sequence, page, {std::trunc(pixels.x), std::trunc(pixels.y)},
                        {number("tx"_sym), number("ty"_sym), number("tw"_sym), number("th"_sym)},
                        {number("x"_sym), number("y"_sym)}))
                    return false;
            }
        }
    }
    return true;
}

}
