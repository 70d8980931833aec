/*
 * Passes key presses to a widget while the pointer is over it. HoverKeys is registered with the
 * GUIManager from the area's Activated event to its Deactivated one, and asks IsAt and IsCovered
 * about the mouse position before it offers a key to the callback. IsCovered takes the topmost
 * node at the place and compares the two branches of the tree where they part.
 */
#include "engine/ui/widgets/hover_keys.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/gui_manager.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog.h"
#include "engine/ui/dialogs/dialog_blocker.h"
#include "platform/input/gui.h"

namespace engine
{

using platform::Gui;
using platform::GuiEvent;

bool IsAt(const Drawable& node, Vector2 place)
{
    for (const Drawable* above = &node; above; above = above->Parent())
        if (!above->Visible())
            return false;
    return node.AttachedToRoot() && node.ScreenBounds().Contains(place);
}

namespace
{

const Drawable* DialogOf(const Drawable* node)
{
    while (node && !dynamic_cast<const Dialog*>(node))
        node = node->Parent();
    return node;
}

std::vector<const Drawable*> FromRootTo(const Drawable* node)
{
    std::vector<const Drawable*> path;
    for (; node; node = node->Parent())
        path.push_back(node);
    std::ranges::reverse(path);
    return path;
}

}

bool IsCovered(const Drawable& node, Vector2 place)
{
    // The lookup wants y counted from the bottom: on a screen 1080 high, 200 becomes 880.
    const float fromBottom = EngineSettings::Instance().ScreenSize().y - place.y;
    const Drawable* const top
        = Drawable::Root()->GetTopDrawableUnderCoord(std::int32_t(place.x), std::int32_t(fromBottom));
    // Two nodes outside of any dialog both give null here, and so count as being in the same one.
    if (!top || (DialogOf(top) == DialogOf(&node) && !dynamic_cast<const DialogBlocker*>(top)))
        return false;
    const auto over = FromRootTo(top), under = FromRootTo(&node);
    const auto [above, below] = std::ranges::mismatch(over, under);
    // Nothing is covered if one node contains the other, or if the paths do not even share a root.
    if (above == over.end() || below == under.end() || above == over.begin())
        return false;
    // The last node that both paths share; of its two children the one with the higher index lies
    // above.
    const Drawable& parent = **(above - 1);
    return parent.getChildIndex(*above) > parent.getChildIndex(*below);
}

HoverKeys::HoverKeys(Drawable& area, Callback<bool(platform::KeyCode)> pressed)
    : area(area),
      pressed(std::move(pressed))
{
    area.Events().Activated.Add(Bind<&HoverKeys::Listen>(this));
    area.Events().Deactivated.Add(Bind<&HoverKeys::StopListening>(this));
}

void HoverKeys::Listen()
{
    GUIManager::Instance().Add(this, Bind<&HoverKeys::GuiPass>(this));
}

void HoverKeys::StopListening()
{
    GUIManager::Instance().Remove(this);
}

void HoverKeys::GuiPass()
{
    const GuiEvent& event = Gui::Current();
    // The callback stands last, so it is asked only when all else holds, and the event is used up
    // only if it returns true.
    if (event.kind == GuiEvent::Kind::KeyDown && Gui::FocusedControl().empty()
        && IsAt(area, MouseUpdater::Instance().MousePos) && !IsCovered(area, MouseUpdater::Instance().MousePos)
        && pressed(event.key))
        Gui::Use();
}

}
