#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace engine
{
class GamepadFocusRing;
class IGamepadElement;
}

namespace game
{

// A row for each widget that answers to pointer, keys or gamepad, a column for each state. The widgets get the events
// that bring them there, so one sees what a player does. A cell stays empty where a widget has no such state.
class WidgetStates : public engine::Drawable
{
public:
    WidgetStates();
    void Update(); // each frame

private:
    enum State { Normal, Hovered, Pressed, Disabled, Focused };
    void AddButtons();
    void AddFields();
    void AddLists();
    // Make(cell, state) adds the widgets to the cell.
    template <class Make>
    void AddRow(std::string_view name, float height, std::initializer_list<State> all, const Make& make);
    void Focus(engine::Drawable& cell);

    struct Ringed {
        Ref<engine::GamepadFocusRing> ring;
        engine::IGamepadElement* element; // below this node
    };
    std::vector<Ringed> focused;
    float nextRow = 56;
};

}
