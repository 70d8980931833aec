#pragma once

#include "engine/display/play_with_callback.h"
#include "game/battle/heroes/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class YembraWeretigerHandler;

// While Yembra's ultimate lasts, her tigers attack by themselves. Then they leave, and she takes off her mask: that
// goes on when the ability has ended.
class YembraUltimateHandler : public BaseActiveEffectKeyHandler
{
public:
    Callbacks<void()> OnReturnedFromUltimate; // once

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    struct Tiger {
        float untilAttack = 0; // seconds
        bool attacking = false;
    };

    void Update(float elapsed);
    void Attack(std::int32_t index);
    void Attacked(std::int32_t index, HeroAttackInstance&);
    void DropGold(Monster&);
    void Leave(std::int32_t index) const;
    void HeroSlotChanged(ActiveCampaignData&, Hero&);

    void WaitForFigure();
    void Return();
    void Returned();
    void ForgetWhenDone();

    std::vector<Tiger> tigers;
    Weak<YembraWeretigerHandler> heldCurse; // its time stands still; nobody finds it while she is benched
    bool returning = false;
    std::optional<std::uint32_t> returnPause; // of her attacks
    base::Subscriptions untilFigureIsFree;
    engine::ManagedAnimationCallbackSet plays;
};

}
