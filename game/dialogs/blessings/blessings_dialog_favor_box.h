#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"
#include "game/widgets/forward.h"
#include "game/widgets/hover_tip.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// The amount of a favor. Beside it, for a lasting one, what was spent and the button that takes its blessings back; for
// others a text about their conversion.
class BlessingsDialogFavorBox : public engine::Drawable
{
public:
    explicit BlessingsDialogFavorBox(Vector2 size);
    void Init(const OstvarsGameController* controller, const ResetCurrencyDef& favor);
    void UpdateCurrentCurrency(); // after amounts or the player's choice changed
    void SetConvertString(std::string_view text); // with marked parts

    Callback<void()> ResetButtonClicked;
    Callback<void(bool enabled)> WarningsToggled;

private:
    void ResetClicked() { ResetButtonClicked(); }
    void ToggleClicked();

    Vector2 size;
    const ResetCurrencyDef* favor = nullptr;
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::Drawable> amount;
    Ref<engine::Drawable> name;
    Ref<engine::Drawable> spent;
    Ref<engine::Drawable> spentTitle;
    Ref<TitledCheckbox> warnings;
    Ref<engine::DrawableButton> resetButton;
    bool mayReset = false; // in this adventure
    Ref<engine::Drawable> convertText;
    std::optional<HoverTip> resetTip;
};

}
