/*
 * Slides the details of an adventure out to the left of its caller, behind a mask that cuts off
 * what hasn't come out yet. Show fills and places the panel and starts the slide; SlidIn begins to
 * listen to the pointer; Hide ends that and slides back, and SlidOut takes the tooltip off its
 * layer. It counts as showing up to SlidOut, so a Show during the slide back does nothing. The
 * adventure is held by plain pointer and must outlive the showing.
 */
#include "game/hud/topbar/objective_tool_tip.h"

#include "engine/display/mouse_updater.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/objective_condition.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/dialogs/campaign_select/campaign_objective_details_panel.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr std::int32_t width = 400, height = 460, panelWidth = 390, panelHeight = 450;
constexpr std::int32_t maskLayer = 2;
constexpr std::int32_t ornaments = 10; // stick out of the panel on both sides
constexpr float slideTime = 0.5f; // seconds

}

ObjectiveToolTip::ObjectiveToolTip(OstvarsGameController& controller)
    : controller(controller),
      mask(New<engine::Drawable>()),
      contents(New<engine::Drawable>()),
      details(New<CampaignObjectiveDetailsPanel>())
{
    SetName("objective tooltip");
    mask->SetMask(maskLayer);
    mask->SetMouseEnabled(false);
    addChild(mask);
    contents->SetMaskedBy(mask);
    addChild(contents);
    details->SetX(width - panelWidth);
    contents->addChild(details);
    slide.UseRealTime = true;
}

void ObjectiveToolTip::Show(Vector2 corner, AdventureDef& shown, engine::Drawable& from)
{
    if (std::exchange(showing, true))
        return;
    adventure = &shown;
    caller = &from;
    FillPanel();
    SetPosition(corner - Vector2{width, 0});
    engine::DialogManager::Instance().TooltipLayer()->addChild(this);
    // Starts at 410, just past the right edge of the mask, so nothing is visible before the slide.
    contents->SetX(width + ornaments);
    SlideTo(0);
    // Both directions share one tween, so each sets its own ending.
    slide.OnFinish = Bind<&ObjectiveToolTip::SlidIn>(this);
}

void ObjectiveToolTip::FillPanel()
{
    details->Init(controller.GameInstance(), *adventure, true, panelWidth, panelHeight);
    details->SetupButton(game::Text("see_all_objectives"_sym, "See All Objectives"), "Zhavarr14",
        Bind<&ObjectiveToolTip::SeeAllClicked>(this));
    // Wide enough for the ornaments, and higher than usual if the details need it: 500 of them
    // give 510.
    mask->Sprite().SetAsBox(width + ornaments, std::max(height, details->CurrentHeight() + 10), Color::White);
}

void ObjectiveToolTip::SeeAllClicked()
{
    OnSeeAll();
}

void ObjectiveToolTip::SlideTo(float x)
{
    // Starts from where the contents are now, so a Hide halfway out turns back without a jump.
    slide.Init(
        Bind<&engine::Drawable::SetX>(contents.Get()), engine::SimpleTween::QuadEaseOut, contents->X(), x, slideTime);
}

void ObjectiveToolTip::SlidIn()
{
    // Moves during the slide aren't heard, so the pointer's present position is checked once
    // below.
    Listen(true);
    engine::GamepadManager::Instance().RefreshOwner();
    PointerMoved(engine::MouseUpdater::Instance().MousePos); // it may have left meanwhile
}

void ObjectiveToolTip::Hide()
{
    if (!showing)
        return;
    Listen(false);
    SlideTo(width + ornaments);
    slide.OnFinish = Bind<&ObjectiveToolTip::SlidOut>(this);
}

void ObjectiveToolTip::SlidOut()
{
    showing = false;
    RemoveFromParent();
}

void ObjectiveToolTip::Listen(bool to)
{
    // Keeps each handler registered at most once, and lets Hide run again during the slide back.
    if (std::exchange(listens, to) == to)
        return;
    auto& moves = engine::MouseUpdater::Instance().MouseMove;
    auto& distractions = controller.GameInstance().Events().DistractionClicked;
    if (to) {
        moves.Add(Bind<&ObjectiveToolTip::PointerMoved>(this));
        distractions.Add(Bind<&ObjectiveToolTip::DistractionClicked>(this));
    } else {
        moves.Remove(Bind<&ObjectiveToolTip::PointerMoved>(this));
        distractions.Remove(Bind<&ObjectiveToolTip::DistractionClicked>(this));
    }
}

void ObjectiveToolTip::PointerMoved(Vector2 position)
{
    // If the caller is gone, only the tooltip's own bounds count.
    if (!ScreenBounds().Contains(position) && !(caller && caller->ScreenBounds().Contains(position)))
        Hide();
}

// Some adventures count them.
void ObjectiveToolTip::DistractionClicked()
{
    // Fills the whole panel again, which also fits the mask to a changed height.
    if (adventure->HasCondition(ConditionType::DistractionsClicked, controller.GameInstance()))
        FillPanel();
}

}
