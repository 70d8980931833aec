#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class DrawableWebGraphic;
enum class GamepadButton : std::int32_t;
enum class GamepadButtonMode : std::int32_t;
}

namespace game
{

class StreamClipDisplay;

// A post of the stream: title, date, picture or clip, text.
class StreamNewsDisplayItem : public engine::Drawable
{
public:
    StreamNewsDisplayItem();
    void Init(StreamNewsDef& post);
    void Layout(std::int32_t width); // as high as it gets
    float Height() const override { return size.y; }
    float Width() const override { return size.x; }
    Callback<void(StreamNewsDisplayItem&)> OnNewsGraphicLoaded; // it has grown

    void SetSelected(bool selected); // on consoles
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode);

private:
    void ImageLoaded(bool success);
    void ClipLoaded();
    void GraphicLoaded();

    Ref<engine::Drawable> background;
    Ref<engine::Drawable> dateStrip;
    Ref<engine::Drawable> highlight;
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> date;
    Ref<engine::DrawableWebGraphic> image;
    Ref<StreamClipDisplay> clip;
    Ref<engine::Drawable> content;
    Vector2 size;
};

}
