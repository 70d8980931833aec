#pragma once

#include "game/battle/heroes/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Keeps the heroes on its slots from dying: they get a part of their health, and its hero pays with a part of his. Then
// it needs a rest.
class ReviveWithHealthTransferHandler : public BaseActiveEffectKeyHandler
{
public:
    float TimeLeft() const { return timeLeft; } // seconds
    std::optional<double> WaitingTime() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void HeroDies(ActiveCampaignData&, Hero&);
    bool Protects(const FormationSlot&) const;
    void StartCooldown(Hero& revived);
    void EndCooldownEffects();
    void Update(float elapsed);

    Hero* source = nullptr;
    std::int32_t priority = 0; // among those who may save a hero
    float timeLeft = 0;
    std::vector<Ref<Effect>> cooldownEffects;
};

}
