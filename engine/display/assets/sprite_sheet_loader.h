#pragma once

#include "engine/display/assets/graphic_loader_json.h"

namespace engine
{

// Sheets of pictures: each graphic has sequences of frames, cut out of a few pages.
class SpriteSheetLoader : public GraphicLoader
{
public:
    SpriteSheetLoader();

protected:
    bool Read(ByteReader& file) override;
};

// The same as JSON.
class SpriteSheetLoaderJSON : public GraphicLoaderJSON
{
protected:
    bool ReadJSON(const base::Json& sheet) override;
};

// For a frame cut out of a page: `box` with y downward. False when there is no such page.
bool AddSheetFrame(SpriteSequenceDef& sequence, std::int32_t page, base::Vector2 pageSize, const base::Rect& box,
    base::Vector2 center);

}
