#pragma once

#include "engine/display/node/drawable.h"
#include "engine/names.h"

namespace engine
{

// The colour behind a dialog. Dialogs with the same colour share one sheet.
struct DialogBlockerInfo {
    static constexpr Color Invisible{0, 0, 0, 0}; // still takes all clicks

    DialogBlockerInfo(); // dims what lies behind, on consoles more
    explicit DialogBlockerInfo(const Color& color) : BlockerColor(color) { }
    bool operator==(const DialogBlockerInfo&) const = default;

    Color BlockerColor;
};

// A sheet over the whole screen that takes the clicks and the wheel meant for what lies behind it.
class DialogBlocker : public Drawable
{
public:
    DialogBlocker();
    void Draw(std::int32_t width, std::int32_t height);
    void DrawFullScreen();

    DialogBlockerInfo Info;
    bool Used = false; // for the layer, while it counts its blockers
};

}
