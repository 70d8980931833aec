#pragma once

#include "engine/core/simple_tween.h"
#include "game/battle/formation/forward.h"
#include "game/battle/offline/i_offline_catch_up.h"
#include "game/effects/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"
#include "game/names.h"

namespace game
{

// After an area he may carry off all the party's gold. The number of its digits is added to his deposit, which the
// account keeps; each unit is a stack of the effect's second and third keys.
class WezzoOffshoreAccountingHandler : public BaseActiveEffectKeyHandler, public IOfflineCatchUp
{
public:
    void CatchUp(const OfflineSpan&) override;

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    class GoldShower;

    void SetBuffs();
    std::int32_t Deposited() const;
    void ShowDeposit(std::int32_t stacks);
    void Deposit(double stacks); // up to the limit
    std::int32_t GoldExponent() const;
    void AmountChanged(EffectKeyCollection&, EffectKey&);
    void AreaCompleted();
    void CarryOff(Callback<void()> done);
    void Walk(float x);
    void HasLeft();
    void StopGold();
    void Change(); // while Devrinna's ultimate lasts
    void ChangeBack();

    engine::SimpleTween walk;
    Callback<void()> onLeft; // the formation waits for it
    Ref<GoldShower> gold;
    bool hasChanged = false;
};

}
