/*
 * Puts a place on the map into a clickable indicator, with a ring of marks for its open
 * adventures, the rewards to be had there, and a flag when all is done. Init must come first: it
 * swaps the indicator into the map where the place was and makes the place its child. Show then
 * fills in marks and rewards for a party, and can be called again when things change. A click on
 * the place, a click on the rewards and the A button all end in Clicked, which reports the name of
 * the place.
 */
#include "game/dialogs/campaign_map/location_indicator.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/ui/kit.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/dialogs/campaign_map/campaign_map_reward_indicator.h"

#include <numbers>

namespace game
{

namespace
{

constexpr std::int32_t markCount = 20, markHalf = 10;
constexpr float radius = 50;
constexpr std::int32_t colours = 1; // sequence of the marks: a frame for locked ones, then one for each difficulty
constexpr float revealTime = 3, arrowTime = 1, arrowWay = 10;

// Leaves 17 of the 20 marks, so at most 17 open adventures at a place are marked.
bool IsUsable(std::int32_t mark) // the others are below the rewards
{
    return mark < 15 || mark > 17;
}

// Frame 0 also stands for adventures that the user can't pay for. The difficulties are shifted by
// one to make room for it.
std::int32_t FrameFor(const AdventureDef& adventure, QuellaneGameInstance& party)
{
    return adventure.Locked(party) || !adventure.UserSatisfiesCost() ? 0
                                                                     : std::int32_t(adventure.Difficulty(party)) + 1;
}

}

LocationIndicator::LocationIndicator()
    : flag(New<engine::Drawable>("MapFlag")),
      rewards(New<CampaignMapRewardIndicator>()),
      arrow(New<engine::Drawable>("GamepadTutorialArrow")),
      noRing(New<engine::Drawable>())
{
    rewards->SetMouseEnabled(false);
    rewards->SetPosition({0, -32});
    rewards->Events().ContainerMouseClick.Add(Bind<&LocationIndicator::Clicked>(this)); // covers a part of the place
    flag->SetPosition({28, 8});
    flag->SetMouseEnabled(false);
    arrow->SetMouseEnabled(false);
    for (std::int32_t i = 0; i < markCount; ++i) { // from the left, below round to the right, and back above
        const bool below = i <= markHalf;
        Ref<engine::Drawable>& mark = marks[std::size_t(i)];
        // The upper half reuses the graphics of the lower one, flipped: marks 6 and 14 both take
        // number 7, and they lie at (15, 48) and (15, -48).
        mark = New<engine::Drawable>(base::Concat("AdventureIndicator", (below ? i : markCount - i) + 1));
        if (!below)
            mark->SetScaleY(-1);
        // Mark 0 is at -90 degrees, which gives (-50, 0). Mark 5 is at 0 degrees, (0, 50), and
        // mark 10 at 90 degrees, (50, 0). Since y grows downwards, the first half runs along the
        // bottom.
        const float angle = float(i) * std::numbers::pi_v<float> / markHalf - std::numbers::pi_v<float> / 2;
        mark->SetPosition({radius * std::sin(angle), radius * std::cos(angle)});
        mark->SetMouseEnabled(false);
    }
}

void LocationIndicator::Init(engine::Drawable& place)
{
    if (node)
        removeChild(node);
    node = &place;
    name = place.Name();
    gamepadSelected = false;
    // A Reveal that is still running would overwrite the alpha set next.
    fadeIn.Stop();
    SetAlpha(1);
    // The position and the child index have to be read while the place is still in the map, before
    // it moves to the origin and becomes a child of this indicator at the very back.
    SetPosition(place.Position());
    if (engine::Drawable* const map = place.Parent())
        map->addChildAt(this, map->getChildIndex(&place));
    place.SetPosition({});
    addChildAt(&place, 0);
    place.Events().MouseClick.Add(Bind<&LocationIndicator::Clicked>(this));
    place.gotoAndStop(0); // the next frame is for the selected one
}

void LocationIndicator::Clicked()
{
    OnClicked(name);
}

// --- What there is to do

void LocationIndicator::Show(QuellaneGameInstance& party, std::vector<AdventureDef*> adventures)
{
    SetVisible(true);
    // Gives the marks a fixed order, with the lowest id at the far left. The vector is a copy, so
    // the caller's order isn't touched.
    std::ranges::sort(adventures, {}, &AdventureDef::ID);
    ShowMarks(party, adventures);
    ShowRewards(party, adventures);
}

void LocationIndicator::ShowMarks(QuellaneGameInstance& party, std::span<AdventureDef* const> adventures)
{
    std::vector<AdventureDef*> open;
    // Locked adventures count as open: they get a mark in frame 0 and keep the flag away.
    std::ranges::copy_if(adventures, std::back_inserter(open),
        [&](const AdventureDef* adventure) { return !adventure->IsRepeatable() && !adventure->Completed(party); });
    removeChild(flag);
    if (open.empty() && !adventures.empty()) // where a patron has nothing to do, nothing was done either
        addChild(flag);
    std::size_t next = 0;
    for (std::int32_t i = 0; i < markCount; ++i) {
        engine::Drawable& mark = *marks[std::size_t(i)];
        // The next adventure is taken only when a mark is used, so passing over 15 to 17 loses
        // none: the 16th one goes to mark 18.
        if (next < open.size() && IsUsable(i)) {
            mark.SetSequence(colours);
            mark.gotoAndStop(FrameFor(*open[next++], party));
            addChild(&mark);
        } else
            removeChild(&mark);
    }
}

void LocationIndicator::ShowRewards(QuellaneGameInstance& party, std::span<AdventureDef* const> adventures)
{
    std::vector<AdventureRewardData*> all;
    for (const AdventureDef* const adventure : adventures)
        if (!adventure->Locked(party) && (adventure->IsRepeatable() || !adventure->Completed(party)))
            std::ranges::copy(adventure->GetHighValueRewards(&party), std::back_inserter(all));
    rewards->Init(all);
    // Taken out and added again, so that the rewards lie above the marks that ShowMarks has just
    // added.
    removeChild(rewards);
    if (!all.empty())
        addChild(rewards);
}

void LocationIndicator::Hide()
{
    SetVisible(false);
    rewards->StopAnimating();
}

void LocationIndicator::Reveal(Callback<void()> done)
{
    // Made transparent before it becomes visible, or it would flash up at full strength before the
    // fade begins.
    SetAlpha(0);
    SetVisible(true);
    fadeIn.Init(
        Bind<&Drawable::SetAlpha>(static_cast<Drawable*>(this)), engine::SimpleTween::QuadEaseIn, 0, 1, revealTime);
    fadeIn.OnFinish = std::move(done);
}

// --- Gamepad

bool LocationIndicator::OnGamepadSelectionChanged(bool selected)
{
    gamepadSelected = selected;
    if (node)
        node->gotoAndStop(selected ? 1 : 0);
    if (!selected) {
        rewards->ScaleDown();
        arrowTween.Stop();
        removeChild(arrow);
    } else if (rewards->HasRewards())
        rewards->ScaleUp();
    else if (node && !arrow->HasParent()) {
        arrow->SetPosition({0, -node->Height() / 2 - arrow->Height() / 4});
        addChild(arrow);
        MoveArrow(-arrowWay);
    }
    return true;
}

// Each run starts the next one in the opposite direction, so the arrow goes 10 up and 10 down
// until arrowTween is stopped on deselection.
void LocationIndicator::MoveArrow(float by)
{
    arrowTween.Init(Bind<&LocationIndicator::ArrowMoved>(this), engine::SimpleTween::EaseLinear, arrow->Y(),
        arrow->Y() + by, arrowTime);
    arrowTween.OnFinish = Bind(this, [this, by] { MoveArrow(-by); });
}

void LocationIndicator::ArrowMoved(float to)
{
    // At 60 frames a second the arrow moves only about 0.17 per frame, which would turn into jerks
    // if rounded to whole units.
    arrow->SetXYUnrounded(arrow->X(), to);
}

bool LocationIndicator::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // Any other button or mode is reported as not handled.
    if (button != engine::GamepadButton::A || mode != engine::GamepadButtonMode::Down)
        return false;
    Clicked();
    return true;
}

}
