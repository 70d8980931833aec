#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace engine
{
class DrawableWebGraphic;
}

namespace game
{

// The picture of an answer: one from the web, a hero beside it, or both. Nothing in the game makes one yet.
class StreamVoteGraphic : public engine::Drawable
{
public:
    StreamVoteGraphic();
    void Init(const std::string& url, std::int32_t heroID, std::int32_t number); // 0 is the answer on the left
    void Layout(std::int32_t width, std::int32_t height);

private:
    void PictureLoaded(bool success);
    void PlacePicture();

    Ref<engine::Drawable> frame; // with a hero only
    Ref<engine::DrawableWebGraphic> picture;
    Ref<engine::Drawable> hero;
    std::int32_t answer = 0;
    Rect area; // of the picture
};

}
