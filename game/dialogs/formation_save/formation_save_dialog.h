#pragma once

#include "engine/ui/dialogs/dialog.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace game
{

class FormationSaveCreator;
class FormationSaveScrollLoader;

// Keeps copies of the party's formation, and brings them back.
class FormationSaveDialog : public engine::Dialog
{
public:
    explicit FormationSaveDialog(engine::Drawable* parentClip);
    // The star, 0 … 2, is chosen for the new save; below 0 none is.
    void Show(OstvarsGameController* controller, bool saveMode, std::int32_t defaultStar);
    // The player chooses a save of that campaign for the action.
    void ShowFromAutomation(
        OstvarsGameController* controller, std::int32_t campaignID, Callback<void(FormationSaveV2Def&)> take);
    void Hide(bool instant = false) override;
    void FinishSlide() override;
    void FinishHide() override;
    engine::GamepadElements GetAllGamepadElements() const override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    void Close() { Hide(); }
    void Layout(bool saveMode);
    bool GamepadIsInList() const;
    void SwitchPart();
    void ShowSwitchPrompt(); // while there is another part

    Ref<GenericDialogBackground> frame;
    Ref<engine::Drawable> newCaption;
    Ref<FormationSaveCreator> creator;
    Ref<engine::Drawable> listCaption;
    Ref<FormationSaveScrollLoader> loader;
    Ref<engine::ConsoleButton> switchPrompt; // on consoles
    bool choseList = false; // with the gamepad, while there also is a form for a new save
};

}
