#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// The key's targets attack faster while a monster of certain kinds lives.
class AttackSpeedIncreaseWhileMonsterActiveHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;
    void KeyRemoved(EffectKey&) override { Stop(); } // the next pass gives it to those who are left

protected:
    void AddEffect() override;
    void RemoveEffect() override { Stop(); }

private:
    void Update();
    void Stop();

    std::vector<std::int32_t> monsterIds;
    Ref<EffectDef> faster;
    std::vector<Ref<Effect>> running; // one for each target
};

}
