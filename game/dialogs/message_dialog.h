#pragma once

#include "engine/ui/dialogs/dialog.h"
#include "game/dialogs/dialog_types.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace engine
{
class Arrangement;
}

namespace game
{

// Base of dialogs that tell something: a frame round a message, and above and below it what a derived class adds.
//
//     SetMessage(message);
//     Layout(engine::Spread({yes, no}));
//     ShowDialog();
class MessageDialog : public engine::Dialog
{
public:
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

protected:
    struct Look {
        Vector2 least{380, 200};
        std::string_view font = "Verdana14";
        std::string_view align = "left"; // of the lines; the message itself stands in the middle
        // Least width of the frame on consoles whose ScreenHeight is 1080 or more. Above 0, all consoles use larger
        // letters, too.
        float consoleWidth = 0;
    };
    MessageDialog(engine::Drawable* parentClip, const Look& look);

    // The colour is that of "{marked}" parts.
    void SetMessage(std::string_view message, const std::optional<ScrollingParams>& scroll = {},
        const Color& highlight = Color::White);
    // The frame becomes as high as it must be.
    void Layout(const engine::Arrangement& below);
    void Layout(const engine::Arrangement& above, const engine::Arrangement& below);
    // After the layout: the next showing begins at this point, and ends in the middle of the screen, or at `end`.
    // Without a point the dialog slides in.
    void GrowFrom(std::optional<std::int32_t> x, std::optional<std::int32_t> y, std::optional<Vector2> end = {});

private:
    Look look;
    Ref<engine::Drawable> frame;
    Ref<engine::Drawable> text;
    Ref<ScrollingTextBox> scrollingText; // made for the first message that scrolls
    std::optional<ScrollingParams> scrolling;
    bool isWide = false; // on a console's high screen
};

}
