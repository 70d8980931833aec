/*
 * Declares a one-line currency summary whose owner supplies the amounts and the reset callback,
 * and forwards console selection and gamepad buttons to it.
 */
#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
// Naming the underlying type lets these enums be used in signatures without their full definition,
// which must use the same type.
enum class GamepadButton : std::int32_t;
enum class GamepadButtonMode : std::int32_t;
}

namespace game
{

// The account's amount of a currency and the spent part, with a button that returns all of it.
class InfluenceSummaryDisplay : public engine::Drawable
{
public:
    // The icon is created at this size; Layout then fits it to the height it is given.
    static constexpr std::int32_t BaseHeight = 64;

    InfluenceSummaryDisplay();
    void Init(std::string_view currencyTypeName, std::int32_t currencyGraphicID, std::string_view currencyName,
        double amount, double spent, Callback<void()> resetClicked);
    void Layout(std::int32_t width, std::int32_t height); // after Init
    void OnConsolePanelSelected(bool selected);
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode);

private:
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::Drawable> name;
    Ref<engine::Drawable> amount;
    Ref<engine::Drawable> spentHeader;
    Ref<engine::Drawable> spent;
    Ref<engine::DrawableButton> resetButton;
};

}
