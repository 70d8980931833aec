#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/app/forward.h"
#include "game/names.h"
#include "game/resetscreen/forward.h"
#include "game/user/forward.h"

namespace game
{

// The results of an adventure. They appear in this order: its name, gold and favor that count up, the rewards of the
// objective, statistics, and the button that goes on.
class ResetAdventureCompletePanel : public engine::Drawable
{
public:
    ResetAdventureCompletePanel();
    void Show(QuellaneGameInstance& party, const ResetInfo& info);
    void ShowAll(); // what hasn't appeared yet
    void Layout(std::int32_t width, std::int32_t height);

    Callback<void()> OnShown; // everything
    Callback<void()> OnContinue;
    bool CanContinue() const;
    void Continue();

private:
    void SetTexts(const ResetInfo& info);
    void ShowCurrencies();
    void Count(float share);
    void ShowRewards();
    void ShowStats();
    void Slide(float share);
    void RevealStats();
    void Finished();
    void SetCurrenciesAlpha(float to);

    Ref<engine::Drawable> title;
    Ref<CurrencyBoxDisplay> gold;
    Ref<CurrencyBoxDisplay> favor;
    Ref<engine::Drawable> bonus;
    Ref<ObjectiveRewardBox> rewards;
    Ref<ResetStatsDisplay> stats;
    Ref<engine::DrawableButton> continueButton;

    QuellaneGameInstance* party = nullptr;
    Ref<const ResetInfo> info;
    std::int32_t width = 0;
    std::int32_t height = 0;
    float counted = 0; // of gold and favor
    float slid = 0; // from the middle to make room for the statistics
    engine::SimpleTween fade;
    engine::SimpleTween count;
    engine::SimpleTween slide;
    engine::SimpleTimer next;
};

}
