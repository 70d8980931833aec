#include "engine/display/assets/sprite_sheet_loader.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/display/graphic_factory.h"
#include "platform/files/resources.h"

namespace engine
{

using namespace base::literals;

namespace
{

struct SheetHeader {
    std::int32_t version = 0;
    std::int32_t pages = 0;
    float scale = 1;

    explicit SheetHeader(ByteReader& file)
    {
        pages = file.Read<std::int32_t>();
        if (pages == -1) {
            version = file.Read<std::int32_t>();
            pages = file.Read<std::int32_t>();
        }
        if (pages == -2) {
            pages = file.Read<std::int32_t>();
            scale = file.Read<float>();
        }
        if (pages < 0 || std::size_t(pages) > file.Left() || !(scale > 0)) {
            file.Fail();
            pages = 0;
            scale = 1;
        }
    }
};

base::Bytes ReadPage(ByteReader& file)
{
    file.Take(8); // its size, which the picture knows as well
    return file.Take(std::size_t(file.ReadCount()));
}

}

bool AddSheetFrame(
    SpriteSequenceDef& sequence, std::int32_t page, base::Vector2 pageSize, const base::Rect& box, base::Vector2 center)
{
    if (pageSize.x <= 0 || pageSize.y <= 0)
        return false;
    const base::Rect uv{box.x / pageSize.x, 1 - box.y / pageSize.y, box.width / pageSize.x, box.height / pageSize.y};
    sequence.AddFrame(page, center, uv, {box.x, pageSize.y - box.y - box.height, box.width, box.height}, 1);
    return true;
}

SpriteSheetLoader::SpriteSheetLoader() : GraphicLoader({false, 0.5f, FindPages}) { }

std::vector<base::Bytes> SpriteSheetLoader::FindPages(ByteReader& file)
{
    const SheetHeader header(file);
    std::vector<base::Bytes> pages;
    for (std::int32_t i = 0; i < header.pages; ++i)
        pages.push_back(ReadPage(file));
    return pages;
}

bool SpriteSheetLoader::Read(ByteReader& file)
{
    const SheetHeader header(file);
    for (std::int32_t i = 0; i < header.pages; ++i)
        ReadPage(file);
    textureScale = header.scale;

    base::Dictionary<std::string, GraphicDef*> byName;
    const std::int32_t graphics = file.ReadCount(8);
    for (std::int32_t i = 0; i < graphics && !file.Failed(); ++i) {
        const std::string graphicName = file.ReadText<std::int32_t>();
        GraphicDef& graphic = AddGraphic(graphicName);
        byName[graphicName] = &graphic;
        if (header.version > 0 && file.ReadBool()) {
            graphic.Size.Default = header.version > 1 && file.ReadBool();
            graphic.Size.Width = file.Read<std::int32_t>();
            graphic.Size.Height = file.Read<std::int32_t>();
        }
        const std::int32_t sequences = file.ReadCount(4);
        for (std::int32_t s = 0; s < sequences; ++s) {
            const auto& sequence = graphic.Sequences.emplace_back(base::New<SpriteSequenceDef>());
            const std::int32_t frames = file.ReadCount(28);
            for (std::int32_t f = 0; f < frames; ++f)
                if (!ReadFrame(file, *sequence))
                    return false;
        }
    }

    if (file.Left() == 0)
        return !file.Failed();
    const auto more = base::Json::Parse(file.ReadText<std::int32_t>());
    if (const auto* entries = more ? more->AsDictionary() : nullptr)
        for (const auto& [key, value] : *entries)
            if (auto* graphic = byName.Find(key.Text()); graphic && value.AsDictionary())
                (*graphic)->AdditionalData = value;
    return !file.Failed();
}

bool SpriteSheetLoader::ReadFrame(ByteReader& file, SpriteSequenceDef& sequence) const
{
    const auto page = file.Read<std::int32_t>();
    float values[6];
    for (float& value : values)
        value = file.Read<float>();
    return AddSheetFrame(
        sequence, page, PageSize(page), {values[0], values[1], values[2], values[3]}, {values[4], values[5]});
}

void SpriteSheetLoaderJSON::LoadFromResource(std::string_view resource, bool)
{
    const auto text = platform::Resources::ReadText(resource);
    const auto sheet = text ? base::Json::Parse(*text) : std::nullopt;
    if (!sheet) {
        name = resource;
        Finish(text ? GraphicLoadResult::DataError : GraphicLoadResult::NotFound);
        return;
    }
    LoadFromJSON(std::string(resource), *sheet);
}

void SpriteSheetLoaderJSON::LoadFromJSON(std::string resource, const base::Json& sheet)
{
    name = std::move(resource);
    allowUnload = false;
    textureScale = sheet.Read("texture_scale"_sym, 1.f);
    for (const base::Json& file : sheet["files"_sym].Items()) {
        const std::string picture = file.To(std::string());
        const auto texture = GraphicFactory::Instance().GetTextureManager().LoadTexture(
            std::string_view(picture).substr(0, picture.find('.')));
        if (!texture)
            return Finish(GraphicLoadResult::NotFound);
        texture->SetFilter(platform::Texture::Filter::Trilinear);
        pageSizes.emplace_back(texture->Width(), texture->Height());
        textures.push_back(texture);
    }
    for (const base::Json& record : sheet["graphics"_sym].Items()) {
        GraphicDef& graphic = AddGraphic(record.Read("name"_sym, std::string()));
        graphic.Size = {true, true, record.Read("sizeX"_sym, 0), record.Read("sizeY"_sym, 0)};
        for (const base::Json& frames : record["sequences"_sym].Items()) {
            const auto& sequence = graphic.Sequences.emplace_back(base::New<SpriteSequenceDef>());
            for (const base::Json& frame : frames.Items()) {
                const auto number = [&frame](base::Symbol key) { return frame.Read(key, 0.f); };
                const std::int32_t page = frame.Read("texture"_sym, 0);
                if (!AddSheetFrame(*sequence, page, PageSize(page),
                        {number("tx"_sym), number("ty"_sym), number("tw"_sym), number("th"_sym)},
                        {number("x"_sym), number("y"_sym)}))
                    return Finish(GraphicLoadResult::DataError);
            }
        }
    }
    AddToGraphicFactory();
    Finish(GraphicLoadResult::Success);
}

}
