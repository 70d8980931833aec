#pragma once

#include "engine/core/i_gamepad_element.h"
#include "engine/display/node/display_tree.h"
#include "game/defs/forward.h"
#include "game/defs/items/rarity.h"
#include "game/names.h"
#include "game/user/forward.h"
#include "game/widgets/hover_tip.h"

namespace engine
{
class ConsoleButton;
class UniformScaledGraphic;
}

namespace game
{

class TikkorPieceGraphic;

// An equipment slot: the item in the frame of its rarity with its tooltip, or the empty slot.
class HeroEquipmentBox : public engine::Drawable, public engine::IGamepadElement
{
public:
    explicit HeroEquipmentBox(std::string_view background = {}, bool showShinyBorder = true);
    base::Object& AsObject() override { return *this; }
    // None: the empty slot. An item that the user doesn't own has neither icon nor tooltip.
    void Init(LootDef* item, bool owned = true, bool showPigments = false);
    void InitAsCard(ChestLootDetails& loot); // a reward that is drawn as a card
    void Layout(std::int32_t width, std::int32_t height); // 64 until then
    LootDef* GetLoot() const { return loot; }
    bool IsEmpty() const { return !loot && !card; }
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }

    Callback<void(LootDef&)> OnClick; // only with it the pointer lights it up
    ToolTipPosition TooltipPosition = ToolTipPosition::Above;
    bool TellsWhenSelected = false; // a gamepad needs no A for the tooltip
    // Shared by all boxes. After a change call UpdateLegendaryTextVisible() for each.
    static inline bool ShowLegendaryLevel = false;
    void UpdateLegendaryTextVisible();

    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override; // A: tooltip, click
    bool CanBeSelected() const override { return !IsEmpty(); }

private:
    void ShowCard(std::int32_t frame, std::optional<Shininess> gild);
    void AddPigments();
    void Describe(ToolTipData& data);
    void SetLit(bool to);
    void PointerEntered();
    void PointerLeft() { SetLit(false); }
    void Pressed();
    void Released();
    void Clicked();

    Ref<engine::Drawable> background; // takes the pointer
    Ref<engine::Drawable> pressedLight;
    Ref<engine::Drawable> shinyBorder;
    Ref<engine::Drawable> hoverLight;
    Ref<engine::UniformScaledGraphic> icon;
    Ref<TikkorPieceGraphic> piece; // made for the first one
    Ref<engine::Drawable> levelGround;
    Ref<engine::Drawable> levelText;
    Ref<engine::ConsoleButton> prompt; // on consoles
    std::vector<Ref<engine::Drawable>> pigments;
    HoverTip tip;
    Ref<LootDef> loot;
    Ref<ChestLootDetails> card;
    bool hasShinyBorder;
    Vector2 size{64, 64};
};

}
