/*
 * Lays out one tier of blessings as two columns under a title line, each column growing downwards
 * on its own. The constructor creates and places all items once and fixes the height. Update then
 * refreshes only the requirement text and the items, telling each whether the tier's requirements
 * are met, and Animate passes elapsed time on to them.
 */
#include "game/dialogs/blessings/blessings_tier_item.h"

#include "engine/ui/kit.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/defs/progress/reset_tier_def.h"
#include "game/defs/progress/reset_upgrade_def.h"
#include "game/game_text.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr float titleHeight = 36, gap = 8, cardWidth = 253;

std::string Title(const ResetTierDef& tier)
{
    const ResetCurrencyDef* const favor = OstvarsGameDataSet::Instance().GetResetCurrencyDefByID(tier.ResetCurrencyId);
    // "Normal" stands in both when the favor isn't found and when it has no campaign name.
    return base::Concat(favor && !favor->CampaignName.empty() ? favor->CampaignName : "Normal", " - ",
        Text("tier_number_blessings"_sym, "Tier $number Blessings", {{"$number", tier.TierID}}));
}

}

BlessingsTierItem::BlessingsTierItem(
    ResetTierDef& of, float width, const BlessingsUpgradeItem::PurchaseCallback& onPurchase)
    : tier(&of)
{
    title = engine::AddLabel(*this, Title(of), "Zhavarr18", {.outlined = true, .color = UIConstants::Orange});
    requirement = engine::AddLabel(*this, "", "Verdana12", {.color = UIConstants::LighterGrey});

    std::vector<ResetUpgradeDef*> blessings(of.UpgradeDefs.begin(), of.UpgradeDefs.end());
    // Sorts a copy of the pointers, so the tier's own container keeps its order.
    std::ranges::sort(blessings, {}, &ResetUpgradeDef::ID);
    const auto isGlobal = [](const ResetUpgradeDef* blessing) { return blessing->Type == ResetUpgradeType::Global; };
    const bool hasCards = std::ranges::any_of(blessings, isGlobal);
    // Rows give up 261 only if there is a card: a width of 800 leaves rows of 539, and cards start
    // at 547.
    const float rowWidth = width - (hasCards ? cardWidth + gap : 0);
    float rowsEnd = titleHeight, cardsEnd = titleHeight;
    for (ResetUpgradeDef* const blessing : blessings) {
        const bool isCard = isGlobal(blessing);
        const auto item = New<BlessingsUpgradeItem>(*blessing, isCard ? cardWidth : rowWidth, onPurchase);
        // A reference, so that only the column that received the item moves down: by 86 for a row,
        // by 204 for a card.
        float& end = isCard ? cardsEnd : rowsEnd;
        item->SetPosition({isCard ? rowWidth + gap : 0, end});
        end += (isCard ? BlessingsUpgradeItem::CardHeight : BlessingsUpgradeItem::RowHeight) + gap;
        addChild(item);
        items.push_back(item);
    }
    // The taller column counts, its last gap included: two rows end at 208 and one card at 240, so
    // the height is 240.
    height = std::max(rowsEnd, cardsEnd);
    Update();
}

void BlessingsTierItem::Update()
{
    engine::ChangeText(*requirement, tier->GetRequirementsString());
    engine::Row(10, {title, requirement}).PlaceAt({gap, gap});
    const bool isOpen = tier->RequirementsSatisfied();
    for (const Ref<BlessingsUpgradeItem>& item : items)
        item->Update(isOpen);
}

void BlessingsTierItem::Animate(float elapsed)
{
    for (const Ref<BlessingsUpgradeItem>& item : items)
        item->Animate(elapsed);
}

}
