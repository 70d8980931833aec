#pragma once

#include "engine/display/assets/graphic_loader_json.h"

namespace engine
{

// Loads skeletal animations with the images of their pieces.
class SkeletalAnimationLoader : public GraphicLoader
{
public:
    SkeletalAnimationLoader();

    // Parts that several file formats share: a sheet with its size and images, a clip of pieces from such a sheet, a
    // single piece, the frame count of a sequence, and the poses of a piece (empty where it is hidden).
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

// The same from JSON.
class SkeletalAnimationLoaderJSON : public GraphicLoaderJSON
{
protected:
    bool ReadJSON(const base::Json& characters) override;
};

}
