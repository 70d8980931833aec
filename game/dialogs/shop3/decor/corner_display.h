#pragma once

#include "game/dialogs/shop3/box.h"

namespace game
{

// A framed picture in the corner of an item's large view.
class CornerDisplay : public Box
{
public:
    CornerDisplay();
    void Init(std::int32_t graphicID) { graphic->LoadFromGraphicID(graphicID); }
    void Layout(float width, float height, float scale) override;
    void Clear() override { } // the next Init replaces the picture

private:
    void Center();

    Ref<engine::Drawable> graphic;
};

}
