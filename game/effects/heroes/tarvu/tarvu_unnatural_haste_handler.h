#pragma once

#include "game/battle/campaign_event_types.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// When an area is completed the party may skip the next ones, which costs some of his sprint stacks. He leaps ahead.
class TarvuUnnaturalHasteHandler : public BaseActiveEffectKeyHandler
{
public:
    std::string GetEffectDescription(bool shortForm) const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    struct Skips {
        float chance = 0; // 0 to 1
        std::int32_t areas = 1; // else one less
    };

    Skips ReadSkips() const;
    void KeyAmountChanged(EffectKeyCollection&, EffectKey&);
    void DescribeSkips();
    void AreaCompleted();
    double ConsumedPart() const;
    void AreaSkipped(bool isRealSkip);
    void AdventureReset();
    void SprintStacksChanged();
    void BonusLevels(ActiveCampaignData&, std::int32_t from, std::int32_t to, AreaSkipSourceFlag);
    void JumpOff(Callback<void()> done);
    void JumpIn(Callback<void()> done);
    void RemoveJumps();

    std::int32_t unpaid = 0; // sprint stacks for the skips that wait
};

}
