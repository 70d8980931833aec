/*
 * Lets the player turn a row of difficulty pictures one step at a time. Arrows, the areas beside
 * the middle and the wheel all end in Step, which starts a short slide or queues a step behind the
 * running one. During the slide Place moves and scales the pictures, and only at its end does
 * Select change the choice and tell the listener. Init must run before Layout, since Layout sizes
 * the pictures that Init makes and places them by the handler's list.
 */
#include "game/dialogs/trials/trials_difficulty_selector.h"

#include "engine/display/drawable_button.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/kit.h"
#include "game/defs/campaigns/trials_difficulty_def.h"
#include "game/dialogs/trials/trials_look.h"
#include "game/dialogs/trials/trials_simple_shapes.h"
#include "game/user/features/user_trials_handler.h"
#include "platform/input/input.h"

namespace game
{

namespace
{

constexpr std::int32_t maskLayer = 3;
constexpr float arrowSize = 26, arrowGap = 10;
constexpr float slideSeconds = 0.1f;
constexpr float scales[]{1, 0.7f, 0.3f}; // by the distance from the middle

// The last that the player may choose and pay.
std::int32_t BestChoice(const UserTrialsHandler& handler)
{
    const std::vector<TrialsDifficultyDef*>& all = handler.Difficulties();
    // Counts down from the hardest end of the list; the test comes before the decrement, so the
    // unsigned index does not wrap at 0. A difficulty without cost options counts as payable.
    for (std::size_t i = all.size(); i-- > 0;) {
        const std::vector<Cost>& costs = all[i]->CostOptions;
        if (all[i]->ID <= handler.HighestAvailableDifficultyID
            && (costs.empty() || std::ranges::any_of(costs, [](const Cost& cost) { return cost.Met(); })))
            return std::int32_t(i);
    }
    return 0;
}

}

TrialsDifficultySelector::TrialsDifficultySelector()
    : mask(engine::AddBox(*this, {}, Color::White)),
      pictures(New<engine::Drawable>()),
      border(New<TrialsSimpleBorder>()),
      leftOfMiddle(engine::AddBox(*this, {}, Color::White)),
      rightOfMiddle(engine::AddBox(*this, {}, Color::White)),
      leftArrow(engine::AddButton(*this, "UI_PickerArrow", "", {arrowSize, arrowSize})),
      rightArrow(engine::AddButton(*this, "UI_PickerArrow", "", {arrowSize, arrowSize}))
{
    // The mask is child 0, so pictures and border go in above it but below the click areas and the
    // arrows, which were added earlier.
    addChildAt(pictures, 1);
    addChildAt(border, 2);
    border->SetTint(TrialsLook::Honey);
    mask->SetMask(maskLayer);
    mask->SetMouseWheel(true);
    mask->Events().MouseWheel.Add(Bind<&TrialsDifficultySelector::WheelTurned>(this));
    pictures->SetMaskedBy(mask);
    leftOfMiddle->SetAlpha(0);
    leftOfMiddle->Events().MouseClick.Add(Bind<&TrialsDifficultySelector::LeftClicked>(this));
    rightOfMiddle->SetAlpha(0);
    rightOfMiddle->Events().MouseClick.Add(Bind<&TrialsDifficultySelector::RightClicked>(this));
    rightArrow->SetScaleX(-1); // the graphic points to the right
    leftArrow->OnClick = Bind<&TrialsDifficultySelector::LeftClicked>(this);
    rightArrow->OnClick = Bind<&TrialsDifficultySelector::RightClicked>(this);
}

void TrialsDifficultySelector::Init(UserTrialsHandler& trials)
{
    handler = &trials;
    slide.Stop();
    queued = 0;
    const std::vector<TrialsDifficultyDef*>& all = handler->Difficulties();
    // Pictures are reused and never removed; those beyond a shorter list are hidden below.
    while (items.size() < all.size())
        items.push_back(engine::AddIcon(*pictures, "", {}));
    for (std::size_t i = 0; i < items.size(); ++i)
        if (i < all.size())
            items[i]->SetGraphicByID(all[i]->GraphicID);
        else
            items[i]->SetVisible(false);
    // This already calls OnDifficultySelected, so a listener that wants the first choice must be
    // set before Init.
    Select(BestChoice(*handler));
}

void TrialsDifficultySelector::Layout(std::int32_t width, std::int32_t height)
{
    const float left = arrowSize + arrowGap, middle = std::floor((float(height) - arrowSize) / 2);
    size = {float(width) - 2 * left, float(height)};
    leftArrow->SetPosition({0, middle});
    // Mirrored by its scale of -1, this arrow reaches leftwards from its position, so the full
    // width puts it flush with the right end.
    rightArrow->SetPosition({float(width), middle});
    mask->Sprite().SetAsBox(std::int32_t(size.x), std::int32_t(size.y), Color::White);
    mask->SetX(left);
    pictures->SetX(left);
    for (const Ref<engine::UniformScaledGraphic>& item : items)
        item->SetSize(size.y, size.y, 2);
    constexpr float edge = 3;
    // With width 300 and height 80 the mask is 228 wide and starts at 36. The border is 86 wide
    // and starts at 36 + 74 - 3 = 107, which leaves 107 on either side for the click areas.
    const float borderSize = size.y + 2 * edge, borderLeft = left + std::floor((size.x - size.y) / 2) - edge;
    border->Layout(std::int32_t(borderSize), std::int32_t(borderSize));
    border->SetPosition({borderLeft, -edge});
    for (const Ref<engine::Drawable>& beside : {leftOfMiddle, rightOfMiddle})
        beside->Sprite().SetAsBox(std::int32_t(borderLeft), std::int32_t(borderSize), Color::White);
    leftOfMiddle->SetPosition({0, -edge});
    rightOfMiddle->SetPosition({borderLeft + borderSize, -edge});
    Place(float(selected));
}

void TrialsDifficultySelector::Place(float middle)
{
    const float side = size.y, room = (size.x - side * (scales[0] + 2 * scales[1])) / 2;
    // Distances of the picture centres from the middle. For a mask of 228 by 80 the room between
    // pictures is 18 and the ways are 0, 86 and 144: the neighbour ends at the mask's edge, and
    // the next one starts 18 outside it.
    const float ways[]{0, size.x / 2 - scales[1] * side / 2, size.x / 2 + room + scales[2] * side / 2};
    for (std::size_t i = 0; i < handler->Difficulties().size(); ++i) {
        const float away = float(i) - middle, distance = std::abs(away);
        items[i]->SetVisible(distance <= 2);
        if (distance > 2)
            continue;
        // Capped at 1 so that a distance of exactly 2 still finds near + 1 in the tables. At 1.25
        // the part is 0.25 and the scale is 0.6, between 0.7 and 0.3.
        const auto near = std::min(std::size_t(distance), std::size_t(1));
        const float part = distance - float(near);
        const float scale = std::lerp(scales[near], scales[near + 1], part);
        const float way = std::lerp(ways[near], ways[near + 1], part);
        items[i]->SetScale(scale);
        items[i]->SetXYUnrounded(size.x / 2 + std::copysign(way, away) - scale * side / 2, (side - scale * side) / 2);
    }
}

void TrialsDifficultySelector::Select(std::int32_t index)
{
    const std::vector<TrialsDifficultyDef*>& all = handler->Difficulties();
    if (all.empty())
        return;
    selected = std::clamp(index, 0, std::int32_t(all.size()) - 1);
    leftArrow->SetEnabled(selected > 0);
    rightArrow->SetEnabled(selected + 1 < std::int32_t(all.size()));
    Place(float(selected));
    OnDifficultySelected(*all[std::size_t(selected)]);
}

void TrialsDifficultySelector::Step(std::int32_t by)
{
    if (slide.Active()) {
        // Just the latest step is kept, so three quick clicks to the right move the row by two.
        queued = by;
        return;
    }
    // The wheel and the click areas still work at the ends of the row, where the arrows are
    // disabled.
    if (selected + by < 0 || selected + by >= std::int32_t(handler->Difficulties().size()))
        return;
    direction = by;
    slide.Init(Bind<&TrialsDifficultySelector::Slide>(this), engine::SimpleTween::EaseLinear, 0, 1, slideSeconds);
    slide.OnFinish = Bind<&TrialsDifficultySelector::SlideFinished>(this);
}

void TrialsDifficultySelector::WheelTurned()
{
    // Several notches at once still count as one step.
    if (const int notches = platform::Input::WheelNotches())
        Step(notches < 0 ? 1 : -1);
}

void TrialsDifficultySelector::Slide(float part)
{
    Place(float(selected) + float(direction) * part);
}

void TrialsDifficultySelector::SlideFinished()
{
    Select(selected + direction);
    // The queue is emptied before the step is taken, so it runs once; Step checks the ends again
    // from the new choice.
    if (const std::int32_t next = std::exchange(queued, 0))
        Step(next);
}

}
