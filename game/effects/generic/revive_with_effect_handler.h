#pragma once

#include "game/battle/heroes/forward.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Brings back heroes of the party, and then needs a rest. As long as some whom it has revived live, its own hero is
// stronger. The party remembers who they are, by their slots.
class ReviveWithEffectHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;
    std::string GetDjinnDescription(bool shortForm) const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void HeroDies(ActiveCampaignData&, Hero&);
    void Remember(Hero&);
    bool Forget(Hero&); // false: it wasn't among them
    void RevivedChanged();
    void UpdateBonus();
    void KeyChanged(EffectKeyCollection&, EffectKey&);
    Quad PostStackBonus() const; // a factor
    void ReadRevived();
    void SaveRevived() const;
    void HeroSlotChanged(ActiveCampaignData&, Hero&);
    void Update(float elapsed);

    Hero* source = nullptr;
    Set<Weak<Hero>> revived;
    std::optional<OverlaySource> mark; // of those whom it has revived
    Ref<Effect> bonus; // of the source, while there are any
    std::int32_t savedSlots = 0; // until the party is loaded
    float timeLeft = 0;
};

}
