/*
 * Tells the node whether it has roll listeners after each change to them.
 */
#include "engine/display/drawable_event_dispatcher.h"

#include "engine/display/node/drawable.h"

namespace engine
{

void DrawableEventDispatcher::RollListenersChanged()
{
    parentDrawable.SetHasMouseRollListeners(!mouseRollOver.IsEmpty() || !mouseRollOut.IsEmpty());
}

}
