/*
 * Draws one square that stands for a core, or for no core when given null, and reports a click or
 * the gamepad's A through OnSelect. The picture is grey for none, and the corner shows the core's
 * ID or a word for none.
 */
#include "game/dialogs/automation/tikkor_core_choice.h"

#include "base/text.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/defs/features/tikkor_core_def.h"
#include "game/game_text.h"
#include "game/widgets/ui_constants.h"

namespace game
{

TikkorCoreChoice::TikkorCoreChoice(TikkorCoreDef* core)
    : core(core),
      box(engine::AddPanel(*this, "ContainerBox1_NoShadow", {0, 0, FixedWidth, FixedHeight}))
{
    const Ref<engine::UniformScaledGraphic> icon
        = engine::AddIcon(*this, "Icon_TikkorCore", {FixedWidth - 4, FixedHeight - 4}, {2, 2});
    if (core && core->GraphicID > 0)
        icon->SetGraphicByID(core->GraphicID);
    icon->SetGreyscale(!core);
    // The icon covers nearly the whole box, whose click event is the one bound below.
    icon->SetMouseEnabled(false);
    engine::AddLabel(*this, core ? base::Concat(core->ID) : game::Text("NONE_TEXT"_sym, "None"), "Zhavarr14",
        {.at = {4, 4}, .outlined = true});
    SetName(core ? base::Concat("choose ", core->Name) : "choose no core");
    box->Events().MouseClick.Add(Bind<&TikkorCoreChoice::Clicked>(this));
}

bool TikkorCoreChoice::OnGamepadSelectionChanged(bool selected)
{
    box->SetTint(selected ? UIConstants::GoldBorder : Color::White);
    return true;
}

bool TikkorCoreChoice::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    if (button != engine::GamepadButton::A || mode != engine::GamepadButtonMode::Down)
        return false;
    // Touch no member after this call: the handler that TikkorCoreSelectBox binds takes the
    // choices down and drops its references to them.
    Clicked();
    return true;
}

}
