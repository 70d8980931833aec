#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/app/forward.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"
#include "game/widgets/tool_tip_data.h"
#include "game/widgets/tool_tip_look.h"

namespace engine
{
class ConsoleButton;
class UniformScaledGraphic;
}

namespace game
{

class InventoryDialogShortcutInfo;

enum class InventoryItemType {
    ChestPack,
    Chest,
    Buff,
    Gem,
    DialogShortcut,
    TimeGatePiece,
    DifficultyTokens,
    MultiplayerPoints,
    CorruptedGem
};

// A value, equal when all fields are.
struct InventoryItemData {
    // The definition is what the type names; gems, pieces and points have none.
    InventoryItemData(InventoryItemType, base::Object* definition, double amount);
    static InventoryItemData OfDifficultyTokens(Symbol kind, std::int32_t count);
    bool operator==(const InventoryItemData&) const = default;
    void ShowPicture(engine::UniformScaledGraphic& in) const;

    InventoryItemType Type{};
    Ref<game::ChestPack> ChestPack;
    ChestTypeDef* ChestDef = nullptr; // of a pack, too
    Ref<game::BuffDef> BuffDef;
    Ref<InventoryDialogShortcutInfo> DialogShortcutInfo;
    std::string Name = "???";
    double Amount = 0;
    std::int32_t GraphicID = 1;
};

// A thing that the player has: picture, amount, tooltip. A click uses it.
//
// Its sources are split: inventory_item.cpp (the tile) and inventory_item_use.cpp (what a click does).
class InventoryItem : public engine::Drawable, public engine::IGamepadElement
{
public:
    enum class Anchor { UpperRight, UpperLeft, LowerRight, LowerLeft };
    static std::int32_t BaseWidth();
    static std::int32_t BaseHeight() { return BaseWidth(); }
    static constexpr std::int32_t ItemSpacing = 16;

    explicit InventoryItem(std::string_view overrideTextFont = {}, Anchor countAnchor = Anchor::LowerRight);
    base::Object& AsObject() override { return *this; }

    void Init(OstvarsGameController* controller, const InventoryItemData& data);
    void Clear(); // an empty place
    const InventoryItemData* CurrData() const { return data ? &*data : nullptr; }
    void Layout(std::int32_t width, std::int32_t height);
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }
    void SetBoxColor(Rarity rarity);
    void SetContentsAlpha(float alpha);

    void ShowToolTip();
    void HideToolTip();
    ToolTipPosition TooltipPosition = ToolTipPosition::Above;
    ToolTipAlignment TooltipAlignment = ToolTipAlignment::Center;
    std::int32_t PityTimer = -1; // chests until a sure epic item

    Callback<void()> OnUse;
    Callback<void()> OnDeplete; // nothing is left of it
    Callback<void()> OnDialogChange; // using the item opened a dialog
    Callback<void()> OnChestDialogClose;
    Callback<void()> AdditionalOnMouseEnter;
    Callback<void()> AdditionalOnMouseExit;
    Callback<void(ToolTipData&)> ShowTooltipOverride; // shows the tooltip in its place; until the next Init

    void OnClick(std::int32_t sliderMaxAmountForBuffs = 12, std::int32_t sliderInitialValue = 1);
    void OverrideClickAction(Callback<void()> action) { overrideClick = std::move(action); }
    // Uses as many as are there. With all of 50 bounty contracts used it asks whether to use 50 more, by `onConfirm`.
    static void UseBuffFromInventory(QuellaneGameInstance& party, BuffDef& buff, std::int32_t count,
        Callback<void()> onUse, Callback<void(std::int32_t count)> onConfirm, bool byPlayer = true);

    // --- Gamepad

    bool ConsolePromptInside = false; // the icon alone, in the tile
    Anchor ConsoleInsidePromptAnchor = Anchor::LowerLeft;
    void SetConsoleButton(engine::GamepadButton to) { gamepadButton = to; }
    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    bool CanBeUsed() const { return data && data->Amount > 0; }
    bool IsUsedElsewhere() const // true: a click does nothing
    {
        return data->Type == InventoryItemType::DifficultyTokens || data->Type == InventoryItemType::MultiplayerPoints;
    }
    void SetAmount(double to);
    void ShowAmount();
    void PlaceTexts();
    void FillToolTip();
    void ShowPrompt(bool show);

    void Entered();
    void Left();
    void Pressed();
    void Clicked();

    void BuffInventoryChanged(BuffDef& changed);
    void ChestPackUpdated(std::int32_t packID);
    void ChestsUpdated(std::int32_t typeID);
    void GemsChanged();
    void CorruptedGemsChanged();

    void AskHowMany(std::int32_t sliderMax, std::int32_t sliderInitial);
    void Use(const InventoryItemData& item, std::int32_t count);
    void OpenChests(ChestTypeDef& type, ChestPack* pack, std::int32_t count);

    Ref<engine::Drawable> box;
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::Drawable> highlight;
    Ref<engine::Drawable> packText;
    Ref<engine::Drawable> counter;
    Ref<engine::Drawable> pityBar; // only on consoles
    Ref<engine::Drawable> pityFill; // only on consoles
    Ref<engine::ConsoleButton> prompt; // only on consoles

    OstvarsGameController* controller = nullptr;
    std::optional<InventoryItemData> data; // none: empty
    ToolTipData toolTipData;
    const std::string overrideTextFont;
    const Anchor countAnchor;
    Vector2 size;
    engine::SimpleTimer pressTimer;
    bool canClick = true; // a long press only shows the tooltip
    Callback<void()> overrideClick;
    engine::GamepadButton gamepadButton;
};

}
