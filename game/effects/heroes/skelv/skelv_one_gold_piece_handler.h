#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class SkelvOneGoldPieceHandler : public BaseActiveEffectKeyHandler
{
public:
    static bool GetHasOneGoldPiece(Hero*);
    static double GetUltLossChance(Hero*); // 0 to 1
    bool HasShinyGoldPiece() const;
    static Event<void(ActiveCampaignData&, Hero&, bool has)>& OnGoldPieceChanged() // in any party
    {
        static Event<void(ActiveCampaignData&, Hero&, bool)> event;
        return event;
    }

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
