#pragma once

#include "base/subscriptions.h"
#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/visuals/effects/effect_key_visual.h"

namespace game
{

// Draws the hero in grey, on whatever slot he stands.
class EffectGreyscale : public EffectKeyVisual
{
public:
    explicit EffectGreyscale(OstvarsGameController& controller) : controller(controller) { }
    void Start(Hero&) override;
    void Stop() override;

private:
    void HeroMoved(ActiveCampaignData&, Hero&);
    void GreySlot(FormationSlot*);

    OstvarsGameController& controller;
    base::Subscriptions listen;
    Hero* hero = nullptr;
    FormationSlot* greySlot = nullptr;
};

}
