#pragma once

#include "game/battle/formation/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Every few seconds Velmira's portent passes to other heroes beside her. While she is benched it waits.
class VelmiraPortentHandler : public BaseActiveEffectKeyHandler
{
public:
    float GetPortentTimeLeft() const; // seconds
    Quad GetTotalGivenPortentAmount() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override { RemovePortents(); }

private:
    void GivePortents();
    void GivePortentTo(Hero&);
    void RemovePortents();
    void HeroSlotChanged(ActiveCampaignData&, Hero&, FormationSlot* from, FormationSlot* to);
    void ShownTimeChanged();
    void AmountChanged();

    engine::SimpleTimer timer;
    EffectDef* portent = nullptr;
    Dictionary<Weak<Hero>, std::vector<Ref<Effect>>> given;
};

}
