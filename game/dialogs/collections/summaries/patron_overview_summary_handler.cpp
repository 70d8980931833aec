/*
 * Sums up the patrons' completion for one collection page. Refresh makes a PatronSummaryHandler
 * for each defined patron, ReadData feeds them the server's records and adds up their stats, and
 * the page shows the sums as rings, a box for each patron and a bar for each permanent campaign.
 * The patrons' handlers do the counting for their own patron, so they must exist before ReadData
 * and be read before anything is summed. CampaignBars goes back to the raw records kept by
 * ReadData. On the page, PopulateStatPanel comes first, since the other two steps use the parts it
 * makes.
 */
#include "game/dialogs/collections/summaries/patron_overview_summary_handler.h"

#include "base/number.h"
#include "base/text.h"
#include "engine/ui/kit.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/patron_def.h"
#include "game/defs/progress/patron_perk_def.h"
#include "game/dialogs/collections/collection_patron_panel.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/dialogs/collections/progress_bar_list_box.h"
#include "game/dialogs/collections/progress_rings.h"
#include "game/dialogs/collections/stat_panel.h"
#include "game/dialogs/collections/summaries/patron_summary_handler.h"
#include "game/dialogs/collections/summary_box_item.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_patron_handler.h"

namespace game
{

namespace
{

// The boxes' frame takes this part of the area below the rings, and the campaign bars get the rest
// less one gap.
constexpr float boxesShare = 0.6f; // of the width
constexpr float gap = 24; // at full size
constexpr std::int32_t columns = 2, leastRows = 3;

// True only when the adventure is defined and names another campaign. An id without a definition
// gives false, so its variants still count for the campaign whose record lists them.
bool BelongsElsewhere(std::string_view adventureID, const CampaignDef& campaign)
{
    const AdventureDef* const adventure
        = OstvarsGameDataSet::Instance().GetAdventureDefByID(std::int32_t(base::ParseInteger(adventureID).value_or(0)));
    return adventure && adventure->CampaignID != campaign.ID;
}

}

PatronOverviewSummaryHandler::PatronOverviewSummaryHandler() : DataSummaryHandler(StatType::Server) { }

std::string PatronOverviewSummaryHandler::PanelName() const
{
    return Text("collections_patron_overview_panel_name"_sym, "Patrons Completed");
}

std::string PatronOverviewSummaryHandler::ShortName() const
{
    return Text("collections_patron_overview_short_name"_sym, "Patrons");
}

std::string PatronOverviewSummaryHandler::Description() const
{
    return Text("collections_patron_overview_desc"_sym, "$amount Patron Progress");
}

SummaryBoxLook PatronOverviewSummaryHandler::BoxLook() const
{
    return {.IconGraphicID = 21805};
}

// --- Patrons

void PatronOverviewSummaryHandler::Refresh()
{
    const std::vector<Ref<PatronDef>>& known = UserData::Instance().PatronHandler().AllPatrons();
    // One unlocked patron is enough to enable the category; with no patrons at all it is disabled.
    SetDisabled(std::ranges::none_of(known, [](const Ref<PatronDef>& patron) { return patron->Unlocked(); }));
    const std::vector<Ref<PatronDef>>& defined = OstvarsGameDataSet::Instance().PatronDefines();
    // Handlers are matched to definitions by position, so only the missing tail is made: with 4
    // handlers and 6 definitions, those at 4 and 5 are added. Existing handlers keep their data
    // and pages.
    while (patrons.size() < defined.size()) // new ones come last
        patrons.push_back(New<PatronSummaryHandler>(*defined[patrons.size()]));
}

void PatronOverviewSummaryHandler::ReadData(const Json& all)
{
    Clear();
    // The shops have to be read before the loop below, because each patron takes both his
    // availability and his purchases from them.
    shops.ReadData(all["patron"_sym]);
    campaignRecords = all["campaign"_sym];
    std::int32_t unlocked = 0;
    for (const Ref<PatronSummaryHandler>& patron : patrons) {
        patron->ReadData(campaignRecords, shops);
        // Disabled() is fresh here, as the patron's ReadData has just set it from the shop data.
        unlocked += !patron->Disabled();
    }
    // Adds one stat over the patrons and files it under the same name, or under "as" if given.
    // Patrons without the stat are passed over. Two patrons with 3/10 and 1/5 give 4/15.
    const auto sum = [this](Symbol stat, bool premium, Symbol as = {}) {
        CompletionSummaryData total;
        for (const Ref<PatronSummaryHandler>& patron : patrons)
            if (const CompletionSummaryData* const own = patron->GetProgressStat(stat, premium)) {
                total.Completed += own->Completed;
                total.Total += own->Total;
            }
        AddProgressStat(as.IsEmpty() ? stat : as, {}, total.Completed, total.Total, premium);
    };
    sum("variant_progress"_sym, false, "patron_progress"_sym); // variants count twice in the patrons' progress
    sum("variant_progress"_sym, false);
    sum("perk_levels"_sym, false);
    sum("purchased_shop_items"_sym, false);
    sum("purchased_shop_items"_sym, true);

    const UserPatronHandler& user = UserData::Instance().PatronHandler();
    std::int32_t open = 0;
    // Counts perks whose tier can be purchased from an unlocked patron, whether or not any level
    // was bought. The total is the number of perks of all patrons, locked ones included.
    for (const Ref<PatronDef>& patron : user.AllPatrons())
        for (const PatronPerkDef* const perk : user.GetPatronPerks(patron->ID))
            open += patron->Unlocked() && patron->CanPurchasePerkTier(perk->TierID);
    AddProgressStat("unlocked_perks"_sym, {}, open, std::int32_t(user.AllPerks().size()), false);
    AddProgressStat("partons_unlocked"_sym, {}, unlocked, std::int32_t(patrons.size()), false); // misspelt for good
}

// --- Its page

void PatronOverviewSummaryHandler::AddPage()
{
    // The keys given to the rings are those under which ReadData files its stats, so a renamed
    // stat has to change in both places. "premium_purchases" is the exception: no stat has that
    // name here.
    rings = New<ProgressRings>();
    rings->Add("partons_unlocked"_sym, Text("collections_patron_overview_unlocks_desc"_sym, "Patrons Unlocked"));
    rings->Add(
        "variant_progress"_sym, Text("collections_patron_overview_variants_desc"_sym, "Patron Variants Completed"));
    rings->Add("unlocked_perks"_sym, Text("collections_patron_overview_perks_desc"_sym, "Patron Perks Unlocked"));
    rings->Add("purchased_shop_items"_sym,
        Text("collections_patron_overview_purchases_desc"_sym, "Unique Standard Patron Shop Purchases"));
    rings->Add("premium_purchases"_sym,
        Text("collections_patron_overview_premium_purchases_desc"_sym, "Unique Premium Patron Shop Purchases"));
    frame = New<engine::Drawable>("BGStandard");
    frame->SetNineRect(engine::Drawable::DefaultNineRect);
    campaigns = New<ProgressBarListBox>();
    campaigns->ShowRaw = true;
}

void PatronOverviewSummaryHandler::PopulateStatPanel(StatPanel& panel)
{
    // The parts are made once and put on the panel again at each later opening.
    if (!rings)
        AddPage();
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{rings, frame, campaigns})
        panel.addChild(part);
    // The boxes belong to the panel being filled, so those of the last opening are forgotten
    // first. They are held weakly, and LayoutStatPanel skips any that are gone.
    boxes.clear();
    for (const Ref<PatronSummaryHandler>& patron : patrons)
        boxes.emplace_back(&panel.AddBoxItem(*patron));
}

