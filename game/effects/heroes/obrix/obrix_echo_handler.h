#pragma once

#include "game/effects/heroes/obrix/obrix_echo.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Obrix's echo heals her while monsters attack her. What happened to her in an area decides which bonus she has in the
// next one: Amplification if she was attacked, else Resolution at the party's frontier.
class ObrixEchoHandler : public BaseActiveEffectKeyHandler
{
public:
    std::string GetEchoEffectDetailsDesc(bool shortForm) const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    struct Bonus {
        Ref<Effect> Given; // none without a definition
        bool Active = false;
    };

    Bonus MakeBonus(std::int32_t effect, IEffectOwner& on) const;
    EffectKeyQueryParams OwnKeys() const;
    void UpdateResolution() const;
    void UpdateAmplification() const;
    static void Start(Bonus&);
    static void Stop(Bonus&);
    bool IsAtFrontier(std::int32_t level) const;
    void AreaChanged(ActiveCampaignData&, AreaLevel& from, AreaLevel& to);
    void HeroAttacked(ActiveCampaignData&, Hero&);
    void AttackersChanged(ActiveCampaignData&, Hero*, FormationSlot&, std::int32_t, AttackingMonsterChangeType);
    void QuestChanged(ActiveCampaignData&, AreaLevel&, const std::vector<EffectKey*>& by);
    void AreasCompleted(ActiveCampaignData&, std::int32_t from, std::int32_t to, std::int32_t count);
    void AliveChanged();
    void SlotChanged(ActiveCampaignData&, Hero&, FormationSlot* from, FormationSlot* to);
    void NumMonstersChanged() { monstersChanged = true; }
    void Update(float elapsed);

    Ref<ObrixEcho> echo;
    Bonus resolution, amplification, healing;
    bool atFrontier = false; // of the areas
    bool isAttacked = false;
    bool wasAttacked = false; // in this area
    bool monstersChanged = false;
};

}
