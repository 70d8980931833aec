#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/widgets/hover_tip.h"

namespace game
{

class ObjectiveRewardItem;

// One of the four adventures behind a time gate: its name, rewards, and a button that starts it.
class TimeGateAdventureItem : public engine::Drawable
{
public:
    static constexpr Vector2 FixedSize{140, 228};

    struct State {
        bool IsComplete = false; // the rewards were claimed
        bool IsAvailable = false;
        bool IsActive = false; // the party is on it
        bool IsTaken = false; // another party plays this adventure
        bool MayStart = false; // the party is on no adventure
    };

    TimeGateAdventureItem();
    void Init(std::string_view title, const std::vector<Ref<AdventureRewardData>>& rewards, const State& state,
        QuellaneGameInstance& party);
    void InitFreeplay(const State& state); // gives favor only
    void SetDetails(std::string_view text) { detailsTip.SetText(text); } // empty: none
    engine::DrawableButton& PlayButton() const { return *playButton; }
    Callback<void()> OnClicked;

private:
    void SetTitle(std::string_view name);
    void ShowState(const State& state);
    static std::string WhyNot(const State& state); // reason against a start
    static std::string Hint(const State& state); // the pointer's tooltip; empty: the button tells
    void PlayClicked() { OnClicked(); }
    void ExplainWhyNot();
    void PlaceContents();

    Ref<engine::Drawable> background;
    Ref<engine::Drawable> title;
    std::vector<Ref<ObjectiveRewardItem>> rewardItems; // made when they are needed
    Ref<engine::Drawable> favorIcon;
    Ref<engine::Drawable> favorText;
    Ref<engine::DrawableButton> playButton;
    HoverTip detailsTip;
    HoverTip playTip;
    std::string whyNot;
};

}
