#pragma once

#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

class IEffectLevelSource : public base::Interface
{
public:
    virtual std::int32_t GetEffectLevel(ActiveCampaignData* campaign) const = 0;
    Event<void(IEffectLevelSource&)> OnLevelChanged;
};

// Nothing in the game makes one yet.
class DummyLevelSource : public base::Object, public IEffectLevelSource
{
public:
    std::int32_t GetEffectLevel(ActiveCampaignData*) const override;
    explicit DummyLevelSource(std::int32_t level); // a fixed level, never raises the event

private:
    const std::int32_t level;
};

}
