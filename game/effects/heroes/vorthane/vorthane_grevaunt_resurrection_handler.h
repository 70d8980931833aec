#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// After one of the hero's ultimates, or when he falls while it is ready, a companion walks onto the battlefield. He
// throws the monsters back, revives all heroes, and stays for a while, in which the effect's buffs count.
class VorthaneGrevauntResurrectionHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override { Leave(); }

private:
    FormationCharacter* Grevaunt() const; // or none
    Vector2 Post() const; // Grevaunt's place
    Vector2 Outside() const;
    void Show(bool);
    void WalkOn();
    void Arrived();
    void WalkOff();
    void Leave(); // at once; nothing the second time

    void Cast();
    void StrikeMonsters();
    void ShowWave(const FormationCharacter& from);
    void ReviveHeroes();
    static void Flash(FormationCharacter&, float seconds);
    void ShowSparks(const FormationCharacter&);

    void HeroAttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void HeroKilled(ActiveCampaignData&, Hero&);
    void HeroSlotChanged(ActiveCampaignData&, Hero&);
    void TransitionComplete();
    void SlotMoved();

    Quad damage; // to each monster
    bool isHere = false; // or on his way
    bool hasArrived = false;
    Weak<FormationCharacterAnimation> walk; // while it runs
    engine::SimpleTimer stay;
};

}
