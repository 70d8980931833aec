#pragma once

#include "engine/core/simple_timer.h"
#include "game/effects/heroes/varrathon/varrathon_imitation_ability.h"

namespace game
{

// A buff that counts while a monster of the imitated kind is there, and for a while after the last one.
class VarrathonPerfectImitationTargetAliveBuffHandler : public VarrathonImitationAbility
{
public:
    VarrathonPerfectImitationTargetAliveBuffHandler();
    static std::int32_t GetPerfectImitationTargetAliveTimer(Hero*); // seconds since the last one

protected:
    void AddEffect() override;
    void RemoveEffect() override;
    void Imitates(const std::optional<std::string>& monster) override;

private:
    void MonstersChanged();
    void SetBuff(bool);

    std::optional<std::string> imitated;
    bool isOn = false;
    engine::SimpleTimer away; // none of them is there
};

}
