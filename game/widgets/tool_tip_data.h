#pragma once

#include "engine/display/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

// The contents of a tooltip: a section for each field that is set. A field of the node that shows it, refilled before
// each showing:
//
//     toolTip.Clear();
//     toolTip.BuildFrom(*buff, false, true, false); // sets only what it means
//     GameDialogs::Instance().InitShowColoredToolTip(…)
class ToolTipData : public base::Object
{
public:
    explicit ToolTipData(OstvarsGameController* controller = nullptr) : Controller(controller) { }
    void SetController(OstvarsGameController* to) { Controller = to; }
    void Clear(); // except for the controller and the switches

    OstvarsGameController* Controller; // the party whose values the texts tell, or none

    // --- Texts from top to bottom, with marked parts where a switch says so

    std::string Name;
    std::optional<Rarity> ItemRarity;
    std::string HeroProperties;
    std::string Description;
    std::string GuaranteeDesc;
    Color GuaranteeTint = Color::White;
    std::string TieredEffectString; // a line for each tier
    std::string TieredEffectBoost;
    std::string AdventureStartCost;
    std::string AttackName;
    std::string AttackDescription;
    std::string Effect;
    std::string AttackDamage;
    std::string AttackCooldown;
    std::string CurrentLevelDescription;
    std::string NextLevelDescription;
    std::string BigDescription;
    std::string BiggerDescription;
    std::string LowerDescription; // below a portrait in the corner
    std::string OverrideFont; // of the three before

    bool DescriptionHasHighlight = false;
    bool BigDescriptionHasHighlight = false;
    bool BiggerDescriptionHasHighlight = false;
    bool LowerDescriptionHasHighlight = false;
    bool TieredHighlightActive = false;
    bool UseRichText = false; // in BigDescription
    bool ShowHeroPortraitOnCard = false;

    // --- Numbers and conditions

    std::optional<double> Cost;
    std::optional<double> GemCost;
    std::optional<double> IdolCost;
    std::optional<bool> CostMet;
    std::optional<bool> IdolCostMet;
    std::optional<Quad> UserAmount; // with RequiredAmount: a progress bar
    std::optional<Quad> RequiredAmount;
    std::optional<std::int32_t> RequiredLevel;
    std::optional<bool> RequiredLevelMet;
    std::optional<std::int32_t> UnlockLevel;
    std::optional<bool> UnlockLevelMet;
    std::optional<std::int32_t> RequiredMaxAreaCompleted;
    std::optional<bool> RequiredMaxAreaCompletedMet;
    std::optional<std::int32_t> MaxLevel;
    std::optional<std::int32_t> MaxAllowed;
    std::optional<std::int32_t> BuffTimeRemaining; // seconds
    std::string BuffTimeRemainingMessage; // in place of the seconds
    std::optional<bool> KeepBuffOnReset;
    std::optional<bool> AppliesImmediately;
    bool IsInventoryBuff = false;

    // --- Lists

    std::string ItemListTitle;
    std::vector<std::string> ItemListIcons;
    std::vector<std::string> ItemListDescs;
    std::optional<bool> Specialization; // set: a choice between Names
    std::vector<std::string> Names;
    std::vector<std::string> Descriptions;

    // --- Pictures

    game::HeroDef* HeroDefForCornerPortrait = nullptr;
    game::HeroDef* HeroDef = nullptr; // shown with the equipment
    std::vector<LootDef*> LootDefs;
    std::int32_t FancyGraphicId = -1; // beside its description, and nothing else
    std::string FancyGraphicDescription;
    bool IsCard = false; // a loot card in place of all texts
    ChestCardDef* CardDef = nullptr;
    std::optional<double> EnchantLevel;
    Ref<engine::Drawable> Panel; // in place of all else

    // --- Size and behaviour

    std::optional<std::int32_t> MinWidth;
    std::optional<std::int32_t> MinHeight;
    std::optional<std::int32_t> FixedBoxWidth;
    Callback<void()> OnClose; // set: a click closes it

    // --- What things are told of

    void BuildFrom(std::string_view name);
    void BuildFrom(std::string_view name, std::string_view description);
    void BuildFrom(std::string_view name, std::string_view description, std::optional<std::int32_t> timeRemaining,
        std::optional<Rarity> rarity, std::string_view effect);
    // The usual one.
    void BuildFromDescription(std::string_view description, std::string_view font = {},
        std::optional<std::int32_t> minWidth = {}, bool richText = false);
    // Lines: a title, then "text" or "icon|text" with a graphic's name or id.
    void BuildFromItemListDescription(std::string_view lines, std::optional<std::int32_t> minWidth = {});
    void BuildWithFancyGraphic(std::int32_t graphicID, std::string_view description);
    void BuildWithCornerPortrait(std::string_view top, std::string_view description, std::string_view bigger,
        game::HeroDef* hero, std::optional<std::int32_t> minWidth, std::string_view lower);
    // Marks a tier; beyond the last index (-1: none) all from there on.
    void BuildFromTieredEffect(std::span<const std::string> tiers, std::string_view description,
        std::int32_t highlightIndex, std::optional<std::int32_t> minWidth, bool active, std::string_view optionBoost,
        std::int32_t maxIndexBeforeHighlightRest);
    void BuildFrom(engine::Drawable& panel);
    void InitCard(ChestCardDef& card);
    void InitCard(IChestCardSource& source);
    void BuildFrom(LootDef& loot);
    void BuildFrom(TikkorPieceDef& piece);
    void BuildFrom(game::HeroDef& hero); // with the equipment
    void BuildFrom(AchievementDef& achievement);
    void BuildFrom(FamiliarSkinDef& skin);
    void BuildFrom(FamiliarDef& familiar, std::string_view extraDesc, std::optional<Color> extraColor);
    void BuildFrom(BuffDef& buff, bool isCard, bool isActive, bool appliesImmediately);
    void BuildFrom(ChestTypeDef& chest, std::string_view extraDesc = {});
    void BuildFrom(UpgradeDef& upgrade, Hero* hero);
    void BuildFrom(std::span<UpgradeDef* const> next, Hero& hero, std::int32_t fixedWidth);
    void BuildFrom(AttackDef& attack, Hero& hero);
    void BuildFrom(AdventureDef& adventure, bool showCost, bool showFreeplayCost);
    void BuildFrom(SpecialEventHandler& event, game::HeroDef& hero, bool onNotification);
};

}
