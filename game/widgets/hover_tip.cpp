#include "game/widgets/hover_tip.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/node/drawable.h"
#include "game/dialogs/game_dialogs.h"
#include "game/widgets/tool_tip_data.h"

namespace game
{

HoverTip::HoverTip(engine::Drawable& node, ToolTipPosition position) : node(node), position(position)
{
    node.SetMouseEnabled(true); // labels let the pointer pass
    engine::DrawableEventDispatcher& events = node.Events();
    events.AddMouseRollOver(Bind<&HoverTip::Show>(this));
    events.AddMouseRollOut(Bind<&HoverTip::Hide>(this));
    events.Activated.Add(Bind<&HoverTip::NodeShown>(this));
    events.Deactivated.Add(Bind<&HoverTip::NodeHidden>(this));
}

void HoverTip::SetText(std::string_view description)
{
    if (text == description)
        return;
    text = description;
    if (isShown)
        Show();
}

void HoverTip::Show()
{
    isShown = true;
    if (!data)
        data = New<ToolTipData>();
    data->Clear();
    if (OnShow)
        OnShow(*data);
    else if (!text.empty())
        data->BuildFromDescription(text);
    else
        return GameDialogs::Instance().HideColoredToolTip(*data);
    GameDialogs::Instance().InitShowColoredToolTip(*data, node.ScreenBounds(), position);
}

void HoverTip::Hide()
{
    if (std::exchange(isShown, false))
        GameDialogs::Instance().HideColoredToolTip(*data);
}

// Lists and panels often remove a node and add it again at once. The pointer, which hasn't left, tells nothing then.
void HoverTip::NodeHidden()
{
    hiddenIn = isShown ? std::optional(engine::Drawable::FrameCounter()) : std::nullopt;
    Hide();
}

void HoverTip::NodeShown()
{
    if (hiddenIn == engine::Drawable::FrameCounter())
        Show();
}

}
