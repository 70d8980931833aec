#pragma once

#include "game/effects/generic/generic_debuff_on_attack_active_effect_key_handler.h"

namespace game
{

// Merovin is angry while any hero of the party is dead or looks dead. Only then do his attacks put the debuffs on
// monsters.
class MerovinSurpriseMoodAngryHandler : public GenericDebuffOnAttackActiveEffectKeyHandler
{
public:
    static std::string GetDescription(Hero*); // empty without the ability
    bool IsAngryActive() const { return angry; }
    Color AttackTint() const; // of his missiles while he is angry
    // The colour of a hero's mood. The data may name other colours, and other upgrades that decide it.
    static Color MoodTint(Hero&, const Json& data);
    // Raised for all parties.
    static Event<void(ActiveCampaignData&)>& OnAngryStateChanged()
    {
        static Event<void(ActiveCampaignData&)> event;
        return event;
    }

protected:
    void AddEffect() override;
    void RemoveEffect() override;
    void CampaignEvents_PreAttemptingMonsterHit(
        ActiveCampaignData&, Hero&, Monster&, HeroAttackInstance&, Quad& damage, HitType) override;
    void CampaignEvents_HeroAttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&) override;

private:
    void HeroesChanged();
    void SetAngry(bool);

    bool angry = false;
};

}
