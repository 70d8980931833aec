#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"
#include "game/effects/keys/i_active_effect_key_handler_target_count.h"

namespace game
{

// Heroes may play whatever the adventure says of them. The party remembers where they stood.
class ForceAllowValdrunHandler : public BaseActiveEffectKeyHandler, public IActiveEffectKeyHandlerTargetCount
{
public:
    void Init(EffectKey&) override;
    std::int32_t GetTargetCount(bool excludeOwner) const override; // heroes that couldn't play otherwise

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    bool HoldsHere() const;
    void PlaceAgain(std::int32_t heroID, std::int32_t slot);
    void RememberPlaces(ActiveCampaignData&, Hero&);

    std::vector<std::int32_t> heroIDs;
    bool allows = false;
};

// The same for all owned heroes of a tag.
class ForceAllowValdrunByTagHandler : public BaseActiveEffectKeyHandler, public IActiveEffectKeyHandlerTargetCount
{
public:
    void Init(EffectKey&) override;
    std::int32_t GetTargetCount(bool excludeOwner) const override;

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    bool HoldsHere() const;

    std::vector<std::int32_t> heroIDs;
    Ref<Effect> allowance;
};

}
