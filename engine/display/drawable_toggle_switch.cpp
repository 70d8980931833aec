#include "engine/display/drawable_toggle_switch.h"

#include "engine/display/drawable_event_dispatcher.h"

namespace engine
{

DrawableToggleSwitch::DrawableToggleSwitch()
    : backgroundRect(base::New<Drawable>("circle_16")),
      circle(base::New<Drawable>("circle_16"))
{
    backgroundRect->SetNineRect(DefaultNineRect);
    backgroundRect->SetWidth(CircleSize * 1.75f);
    backgroundRect->SetHeight(CircleSize + 4);
    backgroundRect->Events().MouseDown.Add(base::Bind<&DrawableToggleSwitch::ToggleState>(this));
    circle->SetMouseEnabled(false);
    circle->SetTint(base::Color::FromHex(0xEEB552));
    circle->SetY(2);
    addChild(backgroundRect);
    addChild(circle);
    SetState(false);
}

void DrawableToggleSwitch::SetState(bool on, Tell tell)
{
    circle->SetX(on ? CircleSize * 1.75f - CircleSize - 2 : 2);
    backgroundRect->SetTint(on ? BgOnColor : BgOffColor);
    toggled = on;
    if (tell == Tell::Owner)
        OnClick(on);
}

}
