#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Ossel's ultimate calls meteors that circle over the hero. Each of his base attacks hurls one of them.
class OsselMeteorHandlerV2 : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void Summon(); // until all are there
    void AddMeteor();
    void HeroAttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void Shoot();
    Vector2 Place(std::size_t index) const; // seen from the middle of the way, on the ground
    void Update(float elapsed);
    void HeroSkinChanged(ActiveCampaignData&, Hero&);
    Ref<engine::Drawable> MakeMeteor() const; // appears with a flash
    void Hide(); // until the next Update

    std::vector<Ref<engine::Drawable>> meteors; // none for those that aren't shown; the last flies first
    std::int32_t coming = 0;
    engine::SimpleTimer summoning;
    float orbiting = 0; // seconds
};

}
