#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "game/battle/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace game
{

class InventoryItem;

// The potions that a core may use by itself. While it is open, the gamepad is its own.
class BuffSelector : public engine::Drawable, public engine::IGamepadElementOwner
{
public:
    BuffSelector();
    base::Object& AsObject() override { return *this; }
    void Init(OstvarsGameController* controller);
    void Layout(float height); // as wide as its tiles
    Callback<void(std::int32_t buffID)> ClickAction;
    Callback<void()> OnBack; // by the gamepad

    engine::GamepadElements GetAllGamepadElements() const override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override;
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    void FillItem(InventoryItem& item, const InventoryItemData& data);

    OstvarsGameController* controller = nullptr;
    Ref<engine::Drawable> background;
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> line;
    Ref<engine::ScrollWindow<InventoryItemData, InventoryItem>> list;
};

}
