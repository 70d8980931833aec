#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Base of the abilities whose stacks join the synergy of the Quessan heroes. Their maximum grows with the party's
// highest area, and a new area takes a part of them.
class QuessanSynergyHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void AddStacks(std::int64_t);
    virtual std::int64_t StacksInTime(std::int32_t seconds) const = 0; // stacks for time that wasn't played

    // The stacks lie on another key of the effect.
    virtual EffectStacks* SynergyStacks() const; // or none
    virtual std::int64_t Maximum() const;
    virtual std::int64_t Lost(std::int64_t count) const; // of so many stacks, in a new area
    virtual double LeftInNewArea(std::int64_t count) const;

private:
    void UpdateMaximum();
    void AreaChanged(ActiveCampaignData&, AreaLevel& from, AreaLevel& to);
    void AreaSeconds(ActiveCampaignData&, std::int32_t area, std::int32_t seconds);
    void AreasCompleted(ActiveCampaignData&, std::int32_t from, std::int32_t to, std::int32_t count);
};

// The same for stacks of the ability's own key.
class OwnQuessanSynergyHandler : public QuessanSynergyHandler
{
protected:
    EffectStacks* SynergyStacks() const override { return effectStacks; }
    std::int64_t Maximum() const override;
    std::int64_t Lost(std::int64_t count) const override;
    double LeftInNewArea(std::int64_t count) const override;

private:
    std::int32_t PercentKept() const; // in a new area
};

}
