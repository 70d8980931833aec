#pragma once

#include "engine/display/graphic_loader.h"

namespace engine
{

// Sheets of pictures: each graphic has sequences of frames, cut out of a few pages.
class SpriteSheetLoader : public GraphicLoader
{
public:
    SpriteSheetLoader();

protected:
    bool Read(ByteReader& file) override;

private:
    static std::vector<base::Bytes> FindPages(ByteReader& file);
    bool ReadFrame(ByteReader& file, SpriteSequenceDef& sequence) const;
};

// The same as JSON, beside pictures in the resources' folder "Textures/". Never unloaded.
class SpriteSheetLoaderJSON : public GraphicLoader
{
public:
    SpriteSheetLoaderJSON() : GraphicLoader({}) { }
    void LoadFromResource(std::string_view resource, bool allowUnload = false) override;
    void LoadFromJSON(std::string resource, const base::Json& sheet);

protected:
    bool Read(ByteReader&) override { return false; }
};

// For a frame cut out of a page: `box` with y downward. False when there is no such page.
bool AddSheetFrame(SpriteSequenceDef& sequence, std::int32_t page, base::Vector2 pageSize, const base::Rect& box,
    base::Vector2 center);

}
