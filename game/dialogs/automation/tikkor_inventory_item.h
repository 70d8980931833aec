/*
 * Declares an inventory cell that is given a piece and its counts by its owner and reports back
 * through two callbacks, for the mouse and the gamepad alike.
 */
#pragma once

#include "engine/core/i_gamepad_element.h"
#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/widgets/hover_tip.h"

namespace game
{

class TikkorPieceGraphic;

// A piece of the inventory, with how many of it are free, and a button that takes it apart.
class TikkorInventoryItem : public engine::Drawable, public engine::IGamepadElement
{
public:
    // Before scaling: at a scale of 1.5 Width gives 96.
    static constexpr float BaseSize = 64;

    TikkorInventoryItem();
    base::Object& AsObject() override { return *this; }
    void Init(TikkorPieceDef& piece);
    void UpdatePieceCount(std::int32_t available, std::int32_t owned, bool onlyAvailable);
    TikkorPieceDef* PieceDef() const { return piece; }
    float Width() const override { return BaseSize * ScaleX(); }
    float Height() const override { return BaseSize * ScaleY(); }

    Callback<void()> MouseDownAction; // unless none is free
    // Called by a click on the button or by Y, even when none is free.
    Callback<void()> TrashIconAction;

    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    void Pressed();
    void TrashPressed() { TrashIconAction(); }
    void TrashEntered() { trashButton->SetAlpha(1); }
    void TrashLeft();

    // Null until Init.
    TikkorPieceDef* piece = nullptr;
    // How many are free, as last told by UpdatePieceCount. Pressed goes by it.
    std::int32_t count = 0;
    // Must stay declared before tip, which is constructed from its main graphic.
    Ref<TikkorPieceGraphic> graphic;
    Ref<engine::Drawable> countText;
    Ref<engine::Drawable> trashButton;
    HoverTip tip;
};

}
