#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Attacks of heroes around him give his next attack more parts. With upgrades, what they kill makes it stronger, and
// some of that strength stays when he doesn't kill.
class FeswickExtraAttacksHandler : public BaseActiveEffectKeyHandler
{
public:
    std::string GetDescription() const;
    std::string GetExtraDamageDescription() const;
    // To be called by listeners of OnAnimationSequenceFinished: the attack goes on for one more part, with so many
    // percent more damage.
    static void AddPart(HeroAttackInstance&, Quad percent);

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void AttackStarted(HeroAttackInstance&, StartParams&);
    void PartFinished(HeroAttackInstance&);
    void AttackEnded(HeroAttackInstance&);
    void OtherAttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void MonsterKilled(ActiveCampaignData&, Monster&, const LastHitInfo&);
    void MonsterHit(ActiveCampaignData&, Hero&, Monster&, HeroAttackInstance&, const DamageResult&);
    void SlotChanged(ActiveCampaignData&, Hero&);
    bool Helps(Hero*) const;
    void ForgetHelp();
    EffectKeyHandler* ExtraDamage() const; // these two: keys of the upgrades that add damage, or none
    EffectKeyHandler* LingeringDamage() const;
    void ShowHelp();
    void ShowCount(Weak<OverlayGraphic>& shown, std::int32_t graphicID, std::int32_t count, const OverlayDef& look);

    // Collected for his next attack
    std::int32_t otherAttacks = 0;
    std::int32_t extraAttacks = 0;
    std::int32_t kills = 0;

    std::int32_t partsLeft = 0; // of the running attack
    std::int32_t partsAdded = 0; // to the running attack
    Quad extraPercent; // of the last attack
    Quad lingeringPercent; // the part of it that the next attack keeps
    Weak<HeroAttackInstance> attack; // the running one
    base::Subscriptions whileAttacking;
    Weak<OverlayGraphic> attacksOverlay;
    Weak<OverlayGraphic> damageOverlay;
};

}
