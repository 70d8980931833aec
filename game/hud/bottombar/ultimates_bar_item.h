#pragma once

#include "engine/display/drawable_button.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/widgets/colored_game_tool_tip.h"
#include "game/widgets/tool_tip_data.h"

namespace game
{

// The button that fires a hero's ultimate, and shows how long it takes until it is ready. The bar owns it, and tells it
// what happens to its hero.
class UltimatesBarItem : public engine::Drawable
{
public:
    static constexpr std::int32_t ItemWidth = 37; // for which room is reserved

    explicit UltimatesBarItem(OstvarsGameController* controller);
    void Init(Hero&, std::int32_t hotkey); // 1 … 9, 0 for the tenth, −1 for none
    void Update(float elapsed);
    Hero* GetHero() const { return hero; }
    AttackDef* UltimateAttack() const { return ultimateAttack; }
    std::int32_t Hotkey() const { return hotkey; }
    std::int32_t GetWidth() const;
    bool CanBeTriggered() const; // by a familiar that wanders
    void UltimateClicked();
    void UpdateButtonEnabled();
    void UpdateCooldownText();
    void HideToolTip();
    Callback<void(Hero&, AttackDef&)> OnUltimateUsed;

private:
    bool IsForbidden() const; // by the adventure
    void ShowCooldown(std::int32_t seconds);
    void ShowToolTip();
    void FillToolTip();

    OstvarsGameController* controller;
    Ref<engine::DrawableButton> button;
    Ref<engine::UniformScaledGraphic> attackIcon;
    Ref<engine::Drawable> cooldownOverlay;
    Ref<engine::Drawable> cooldownText;
    Ref<engine::Drawable> lockIcon;
    Hero* hero = nullptr;
    AttackDef* ultimateAttack = nullptr;
    std::int32_t hotkey = -1;
    std::int32_t secondsShown = 0;
    float cooldownTick = 0;
    bool allowedBefore = false;
    Ref<ColoredGameToolTip> toolTip;
    ToolTipData toolTipData;
};

}
