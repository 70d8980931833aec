/*
 * Declares the formation column, whose campaign and formation members follow the selection in the
 * box and are reset on each Show.
 */
#pragma once

#include "engine/ui/forward.h"
#include "game/dialogs/automation/settings/tikkor_auto_config_panel.h"
#include "game/dialogs/forward.h"

namespace game
{

class FormationSavePreviewPortrait;
class FormationSaveV2Def;

// The saved formation that the party loads in each campaign.
class TikkorAutoConfigFormationPanel : public TikkorAutoConfigPanel
{
public:
    TikkorAutoConfigFormationPanel();

private:
    void Show() override;
    void Place(const Rect& room) override;
    void SavesLoaded();
    std::string CampaignName(std::int32_t id) const;
    void CampaignSelected(const std::int32_t& id);
    void ChooseFormation();
    void SelectFormation(FormationSaveV2Def& save);
    void EditFormation();

    // Is 0 from Show until a campaign is selected.
    std::int32_t campaignID = 0;
    Ref<FormationSaveV2Def> formation; // the core's for this campaign, or none
    Ref<engine::DropdownBox<std::int32_t>> campaigns;
    Ref<FormationSavePreviewPortrait> preview;
    Ref<engine::Drawable> info;
    Ref<engine::DrawableButton> chooseButton;
    Ref<engine::DrawableButton> editButton;
    // The preview's area, set by Place and read when the box and the preview are sized.
    Rect picture;
};

}
