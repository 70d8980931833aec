/*
 * Shows one tier of blessings: a title line, what is still required, and a row for each blessing.
 * The tier decides whether it is open and hands that to its rows, which don't check it themselves.
 * Layout stacks the rows and adds up the height that Height then reports, so Height is 0 before
 * the first Layout.
 */
#include "game/console/panels/blessings/console_blessing_tier.h"

#include "base/text.h"
#include "engine/ui/kit.h"
#include "game/console/menu/console_look.h"
#include "game/console/panels/blessings/console_blessing_row.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/defs/progress/reset_tier_def.h"
#include "game/defs/progress/reset_upgrade_def.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_reset_currency_handler.h"

namespace game
{

namespace
{

constexpr float titleHeight = 46, gap = 10;

std::string Title(const ResetTierDef& tier)
{
    const ResetCurrencyDef* const favor
        = UserData::Instance().ResetCurrencyHandler().GetResetCurrencyByID(tier.ResetCurrencyId);
    // Tier 2 gives "{TIER 2} - ", the campaign's name and "Blessings", with the part in braces
    // highlighted. Without a favor the campaign's name is left out.
    return base::Concat("{", base::ToUpper(Text("PATRONPERKSPANEL_TIER_TEXT"_sym, "TIER")), " ", tier.TierID, "} - ",
        favor ? favor->CampaignName + " " : "", Text("BLESSINGS_TEXT"_sym, "Blessings"));
}

}

ConsoleBlessingTier::ConsoleBlessingTier(const ResetTierDef& tier, const Callback<void(ResetUpgradeDef&)>& onBuy)
    : tier(tier),
      icon(engine::AddGraphic(*this, "ConsoleTierIcon")),
      title(engine::AddLabel(*this, "", "Zhavarr26", {.outlined = true})),
      requirements(engine::AddLabel(*this, "", "Zhavarr20", {.color = ConsoleLook::Pale}))
{
    // Tiers count from 1 and frames from 0.
    icon->gotoAndStop(tier.TierID - 1);
    title->SetTextWithHighlightFormating(Title(tier), ConsoleLook::Pale, "Zhavarr26");
    // A copy, because sorting by ID must leave the order in the definition alone.
    std::vector<Ref<ResetUpgradeDef>> blessings = tier.UpgradeDefs;
    std::ranges::sort(blessings, {}, &ResetUpgradeDef::ID);
    for (ResetUpgradeDef* const blessing : blessings) {
        rows.push_back(New<ConsoleBlessingRow>(*blessing, onBuy));
        addChild(rows.back());
    }
    Refresh();
}

void ConsoleBlessingTier::Layout(std::int32_t width)
{
    // Two rows are placed at 46 and 180 and give a height of 46 + 2 * 134 = 314. The gap below the
    // last row is included.
    height = titleHeight;
    for (const Ref<ConsoleBlessingRow>& row : rows) {
        row->SetPosition({0, height});
        row->Layout(float(width));
        height += ConsoleBlessingRow::RowHeight + gap;
    }
}

void ConsoleBlessingTier::Refresh()
{
    const bool isOpen = tier.RequirementsSatisfied();
    engine::ChangeText(*requirements, tier.GetRequirementsString());
    requirements->SetVisible(!isOpen);
    // Arranged again each time, as the requirements may have become longer or shorter.
    engine::Row(gap, {icon, title, requirements}).PlaceAt({});
    for (const Ref<ConsoleBlessingRow>& row : rows)
        row->Refresh(isOpen);
}

void ConsoleBlessingTier::Animate(float elapsed)
{
    for (const Ref<ConsoleBlessingRow>& row : rows)
        row->Animate(elapsed);
}

}
