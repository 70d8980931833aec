#pragma once

#include "engine/display/node/drawable.h"

namespace engine
{

// A small on/off switch that reacts to the press.
class DrawableToggleSwitch : public Drawable
{
public:
    DrawableToggleSwitch();

    enum class Tell : bool { Nobody, Owner };
    void SetState(bool on, Tell tell = Tell::Nobody);
    void ToggleState() { SetState(!toggled, Tell::Owner); }
    bool State() const { return toggled; }

    base::Callback<void(bool)> OnClick;
    base::Color BgOffColor = base::Color::FromHex(0x241A38);
    base::Color BgOnColor = base::Color::FromHex(0x4DA84A);

private:
    static constexpr float CircleSize = 16;

    base::Ref<Drawable> backgroundRect;
    base::Ref<Drawable> circle;
    bool toggled = false;
};

}
