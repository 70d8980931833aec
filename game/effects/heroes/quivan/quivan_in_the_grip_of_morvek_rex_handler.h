#pragma once

#include "engine/core/simple_timer.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace engine
{
class DrawableAnimator;
}

namespace game
{

// After so many base attacks of the party Morvek takes hold of the hero for a while: he has another form and name, and
// other keys of the effect act.
class QuivanInTheGripOfMorvekRexHandler : public BaseActiveEffectKeyHandler
{
public:
    QuivanInTheGripOfMorvekRexHandler();
    void Init(EffectKey&) override;
    static bool IsActive(Hero*);
    static Quad GetMorvekDuration(Hero*); // whole seconds left
    static Quad GetCurrentAttackCount(Hero*);

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    std::int32_t Attacks() const;
    void SetAttacks(std::int32_t);
    void AttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void Seize();
    void Release();
    void TurnBack();
    void SecondsChanged();
    void ShowGauge();
    void CircleHim();
    void HeroMoved(ActiveCampaignData&, Hero&);
    void RemoveMotes();

    engine::SimpleTimer grip;
    engine::SimpleTimer respite; // just after it
    bool inForm = false;
    Weak<OverlayGraphic> gauge;
    std::vector<Weak<engine::DrawableAnimator>> motes; // the motes that fly round him
};

}
