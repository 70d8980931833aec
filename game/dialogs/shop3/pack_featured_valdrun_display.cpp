/*
 * Builds a panel with a title, a framed portrait of a pack's hero and, for flash sales, a list of
 * the parts of the loot that are the hero's. Init chooses the portrait and the text, Layout places
 * them, and the text's measured height decides where it goes, so Layout has to follow Init.
 * NameOfPart judges one loot entry at a time, and its empty result keeps an entry out of the list.
 */
#include "game/dialogs/shop3/pack_featured_valdrun_display.h"

#include "engine/core/util/utils_text.h"
#include "engine/display/scaling_text.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/cropped_console_portrait.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_feat_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/items/premium_item_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/game_text.h"
#include "game/user/account/shop_display_item_def.h"
#include "game/user/account/shop_item_def.h"
#include "game/user/features/chest_loot_details.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

// Unscaled. Layout multiplies these by its scale, while the frame's line stays 2 wide at every
// scale.
constexpr float portraitWidth = 120, fullHeight = 170, gap = 8;

// Empty for what isn't the hero's.
std::string NameOfPart(const ChestLootDetails& loot, std::int32_t heroID)
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    // An ID without a definition gives null, which counts as not the hero's.
    const auto isHis = [heroID](const auto* def) { return def && def->HeroID == heroID; };
    switch (loot.Type) {
    case LootType::Loot:
        return isHis(definitions.GetLootDefByID(loot.AddLootID))
            ? game::Text("golden_epic_equipment"_sym, "Golden Epic Equipment")
            : "";
    case LootType::Hero:
        return loot.AddHeroID == heroID ? game::Text("valdrun_unlock"_sym, "Valdrun Unlock") : "";
    case LootType::Chest: {
        const ChestTypeDef* const chest = definitions.GetChestTypeDefByID(loot.AddChestID);
        // Of a hero chest only the first hero is compared.
        return chest && chest->IsHeroChest() && chest->Heroes.front() == heroID ? game::Text("chests"_sym, "Chests")
                                                                                : "";
    }
    case LootType::Skin:
        return isHis(definitions.GetHeroSkinDefByID(loot.AddSkinID)) ? game::Text("skin"_sym, "Skin") : "";
    case LootType::Feat:
        return isHis(definitions.GetHeroFeatDefByID(loot.AddFeatID)) ? game::Text("feat"_sym, "Feat") : "";
    default:
        return {};
    }
}

}

PackFeaturedValdrunDisplay::PackFeaturedValdrunDisplay()
    : title(New<engine::ScalingText>()),
      border(engine::AddPanel(*this, "ShopBorder2px")),
      portrait(New<engine::CroppedConsolePortrait>()),
      contents(New<engine::ScalingText>())
{
    addChild(title);
    addChild(portrait);
    addChild(contents);
    title->SetText(game::Text("EVENTYEARCHOICEPANEL_FEATURED_VALDRUN_TEXT"_sym, "Featured Valdrun") + ":", "Verdana16");
    title->SetTint(UIConstants::LighterGrey);
}

void PackFeaturedValdrunDisplay::Init(const ShopDisplayItemDef& shown, const ChestLootList& sortedLoot)
{
    // The shop item must have at least one user item. PackItemPurchaseDisplay returns early for an
    // empty one, before it calls this.
    const PremiumItemDef& pack = *shown.Item->UserItems.front();
    const HeroDef* const hero = OstvarsGameDataSet::Instance().GetHeroDefByID(pack.FeaturedHeroID);
    border->SetTint(shown.BorderColor());
    portrait->SetGraphicByID(hero ? hero->ConsolePortraitGraphic : 0);
    // The panel is reused for later packs, so the text of an earlier flash sale has to go.
    if (!pack.IsFlashSale()) {
        contents->Clear();
        return;
    }
    std::string text = game::Text("wild_offer_features"_sym, "This Wild Offer features items for $valdrunName!",
        {{"$valdrunName", hero ? hero->Name() : "UNKNOWN"}});
    // Keeps the order of the sorted loot and doesn't merge entries: two skins of this hero give
    // two equal lines.
    for (const Ref<ChestLootDetails>& loot : sortedLoot)
        if (const std::string part = NameOfPart(*loot, pack.FeaturedHeroID); !part.empty())
            text += "\n- " + part;
    text += "\n\n" + game::Text("buy_before_time_runs_out"_sym, "Buy it now before time runs out!");
    contents->SetText(text, "Verdana15", "left", 0.9f); // or the largest that fits
}

void PackFeaturedValdrunDisplay::Layout(float width, float scale)
{
    // The total height is fixed, and the frame gets what the title leaves. At scale 1 a title 20
    // high puts the frame at 28 and makes it 142 high.
    height = fullHeight * scale;
    const float line = 2, frameWidth = portraitWidth * scale + 2 * line;
    title->LayoutLine(0, scale, 1);
    const float y = title->TextHeight() + gap * scale, frameHeight = height - y;
    border->SetPosition({0, y});
    border->SetWidth(frameWidth);
    border->SetHeight(frameHeight);
    constexpr float filling = 0.9f; // so that the portrait reaches the top of the frame
    portrait->Layout(std::int32_t(portraitWidth * scale), std::int32_t(frameHeight - 2 * line), filling * scale);
    portrait->SetPosition({line, y + line});
    const float x = frameWidth + gap * scale;
    // At scale 1 the frame is 124 wide, so the text begins at 132. It is laid out before its
    // height is used to centre it beside the frame.
    contents->LayoutSize(width - x, frameHeight);
    contents->SetPosition({x, y + (frameHeight - contents->TextHeight()) / 2});
}

}
