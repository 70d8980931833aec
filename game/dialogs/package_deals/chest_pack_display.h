#pragma once

#include "engine/core/gamepad_button.h"
#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/battle/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class ChestDropDisplay;
class ChestPackShinyDisplay;

// A pack of chests as a part of a larger screen, which opens one chest at a time. Nothing in the game makes one yet.
class ChestPackDisplay : public engine::Drawable
{
public:
    ChestPackDisplay();
    enum class Chests : bool { Lie, Drop };
    void Init(OstvarsGameController*, ChestPack*, Chests arrival = Chests::Lie); // none: an empty panel
    void Layout(std::int32_t width, std::int32_t height);
    // The chests come once the host is more than half open.
    bool IsPastHalfwayDisplayed() const { return isPastHalfwayDisplayed; }
    void SetIsPastHalfwayDisplayed(bool to);
    std::int32_t DisplayWidth = 10;
    std::int32_t DisplayHeight = 10;
    std::int32_t NumShiny() const;
    Callback<void()> OnClose;
    Callback<void()> OnOpenChest;
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode);

private:
    void CheckShowPacks();
    void Shake(float strength);
    void ResetShake();
    void OpenClicked() { OnOpenChest(); }
    void CloseClicked() { OnClose(); }

    Ref<engine::Drawable> holder; // shakes
    Ref<GenericDialogBackground> background;
    Ref<ChestDropDisplay> chestsDisplay;
    Ref<engine::Drawable> chestsLeftText;
    Ref<engine::DrawableButton> openButton;
    Ref<engine::ConsoleButton> consoleOpenButton; // in place of it on consoles
    Ref<ChestPackShinyDisplay> shinyDisplay;
    Ref<ChestPack> pack;
    Chests arrival{};
    bool isPastHalfwayDisplayed = false;
    engine::SimpleTween shakeTween;
};

}
