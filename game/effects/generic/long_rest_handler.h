#pragma once

#include "engine/core/simple_timer.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// For a hero who is two persons in turn: the one who fights loses stacks, and the one who rests gains some for his next
// turn. The account remembers both numbers.
class LongRestHandler : public BaseActiveEffectKeyHandler
{
public:
    std::string GetEffectDescription(bool shortForm) const;

protected:
    void AddEffect() override;

private:
    bool Fights() const;
    void TimePasses();
    void ShowSeconds(std::int32_t left);
    void AdventureReset();
    void BeforeSwitch(ActiveCampaignData&, Hero&);
    std::int32_t RestingStacks() const;
    void SetStacks(std::int64_t active, std::int32_t resting);

    engine::SimpleTimer timer;
};

}
