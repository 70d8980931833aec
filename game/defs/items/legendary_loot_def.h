#pragma once

#include "engine/data/data_def.h"
#include "game/defs/effects/i_effect_has_static_bonus.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class LegendaryLootDef : public engine::DataDef, public IEffectSource, public IEffectHasStaticBonus
{
public:
    double GetAdditiveBonus() const override;
    double GetMultBonus() const override;
    void ReadData(const Json& record) override;
    explicit LegendaryLootDef(UserLegendaryHandler&); // an item's legendary state
    std::int32_t Level = 0;
    std::int32_t EffectID = 0;
    std::int32_t ResetCurrencyID = 0;
    Quad UpgradeCost;
    Quad UpgradeFavorCost;
    Quad UpgradeFavorRequired;
    LootDef* GetLootDef() const;
    LegendaryEffectDef* GetEffectDef() const;
    std::vector<Ref<Effect>> ActiveEffects;
    ResetCurrencyDef* GetResetCurrencyDef() const;
    bool CanUpgradeCost() const;
    bool CanUpgradeFavourCost() const;
    bool CanUpgradeLevelCap() const;
    bool CanUpgrade() const;

    base::Object& AsObject() override { return *this; }
};

}
