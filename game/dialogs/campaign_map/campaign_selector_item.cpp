/*
 * Builds a clickable campaign card, and the text that lists what a campaign demands. Init binds
 * the card to a campaign and a callback; it has to run before SetState or a click, since both go
 * through the campaign. The campaign's locked flag drives the grey tint, the lock and the tip, and
 * SetState combines it with the selection and the enabled state of the list.
 */
#include "game/dialogs/campaign_map/campaign_selector_item.h"

#include "base/text.h"
#include "engine/display/drawable_button.h"
#include "engine/display/graphic_def.h"
#include "engine/display/graphic_factory.h"
#include "engine/ui/kit.h"
#include "game/defs/campaigns/account_requirement_names.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/game_text.h"
#include "game/widgets/tool_tip_data.h"

namespace game
{

void DescribeConditions(ToolTipData& toolTip, const CampaignDef& campaign,
    const std::vector<Ref<CampaignDef>>& campaigns, std::string_view metIcon, std::string_view unmetIcon)
{
    // A heading comes first, then one line per condition with its icon before a bar, such as
    // "FormationX|" and the condition's text.
    std::string lines = Text("CONDITIONS_TEXT"_sym, "Conditions");
    for (const auto& [condition, isMet] : ConditionUtil::GetRequirementList(campaign.Requirements,
             campaign.CampaignConditions, AccountRequirementNames(campaigns), ConditionUtil::Campaigns::Named))
        lines += base::Concat("\n", isMet ? metIcon : unmetIcon, "|", condition);
    toolTip.Clear();
    toolTip.BuildFromItemListDescription(lines);
}

CampaignSelectorItem::CampaignSelectorItem()
    : selection(engine::AddPanel(*this, "CampaignMapSelection", {-5, -5, FixedWidth + 10, FixedHeight + 10}))
{
    selection->SetMouseEnabled(false);
    button = New<engine::DrawableButton>();
    button->ShowClickHighlight = false;
    button->OnClick = Bind<&CampaignSelectorItem::Clicked>(this);
    addChild(button);
    tip.emplace(*button, ToolTipPosition::Right);
    tip->HasArrow = true;
    lockedIconShadow = engine::AddGraphic(*this, "circle_32");
    lockedIconShadow->SetTint(Color::Black);
    lockedIconShadow->SetAlpha(0.8f);
    lockedIconShadow->SetMouseEnabled(false);
    lockedIcon = engine::AddGraphic(*this, "Icon_UI_Lock");
    lockedIcon->SetMouseEnabled(false);
}

void CampaignSelectorItem::Init(CampaignDef& shown, const std::vector<Ref<CampaignDef>>& all, std::int32_t indent,
    Callback<void(CampaignDef&)> selectedBy)
{
    campaign = &shown;
    onSelect = std::move(selectedBy);
    SetName(shown.Name);
    const engine::GraphicDef* const graphic
        = engine::GraphicFactory::Instance().GetGraphicDefByID(shown.ButtonGraphicID);
    button->Init(graphic ? graphic->Name() : "", "");
    button->SetDimensions(FixedWidth, FixedHeight);
    button->SetX(float(indent));
    selection->SetX(float(indent) - 5);
    lockedIcon->SetVisible(shown.IsLocked);
    lockedIconShadow->SetVisible(shown.IsLocked);
    button->SetGreyscale(shown.IsLocked);
    PlaceLock(button->Position());
    // Init can run again for another campaign, so the old handler goes first; otherwise an open
    // campaign would keep the tip of a locked one.
    tip->OnShow = nullptr;
    if (shown.IsLocked)
        tip->OnShow = Bind(this, [this, all](ToolTipData& toolTip) {
            DescribeConditions(toolTip, *campaign, all, "AdventureCompleteIcon", "FormationX");
        });
}

void CampaignSelectorItem::PlaceLock(Vector2 corner)
{
    // For a corner at (20, 0) the middle is (92, 28), half of 144 by 56 further on.
    const Vector2 middle = corner + Vector2{FixedWidth, FixedHeight} / 2;
    lockedIcon->SetPosition(middle - lockedIcon->Size() / 2);
    lockedIconShadow->SetPosition(middle - lockedIconShadow->Size() / 2);
}

void CampaignSelectorItem::SetState(bool selected, bool enabled)
{
    selection->SetVisible(selected);
    // The selected card is disabled too, so a second click on it doesn't report it again.
    button->SetEnabled(enabled && !selected && !campaign->IsLocked);
}

void CampaignSelectorItem::Clicked()
{
    onSelect(*campaign);
}

}
