#include "engine/ui/widgets/hover_keys.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/gui_manager.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/node/drawable.h"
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
    if (event.kind == GuiEvent::Kind::KeyDown && Gui::FocusedControl().empty()
        && IsAt(area, MouseUpdater::Instance().MousePos) && pressed(event.key))
        Gui::Use();
}

}
