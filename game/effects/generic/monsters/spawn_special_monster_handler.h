#pragma once

#include "game/effects/core/active_effect_key_handler.h"
#include "game/names.h"

namespace game
{

// A special monster comes when so many of another kind were killed. The count begins anew when it dies.
class SpawnSpecialMonsterHandler : public ActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void MonsterKilled(ActiveCampaignData&, Monster&);
    void StopSpawner();
    Ref<MonsterDef> NextMonster(AreaLevel&) const; // none while it is there

    std::int32_t specialID = 0;
    std::int32_t countedID = 0;
    std::int32_t killsNeeded = 0; // 0: its condition isn't known, and it never comes
    std::int32_t killsLeft = 0;
};

}
