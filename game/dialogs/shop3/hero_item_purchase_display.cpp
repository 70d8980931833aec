/*
 * Lists the packs on offer that contain the hero of the shown item. Init borrows a row for each
 * deal it finds, fills it and gives it to the list; Layout stacks the rows below the title, and
 * Clear returns them. The owner must set OnPackClicked and OnPurchased before Init, because they
 * are copied into the rows there.
 */
#include "game/dialogs/shop3/hero_item_purchase_display.h"

#include "engine/display/scaling_text.h"
#include "engine/foundation/engine_settings.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/premium_item_def.h"
#include "game/defs/items/rarity.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/shop3/pack_row.h"
#include "game/game_text.h"
#include "game/user/account/shop_display_item_def.h"
#include "game/user/account/shop_item_def.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_package_deals_handler.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr float gap = 8; // at every scale
constexpr Rarity tints[]{Rarity::Rare, Rarity::Epic, Rarity::Legendary}; // further tints are white

}

HeroItemPurchaseDisplay::HeroItemPurchaseDisplay()
    : title(New<engine::ScalingText>()),
      list(New<MultiItemDisplay<PackRow>>())
{
    title->SetText(game::Text("valdrun_packs"_sym, "Comes with") + ":", "Verdana16");
    title->SetTint(UIConstants::LighterGrey);
    addChild(title);
    addChild(list);
}

void HeroItemPurchaseDisplay::Init(ShopDisplayItemDef& shown)
{
    Clear();
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    // The item's TypeID is read as a hero ID. Without such a hero the display keeps its title and
    // has no rows.
    HeroDef* const hero = definitions.GetHeroDefByID(shown.Item->TypeID);
    if (!hero)
        return;
    const UserPackageDealsHandler& deals = UserData::Instance().PackageDealsHandler();
    for (const std::int32_t id : hero->HeroPackIDs) {
        PremiumItemDef* const deal = deals.GetDealByPremiumItem(id);
        if (!deal)
            continue;
        // The index counts rows made, not pack IDs, so a pack without a deal uses up no tint. With
        // four deals the rows are tinted Rare, Epic, Legendary and white.
        const std::size_t index = rows.All().size();
        PackRow& row = rows.Add();
        row.OnPackClicked = OnPackClicked;
        row.OnPurchased = OnPurchased;
        row.SetRowTint(index < std::size(tints) ? ShopDisplayItemDef::RarityColors(tints[index]) : Color::White);
        row.Init(*deal, {}, 0, deal->GetContentsText(hero, definitions.GetChestTypeDefByID(hero->GoldChestID)));
        row.ClickOnHover = engine::IsConsole();
    }
    list->Init(rows.All());
    if (rows.All().empty())
        return;
    // The last row carries the banner and the first is clicked as if by the player. With a single
    // deal both are the same row.
    rows.All().back()->ShowBanner(game::Text("shop_best_value"_sym, "Best Value"));
    rows.All().front()->Clicked();
}

void HeroItemPurchaseDisplay::Layout(float width, float scale)
{
    title->LayoutLine(0, scale, 1);
    for (const Ref<PackRow>& row : rows.All())
        row->Layout(width, 0, scale);
    // A row as wide as the list leaves no room for another beside it, so the rows end up below one
    // another.
    list->LayoutSize(gap, width);
    list->SetPosition({0, title->TextHeight() + gap});
    height = list->Y() + list->Height();
}

void HeroItemPurchaseDisplay::Clear()
{
    // Goes before Return, since the list holds plain pointers to the lent rows.
    list->Clear();
    rows.Return();
}

engine::GamepadElements HeroItemPurchaseDisplay::GetAllGamepadElements() const
{
    return {rows.All().begin(), rows.All().end()};
}

}
