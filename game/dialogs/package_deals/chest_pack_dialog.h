#pragma once

#include "engine/ui/dialogs/dialog.h"
#include "game/battle/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class ChestDropDisplay;
class ChestPackShinyDisplay;

// The choice of how many chests of a pack to open. The chests are opened by its caller.
class ChestPackDialog : public engine::Dialog
{
public:
    explicit ChestPackDialog(engine::Drawable* parentClip);
    void Show(OstvarsGameController*, const ChestPack&, Callback<void(bool open, std::int32_t amount)>);

    engine::GamepadElements GetAllGamepadElements() const override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override;

private:
    void Layout(std::int32_t width, std::int32_t height);
    void LayoutConsole();
    void UpdateBodyText();
    void SliderChanged(std::int32_t amount);
    void OpenClicked();
    void CloseClicked();
    void Answer(bool open, std::int32_t amount);

    Ref<GenericDialogBackground> background;
    Ref<ChestDropDisplay> chestsDisplay;
    Ref<engine::Drawable> chestsLeftText;
    Ref<engine::Drawable> openCountText;
    Ref<engine::DrawableButton> openButton;
    Ref<engine::ConsoleButton> consoleOpenButton; // in place of it on consoles
    Ref<ChestPackShinyDisplay> shinyDisplay;
    Ref<Slider> slider; // made for the first pack with several chests
    Ref<ChestPack> pack;
    Callback<void(bool, std::int32_t)> continueAction;
    std::int32_t currentAmount = 1;
};

}
