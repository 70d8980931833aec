#pragma once

#include "engine/display/forward.h"
#include "engine/ui/dialogs/dialog.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class SeasonsDialog : public engine::Dialog
{
public:
    explicit SeasonsDialog(engine::Drawable* parentClip);
    void Show(bool isOpenOnCampaignMap); // opens when the season's details have come
    void SelectRewardsTab();
    void SelectBonusRewardsTab();
    void GoToRewardInRewardShop(std::int32_t rewardID);
    void RefreshTopRightItems();
    static Color RarityColor(Rarity rarity);
    static Color QuestColor(SeasonChallengeType type);
};

}
