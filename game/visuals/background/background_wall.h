#pragma once

#include "engine/display/forward.h"
#include "game/names.h"

namespace game
{

class ScrollingBackgroundLayer;

// An endless row of pieces across the screen, each a random sequence of one graphic. Its layer owns it.
class BackgroundWall : public base::Object
{
public:
    explicit BackgroundWall(ScrollingBackgroundLayer& layer) : layer(layer) { }
    void Init(engine::Drawable& source, std::int32_t screenWidth); // a hidden node: gives graphic and height
    void SetWidth(std::int32_t screenWidth) { width = screenWidth; }
    void Update();
    void Clear();

private:
    void AddPiece(float x);

    ScrollingBackgroundLayer& layer;
    Ref<engine::Drawable> source;
    std::vector<Ref<engine::Drawable>> pieces; // from left to right
    std::int32_t width = 1920;
};

}