// A completed variant counts as long as it is among the patron's, and only for the campaign that it belongs to.
std::vector<ProgressBarData> PatronOverviewSummaryHandler::CampaignBars() const
{
    // "pa" lists patrons by adventure and "pc" does the same for completed ones. With "pa"
    // {"9001": [1, 2]} and "pc" {"9001": [1]}, patrons 1 and 2 each add one to the total and only
    // patron 1 adds to the completed, which makes 1/2.
    std::vector<ProgressBarData> bars;
    for (const Ref<CampaignDef>& campaign : OstvarsGameDataSet::Instance().CampaignDefines()) {
        if (!campaign->IsPermanentCampaign())
            continue;
        CompletionSummaryData sum;
        // The records are keyed by the id as text, hence the Concat. A campaign whose record has
        // no "pa" dictionary still gets its bar, at 0/1.
        const Json& record = campaignRecords[base::Concat(campaign->ID)];
        if (const auto* const variants = record["pa"_sym].AsDictionary())
            for (const auto& [adventure, listed] : *variants) {
                if (BelongsElsewhere(adventure.Text(), *campaign))
                    continue;
                for (const Ref<PatronSummaryHandler>& patron : patrons) {
                    const Json id(patron->Patron().ID);
                    // Both lists are tested for presence, not counted, so a patron listed twice
                    // for an adventure is still one variant.
                    if (std::ranges::count(listed.Items(), id) == 0)
                        continue;
                    ++sum.Total;
                    sum.Completed += std::ranges::count(record["pc"_sym][adventure.Text()].Items(), id) > 0;
                }
            }
        bars.push_back({.Caption = Text("collections_patron_overview_campaign_variants_desc"_sym,
                            "$campaignName Patron Variants Completed:", {{"$campaignName", campaign->ShortName}}),
            .Place = CaptionPlace::Above,
            .Completed = sum.Completed,
            .Total = std::max(sum.Total, 1)}); // without variants: 0/1
    }
    return bars;
}

