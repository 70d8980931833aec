#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"
#include "game/hud/forward.h"

namespace game
{

// Shows an ability as a box above the battle, as if it were a buff: with texts of its own ("fake_buff_display"), or
// with the ability's description for a key with "show_description_under_buff_key" in its data.
class FakeBuffDisplayHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void ShowBox();
    void UpdateBox();
    void RemoveBox();
    void HeroSlotChanged(ActiveCampaignData&, Hero&);
    bool HasOwnTexts() const;
    std::string Describe(const Json& templateText) const;

    Weak<ActiveBuffBox> box;
    bool isWanted = false;
};

}
