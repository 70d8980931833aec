#pragma once

#include "engine/core/simple_timer.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Shows the fury that another key of the effect gathers, and lets it fade while nobody attacks the party.
class ZhelvannaRisingFuryHandler : public BaseActiveEffectKeyHandler
{
public:
    static std::int32_t GetCurrentFuryStacks(Hero*);
    static Event<void(ZhelvannaRisingFuryHandler&, std::int32_t fury)>& FuryStacksUpdated() // in any party
    {
        static Event<void(ZhelvannaRisingFuryHandler&, std::int32_t)> event;
        return event;
    }

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    std::int32_t Fury() const;
    void StacksUpdated();
    void CalmDown();
    void WaitForCalm();

    EffectStacks* stacks = nullptr; // may be none
    Weak<OverlayGraphic> overlay;
    engine::SimpleTimer calm;
};

}
