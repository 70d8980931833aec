#pragma once

#include "engine/display/node/display_tree.h"
#include "engine/ui/forward.h"
#include "game/names.h"

namespace game
{

class ConsoleSection : public engine::Drawable
{
public:
    virtual void Layout(std::int32_t width) = 0; // as high as it likes
    Callback<void()> OnResized; // its holder's; call it when the height changes later
};

// Sections below each other in one scrolling column. The stick goes from element to element across them, and scrolls
// where there are none.
class ConsoleSections : public engine::Drawable
{
public:
    void SetSections(std::vector<Ref<ConsoleSection>> sections);
    void Layout(std::int32_t width, std::int32_t height);
    void ScrollTo(ConsoleSection& section, bool instant);
    std::vector<engine::IGamepadElement*> Elements() const;
    bool OnAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick);
};

}
