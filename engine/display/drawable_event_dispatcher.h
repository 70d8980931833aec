#pragma once

#include "base/event.h"
#include "base/vector.h"
#include "engine/display/forward.h"

namespace engine
{

// Events of a display node. Listeners get the node as argument. Only the topmost node under the pointer gets pointer
// events; its parents get clicks as ContainerMouseClick.
class DrawableEventDispatcher : public base::Object
{
public:
    explicit DrawableEventDispatcher(Drawable& parentDrawable) : parentDrawable(parentDrawable) { }

    using EventHandler = base::Event<void(Drawable&)>;
    EventHandler MouseMove;
    EventHandler MouseUp;
    EventHandler MouseDown;
    EventHandler MouseExit;
    EventHandler MouseEnter;
    EventHandler MouseClick;
    EventHandler ContainerMouseClick;
    base::Event<void(Drawable&, base::Vector2 velocity)> MouseFlick; // in pixels per second, y up
    base::Event<void(Drawable&, float turn)> MouseWheel;
    EventHandler Activated; // the node became visible below the root
    EventHandler Deactivated;

    // The pointer entered the node or one of its children, or left all of them.
    template <auto Method>
    void AddMouseRollOver(base::BoundMethod<Method> listener)
    {
        mouseRollOver.Add(listener);
        RollListenersChanged();
    }
    template <auto Method>
    void RemoveMouseRollOver(base::BoundMethod<Method> listener)
    {
        mouseRollOver.Remove(listener);
        RollListenersChanged();
    }
    template <auto Method>
    void AddMouseRollOut(base::BoundMethod<Method> listener)
    {
        mouseRollOut.Add(listener);
        RollListenersChanged();
    }
    template <auto Method>
    void RemoveMouseRollOut(base::BoundMethod<Method> listener)
    {
        mouseRollOut.Remove(listener);
        RollListenersChanged();
    }

    void FireMouseDown() { MouseDown(parentDrawable); }
    void FireMouseUp() { MouseUp(parentDrawable); }
    void FireMouseExit() { MouseExit(parentDrawable); }
    void FireMouseOver() { MouseEnter(parentDrawable); }
    void FireMouseClick() { MouseClick(parentDrawable); }
    void FireContainerMouseClick() { ContainerMouseClick(parentDrawable); }
    void FireMouseRollOver() { mouseRollOver(parentDrawable); }
    void FireMouseRollOut() { mouseRollOut(parentDrawable); }
    void FireMouseFlick(base::Vector2 velocity) { MouseFlick(parentDrawable, velocity); }
    void FireMouseWheel(float turn) { MouseWheel(parentDrawable, turn); }
    void FireActivated() { Activated(parentDrawable); }
    void FireDeactivated() { Deactivated(parentDrawable); }

private:
    void RollListenersChanged();

    Drawable& parentDrawable;
    EventHandler mouseRollOver;
    EventHandler mouseRollOut;
};

}
