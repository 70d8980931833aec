/*
 * Reads files of named graphics whose pieces are cut from a shared sheet. The sheet's header comes
 * first, then each graphic with its keyed pieces, in exactly the order of the reads below.
 */
#include "engine/display/assets/animation_pieces_loader.h"

#include "engine/display/assets/skeletal_animation_loader.h"

namespace engine
{

AnimationPiecesLoader::AnimationPiecesLoader()
    : GraphicLoader({true, 0.5f, [](ByteReader& file) {
                         // Starts at the beginning of the file, so it must skip the same four
                         // bytes that Read checks as the version.
                         file.Take(4); // the version
                         return SkeletalAnimationLoader::ReadSheet(file).pages;
                     }})
{
}

bool AnimationPiecesLoader::Read(ByteReader& file)
{
    const auto version = file.Read<std::uint32_t>();
    if (version < 3 || version > 127)
        return false;
    // Pieces need the sheet's size, so it is read before them.
    const base::Vector2 sheet = SkeletalAnimationLoader::ReadSheet(file).size;
    for (std::int32_t tables = file.ReadCount(6, sizeof(GraphicDef)); tables > 0 && !file.Failed(); --tables) {
        GraphicDef& graphic = AddGraphic("");
        graphic.SetName(file.ReadText<std::int16_t>());
        for (std::int32_t entries = file.ReadCount(3, sizeof(PieceBitmapInfo)); entries > 0 && !file.Failed();
            --entries) {
            const std::string key = file.ReadText<std::int16_t>();
            const bool animated = file.ReadBool();
            // The temporary reference lives until the end of this statement, long enough for the
            // constructor. A repeated key replaces the earlier piece.
            graphic.AnimationSetPieces[key] = animated
                ? base::New<PieceBitmapInfo>(SkeletalAnimationLoader::ReadCharacterExport(file, sheet).Get())
                : SkeletalAnimationLoader::ReadPiece(file, sheet);
        }
    }
    // A failed read ends both loops early; graphics added by then are not removed here.
    return !file.Failed();
}

}
