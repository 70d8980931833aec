#pragma once

#include "engine/display/graphic_loader.h"

namespace engine
{

// Characters whose pieces move against each other, with the pictures of the pieces.
class SkeletalAnimationLoader : public GraphicLoader
{
public:
    SkeletalAnimationLoader();

    // A clip as it stands in several kinds of files. Rectangles are in pixels of a sheet of this size.
    static base::Ref<SkeletalAnimationClipData> ReadCharacterExport(ByteReader& file, base::Vector2 sheetSize);
    // The poses of one piece: none where it isn't shown.
    static std::vector<std::optional<SkeletalAnimationFrameData>> ReadFrames(ByteReader& file, std::int32_t count);

protected:
    bool Read(ByteReader& file) override;
};

// The same as JSON, beside pictures in the resources' folder "Textures/". Never unloaded.
class SkeletalAnimationLoaderJSON : public GraphicLoader
{
public:
    SkeletalAnimationLoaderJSON() : GraphicLoader({}) { }
    void LoadFromResource(std::string_view resource, bool allowUnload = false) override;
    void LoadFromJSON(std::string resource, const base::Json& characters);

protected:
    bool Read(ByteReader&) override { return false; }
};

}
