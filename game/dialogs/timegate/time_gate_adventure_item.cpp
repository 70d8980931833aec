/*
 * Draws one card of the time gate's choice and decides what its button says and whether it works.
 * Init fills it with rewards and InitFreeplay with the favor icon; both then go through ShowState,
 * which derives colour, button, tooltip and explanation from the same State and places the
 * contents last. A click on the enabled button is passed on to the owner, while on consoles a
 * click on the disabled one opens the explanation.
 */
#include "game/dialogs/timegate/time_gate_adventure_item.h"

#include "base/text.h"
#include "engine/core/util/utils_font.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/defs/campaigns/adventure_reward_data.h"
#include "game/dialogs/campaign_select/objective_reward_item.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr Vector2 size = TimeGateAdventureItem::FixedSize, buttonSize{124, 36};
constexpr float padding = 8, titleHeight = 48, favorSize = 64;
// What is left between title and button: 228 less three paddings of 8, the title's 48 and the
// button's 36 makes 120, from 56 down to 176. The button starts at 184.
constexpr Rect middle{0, padding + titleHeight, size.x, size.y - 3 * padding - titleHeight - buttonSize.y};
const RewardItemLook rewardLook{.IconSize = 48, .TextWidth = 60};

}

TimeGateAdventureItem::TimeGateAdventureItem()
    : background(engine::AddPanel(
          *this, engine::IsConsole() ? "ConsoleBorder" : "FancyInnerContainerBox", {0, 0, size.x, size.y})),
      title(engine::AddLabel(*this, "", "Zhavarr18",
          {.at = {padding, padding}, .width = size.x - 2 * padding, .align = "center", .outlined = true})),
      favorIcon(engine::AddIcon(*this, "ticket_stub", {favorSize, favorSize})),
      favorText(engine::AddLabel(*this, game::Text("TIMEGATEADVENTUREITEM_QIREVANE_FAVOR_TEXT"_sym, "Qirevane's Favor"),
          "Zhavarr14", {.width = size.x - 2 * padding, .align = "center"})),
      playButton(engine::AddButton(
          *this, "Button_SimpleBlue", " ", buttonSize, {(size.x - buttonSize.x) / 2, size.y - buttonSize.y - padding})),
      detailsTip(*background),
      playTip(*playButton)
{
    detailsTip.HasArrow = detailsTip.CentresText = true;
    playButton->OnClick = Bind<&TimeGateAdventureItem::PlayClicked>(this);
    if (engine::IsConsole()) // the pointer has a tooltip
        playButton->OnDisabledClick = Bind<&TimeGateAdventureItem::ExplainWhyNot>(this);
}

void TimeGateAdventureItem::Init(std::string_view name, const std::vector<Ref<AdventureRewardData>>& rewards,
    const State& state, QuellaneGameInstance& party)
{
    SetTitle(name);
    favorIcon->SetVisible(false);
    favorText->SetVisible(false);
    // Items are only added, never removed; a card that had more rewards before keeps the spare
    // ones hidden.
    while (rewardItems.size() < rewards.size()) {
        const Ref<ObjectiveRewardItem> item = rewardItems.emplace_back(New<ObjectiveRewardItem>());
        item->SetMouseEnabled(false); // the tooltip is the background's
        item->SetMouseChildren(false);
        addChild(item);
    }
    for (std::size_t i = 0; i < rewardItems.size(); ++i) {
        rewardItems[i]->SetVisible(i < rewards.size());
        // Spare items have no reward to read, so they must not reach the lines below.
        if (i >= rewards.size())
            continue;
        rewardItems[i]->Init(*rewards[i], &party, rewardLook);
        // A hero the player knows already gets the checkmark even if this adventure isn't
        // complete.
        rewardItems[i]->SetCheckmarkVisible(state.IsComplete || rewards[i]->IsKnownHero());
    }
    ShowState(state);
}

void TimeGateAdventureItem::InitFreeplay(const State& state)
{
    SetTitle(game::Text("CAMPAIGNOBJECTIVEDETAILSPANEL_FREE_PLAY_TEXT"_sym, "Free Play"));
    for (const Ref<ObjectiveRewardItem>& reward : rewardItems)
        reward->SetVisible(false);
    // Visibility is set before ShowState, because PlaceContents reads it to tell free play from
    // rewards.
    favorIcon->SetVisible(true);
    favorText->SetVisible(true);
    ShowState(state);
}

void TimeGateAdventureItem::SetTitle(std::string_view name)
{
    title->SetText(name, {}, titleHeight, engine::Utils::GetFontList("Zhavarr18"), "center");
    playButton->SetName(base::Concat("play ", name));
}

void TimeGateAdventureItem::ShowState(const State& state)
{
    // A completed card keeps its colours even when it isn't available.
    SetGreyscale(!state.IsComplete && !state.IsAvailable);
    // An available card still can't start while the party is on another adventure or when its
    // rewards are claimed.
    const bool canStart = state.IsAvailable && state.MayStart && !state.IsComplete;
    playButton->SetEnabled(canStart);
    playButton->SetButtonText(state.IsComplete ? game::Text("COMPLETE_TEXT"_sym, "Complete")
            : state.IsActive && !canStart      ? game::Text("ACTIVE_TEXT"_sym, "Active")
                                               : game::Text("PLAY_TEXT"_sym, "Play"),
        "Zhavarr16");
    // Filled in whatever the state is, but read only when the disabled button is clicked.
    whyNot = WhyNot(state);
    // Hint expects a card that can't start; for one that can, it would return a reason against it.
    playTip.SetText(canStart ? "" : Hint(state));
    PlaceContents();
}

std::string TimeGateAdventureItem::WhyNot(const State& state)
{
    // The order matters: another party's claim outranks completion, and an available card gets
    // here only if it is neither taken nor complete, so a running adventure is what is left to
    // blame. The last text is for a card that is still locked.
    if (state.IsTaken)
        return game::Text("another_party_on_tg_adventure"_sym, "Another Party is already on this Time Gate adventure.");
    if (state.IsComplete)
        return game::Text("timegate_you_have_already"_sym, "You have already claimed rewards from this adventure.");
    if (state.IsAvailable)
        return game::Text("TIMEGATEADVENTUREITEM2_YOU_MUST_TEXT"_sym,
            "You must complete your current adventure before starting a new time gate adventure.");
    return game::Text("timegate_you_must_complete"_sym, "You must complete the first time gate adventure first.");
}

std::string TimeGateAdventureItem::Hint(const State& state)
{
    // The button itself says Complete or Active here, so a tooltip would add nothing. A taken card
    // needs one all the same.
    if (!state.IsTaken && (state.IsComplete || state.IsActive))
        return {};
    if (state.IsTaken || state.MayStart)
        return WhyNot(state);
    // The party is on some adventure. This comes before the question of whether the card is
    // unlocked, so a locked card gets this text too.
    return game::Text(
        "start_new_time_gate_adventure"_sym, "Complete current adventure to start a new Time Gate adventure!");
}

void TimeGateAdventureItem::ExplainWhyNot()
{
    GameDialogs::Instance().ShowPrettyMessageBox(whyNot, game::Text("TIMEGATEADVENTUREITEM2_OKAY_TEXT"_sym, "Okay."));
}

void TimeGateAdventureItem::PlaceContents()
{
    if (favorIcon->Visible()) {
        engine::Column(6, {favorIcon, favorText}, engine::Across::Middle).PlaceInMiddleOf(middle);
        return;
    }
    engine::Row(6, {rewardItems.begin(), rewardItems.end()}, engine::Across::Start).PlaceInMiddleOf(middle);
}

}
