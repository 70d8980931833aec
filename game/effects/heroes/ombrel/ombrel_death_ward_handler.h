#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class ReviveWithHealthTransferHandler;

// Gives effects to those whom Ombrel revives, and counts the party's haunted deaths. The effect's first key does the
// reviving.
class OmbrelDeathWardHandler : public BaseActiveEffectKeyHandler
{
public:
    static std::string GetCurrentCooldownDescription(Hero*);
    static std::optional<float> GetTotalCooldownTime(Hero*); // seconds

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    static const ReviveWithHealthTransferHandler* FindRevival(Hero*); // or none
    const ReviveWithHealthTransferHandler* Revival() const;
    void Count(std::int32_t deaths);
    void AppearsDeadChanged() { Count(1); }
    void AreaSeconds(ActiveCampaignData&, std::int32_t area, std::int32_t seconds);
    void HeroRevived(ActiveCampaignData&, Hero& reviver, Hero& revived);
    void Update();

    Dictionary<Weak<Hero>, std::vector<Ref<Effect>>> given;
    std::int32_t shownSeconds = 0; // of the cooldown
};

}
