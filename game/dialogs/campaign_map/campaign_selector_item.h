/*
 * Declares the campaign card and the function that fills a tool tip with a campaign's conditions.
 * Derived cards can override Init and reuse the button and lock, while the click, the selection
 * frame and the tip stay private to the base.
 */
#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/widgets/forward.h"
#include "game/widgets/hover_tip.h"

namespace game
{

// Tells what a campaign demands before it opens.
void DescribeConditions(ToolTipData& toolTip, const CampaignDef& campaign,
    const std::vector<Ref<CampaignDef>>& campaigns, std::string_view metIcon, std::string_view unmetIcon);

// A campaign that the player can choose. A locked one tells what it waits for.
class CampaignSelectorItem : public engine::Drawable
{
public:
    static constexpr std::int32_t FixedWidth = 144;
    static constexpr std::int32_t FixedHeight = 56;
    static constexpr std::int32_t Spacing = 8;

    CampaignSelectorItem();
    virtual void Init(CampaignDef&, const std::vector<Ref<CampaignDef>>& all, std::int32_t indent,
        Callback<void(CampaignDef&)> onSelect);
    void SetState(bool selected, bool enabled);
    CampaignDef& Campaign() const { return *campaign; }

protected:
    // The corner is the upper left one of the card's picture, in the item's own coordinates; the
    // lock is centred from there.
    void PlaceLock(Vector2 corner);

    Ref<engine::DrawableButton> button;
    Ref<engine::Drawable> lockedIcon;
    Ref<engine::Drawable> lockedIconShadow;

private:
    void Clicked();

    Ref<engine::Drawable> selection;
    // Null until Init, so Campaign() and SetState need Init first.
    Ref<CampaignDef> campaign;
    Callback<void(CampaignDef&)> onSelect;
    std::optional<HoverTip> tip;
};

}
