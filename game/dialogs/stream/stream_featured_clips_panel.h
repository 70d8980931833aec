#pragma once

#include "engine/display/node/display_tree.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class StreamFeaturedClipsPanel : public engine::Drawable
{
public:
    void Init(StreamDef& stream);
    void Layout(std::int32_t width, std::int32_t height);
    void Clear();
};

}
