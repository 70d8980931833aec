/*
 * Shows a campaign's special rewards through a window of two boxes that the arrows move one step
 * at a time. Update rebuilds the boxes but places nothing, so the caller has to call Layout after
 * it; Turn does so by itself. All boxes remain children, and those outside the window are hidden.
 */
#include "game/dialogs/collections/rewards_progress_display.h"

#include "engine/ui/kit.h"
#include "game/dialogs/collections/collection_colors.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/dialogs/collections/reward_item_box.h"
#include "game/dialogs/collections/simple_square.h"
#include "game/dialogs/collections/summaries/campaign_summary_handler.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr std::size_t shownAtOnce = 2;
// Sizes on a large screen. Small screens scale them down.
constexpr float boxSize = 96, boxGap = 56, edge = 12, arrowSize = 28, starSize = 22;

}

RewardsProgressDisplay::RewardsProgressDisplay() : background(New<SimpleSquare>())
{
    addChild(background);
    background->SetFillColour(CollectionColors::BoxFillTeal, CollectionColors::Deep);
    title = engine::AddLabel(*this, game::Text("special_campaign_rewards"_sym, "Special Campaign Rewards"),
        DataSummaryUtils::ScaledFont("Zhavarr16"), {.outlined = true});
    star = engine::AddIcon(*this, "Collections_VariantStar", {starSize, starSize});
    back = engine::AddButton(*this, "Button_TinyDarkGray", "<", {arrowSize, arrowSize});
    back->OnClick = Bind(this, [this] { Turn(-1); });
    next = engine::AddButton(*this, "Button_TinyDarkGray", ">", {arrowSize, arrowSize});
    next->OnClick = Bind(this, [this] { Turn(1); });
}

void RewardsProgressDisplay::Update(std::span<const SpecialReward> rewards)
{
    // The member is empty at once, while the temporary keeps the old boxes alive until the loop
    // has removed them.
    for (const Ref<RewardItemBox>& box : std::exchange(boxes, {}))
        box->RemoveFromParent();
    for (const SpecialReward& reward : rewards) {
        boxes.push_back(New<RewardItemBox>());
        boxes.back()->Init(*reward.Data, reward.Claimed, true);
        addChild(boxes.back());
    }
    // Keeps the player's place if it still exists. The inner min stops the unsigned subtraction
    // from wrapping: five boxes allow 3 at most, one box allows 0.
    first = std::min(first, boxes.size() - std::min(boxes.size(), shownAtOnce));
}

void RewardsProgressDisplay::Turn(std::int32_t by)
{
    // Signed, so that a step back from 0 gives -1, which the clamp turns into 0, and not a huge
    // index.
    const auto last = std::int32_t(boxes.size() - std::min(boxes.size(), shownAtOnce));
    first = std::size_t(std::clamp(std::int32_t(first) + by, 0, last));
    Layout();
}

void RewardsProgressDisplay::Layout()
{
    const float scale = DataSummaryUtils::ElementScale(1), margin = std::floor(edge * scale);
    DataSummaryUtils::ScaleFont(*title, "Zhavarr16");
    std::vector<engine::Arrangement> row;
    float tallest = 0; // so that nothing moves when another name has two lines
    for (std::size_t i = 0; i < boxes.size(); ++i) {
        // Hidden boxes are laid out too, because their heights count towards the tallest.
        boxes[i]->Layout(std::floor(boxSize * scale));
        tallest = std::max(tallest, boxes[i]->Height());
        boxes[i]->SetVisible(i >= first && i < first + shownAtOnce);
        row.emplace_back(boxes[i]);
    }
    const bool hasMore = boxes.size() > shownAtOnce;
    for (engine::DrawableButton* const arrow : {back.Get(), next.Get()})
        arrow->SetVisible(hasMore);
    back->SetEnabled(first > 0);
    next->SetEnabled(first + shownAtOnce < boxes.size());

    // The empty space beside the boxes is as high as the tallest of them, which keeps the row's
    // height the same on each turn.
    const engine::Arrangement shown = engine::Row(0,
        {engine::Space({0, tallest}), engine::Row(boxGap * scale, row, engine::Across::Start)}, engine::Across::Start);
    const engine::Arrangement all = engine::Column(margin,
        {engine::Row(10 * scale, {title, star}), engine::Row(margin * 2, {back, shown, next})}, engine::Across::Middle);
    // Two margins at each side and one above and below, matching the position given to PlaceAt. At
    // scale 1 that adds 48 to the width and 24 to the height.
    size = all.Size() + Vector2{4 * margin, 2 * margin};
    background->SetSize(std::int32_t(size.x), std::int32_t(size.y));
    all.PlaceAt({2 * margin, margin});
}

}
