#pragma once

#include "engine/data/data_def.h"
#include "game/app/forward.h"
#include "game/defs/effects/i_effect_has_static_bonus.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// A seat of a trials campaign, which owns it.
class TrialsPlayerDef : public engine::DataDef, public IEffectSource, public IEffectHasStaticBonus
{
public:
    explicit TrialsPlayerDef(TrialsCampaignDef& campaign) : Campaign(&campaign) { }

    double GetAdditiveBonus() const override { return 0; }
    double GetMultBonus() const override { return Ilvls * 0.004 + 1; }
    void ReadData(const Json& record) override;
    std::string Name() const; // short; empty for an open seat
    bool Open() const { return !name; }
    bool Chosen() const { return RoleDef && hero; }
    bool IsHostPlayer() const;
    bool IsActivePlayer() const;
    std::int32_t PlayerIndex() const;
    TrialsRoleDef* RoleDef = nullptr;
    HeroDef* GetHeroDef() const { return hero; }
    EffectDef* GetEffectDef() const; // what the hero adds to trials, or none
    bool CheckedIn = false;
    TrialsCampaignDef* Campaign;
    std::int32_t Ilvls = 0;
    std::int32_t ServerBonusDPS = 0;
    std::int32_t ServerDPS = 0;
    // Only in this user's own seat: what his party does now.
    std::int32_t ActiveAdventureDamageDPS = 0;
    std::int32_t ActiveDPS = 0;
    std::int32_t DPS() const { return std::max(ServerDPS, ActiveDPS); }
    Quad ActiveTotalAdventureDamage;
    Quad TodayTotalZhavarrDamage;
    Quad AllDaysTotalZhavarrDamage;
    Quad GetTodayBonusZhavarrDamage(float secondsLeftToday) const; // what a whole day at ServerDPS would add
    double ActiveAssaultEffectBonus = 0;
    Event<void()> OnDPSUpdated;
    void UpdateActiveAdventureDamage(QuellaneGameInstance*);
    void UpdateActivePlayer();

    base::Object& AsObject() override { return *this; }

private:
    std::optional<std::string> name;
    HeroDef* hero = nullptr;
    Quad serverAdventureDamage;
    Quad activeAdventureDamage;
};

}
