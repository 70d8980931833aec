#pragma once

#include "engine/core/simple_timer.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

enum class QuompType { None, Fighter_Orange, Ranger_Red, Bard_Green, Cleric_Yellow, Rogue_Pink, Wizard_Purple };

// The Quomps share a wagon. Three of them are outside: the first stands for the hero, the others are his companions.
// The party remembers them.
class QuompWagonHandler : public BaseActiveEffectKeyHandler
{
public:
    static std::optional<QuompType> TypeFromName(std::string_view); // "Wizard_Purple"
    void Init(EffectKey&) override;
    bool IsQuompTypeActive(QuompType) const;
    bool IsQuompTypePrimary(QuompType) const;
    void ShakeTheBox(); // others come out
    static Event<void()>& OnActiveQuompsChanged() // in any party
    {
        static Event<void()> event;
        return event;
    }

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void HeroMoved(ActiveCampaignData&, Hero&);
    void SkinChanged(ActiveCampaignData&, Hero&);
    void AttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    QuompType Leader() const; // the leader chosen by an upgrade
    void ShowQuomps();

    Dictionary<QuompType, std::int32_t> graphics; // of all that there are
    std::array<QuompType, 3> outside{}; // the first is the primary one
    engine::SimpleTimer skinDelay;
};

}
