#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace engine
{
class ConsoleButton;
class DropShadowText;
class UniformScaledGraphic;
}

namespace game
{

class ChestCard;
class TikkorPieceGraphic;

// Equal loot in the summary of many chests: a small box with its icon and number. It lies face down until it is
// flipped, and then shows the loot card under the pointer. Pooled.
class ChestCardStack : public engine::Drawable, public engine::IGamepadElement
{
public:
    ChestCardStack();
    base::Object& AsObject() override { return *this; }

    void Init(OstvarsGameController*, ChestLootDetails& loot, float width, float height, std::int32_t count);
    void Clear(); // before it goes back to its pool
    void Flip(); // stacks further to the right turn a little later

    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    const engine::Drawable* RingedPart() const override; // the loot card while it covers the box

private:
    void Layout(std::int32_t width, std::int32_t height);
    void ShowPicture();
    void CloseBack();
    void OpenFace();
    void FlipFinished() { flipComplete = true; }
    void ShowToolTipAndWaitForMouseUp();
    void HideToolTipAndStopMouseUp();
    void RollOver();
    void HideRollOver();

    Ref<engine::Drawable> back;
    Ref<engine::Drawable> backHolder; // front and back turn round the middle
    Ref<engine::Drawable> faceHolder;
    Ref<engine::Drawable> itemBox;
    Ref<engine::Drawable> shinyBox;
    Ref<engine::UniformScaledGraphic> icon;
    Ref<TikkorPieceGraphic> tikkorGraphic; // made when it is first needed
    Ref<engine::ConsoleButton> aButton; // made when it is first needed
    Ref<ChestCard> hoverCard; // made when it is first needed
    Ref<engine::DropShadowText> countText;
    Ref<ChestLootDetails> loot;
    OstvarsGameController* controller = nullptr;
    std::int32_t totalCount = 0;
    float width = 0;
    float height = 0;
    bool flipComplete = false;
    engine::SimpleTween flip;
    engine::SimpleTween promptFade;
    engine::SimpleTimer delay;
};

}
