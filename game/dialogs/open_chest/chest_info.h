/*
 * Gives the chest dialog a row that can be filled again and again: SetChestType points it at a
 * type or a pack, and OpenClicked reports the row chosen by pointer or gamepad. An amount chosen
 * with the small button goes straight to the open dialog instead, without OpenClicked.
 */
#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/battle/forward.h"
#include "game/dialogs/chests/chest_item_details.h"
#include "game/names.h"
#include "game/widgets/tool_tip_data.h"

namespace engine
{
class DropShadowText;
class UniformScaledGraphic;
}

namespace game
{

class ChestPityTimerDisplay;

// A row of the chest dialog's sidebar: the single chests of a type, or a pack.
class ChestInfo : public engine::Drawable, public engine::IGamepadElement
{
public:
    ChestInfo();
    base::Object& AsObject() override { return *this; }

    void SetChestType(const ChestItemDetails&, std::int32_t count, OstvarsGameController*);
    // Below 1 the row shows no number, doesn't light up and ignores clicks.
    void SetChestCount(std::int32_t to);
    void Layout(std::int32_t width, std::int32_t height);
    // Empty until the first SetChestType.
    const std::optional<ChestItemDetails>& Details() const { return details; }
    Callback<void(const ChestItemDetails&)> OpenClicked;

    bool OnGamepadSelectionChanged(bool) override { return false; }
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    void LayoutPackBars();
    void IconLoaded();
    void Highlight();
    void UnHighlight();
    void ChestClicked();
    void ShowToolTip();
    void HideToolTip();
    void ShowToolTipAndWaitForMouseUp();
    void HideToolTipAndStopMouseUp();
    // Called by noClickTimer after a second; HideToolTipAndStopMouseUp allows clicks again.
    void PreventClick() { canClick = false; }
    void ChooseMultiple();

    Ref<engine::Drawable> background;
    Ref<engine::Drawable> glow;
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::DropShadowText> countText;
    Ref<engine::Drawable> highlight; // takes the row's pointer events
    Ref<ChestPityTimerDisplay> pityTimerDisplay;
    Ref<engine::Drawable> packText;
    Ref<engine::Drawable> packVertBorder; // packs hang under their type as in a tree
    Ref<engine::Drawable> packHorzBorder;
    Ref<engine::DrawableButton> multipleButton;
    ToolTipData toolTip;
    // Handed on to the tooltip and the amount dialog; this class neither creates nor deletes it.
    OstvarsGameController* controller = nullptr;
    std::optional<ChestItemDetails> details;
    std::int32_t count = 0;
    // The size last asked for, kept so that IconLoaded can repeat the layout.
    std::int32_t boxWidth = 144;
    std::int32_t boxHeight = 96;
    bool canClick = true; // a long press shows the tooltip and opens nothing
    engine::SimpleTimer noClickTimer;
};

}
