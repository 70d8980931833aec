#include "game/dialogs/shop3/pack_item_purchase_display.h"

#include "base/text.h"
#include "engine/display/scaling_text.h"
#include "engine/foundation/engine_settings.h"
#include "game/defs/items/premium_item_def.h"
#include "game/dialogs/shop3/box.h"
#include "game/dialogs/shop3/decor/price_display.h"
#include "game/game_text.h"
#include "game/user/account/shop_display_item_def.h"
#include "game/user/account/shop_item_def.h"
#include "game/user/features/chest_loot_details.h"
#include "game/widgets/ui_constants.h"

namespace game
{

PackItemPurchaseDisplay::PackItemPurchaseDisplay()
    : title(New<engine::ScalingText>()),
      grid(New<MultiItemDisplay<Box>>()),
      valueText(New<engine::ScalingText>()),
      price(New<PriceDisplay>())
{
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{title, grid, valueText, price})
        addChild(part);
}

bool PackItemPurchaseDisplay::IsBetter(const ChestLootDetails& a, const ChestLootDetails& b)
{
    const auto rank = [](const ChestLootDetails& loot) {
        return std::tuple(loot.CardRarity, loot.CardShininess, loot.AddSkinAmount, loot.AddHeroAmount,
            loot.AddFamiliarSkinAmount, loot.AddFamiliarAmount, loot.AddChestAmount);
    };
    return rank(a) > rank(b);
}

void PackItemPurchaseDisplay::Init(ShopDisplayItemDef& shown)
{
    Clear();
    const ShopItemDef& item = *shown.Item;
    if (item.UserItems.empty())
        return;
    PremiumItemDef& pack = *item.UserItems.front();
    title->SetText(pack.Name, "Zhavarr26", "center");
    ChestLootList sorted = pack.Loot;
    std::ranges::stable_sort(sorted, [](const auto& a, const auto& b) { return IsBetter(*a, *b); });
    for (const Ref<ChestLootDetails>& loot : sorted) {
        const Ref<Box> box = engine::SharedPool<Box>::Instance().GetNextObject();
        box->SetBackgroundGraphicByName("ShopBorder4px");
        box->SetBackgroundTint(loot->CardShininess != Shininess::Bronze
                ? UIConstants::ShininessColors::GetBrightColorFromShininess(std::int32_t(loot->CardShininess))
                : UIConstants::RarityColors::GetRarityColor(std::int32_t(loot->CardRarity)));
        box->SetUniformGraphicByID(loot->CardGraphic);
        if (loot->Amount > 1)
            box->SetText(base::Concat("x", loot->Amount), "Zhavarr20", "right", "bottom");
        box->OnClick = Bind(this, [this, loot] { OnItemClicked(*loot); });
        box->SetClickable(true);
        box->ClickOnHover = engine::IsConsole();
        boxes.push_back(box);
    }
    grid->Init(boxes);
    valueText->SetText(
        item.PackData.ValueKey.empty() ? pack.Shop3DisplayValueText() : game::Text(Symbol(item.PackData.ValueKey)),
        "Zhavarr26", "center");
    price->SetFont("Zhavarr32");
    price->Init(nullptr, &pack, false);
    if (!boxes.empty() && !pack.IsFlashSale())
        boxes.front()->Clicked();
}

void PackItemPurchaseDisplay::Layout(float width, float scale)
{
    constexpr std::int32_t columns = 4;
    const float gap = 8 * scale, size = (width - gap * (columns - 1)) / columns;
    title->LayoutLine(width, scale, 1, "center");
    for (const Ref<Box>& box : boxes)
        box->Layout(size, size, scale);
    grid->LayoutSize(gap, width);
    float y = title->TextHeight() + gap;
    grid->SetPosition({0, y});
    y += grid->Height() + 2 * gap;
    if (!valueText->Text().empty()) {
        valueText->LayoutLine(width, scale, 1, "center");
        valueText->SetPosition({0, y});
        y += valueText->TextHeight();
    }
    price->Layout(scale);
    price->SetPosition({(width - price->Width()) / 2, y});
    height = y + price->Height() + gap;
}

void PackItemPurchaseDisplay::Clear()
{
    title->Clear();
    valueText->Clear();
    price->Clear();
    grid->Clear();
    for (const Ref<Box>& box : std::exchange(boxes, {})) {
        box->Clear();
        engine::SharedPool<Box>::Instance().ReturnObject(box);
    }
}

engine::GamepadElements PackItemPurchaseDisplay::GetAllGamepadElements() const
{
    return {boxes.begin(), boxes.end()};
}

}
