/*
 * Offers the click skins that are not active as cards in a scrolling list. UpdateSkins must run
 * before a card can be pressed, since it stores the controller that SwapButtonPressed uses. The
 * list fills its cards through FillCard, and a press closes the panel and swaps the skin.
 */
#include "game/hud/bottombar/swap_click_damage_skin_panel.h"

#include "engine/ui/scroll/scroll_window.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/items/click_skin_def.h"
#include "game/hud/bottombar/click_damage_skin_item.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_click_skin_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t width = ClickDamageSkinItem::FixedWidth, height = ClickDamageSkinItem::FixedHeight;
constexpr std::int32_t maskLayer = 39; // it lies above other lists

}

// The list is made first and passed on, so that the base and the member refer to the same one.
SwapClickDamageSkinPanel::SwapClickDamageSkinPanel() : SwapClickDamageSkinPanel(*New<List>(maskLayer)) { }

SwapClickDamageSkinPanel::SwapClickDamageSkinPanel(List& list) : CardPanel(list), list(list)
{
    list.LendFromPool(Bind<&SwapClickDamageSkinPanel::FillCard>(this));
}

void SwapClickDamageSkinPanel::UpdateSkins(OstvarsGameController& to, std::span<const Ref<ClickSkinDef>> skins)
{
    controller = &to;
    // Plain pointers: the skins must live as long as the list shows them.
    std::vector<ClickSkinDef*> others;
    for (const Ref<ClickSkinDef>& skin : skins)
        if (!skin->Active)
            others.push_back(skin);
    list.SetItems(others, width, height);
    // Read only after SetItems, so that Arrange gets the cards of the new skins.
    const auto cards = list.ScrollPane().Items();
    Arrange(std::vector<engine::ScrollEntry*>(cards.begin(), cards.end()), {width, height});
}

void SwapClickDamageSkinPanel::FillCard(ClickDamageSkinItem& card, ClickSkinDef* const& skin)
{
    card.Init(*skin, Bind<&SwapClickDamageSkinPanel::SwapButtonPressed>(this));
}

void SwapClickDamageSkinPanel::SwapButtonPressed(ClickSkinDef& skin)
{
    Close();
    controller->GetUserData().ClickSkinHandler().SwapSkin(skin);
}

}
