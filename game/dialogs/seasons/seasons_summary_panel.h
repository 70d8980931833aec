#pragma once

#include "base/subscriptions.h"
#include "game/dialogs/seasons/seasons_dialog_panel.h"
#include "game/names.h"
#include "game/widgets/hover_tip.h"

namespace game
{

class SeasonCheckBlogDisplay;
class SeasonPassAdDisplay;
class SeasonPostSeasonSummaryDisplay;
class SeasonProgressDisplay;
class SeasonRewardPreviewBox;

// The front page of a season: who is in it, how far the player is, and something to look forward to.
class SeasonsSummaryPanel : public SeasonsDialogPanel
{
public:
    explicit SeasonsSummaryPanel(SeasonsDialog& dialog);
    void Show() override;
    void Layout(std::int32_t width, std::int32_t height) override;
    void Hide() override;
    engine::GamepadElements GetAllGamepadElements() const override;
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    struct ValdrunItem : base::Object { // a hero of the season
        ValdrunItem(engine::Drawable& parent, std::int32_t graphicID);
        Ref<engine::Drawable> figure;
        HoverTip tip;
        Vector2 offset;
        Vector2 scale;
    };

    void ShowDay();
    void ShowReward();
    void ShowHeroes();
    void GoToReward();
    void PassEnabled(std::int32_t season);
    void SeasonChanged(std::int32_t season);

    Ref<engine::Drawable> picture; // of the season
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> day;
    Ref<SeasonProgressDisplay> progress;
    Ref<SeasonCheckBlogDisplay> blog;
    std::vector<Ref<ValdrunItem>> heroes;
    Ref<SeasonRewardPreviewBox> reward; // one to come
    Ref<SeasonPassAdDisplay> pass;
    Ref<SeasonPostSeasonSummaryDisplay> ended; // in place of reward and pass
    base::Subscriptions account; // while it is shown
};

}
