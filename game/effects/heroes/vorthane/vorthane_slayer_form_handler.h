#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// After one of his ultimates the hero is a slayer for a while: a companion who stands on the battlefield shows it, and
// the effect's buffs count. His figure in the formation looks different, and his ultimate rests.
class VorthaneSlayerFormHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override { EndForm(); }

private:
    FormationCharacter* Slayer() const; // the companion, or none
    Vector2 SlayerPosition() const;
    void ShowSlayer(bool);
    void Tell(TransformType);
    void BeginForm();
    void BecomeSlayer();
    void Transformed();
    void ChangeBack();
    void BecomeNormal();
    void EndForm(); // at once; nothing the second time

    void HeroAttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void HeroKilled(ActiveCampaignData&, Hero&);
    void HeroSlotChanged(ActiveCampaignData&, Hero&);
    void TransitionComplete() { ShowSlayer(isSlayer); }
    void SlotMoved(ActiveCampaignData&, Hero&);

    bool isSlayer = false;
    Weak<FormationCharacterAnimation> transformation; // while it runs
    engine::SimpleTimer duration;
};

}
