/*
 * Ties an item's legendary level to its effect source, its bonus and the conditions for its next
 * upgrade. The item owns this record and the record points back to it, while points come from the
 * handler given at construction. SetLootDef has to be called before AsHero can find a hero.
 */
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

// The legendary state of an item that a user has.
class LegendaryLootDef : public engine::DataDef, public IEffectSource, public IEffectHasStaticBonus
{
public:
    // The handler is kept by reference, so it must outlive this object.
    explicit LegendaryLootDef(UserLegendaryHandler& handler) : handler(handler) { }
    void ReadData(const Json& record) override;

    std::int32_t Level = 0; // 0: not legendary
    std::int32_t EffectID = 0;
    std::int32_t ResetCurrencyID = 0;
    LootDef* GetLootDef() const;
    void SetLootDef(LootDef&);
    Hero* AsHero() override; // the item's
    LegendaryEffectDef* GetEffectDef() const; // or none
    std::vector<Ref<Effect>> ActiveEffects;
    double GetAdditiveBonus() const override { return 0; }
    double GetMultBonus() const override; // doubles with each level

    Quad UpgradeCost;
    Quad UpgradeFavorCost;
    Quad UpgradeFavorRequired;
    ResetCurrencyDef* GetResetCurrencyDef() const; // or none
    bool CanUpgradeCost() const;
    bool CanUpgradeFavourCost() const;
    bool CanUpgradeLevelCap() const;
    bool CanUpgrade() const { return CanUpgradeCost() && CanUpgradeFavourCost() && CanUpgradeLevelCap(); }

    base::Object& AsObject() override { return *this; }

private:
    UserLegendaryHandler& handler;
    // Weak, because the item holds this record by a Ref: a strong link back would keep both alive
    // for good.
    Weak<LootDef> loot;
};

}
