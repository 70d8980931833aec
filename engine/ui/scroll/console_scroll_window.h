#pragma once

#include "engine/names.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "engine/ui/scroll/scroll_window.h"

namespace engine
{

// ConsoleScrollWindow<TData, TClip>. A is the way in, B the way out; the nodes are its elements. TClip is an
// IGamepadElement.
template <class TData, class TClip>
class ConsoleScrollWindow : public ScrollWindow<TData, TClip>, public IGamepadElementOwner, public IGamepadElement
{
public:
    Callback<void(bool)> OnSelected;
    Callback<void()> OnEnterFocus;
    Callback<void()> OnExitFocus;
    bool SnaplessScroll = false; // the stick scrolls, nodes aren't elements
    bool Reactive = false; // takes the stick while merely selected
};

}
