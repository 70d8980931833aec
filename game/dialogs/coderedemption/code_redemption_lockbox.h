#pragma once

#include "engine/core/simple_timer.h"
#include "engine/ui/dialogs/dialog.h"
#include "game/battle/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/dialogs/forward.h"
#include "game/names.h"
#include "platform/input/gui.h"

namespace engine
{
class DrawableButton;
}

namespace game
{

class CodeRedemptionSpinWheel;

// A chained box with a wheel for each character of a code. The right code drops the chains, and the chest dialog shows
// what was in the box.
//
// Its nodes stand on a stage of 1920 × 1080, which is scaled to the screen. Windows of another shape show more around
// it.
class CodeRedemptionLockbox : public engine::Dialog
{
public:
    explicit CodeRedemptionLockbox(engine::Drawable* parentClip);
    void Show(OstvarsGameController* controller, OpenChestDialog* chests); // without one it opens one for the loot
    void Hide(bool instant = false) override;
    void FinishHide() override;
    void ResolutionChanged(std::int32_t width, std::int32_t height) override;
    void Paste(std::string_view code); // what isn't a character of codes is left out
    std::string Code() const;
    void HandleKey(const platform::GuiEvent&); // a pressed key or what it types

    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    void ShowPrompts(); // of a gamepad
    void Layout();
    void SetLength(std::int32_t to);
    void ToggleLength();
    void PasteClipboard();
    void Select(std::int32_t index);
    void Step(Vector2 direction, float interval);
    float FrameX() const;
    void MoveFrame(float x);
    void HandleGuiEvent();
    void ShowFAQ();

    void Submit();
    void Answered(const std::optional<ChestLootList>& won);
    void OpenLoot(); // without the dialog that showed the locked chest
    void DropChains();
    void MoveChains(float seconds);
    void MoveBox(float y);

    Ref<engine::Drawable> background;
    Ref<engine::Drawable> glow;
    Ref<engine::Drawable> stage;
    std::array<Ref<engine::Drawable>, 3> chains; // left, right, below
    std::array<Ref<engine::Drawable>, 3> corners; // hold what stands at the window's edges: above, left, right
    Ref<engine::Drawable> box; // with all that flies away
    std::vector<Ref<CodeRedemptionSpinWheel>> wheels;
    Ref<engine::Drawable> frame; // round the chosen one
    Ref<engine::DrawableButton> unlockButton;
    Ref<engine::DrawableButton> lengthButton;
    Ref<engine::DrawableButton> pasteButton;
    Ref<engine::DrawableButton> faqButton;
    Ref<engine::DrawableButton> closeButton;
    engine::SimpleTween frameTween;
    engine::SimpleTween chainTween;
    engine::SimpleTween boxTween;
    engine::SimpleTimer boxTimer;
    engine::SimpleTimer selectPace;
    engine::SimpleTimer turnPace;

    OstvarsGameController* controller = nullptr;
    Weak<OpenChestDialog> chestDialog;
    ChestLootList loot; // of an accepted code
    std::int32_t length = 12; // of codes
    std::int32_t selected = 0;
    bool opening = false;
    bool hadHotkeys = false;
};

}
