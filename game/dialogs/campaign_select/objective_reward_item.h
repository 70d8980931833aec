#pragma once

#include "engine/display/node/display_tree.h"
#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

struct RewardItemLook {
    std::string AmountFont;
    float IconSize = 60;
    float TextWidth = 120;
    bool AmountOnRight = false;
    bool AmountUnknown = false;
};

// A reward of an adventure: its picture, and the amount or name below it or at its right.
class ObjectiveRewardItem : public engine::Drawable
{
public:
    void Init(AdventureRewardData& reward, QuellaneGameInstance* party, const RewardItemLook& look = {});
    void Init(CampaignDef& campaign, const RewardItemLook& look = {}); // its favor
    void Layout(float height = 0); // 0: as high as it likes
    void SetCheckmarkVisible(bool visible);
    void SetNoReward(bool crossed);
};

}
