#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Base of what a surge of Ophri's wild magic may bring. Each stands at a key of the surge's effect, and acts when the
// surge names its index.
class OphriWildMagic : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;

    virtual void Begins(Vector2 place, float seconds) = 0;
    virtual void BeginsAgain(Vector2 place, float seconds) { Begins(place, seconds); } // before it has ended
    virtual void Ends() { }

    void ShowSmoke(Vector2, float depth); // of a transformation

private:
    void MagicStarted(ActiveCampaignData&, std::int32_t index, Vector2 place, float seconds);
    void MagicRestarted(ActiveCampaignData&, std::int32_t index, Vector2 place, float seconds);
    void MagicEnded(ActiveCampaignData&, std::int32_t index);
    bool IsMine(std::int32_t index) const;
};

}
