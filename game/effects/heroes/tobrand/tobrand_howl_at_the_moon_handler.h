#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// A moon goes through its phases above the hero, each as long as the key's data say. His ultimate is ready at full moon
// at the latest.
class TobrandHowlAtTheMoonHandler : public BaseActiveEffectKeyHandler
{
public:
    static std::string GetCurrentMoonPhase(Hero*);
    static float GetTimeTillNextMoonPhase(Hero*); // seconds
    // Raised for all parties. Keys have an amount for each phase, under the phase's name.
    static Event<void(ActiveCampaignData&, Symbol phase)>& MoonPhaseChanged()
    {
        static Event<void(ActiveCampaignData&, Symbol)> event;
        return event;
    }

protected:
    void AddEffect() override;

private:
    float SecondsOf(std::size_t phase) const;
    std::size_t PhaseAfter(std::size_t phase) const; // the next that has a time, else itself
    void BeginNextPhase();
    void SecondsPassed();
    float SecondsTillFullMoon() const;
    void ShowEyes(); // or hides them
    void HeroSkinChanged(ActiveCampaignData&, Hero&);

    std::size_t phase = 0; // new moon
    engine::SimpleTimer timer; // until the next one
    Weak<OverlayGraphic> moon;
    Weak<OverlayGraphic> eyes; // around full moon
};

}
