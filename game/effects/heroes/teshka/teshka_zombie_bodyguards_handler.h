#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Shows the zombies that stand beside the heroes whose damage Teshka shares, and how life flows from them to her.
class TeshkaZombieBodyguardsHandler : public BaseActiveEffectKeyHandler
{
public:
    static Quad GetUnsharedDamagePercent(Hero*);

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    class LifeStream;
    struct Bodyguard {
        Weak<FormationCharacter> Figure; // of the slot
        Ref<LifeStream> Stream;
    };

    void Update(float elapsed);
    std::vector<std::int32_t> Graphics() const; // by the number of the slot
    std::vector<FormationSlot*> GuardedSlots() const; // slots that should have a guard
    void Add(FormationSlot&);
    void Remove(FormationSlot&);
    void RemoveAll();
    void SkinChanged(ActiveCampaignData&, Hero&);
    void StandStill();
    void DamageAbsorbed(ActiveCampaignData&, Hero& guarded);

    Dictionary<FormationSlot*, Bodyguard> bodyguards; // none in headless parties
    FormationSlot* ownSlot = nullptr; // where their streams end
};

}
