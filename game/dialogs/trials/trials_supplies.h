#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/display_tree.h"
#include "game/defs/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

class ActiveBuffBox;
class InventoryItem;

// Potions for the trials and where to get more; below them what helps the party now. Its place is the upper right
// corner.
class TrialsSupplies : public engine::Drawable
{
public:
    TrialsSupplies();
    void Init(TrialsCampaignDef& of);
    Callback<void()> OnPotionUsed; // the campaign has changed

private:
    void ShowPotions();
    void ShowBonuses();
    void AddBonus(const ActiveBuffBoxInfo& info, std::size_t row);
    void PotionUsed() { OnPotionUsed(); }
    void OpenChests();
    void GoShopping();

    Ref<engine::Drawable> frame;
    Dictionary<std::int32_t, Ref<InventoryItem>> potions; // by id
    Ref<engine::DrawableButton> chestButton;
    Ref<engine::DrawableButton> shopButton;
    std::array<std::vector<Ref<ActiveBuffBox>>, 2> bonuses; // of heroes and of potions
    TrialsCampaignDef* campaign = nullptr;
};

}
