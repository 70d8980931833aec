#pragma once

#include "engine/core/simple_timer.h"
#include "game/effects/keys/base_active_effect_key_handler.h"
#include "game/names.h"

namespace game
{

class ZhavarrHead;
class ZhavarrHealthBarHandler;

// The fight against Zhavarr. His body, the monster that the effect comes from, stays hidden; two of his heads fight at
// a time and are exchanged every few seconds. When all are dead at once he dies.
class ZhavarrHandler : public BaseActiveEffectKeyHandler
{
public:
    ZhavarrHead* GetMainHead() const; // or none
    ZhavarrHead* GetSecondaryHead() const; // or none
    std::vector<ZhavarrHead*> GetReadyHeads() const;
    void SwapHeads(bool instant);

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void ActivateOne(bool main, bool instant);
    void HeadKilled();
    void HeadRevived();
    void ShowBody(bool);

    Weak<Monster> body;
    std::vector<Ref<ZhavarrHead>> heads;
    std::vector<ZhavarrHead*> activeHeads; // since the last swap
    Ref<ZhavarrHealthBarHandler> healthBar;
    engine::SimpleTimer swapTimer;
};

}
