#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"
#include "game/widgets/countdown_text.h"

namespace engine
{
class DrawableButton;
enum class GamepadButton : std::int32_t;
enum class GamepadButtonMode : std::int32_t;
}

namespace game
{

class ShopCurrencyDisplay;

// Shows the merchant of corrupted gems, how many the player has, and how long they can be found.
class EmergenceEventDisplay : public engine::Drawable
{
public:
    static constexpr Vector2 BaseSize{449, 777};

    EmergenceEventDisplay();
    void Init();
    void Clear();
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode);

private:
    void PlaceGems();
    std::string MerchantSays(bool active, std::int32_t secondsLeft);
    void ShowFAQ();

    Ref<ShopCurrencyDisplay> gems;
    Ref<engine::Drawable> timeTitle;
    Ref<engine::Drawable> timeText;
    CountdownText countdown;
    Ref<engine::Drawable> merchant;
    Ref<engine::Drawable> speech;
    Ref<engine::DrawableButton> faqButton;
    bool greeted = false; // the first time he always says the same
};

}
