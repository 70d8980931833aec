#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// When no monster has hit the hero for a while, she runs off the field, and comes back with food and more monsters.
class ZhelvannaFindAFeastHandler : public BaseActiveEffectKeyHandler
{
public:
    static bool IsActive(Hero*);
    // How many monsters she may bring, and the chance in percent for the greater number.
    static std::pair<std::int32_t, std::int32_t> GetSpawnRange(Hero*);
    static float GetExtraChance(Hero*);

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    bool IsAbilityActive() const;
    double Monsters() const; // number of monsters to expect
    float Seconds(Symbol name, std::int32_t usual) const;
    void WaitForCalm();
    void HeroAttacked(ActiveCampaignData&, Hero&);
    void AttackEnded();
    void HeroLeft(ActiveCampaignData&, Hero&);
    void HeroRevived(ActiveCampaignData&, Hero&);
    void RunOut();
    void RunIn();
    void Arrive();
    void Run(bool out, Callback<void()> arrived);
    void BringMonsters();
    void ShowFood();
    void BeBack();

    engine::SimpleTimer calm;
    bool wantsToRun = false; // after her attack
    Weak<FormationCharacter> runner; // the figure that runs while she is away
    engine::SimpleTween way;
    engine::SimpleTimer away;
    Ref<ParticleSystem> food; // none in headless parties
};

}
