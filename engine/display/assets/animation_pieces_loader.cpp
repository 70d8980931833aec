#include "engine/display/assets/animation_pieces_loader.h"

#include "engine/display/assets/skeletal_animation_loader.h"

namespace engine
{

namespace
{

std::vector<base::Bytes> FindPages(ByteReader& file)
{
    file.Take(12);
    std::vector<base::Bytes> pages;
    for (std::int32_t left = file.ReadCount(4); left > 0 && !file.Failed(); --left)
        pages.push_back(file.Take(file.Read<std::uint32_t>()));
    return pages;
}

}

AnimationPiecesLoader::AnimationPiecesLoader() : GraphicLoader({true, 0.5f, FindPages}) { }

bool AnimationPiecesLoader::Read(ByteReader& file)
{
    const auto version = file.Read<std::uint32_t>();
    if (version < 3 || version > 127)
        return false;
    const base::Vector2 sheet{float(file.Read<std::uint32_t>()), float(file.Read<std::uint32_t>())};
    for (std::int32_t left = file.ReadCount(4); left > 0 && !file.Failed(); --left)
        file.Take(file.Read<std::uint32_t>());
    if (sheet.x <= 0 || sheet.y <= 0)
        return false;
    for (std::int32_t tables = file.ReadCount(6); tables > 0 && !file.Failed(); --tables) {
        GraphicDef& graphic = AddGraphic("");
        graphic.SetName(file.ReadText<std::int16_t>());
        for (std::int32_t entries = file.ReadCount(3); entries > 0 && !file.Failed(); --entries) {
            const std::string key = file.ReadText<std::int16_t>();
            if (file.ReadBool()) {
                const auto clip = SkeletalAnimationLoader::ReadCharacterExport(file, sheet);
                graphic.AnimationSetPieces[key] = base::New<PieceBitmapInfo>(clip.Get());
                continue;
            }
            const auto page = std::int32_t(file.Read<std::uint32_t>());
            std::uint32_t box[4];
            for (std::uint32_t& value : box)
                value = file.Read<std::uint32_t>();
            const auto centerX = file.Read<std::int32_t>(), centerY = file.Read<std::int32_t>();
            const base::Rect uv{
                float(box[0]) / sheet.x, 1 - float(box[1]) / sheet.y, float(box[2]) / sheet.x, float(box[3]) / sheet.y};
            graphic.AnimationSetPieces[key] = base::New<PieceBitmapInfo>(
                page, uv, std::int32_t(box[2]), std::int32_t(box[3]), base::Vector2{float(centerX), float(centerY)});
        }
    }
    return !file.Failed();
}

}
