#pragma once

#include "engine/display/node/display_tree.h"
#include "engine/display/quad_buffer_builder.h"
#include "game/names.h"

namespace game
{

// A ring made of pieces that each show the whole picture of another node, which may move.
class DrawableCircle : public engine::Drawable
{
public:
    explicit DrawableCircle(std::int32_t graphic);
    explicit DrawableCircle(std::string_view graphic);
    void SetCircle(std::int32_t segments, float outerRadius, float innerRadius); // with the picture as it is now
    void Clear();
    engine::Drawable& TextureBaker() const { return *picture; }

private:
    explicit DrawableCircle(Ref<engine::Drawable> picture);
    void PictureChanged() { pictureStale = true; }
    void BakePicture();

    const Ref<engine::Drawable> picture;
    const Ref<engine::Drawable> stage; // invisible; the picture plays there
    const Ref<engine::QuadBufferBuilder> mesh;
    Ref<platform::Texture> baked;
    Rect region{0, 1, 1, 1};
    bool pictureStale = true;
};

}
