#pragma once

#include "engine/display/node/drawable.h"
#include "engine/foundation/object_pool.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"
#include "game/widgets/forward.h"
#include "game/widgets/tool_tip_data.h"
#include "game/widgets/tool_tip_look.h"

namespace engine
{
class ConsoleButton;
class DropShadowText;
class UniformScaledGraphic;
}

namespace game
{

// One thing that an offer or a reward contains: its icon in the frame of its rarity, how many of it, and a tooltip.
class PackageDealLootBox : public engine::Drawable, public engine::IGamepadElement
{
public:
    using Pool = engine::SharedPool<PackageDealLootBox>;
    enum class Name : bool { Hidden, Shown }; // below the box; only equipment has one

    PackageDealLootBox();
    base::Object& AsObject() override { return *this; }

    // False: a reward of no known kind, and the box stays as it was.
    bool InitAsType(const ChestLootDetails&, Name name, bool includeBackground);
    enum class EpicItems : bool { Golden, AsTheyAre };
    void Init(const LootDef&, Name name, EpicItems epics = EpicItems::Golden);
    void InitChestDef(ChestTypeDef&, std::int32_t count);
    void InitAsChests(std::int32_t count); // golden ones

    void Layout(float width, float height, float margin);
    void AddMessage(std::string_view text) { message = text; } // a second tooltip, below the box
    std::int32_t ShinyAmount = 0; // sure to be in the chest
    std::string OverrideCountFont;
    ToolTipPosition TooltipPosition = ToolTipPosition::Above;

    void ShowCardToolTip();
    void HideCardToolTip();
    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool OnGamepadAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 vector) override;

private:
    // Contents that all kinds have.
    struct Contents {
        std::int32_t rarity = 0;
        std::int32_t graphic = 0;
        Quad count; // below 1: not shown
        std::string name;
        Callback<void()> describe; // fills the tooltip
        std::string message;
    };
    // Without a definition nothing is to be shown.
    std::optional<Contents> ContentsOf(const ChestLootDetails&);
    Contents ContentsOf(const LootDef&, EpicItems epics);
    Contents ContentsOf(ChestTypeDef&, std::int32_t count);
    Contents ContentsOf(BuffDef&, std::int32_t count, bool appliesImmediately);
    Contents ContentsOf(std::int32_t rarity, std::int32_t graphic, Quad count, std::string description);
    void DescribeChest(ChestTypeDef& chest);
    void Show(Contents shown, Name name);
    void ShowMessageToolTip();
    void PlaceHint();

    Ref<engine::Drawable> background;
    Ref<engine::UniformScaledGraphic> lootGraphic;
    Ref<engine::DropShadowText> countText;
    Ref<engine::Drawable> nameText;
    Ref<engine::ConsoleButton> yButton; // on consoles, while it is selected
    Contents contents;
    ToolTipData toolTip;
    Ref<ColoredGameToolTip> messageToolTip;
    std::string message;
    bool showingTooltip = false;
    Vector2 size;
    float margin = 0;
};

}
