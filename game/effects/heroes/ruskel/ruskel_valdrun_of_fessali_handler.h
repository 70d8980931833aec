#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// A hero who attacks with Ruskel's blessing blesses the heroes beside him for a few seconds: they deal more damage.
// Ruskel's own attacks do so, too.
class RuskelValdrunOfFessaliHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;
    std::string GetEffectDescription(bool shortForm) const;
    std::string GetYsmorrandBonusDescription(bool shortForm) const;
    std::int32_t GetActiveFessaliCount() const; // blessed heroes and Ruskel himself
    void SetTimeFactor(float to) { timeFactor = to; } // of blessings that begin or are renewed

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    struct Blessing : base::Object {
        Ref<Effect> effect;
        Weak<OverlayGraphic> overlay; // fills up with time
        float seconds = 0;
        float passed = 0;
    };

    void AttackStarted(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void HeroMoved(ActiveCampaignData&, Hero&);
    void Update(float elapsed);
    void Bless(Hero&);
    void EndBlessing(Hero&);
    void EndAll();
    float BlessingTime(const Hero&) const;

    Dictionary<Weak<Hero>, Ref<Blessing>> blessed; // without Ruskel
    float timeFactor = 1;
    float allBlessedFor = 0; // seconds
};

}
