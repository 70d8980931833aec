/*
 * Shows a tooltip for a node while the pointer is over it. The node's events lead to Show and
 * Hide, which keep isPointedAt, and Show fills the data from OnShow or the text before it hands it
 * to GameDialogs. When the node is taken off the screen and put back in the same pass, NodeHidden
 * and NodeShown bring the tooltip back.
 */
#include "game/widgets/hover_tip.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/node/drawable.h"
#include "game/dialogs/game_dialogs.h"
#include "game/widgets/tool_tip_data.h"

namespace game
{

HoverTip::HoverTip(engine::Drawable& node, ToolTipPosition position) : Position(position), node(node)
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
    if (isPointedAt)
        Show();
}

void HoverTip::Show()
{
    // Set even if there is nothing to show yet, so that a later SetText can open the tooltip under
    // a resting pointer.
    isPointedAt = true;
    // The contents may have gone since the last showing, as when SetText gets an empty text, so an
    // open tooltip is closed.
    if (!HasContents()) {
        if (data)
            GameDialogs::Instance().HideColoredToolTip(*data);
        return;
    }
    if (!data)
        data = New<ToolTipData>();
    data->Clear();
    if (OnShow)
        OnShow(*data);
    else
        data->BuildFromDescription(text);
    constexpr std::int32_t padding = 25;
    GameDialogs& dialogs = GameDialogs::Instance();
    dialogs.InitColoredToolTip(
        *data, {.textAlignment = CentresText ? "center" : "", .showArrow = HasArrow, .reduceSpacing = true});
    // Position is read only now, after OnShow has had its chance to change it.
    dialogs.ShowColoredToolTip(node.ScreenBounds(), Position, padding, ToolTipAlignment::Center);
}

void HoverTip::Hide()
{
    if (std::exchange(isPointedAt, false) && data)
        GameDialogs::Instance().HideColoredToolTip(*data);
}

// Lists and panels often remove a node and add it again at once. The pointer, which hasn't left, tells nothing then.
void HoverTip::NodeHidden()
{
    // Noted before Hide, which clears isPointedAt. A node hidden in pass 500 gets its tooltip back
    // if it is shown in pass 500, but not in 501.
    hiddenIn = isPointedAt ? std::optional(engine::Drawable::FrameCounter()) : std::nullopt;
    Hide();
}

void HoverTip::NodeShown()
{
    if (hiddenIn == engine::Drawable::FrameCounter())
        Show();
}

}
