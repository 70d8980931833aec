/*
 * Declares the dialog panel in which influence is spent on perks. The scroll list works on plain
 * pointers, while the panel owns the rows and lends them out, so that a row outlives its time in
 * view.
 */
#pragma once

#include "engine/display/forward.h"
#include "engine/ui/scroll/scroll_window.h"
#include "game/dialogs/patrons/patron_dialog_panel.h"

namespace game
{

class InfluenceSummaryDisplay;
class PatronPerkTierDisplay;

// The perks that a patron's influence buys, tier by tier.
class PatronPerksPanel : public PatronDialogPanel
{
public:
    PatronPerksPanel();
    void Show() override;
    void Layout(std::int32_t width, std::int32_t height) override;
    std::int32_t FullHeight() const override;
    InfluenceSummaryDisplay& Summary() const { return *summary; }

private:
    void Refresh();
    void RefreshTiers();
    void PurchaseClicked(PatronPerkDef& perk, engine::DrawableButton& clicked);
    void ResetClicked();
    Ref<PatronPerkTierDisplay> Lend(PatronPerkTierDisplay* const& tier);
    void TakeBack(PatronPerkTierDisplay*) { }

    Ref<InfluenceSummaryDisplay> summary;
    Ref<engine::Drawable> frame;
    Ref<engine::Drawable> localHeader;
    Ref<engine::Drawable> globalHeader;
    Ref<engine::ScrollWindow<PatronPerkTierDisplay*, PatronPerkTierDisplay>> list;
    // The row at index n - 1 shows tier n, for whichever patron is displayed.
    std::vector<Ref<PatronPerkTierDisplay>> tiers;
    // 0 until the first Layout; Refresh waits for it.
    std::int32_t width = 0;
};

}
