/*
 * Describes a buff such as a potion, scroll or contract, and also holds the state of a buff that
 * is owned or running. The definition is read once, and Copy then makes the objects whose amounts,
 * stacks and times change. Public fields mostly mirror the data, while the methods derive kind,
 * duration and permission from them on request. Changes to amount or stacks must go through the
 * setters, because these raise OnBuffChanged.
 */
#pragma once

#include "engine/data/data_def.h"
#include "game/app/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/effects/i_effect_owner.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/defs/forward.h"
#include "game/defs/items/i_chest_card_source.h"
#include "game/defs/not_copied.h"
#include "game/effects/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

// The kinds that are told apart from ordinary buffs. Unknown is the answer for a buff that passes
// none of the tests in BuffType, such as a plain potion.
enum class NonStandardBuffType {
    Unknown,
    LegendaryPotion,
    Blacksmith,
    Trials,
    PotionOfPolish,
    GoldenPotionOfPolish,
    Pigment
};

// Held and running buffs are the account's and the parties' copies.
class BuffDef : public engine::DataDef, public IEffectSource, public IEffectOwner, public IChestCardSource
{
public:
    void ReadData(const Json& record) override;
    void AllDataLoaded() override;
    Ref<BuffDef> Copy() const;

    std::string Name;
    std::string NamePlural;
    std::string Description;
    Symbol Type;
    Rarity RarityValue{};
    std::int32_t Graphic = 0;
    // Zero or a negative number in the data means that there is no large graphic, and the normal
    // one is used.
    std::int32_t GraphicXL() const { return graphicXL >= 1 ? graphicXL : Graphic; }
    std::int32_t InventoryGraphic = 0;
    std::int32_t Odds = 0;
    std::int32_t ForEventID = 0;
    Json Properties;
    ChestCardDef* GetChestCardDef() const override;
    ChestLootDetails* GetChestLootDetails() const override;

    // Its effect
    std::string BaseEffectString;
    // Null until AllDataLoaded or UpdateEffectString has run.
    EffectDef* GetEffectDef() const { return effect; }
    void UpdateEffectString(std::string_view); // on a copy
    Symbol BaseEffectKey() const;
    Quad BaseEffectAmount() const; // 0 for none
    std::string GetEffectDescription(OstvarsGameController*) const;
    PigmentEffectDef* PigmentDef() const; // or none
    std::string PigmentEffectDescOverride() const;
    std::string GetPigmentEffectDesc(OstvarsGameController*, Hero*) const;
    float SpeedBuffTimeScale = 1;
    EffectKeyCollection& EffectKeys() override; // kept by the party on the screen

    // How long
    std::int32_t Duration = 0; // seconds; below 1: instant
    bool ShouldBuffDuration = true;
    bool ApplyOffline = false;
    bool AffectedBySpeedPotion = false;
    bool KeepOnReset = false;
    bool ForTrials = false; // until the trials campaign ends
    // A duration of 0 is instant, one of 1 second is not.
    bool IsInstant() const { return Duration < 1; }
    // Counts from 31,536,000 seconds, which is 365 days. Such a duration stands for "until the
    // adventure ends" and is not meant to run out.
    bool LastsUntilReset() const { return Duration >= 365 * 24 * 60 * 60; }
    std::string GetLastsUntilString(bool active) const;

    // Its kind
    Set<Symbol> Tags;
    bool ParseTagExpression(std::string_view, bool fallback) const;
    // Worked out from Tags once, in ReadData. Later changes to Tags don't reach this flag or the
    // next one, whereas the methods below look at Tags at each call.
    bool IsFireBreathPotion = false;
    bool IsBuffPotion = false;
    bool IsInventory() const { return InventoryGraphic > 0; }
    bool IsEmpoweredBuff() const { return Tags.Contains("empowered"_sym); }
    bool IsTimeScaleBuff() const { return Tags.Contains("speed"_sym); }
    bool IsLegendaryPotion() const { return Tags.Contains("apply_legendary"_sym); }
    bool IsPolishPotion() const { return Tags.Contains("apply_shiny"_sym); }
    bool IsGoldenPolishPotion() const { return Tags.Contains("apply_golden"_sym); }
    bool IsPigment() const { return Tags.Contains("apply_pigment"_sym); }
    bool IsBlacksmithingContract() const { return Tags.Contains("blacksmithing_contract"_sym); }
    bool IsBountyContract() const { return Tags.Contains("bounty_contract"_sym); }
    NonStandardBuffType BuffType() const;
    BuffBoxKey GetBuffBoxKey() const;

    // How it is used
    bool CanUse(ActiveCampaignData&) const; // the adventure's rules allow it
    bool ConfirmUserUsageAllowed(QuellaneGameInstance&, std::string* error = nullptr) const; // the error tells why not
    bool RequiresPickerDialogToApply() const;
    // Set by either of two keys in the properties.
    bool WaitForInventoryDecrement = false; // only the server's answer lowers the amount
    bool HasUseCounts = true;
    // Turned on together with ShowSlot and HasUseCounts by the key for the new blacksmith screen.
    bool SelectHero = false;
    bool ShowSlot = false;
    // When the data sets this, ShowSlot is set as well.
    bool SelectSlot = false;
    bool CanUpgradeMultiple = true;
    bool UpgradeMultipleAreYouSure = false;
    bool ShowUpgradedText = false;
    bool AllInstanceBuff = false;
    std::int32_t MaxAllowed = 0; // stacks in trials; 0: no limit
    bool ShowOnActiveBuffDisplay = true;
    bool DontShowOnBuffPanel = false;
    bool CombineRestedTooltips = false;

    // A copy's state
    std::int32_t InventoryAmount() const { return inventoryAmount; }
    void SetInventoryAmount(std::int32_t to);
    std::int32_t CurrentStacks() const { return currentStacks; }
    void SetCurrentStacks(std::int32_t to);
    NotCopied<Event<void(BuffDef&)>> OnBuffChanged; // also when the same amount is set
    std::int32_t TotalDuration = 0;
    std::int32_t ActiveBuffSavedTime = 0;
    std::int32_t BuffUseCount = 0;
    float RemainingTime = 0;
    // Empty in a fresh copy, so that two buffs never start out with the same running effect.
    Ref<Effect> ActiveEffect; // of its party

    base::Object& AsObject() override { return *this; }
    BuffDef* AsBuffDef() override { return this; }

private:
    void ReadProperties();

    std::int32_t graphicXL = 0;
    // Copies share this object. UpdateEffectString replaces the reference in one of them and
    // leaves the others alone.
    Ref<EffectDef> effect;
    std::int32_t inventoryAmount = 0;
    std::int32_t currentStacks = 0;
    // Mutable because the const getters fill them at the first call. Each copy needs a card of its
    // own, since the card names the buff it was built for as its source.
    mutable NotCopied<Ref<ChestCardDef>> chestCard;
    mutable NotCopied<Ref<ChestLootDetails>> chestLoot;
};

}
