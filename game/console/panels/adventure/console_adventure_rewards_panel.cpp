/*
 * Turns one adventure's rewards into a row of marked items and fits it to a given width. Init
 * chooses the rewards and notes in hasUnearned whether one is still to be earned; Layout scales
 * the items, places them and sets the size that Width and Height return. Both work on the same
 * pool of items, so Layout has to follow Init.
 */
#include "game/console/panels/adventure/console_adventure_rewards_panel.h"

#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/adventure_reward_data.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/dialogs/campaign_select/objective_reward_item.h"
#include "game/user/party/user_instance_objective_handler.h"

namespace game
{

namespace
{

constexpr float height = 80, gap = 40;

}

void ConsoleAdventureRewardsPanel::Init(QuellaneGameInstance& party, AdventureDef& adventure)
{
    const AdventureDef* const current = party.ObjectiveHandler().CurrentAdventure();
    const bool isCurrent = current && current->ID == adventure.ID;
    RemoveAllChildren();
    shown = 0;
    hasUnearned = false;
    const auto add = [&](auto& reward, auto&&... of) {
        // Items are kept from one Init to the next, and a new one is made when the pool runs out:
        // three rewards after five reuse three items and leave two unused.
        if (shown == items.size())
            items.push_back(New<ObjectiveRewardItem>());
        ObjectiveRewardItem& item = *items[shown++];
        item.Init(reward, of..., {.AmountOnRight = true, .AmountUnknown = adventure.IsRepeatable() && !isCurrent});
        // A reused item may still bear the marks of its last reward.
        item.SetNoReward(false);
        item.SetCheckmarkVisible(false);
        addChild(&item);
        return &item;
    };
    bool showsFavor = false;
    for (const Ref<AdventureRewardData>& reward :
        adventure.Completed(party) ? adventure.RepeatRewards(party) : adventure.Rewards(&party)) {
        const bool isKnown = reward->IsKnownHero(),
                   isUnearned = isCurrent && !isKnown && !adventure.LocalComplete(party);
        ObjectiveRewardItem* const item = add(*reward, &party);
        item->SetNoReward(isUnearned);
        item->SetCheckmarkVisible(isKnown);
        hasUnearned |= isUnearned;
        showsFavor |= reward->Type == RewardType::ResetCurrency;
    }
    CampaignDef* const campaign = adventure.GetCampaignDef();
    // The campaign's favor gets its own item unless a reward has already shown it.
    if (campaign && campaign->GetResetCurrency() && !showsFavor)
        add(*campaign);
}

void ConsoleAdventureRewardsPanel::Layout(float mostWidth)
{
    std::vector<engine::Arrangement> row;
    for (std::size_t i = 0; i < shown; ++i) {
        items[i]->SetScale(1);
        // An item 160 high gets a scale of 0.5; the lower bound of 1 prevents a division by zero.
        items[i]->SetScale(height / std::max(items[i]->Height(), 1.f));
        row.emplace_back(items[i]);
    }
    size = engine::Row(gap, row).PlaceAt({});
    SetScale(std::min(1.f, mostWidth / std::max(size.x, 1.f)));
    size *= Scale();
}

}
