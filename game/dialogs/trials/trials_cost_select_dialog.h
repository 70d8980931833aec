/*
 * Declares a dialog that asks for one Cost and returns it through the callback given to Show.
 */
#pragma once

#include "engine/display/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/framed_dialog.h"
#include "game/names.h"

namespace game
{

class LegendaryNumberDisplay;
class TrialsCostButton;

// Asks with which vials somebody pays his part of a campaign. Closed, it answers nothing.
class TrialsCostSelectDialog : public FramedDialog
{
public:
    explicit TrialsCostSelectDialog(engine::Drawable* parentClip);
    void Show(TrialsDifficultyDef& difficulty, std::string_view message, Callback<void(Cost&)> selected);
    engine::IGamepadElement* GetDefaultGamepadElement() const override;

private:
    void Select(Cost& cost);
    void ClickButton(std::size_t index);

    Ref<engine::Drawable> text;
    std::vector<Ref<TrialsCostButton>> buttons;
    std::array<Ref<LegendaryNumberDisplay>, 2> vials;
    // Holds the callback from Show until Select takes it out, so one Show gives at most one
    // answer.
    Callback<void(Cost&)> onSelected;
};

}
