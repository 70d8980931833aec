#pragma once

#include "game/battle/offline/i_offline_catch_up.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// With enough kills beside her partner, ultimates of the party and levels the hero becomes a Darklord: she has another
// form, and other keys of the effect act.
class DrusemaraSearchForTheCrownHandler : public BaseActiveEffectKeyHandler, public IOfflineCatchUp
{
public:
    void Init(EffectKey&) override;
    static std::string GetEnemiesProg(Hero*);
    static std::string GetLevelsProg(Hero*);
    static std::string GetUltsProg(Hero*);
    static bool IsInDarklordForm(Hero*);
    static bool IsPartnerInFormation(const Hero&);
    static Event<void(DrusemaraSearchForTheCrownHandler&)>& OnTransform() // in any party
    {
        static Event<void(DrusemaraSearchForTheCrownHandler&)> event;
        return event;
    }
    void CatchUp(const OfflineSpan&) override;

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    struct Goal {
        std::int32_t reached, needed;
        bool IsMet() const { return reached >= needed; }
        std::string Describe() const;
    };
    enum Task { Enemies, Levels, Ultimates };

    std::array<Goal, 3> Goals() const;
    static std::string Describe(Hero*, Task);
    void SetProgress(Task, std::int32_t);
    void MonsterKilled();
    void AttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void LevelChanged(ActiveCampaignData&, Hero&, std::int32_t level);
    void CheckGoals();
    void Transform();

    Weak<OverlayGraphic> overlay;
    bool wasUnlocked = false;
    bool changes = false; // into a Darklord, now or after an attack
    bool isDarklord = false;
};

}
