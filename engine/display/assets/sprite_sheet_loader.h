#pragma once

#include "engine/display/assets/graphic_loader_json.h"

namespace engine
{

// Loads sheets: each graphic has sequences of frames, cut out of a few pages.
class SpriteSheetLoader : public GraphicLoader
{
public:
    SpriteSheetLoader();

protected:
    bool Read(ByteReader& file) override;
};

// The same from JSON.
class SpriteSheetLoaderJSON : public GraphicLoaderJSON
{
protected:
    bool ReadJSON(const base::Json& sheet) override;
};

// Adds a frame cut out of a page; `box` has y down. Returns false if the page doesn't exist.
bool AddSheetFrame(SpriteSequenceDef& sequence, std::int32_t page, base::Vector2 pageSize, const base::Rect& box,
    base::Vector2 center);

}
