#pragma once

#include "engine/data/data_def.h"
#include "game/app/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/effects/i_effect_owner.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/defs/forward.h"
#include "game/defs/items/i_chest_card_source.h"
#include "game/effects/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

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
    EffectKeyCollection& EffectKeys() override;
    ChestCardDef* GetChestCardDef() const override;
    void ReadData(const Json& record) override;
    std::string Name;
    std::string NamePlural;
    std::string Description;
    std::string BaseEffectString;
    Symbol Type;
    Rarity RarityValue{};
    std::int32_t Duration = 0; // seconds
    std::int32_t Graphic = 0;
    std::int32_t InventoryGraphic = 0;
    std::int32_t Odds = 0;
    std::int32_t ForEventID = 0;
    std::int32_t MaxAllowed = 0;
    std::int32_t GraphicXL() const;
    Set<Symbol> Tags;
    Json Properties;
    float SpeedBuffTimeScale = 0;
    EffectDef* GetEffectDef() const;
    void UpdateEffectString(std::string_view); // on a copy
    bool IsFireBreathPotion = false;
    bool IsBuffPotion = false;
    bool ShowOnActiveBuffDisplay = false;
    bool DontShowOnBuffPanel = false;
    bool ApplyOffline = false;
    bool ShouldBuffDuration = false;
    bool WaitForInventoryDecrement = false;
    bool HasUseCounts = false;
    bool SelectHero = false;
    bool ShowSlot = false;
    bool SelectSlot = false;
    bool CanUpgradeMultiple = false;
    bool UpgradeMultipleAreYouSure = false;
    bool ShowUpgradedText = false;
    bool KeepOnReset = false;
    bool CombineRestedTooltips = false;
    bool AffectedBySpeedPotion = false;
    bool AllInstanceBuff = false;
    bool ForTrials = false;
    bool IsInventory() const;
    bool IsInstant() const;
    bool LastsUntilReset() const;
    bool IsEmpoweredBuff() const;
    bool IsTimeScaleBuff() const;
    bool IsLegendaryPotion() const;
    bool IsPolishPotion() const;
    bool IsGoldenPolishPotion() const;
    bool IsPigment() const;
    bool IsBlacksmithingContract() const;
    bool IsBountyContract() const;
    bool RequiresPickerDialogToApply() const;
    NonStandardBuffType BuffType() const;
    Symbol BaseEffectKey() const;
    Quad BaseEffectAmount() const;
    bool ParseTagExpression(std::string_view, bool fallback);
    BuffBoxKey GetBuffBoxKey() const;
    PigmentEffectDef* PigmentDef() const;
    std::string PigmentEffectDescOverride() const;
    std::string GetLastsUntilString(bool active) const;
    std::string GetEffectDescription(OstvarsGameController*) const;
    std::string GetPigmentEffectDesc(OstvarsGameController*, Hero*) const;
    bool CanUse(ActiveCampaignData&) const;
    bool ConfirmUserUsageAllowed(QuellaneGameInstance&, std::string* error = nullptr); // the error may stay empty
    std::int32_t InventoryAmount() const;
    std::int32_t CurrentStacks() const;
    void SetCurrentStacks(std::int32_t to);
    Event<void(BuffDef&)> OnBuffChanged;
    std::int32_t TotalDuration = 0;
    std::int32_t ActiveBuffSavedTime = 0;
    std::int32_t BuffUseCount = 0;
    float RemainingTime = 0;
    Ref<Effect> ActiveEffect; // of its party; activeEffectsByInstance
    Ref<BuffDef> Copy() const;

    base::Object& AsObject() override { return *this; }
    BuffDef* AsBuffDef() override { return this; }
};

}
