#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Strengthens an ability for a while when the party has completed an area. Each kill there begins the time anew.
class HazzlebyJobsDoneHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;

protected:
    void AddEffect() override;

private:
    bool IsAreaComplete() const;
    void AreaChanged();
    void MonsterKilled();
    void BeginAnew();

    Ref<EffectDef> def;
    Ref<Effect> bonus; // none or ended: its time is up
};

}
