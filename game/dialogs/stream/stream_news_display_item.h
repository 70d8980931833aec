/*
 * Declares the item that shows one post and reports when a late picture has changed its height.
 * The owner calls Init, then Layout with a width, and reads Height() afterwards. When
 * OnNewsGraphicLoaded comes it has to read Height() again.
 */
#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class DrawableWebGraphic;
}

namespace game
{

class StreamClipDisplay;

// A post of the stream: title, date, picture or clip, text.
class StreamNewsDisplayItem : public engine::Drawable, public engine::IGamepadElement
{
public:
    StreamNewsDisplayItem();
    base::Object& AsObject() override { return *this; }
    void Init(StreamNewsDef& post);
    void Layout(std::int32_t width); // as high as it gets
    float Height() const override { return size.y; }
    float Width() const override { return size.x; }
    Callback<void(StreamNewsDisplayItem&)> OnNewsGraphicLoaded; // the item has grown

    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    void ImageLoaded(bool success);
    void GraphicLoaded();

    Ref<engine::Drawable> background;
    Ref<engine::Drawable> dateStrip;
    Ref<engine::Drawable> highlight;
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> date;
    Ref<engine::DrawableWebGraphic> image;
    // Its visibility tells Layout whether to leave space for a clip.
    Ref<StreamClipDisplay> clip;
    Ref<engine::Drawable> content;
    // Set by Layout alone; the width is used again when a picture comes.
    Vector2 size;
};

}
