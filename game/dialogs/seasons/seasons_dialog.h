#pragma once

#include "base/subscriptions.h"
#include "engine/core/simple_timer.h"
#include "engine/ui/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/dialogs/framed_dialog.h"
#include "game/names.h"
#include "game/widgets/forward.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

class SeasonsDialogPanel;
class SeasonsRewardsPanel2;

// The season that runs, else the one that has just ended, else the next one: what it is about, its quests and rewards.
class SeasonsDialog : public FramedDialog
{
public:
    explicit SeasonsDialog(engine::Drawable* parentClip);
    void Show(bool isOpenOnCampaignMap); // opens when the season's details have come

    void Hide(bool instant = false) override;
    void FinishHide() override;
    void Update(float elapsed) override;
    engine::GamepadElements GetAllGamepadElements() const override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override;
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

    // --- For its pages

    void RefreshPage(); // shows the page as if newly opened
    void SelectRewardsTab();
    void SelectBonusRewardsTab();
    void GoToRewardInRewardShop(std::int32_t rewardID);
    void ShowWayOut(bool leadsBack); // what a gamepad's B does: back to a part of the page, or out of the dialog

private:
    void BecomeConsoleDialog();
    void DetailsLoaded();
    void SeasonEnded();
    void LoadWhenSeasonBegins(); // if it shows the next one
    void EnsureBonusPage();
    void ShowTabs();
    void SelectTab(const SeasonsDialogPanel* panel); // the first one if it isn't there
    void ValueChanged(std::int32_t season);
    void ShowValues();
    void ShowFAQ();

    // All quests at once
    std::vector<ChallengeDef*> FindQuestsToTrack() const;
    bool AreAllTracked() const;
    void TrackAll();
    void ShowTracked();

    Ref<engine::UniformScaledGraphic> seasonIcon;
    Ref<engine::UniformScaledGraphic> titleFavorIcon;
    Ref<engine::Drawable> pageFrame;
    Ref<PanelHolder> panels;
    Ref<engine::TabBar> tabs;
    Ref<ConsoleTabBar> consoleTabs; // in their place on consoles
    Ref<engine::DrawableButton> trackAllButton;
    Ref<engine::DrawableButton> faqButton;
    Ref<engine::Drawable> level;
    Ref<engine::ProgressBar> levelProgress;
    Ref<engine::UniformScaledGraphic> favorIcon;
    Ref<engine::Drawable> favor;

    Ref<SeasonsDialogPanel> summary;
    Ref<SeasonsDialogPanel> quests;
    Ref<SeasonsRewardsPanel2> rewards;
    Ref<SeasonsDialogPanel> bonusRewards; // differ with the season
    Ref<SeasonsDialogPanel> buffs;
    std::int32_t bonusRewardsSeason = 0;
    std::vector<const SeasonsDialogPanel*> pages; // by tab
    Weak<SeasonsDialogPanel> lastPage;

    std::int32_t seasonID = 0;
    std::int32_t begunSeasonID = 0; // began while it was shown here
    engine::SimpleTimer beginTimer;
    bool isOpenOnCampaignMap = false;
    base::Subscriptions account; // while it is open
};

}
