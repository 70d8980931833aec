#pragma once

#include "engine/core/simple_timer.h"
#include "game/battle/offline/i_offline_catch_up.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// In each new area Wexo spots a type of monsters, which he and the others then hurt more. His account remembers all
// types that he has seen.
class WexoStarfarersSpyglassHandler : public BaseActiveEffectKeyHandler, public IOfflineCatchUp
{
public:
    static std::string GetDescription(Hero*);
    void CatchUp(const OfflineSpan&) override;

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    std::string Describe() const;
    Symbol TypeIn(AreaLevel&) const;
    Symbol ChooseType(const AreaDef&) const;
    void AreaCompleted();
    void LeaveArea(ActiveCampaignData&, AreaLevel& to);
    void Look(Callback<void()> then);
    void AreaChanged(ActiveCampaignData&, AreaLevel& from, AreaLevel& to);
    void Favor(Symbol type);
    void UpdateDamage();
    void Remember(Symbol type);

    bool looksOut = false; // for a new type
    engine::SimpleTimer looking; // meanwhile the party waits
    Callback<void()> afterLook;
    Ref<Effect> favored; // the type of this area
    Ref<Effect> moreDamage;
};

}
