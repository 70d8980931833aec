/*
 * Keeps its own copy of the details it shows and hands them to OnOpen when pressed. Init must come
 * before Chests or a press of A, because both read that copy unchecked.
 */
#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/dialogs/chests/chest_item_details.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// Chests of one type, or a pack of them: picture, name and how many. Nothing in the game makes one yet.
class ConsoleChestSelectorItem : public engine::Drawable, public engine::IGamepadElement
{
public:
    static constexpr std::int32_t BaseWidth = 420, BaseHeight = 180;

    ConsoleChestSelectorItem();
    base::Object& AsObject() override { return *this; }
    void Init(const ChestItemDetails& shown);
    const ChestItemDetails& Chests() const { return *chests; }
    // Set by the owner of the tile; it receives the tile's own copy of the details, which the next
    // Init overwrites.
    Callback<void(const ChestItemDetails&)> OnOpen;
    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    const engine::Drawable* RingedPart() const override { return background; }

private:
    void Grow(float by);

    const Ref<engine::Drawable> background, ground, border;
    const Ref<engine::UniformScaledGraphic> picture;
    const Ref<engine::Drawable> name, amount, pack;
    // Empty until the first Init.
    std::optional<ChestItemDetails> chests;
    engine::SimpleTween growing;
    // Present growth of the background, from 0 at rest to the full padding when selected; the next
    // tween begins here.
    float grown = 0;
};

}
