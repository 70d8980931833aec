#include "game/widgets/hover_tip.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/node/drawable.h"
#include "game/dialogs/game_dialogs.h"
#include "game/widgets/tool_tip_data.h"

namespace game
{

HoverTip::HoverTip(engine::Drawable& node, ToolTipPosition position) : position(position)
{
    node.SetMouseEnabled(true); // labels let the pointer pass
    engine::DrawableEventDispatcher& events = node.Events();
    events.AddMouseRollOver(Bind<&HoverTip::PointerEntered>(this));
    events.AddMouseRollOut(Bind<&HoverTip::PointerLeft>(this));
    events.Deactivated.Add(Bind<&HoverTip::Hide>(this)); // under a pointer at rest
    events.Activated.Add(Bind<&HoverTip::Show>(this)); // lists remove and add their rows again
}

void HoverTip::SetText(std::string_view description)
{
    if (text == description)
        return;
    text = description;
    Show();
}

void HoverTip::PointerEntered(engine::Drawable& node)
{
    pointedAt = &node;
    Show();
}

void HoverTip::PointerLeft()
{
    pointedAt = nullptr;
    Hide();
}

void HoverTip::Show()
{
    if (!pointedAt)
        return;
    if (!OnShow && text.empty())
        return Hide();
    if (!data)
        data = New<ToolTipData>();
    data->Clear();
    if (OnShow)
        OnShow(*data);
    else
        data->BuildFromDescription(text);
    GameDialogs::Instance().InitShowColoredToolTip(*data, pointedAt->ScreenBounds(), position);
}

void HoverTip::Hide()
{
    if (data)
        GameDialogs::Instance().HideColoredToolTip(*data);
}

}
