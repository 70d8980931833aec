#pragma once

#include "engine/display/forward.h"
#include "game/names.h"

namespace game
{

class ScrollingBackgroundLayer;

// A live decoration of the scenery. One whose node's name contains "random" may be missing each time it comes round.
class BackgroundDoodad : public base::Object
{
public:
    BackgroundDoodad(ScrollingBackgroundLayer&, engine::Drawable& node, std::int32_t chunkIndex);
    void Update();
    std::int32_t ChunkIndex() const { return chunkIndex; }
    engine::Drawable& Node() const { return *node; }

private:
    void RandomizeVisibility();
    float Left() const;

    ScrollingBackgroundLayer& layer; // owner of the doodad
    const Ref<engine::Drawable> node;
    const std::int32_t chunkIndex;
    const float width;
    const bool randomize;
    bool onScreen;
};

}
