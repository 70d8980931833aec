#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Enough deaths of her favored foes in one area, and another key of the effect acts until its end.
class SylvathBattleFocusHandler : public BaseActiveEffectKeyHandler
{
public:
    bool BattleFocusActive() const { return focused; }
    Event<void()> OnBattleFocusChanged;

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    EffectKeyHandler* Focus() const; // or none
    void MonsterKilled(ActiveCampaignData&, Monster&);
    void AreaChanged();
    void SlotChanged(ActiveCampaignData&, Hero&, FormationSlot* from, FormationSlot* to);
    void Begin();
    void End();
    void Tint(FormationSlot*, bool focused) const;

    bool focused = false; // the key may have ended before this ability does
};

}
