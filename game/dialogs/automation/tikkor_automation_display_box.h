#pragma once

#include "game/dialogs/automation/geared_box.h"
#include "game/hud/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

// The state of a core's automatic tasks: a light for each, and the area at which it starts anew. A click opens its
// settings.
class TikkorAutomationDisplayBox : public GearedBox
{
public:
    TikkorAutomationDisplayBox();
    void Init(TikkorCoreData& core);
    void Layout(std::int32_t width, std::int32_t height);
    void UpdateElements();
    void OpenTikkorDialog();
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    const engine::Drawable* RingedPart() const override { return container; } // the wheels reach further

protected:
    void Entered() override; // shows the tooltip
    void Left() override;
    void Clicked() override { OpenTikkorDialog(); }

private:
    Ref<TikkorCoreData> core;
    std::array<Ref<engine::Drawable>, 3> lights; // formation, reset, buffs
    Ref<engine::Drawable> areaBox;
    Ref<engine::Drawable> area;
    Ref<TikkorAutomationStatusTooltip> toolTip; // made for the first showing
};

}
