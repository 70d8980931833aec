#pragma once

#include "engine/display/assets/graphic_loader_json.h"

namespace engine
{

// Characters whose pieces move against each other, with the pictures of the pieces.
class SkeletalAnimationLoader : public GraphicLoader
{
public:
    SkeletalAnimationLoader();

    // What several kinds of files have in common: a sheet's size in pixels and its pictures, a clip of pieces of such a
    // sheet, one piece, the number of a sequence's frames, and the poses of one piece: none where it isn't shown.
    struct Sheet {
        base::Vector2 size;
        std::vector<base::Bytes> pages;
    };
    static Sheet ReadSheet(ByteReader& file);
    static base::Ref<SkeletalAnimationClipData> ReadCharacterExport(ByteReader& file, base::Vector2 sheetSize);
    static base::Ref<PieceBitmapInfo> ReadPiece(ByteReader& file, base::Vector2 sheetSize);
    static std::int32_t ReadLength(ByteReader& file);
    static std::vector<std::optional<SkeletalAnimationFrameData>> ReadFrames(ByteReader& file, std::int32_t count);

protected:
    bool Read(ByteReader& file) override;
};

// The same as JSON.
class SkeletalAnimationLoaderJSON : public GraphicLoaderJSON
{
protected:
    bool ReadJSON(const base::Json& characters) override;
};

}