void PatronOverviewSummaryHandler::InitStatPanel(StatPanel&, bool)
{
    // The panel's own premium flag is ignored: the rings are updated with true on either setting.
    rings->Update(*this, true);
    CollectionPatronPanel::ShowPurchases(*rings, *this);
    campaigns->SetItems(CampaignBars());
}

void PatronOverviewSummaryHandler::LayoutStatPanel(StatPanel&, std::int32_t width, std::int32_t height)
{
    // What the rings leave free is shared by the frame on the left and the bars on the right, both
    // at its full height.
    const Rect area = rings->Layout(width, height);
    const float between = std::floor(gap * DataSummaryUtils::ElementScale(1));
    const float frameWidth = std::floor(area.width * boxesShare);
    frame->SetPosition(area.Position());
    frame->SetWidth(frameWidth);
    frame->SetHeight(area.height);
    campaigns->SetPosition({area.x + frameWidth + between, area.y});
    campaigns->Layout(std::int32_t(area.width - frameWidth - between), std::int32_t(area.height));

    // Rounds up to whole rows: 7 boxes give (7 + 1) / 2 = 4. Fewer than 5 boxes would need under 3
    // rows, but the minimum keeps them from growing too tall.
    const auto rows = float(std::max((std::int32_t(boxes.size()) + columns - 1) / columns, leastRows));
    // Gaps run between the boxes and along the edges, one more than there are columns or rows. A
    // frame 600 wide with gaps of 24 leaves (600 - 3 * 24) / 2 = 264 for each box.
    const Vector2 box{std::floor((frameWidth - between * (columns + 1)) / columns),
        std::floor((area.height - between * (rows + 1)) / rows)};
    for (std::size_t i = 0; i < boxes.size(); ++i)
        if (SummaryBoxItem* const item = boxes[i]) {
            // Boxes fill row by row: box 3 lands in column 1 of row 1. A box that is gone leaves
            // its place empty, since the index still counts it.
            item->SetPosition(area.Position() + Vector2{between, between}
                + Vector2{float(i % columns) * (box.x + between), float(i / columns) * (box.y + between)});
            item->Layout(std::int32_t(box.x), std::int32_t(box.y));
        }
}

}
