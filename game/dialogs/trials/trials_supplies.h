#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/display_tree.h"
#include "game/defs/forward.h"
#include "game/hud/topbar/active_buff_box.h"
#include "game/names.h"

namespace engine
{
class LeftRightButtons;
template <class TData, class TClip>
class ScrollWindow;
}

namespace game
{

class InventoryItem;

// Potions for the trials and where to get more; below them what helps the party now. Its place is the upper right
// corner.
class TrialsSupplies : public engine::Drawable
{
public:
    TrialsSupplies();
    void Init(TrialsCampaignDef& of);
    void Layout(float toRoom); // as far as it may reach to the left
    Callback<void()> OnPotionUsed; // the campaign has changed

private:
    template <class T>
    using BonusRows = std::array<std::vector<T>, 2>; // of heroes and of potions

    void ShowPotions();
    void PlacePotions();
    Ref<InventoryItem> ItemOf(BuffDef* const& kind);
    void KeepItem(InventoryItem*) { }
    void TurnPotions(bool right);
    void ShowBonuses();
    void MakeBonuses();
    void PlaceBonuses();
    void PotionUsed() { OnPotionUsed(); }
    void OpenChests();
    void GoShopping();

    Ref<engine::Drawable> frame;
    Dictionary<std::int32_t, Ref<InventoryItem>> potions; // by id
    std::vector<BuffDef*> kinds;
    Ref<engine::ScrollWindow<BuffDef*, InventoryItem>> list; // scrolls sideways
    Ref<engine::LeftRightButtons> arrows; // unless all fit
    float room = 1000;
    Ref<engine::DrawableButton> chestButton;
    Ref<engine::DrawableButton> shopButton;
    BonusRows<ActiveBuffBoxInfo> shownBonuses;
    BonusRows<Ref<ActiveBuffBox>> bonuses;
    TrialsCampaignDef* campaign = nullptr;
};

}
