#pragma once

#include "game/battle/formation/forward.h"
#include "game/effects/core/active_effect_key_handler.h"

namespace game
{

// Copies the formation abilities of the hero in a slot, stronger or weaker. A copy is active while the ability
// is. No key brings it up: its maker calls Setup, Init and Add, and Remove at the end.
// Nothing in the game makes one yet.
class DuplicateFormationAbilities : public ActiveEffectKeyHandler
{
public:
    // The source hero's own abilities aren't copied. 100 percent copies at full strength.
    void Init(EffectKey& parent, IEffectSource&, Hero& sourceHero, FormationSlot& target, double percent);

protected:
    void AddEffect() override;
    void RemoveEffect() override { CleanUp(); }

private:
    void HeroChanged();
    void CleanUp();
    void AddAbility(Effect&);
    void RemoveAbility(Effect&);
    void CheckAbilityActive(ActiveCampaignData&, Effect&);

    IEffectSource* copySource = nullptr;
    Hero* sourceHero = nullptr;
    FormationSlot* target = nullptr;
    double percent = 100;
    bool isUserAction = false;
    Weak<Hero> copied; // the hero in the slot
    Dictionary<Weak<Effect>, Ref<Effect>> copies; // by the ability
    base::Subscriptions listenToHero;
};

}
