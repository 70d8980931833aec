#pragma once

#include "engine/data/data_def.h"
#include "game/app/forward.h"
#include "game/defs/effects/i_effect_has_static_bonus.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class TrialsPlayerDef : public engine::DataDef, public IEffectSource, public IEffectHasStaticBonus
{
public:
    double GetAdditiveBonus() const override;
    double GetMultBonus() const override;
    void ReadData(const Json& record) override;
    std::string Name() const; // short; empty for an open seat
    bool Open() const;
    bool Chosen() const;
    bool IsHostPlayer() const;
    bool IsActivePlayer() const;
    std::int32_t PlayerIndex() const;
    TrialsRoleDef* RoleDef = nullptr;
    HeroDef* GetHeroDef() const;
    EffectDef* GetEffectDef() const;
    bool CheckedIn = false;
    TrialsCampaignDef* Campaign = nullptr;
    std::int32_t Ilvls = 0;
    std::int32_t ServerBonusDPS = 0;
    std::int32_t ActiveAdventureDamageDPS = 0;
    std::int32_t ActiveDPS = 0;
    std::int32_t DPS() const;
    Quad ActiveTotalAdventureDamage;
    Quad AllDaysTotalZhavarrDamage;
    double ActiveAssaultEffectBonus = 0;
    Event<void()> OnDPSUpdated;
    void UpdateActiveAdventureDamage(QuellaneGameInstance*);
    void UpdateActivePlayer();

    base::Object& AsObject() override { return *this; }
};

}
