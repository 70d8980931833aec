#pragma once

#include "engine/display/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

// A field of whoever shows the tooltip, refilled before each showing. The Build… set only what they mean: Clear()
// first.
class ToolTipData : public base::Object
{
public:
    explicit ToolTipData(OstvarsGameController* = nullptr);
    void SetController(OstvarsGameController* controller);
    void Clear();
    std::string Name;
    std::string Description;
    std::string GuaranteeDesc;
    std::string Effect;
    std::string BuffTimeRemainingMessage;
    Color GuaranteeTint;
    std::optional<Rarity> ItemRarity;
    std::optional<std::int32_t> BuffTimeRemaining;
    std::optional<std::int32_t> MaxAllowed;
    std::optional<std::int32_t> FixedBoxWidth;
    std::optional<bool> KeepBuffOnReset;
    std::optional<bool> AppliesImmediately;
    bool DescriptionHasHighlight = false;
    bool BigDescriptionHasHighlight = false;
    bool BiggerDescriptionHasHighlight = false;
    bool LowerDescriptionHasHighlight = false;
    bool ShowHeroPortraitOnCard = false;
    Ref<engine::Drawable> Panel;
    Callback<void()> OnClose; // set, a click closes it
    std::string TieredEffectString;
    std::string TieredEffectBoost;
    std::string AdventureStartCost;
    std::string BigDescription;
    std::string BiggerDescription;
    std::string LowerDescription;
    std::string HeroProperties;
    std::string AttackName;
    std::string AttackDescription;
    std::string AttackDamage;
    std::string AttackCooldown;
    std::string CurrentLevelDescription;
    std::string NextLevelDescription;
    std::string OverrideFont;
    std::string ItemListTitle;
    std::string FancyGraphicDescription;
    std::int32_t FancyGraphicId = -1;
    std::optional<double> Cost;
    std::optional<double> GemCost;
    std::optional<double> IdolCost;
    std::optional<double> EnchantLevel;
    std::optional<Quad> UserAmount;
    std::optional<Quad> RequiredAmount;
    std::optional<std::int32_t> RequiredLevel;
    std::optional<std::int32_t> MaxLevel;
    std::optional<std::int32_t> RequiredMaxAreaCompleted;
    std::optional<std::int32_t> MinHeight;
    std::optional<std::int32_t> MinWidth;
    std::optional<std::int32_t> UnlockLevel;
    std::optional<bool> CostMet;
    std::optional<bool> RequiredLevelMet;
    std::optional<bool> RequiredMaxAreaCompletedMet;
    std::optional<bool> IdolCostMet;
    std::optional<bool> Specialization;
    std::optional<bool> UnlockLevelMet;
    bool TieredHighlightActive = false;
    bool IsInventoryBuff = false;
    bool IsCard = false;
    bool UseRichText = false;
    std::vector<std::string> ItemListIcons;
    std::vector<std::string> ItemListDescs;
    std::vector<std::string> Names;
    std::vector<std::string> Descriptions;
    OstvarsGameController* Controller = nullptr;
    ChestCardDef* CardDef = nullptr;
    game::HeroDef* HeroDefForCornerPortrait = nullptr;
    game::HeroDef* HeroDef = nullptr;
    std::vector<LootDef*> LootDefs;
    void BuildFrom(std::string_view name);
    void BuildFrom(std::string_view name, std::string_view description);
    void BuildFrom(std::string_view name, std::string_view description, std::optional<std::int32_t> timeRemaining,
        std::optional<Rarity>, std::string_view effect);
    // The usual one.
    void BuildFromDescription(std::string_view description, std::string_view font = {},
        std::optional<std::int32_t> minWidth = {}, bool richText = false);
    // Lines; the first is the title, the others "icon|text".
    void BuildFromItemListDescription(std::string_view, std::optional<std::int32_t> minWidth = {});
    void BuildFrom(engine::Drawable& panel); // the node is the whole content, pass panel
    void InitCard(ChestCardDef&);
    void InitCard(IChestCardSource&); // a loot card
    void BuildFrom(LootDef&);
    void BuildFrom(game::HeroDef&);
    void BuildFrom(AchievementDef&);
    void BuildFrom(FamiliarSkinDef&);
    void BuildFrom(TikkorPieceDef&);
    void BuildFrom(BuffDef&, bool isCard, bool isActive, bool appliesImmediately);
    void BuildFrom(ChestTypeDef&, std::string_view extraDesc = {});
    void BuildFrom(FamiliarDef&, std::string_view extraDesc, std::optional<Color> extraColor);
    void BuildFrom(UpgradeDef&, Hero*);
    void BuildFrom(std::span<UpgradeDef* const> next, Hero&, std::int32_t fixedWidth);
    void BuildFrom(AttackDef&, Hero&);
    void BuildFrom(AdventureDef&, bool showCost, bool showFreeplayCost);
    void BuildFrom(SpecialEventHandler&, game::HeroDef&, bool onNotification);
    void BuildWithFancyGraphic(std::int32_t graphicID, std::string_view);
    void BuildWithCornerPortrait(std::string_view top, std::string_view description, std::string_view bigger,
        game::HeroDef*, std::optional<std::int32_t> minWidth, std::string_view lower);
    // −1: none.
    void BuildFromTieredEffect(std::span<const std::string> tiers, std::string_view description,
        std::int32_t highlightIndex, std::optional<std::int32_t> minWidth, bool active, std::string_view optionBoost,
        std::int32_t maxIndexBeforeHighlightRest);
};

}
