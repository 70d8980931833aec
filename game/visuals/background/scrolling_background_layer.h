#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

class ScrollingBackgroundLayer : public engine::Drawable
{
public:
    void AddToBackground(Vector2, engine::Drawable&); // it scrolls along
    engine::Drawable* GetStaticBackgroundChunk() const;
    engine::Drawable* GetBackgroundChunkHolderAt(Vector2) const;
    Vector2 GetRelativePosition(engine::Drawable&) const;
    void BackgroundClipsNeedReload();
};

}
