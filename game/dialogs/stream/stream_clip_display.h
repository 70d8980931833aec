#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/names.h"

namespace engine
{
class ConsoleButton;
class DrawableWebGraphic;
}

namespace game
{

// A still picture of a clip; a click plays it. Unseen until the picture has arrived.
class StreamClipDisplay : public engine::Drawable, public engine::IGamepadElement
{
public:
    StreamClipDisplay();
    base::Object& AsObject() override { return *this; }
    void Init(std::string_view clipUrl, std::string_view clipStillUrl); // the clip's page and its picture
    void Layout(std::int32_t width, std::int32_t height); // fits into this; 0: as long as it gets
    float Width() const override;
    float Height() const override;
    Callback<void()> OnThumbnailLoaded;

    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    void ThumbnailLoaded(bool success);
    void Place();
    void PointerEntered();
    void PointerLeft();
    void Play();

    Ref<engine::Drawable> frame;
    Ref<engine::DrawableWebGraphic> thumbnail;
    Ref<engine::Drawable> playIcon;
    Ref<engine::ConsoleButton> prompt; // only on consoles
    std::string clipUrl;
    Vector2 most;
};

}
