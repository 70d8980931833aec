#include "game/effects/generic/monsters/giant_crane_handler.h"

#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/visuals/background/paralax_background.h"

namespace game
{

namespace
{

constexpr std::array directions = {TransitionDirection::OffToLeft, TransitionDirection::OnFromLeft,
    TransitionDirection::OffToRight, TransitionDirection::OnFromRight};

}

void GiantCraneHandler::AddEffect()
{
    crane = New<engine::Drawable>();
    crane->LoadFromGraphicID(SafeRead::Int(Data(), "graphic_id"_sym));
    crane->SetPosition({SafeRead::Float(Data(), "crane_pos_x"_sym), SafeRead::Float(Data(), "crane_pos_y"_sym)});
    crane->gotoAndPlay(0);
    controller->GameScreen().AreaBackgroundLayer().addChild(crane);

    for (const TransitionDirection direction : directions)
        formation->AddTransitionOverride(direction, Bind<&GiantCraneHandler::StayInTransition>(this));
    formation->MidTransitionOverride = Bind<&GiantCraneHandler::StayVisible>(this);
    formation->FormationCanWalk = false;

    Area& area = controller->GetArea();
    area.AllowAreaToPauseBackground = false;
    area.ScrollBackgroundWhenInactive = true;
    area.BloodSpeedOverride = 0;
    SetBackgroundSpeed();
    listen(campaignEvents->AreaChanged, Bind<&GiantCraneHandler::SetBackgroundSpeed>(this)); // it has its own
}

void GiantCraneHandler::RemoveEffect()
{
    std::exchange(crane, nullptr)->RemoveFromParent();
    for (const TransitionDirection direction : directions)
        formation->RemoveTransitionOverride(direction, Bind<&GiantCraneHandler::StayInTransition>(this));
    formation->MidTransitionOverride = nullptr;
    formation->FormationCanWalk = true;

    Area& area = controller->GetArea();
    area.AllowAreaToPauseBackground = true;
    area.ScrollBackgroundWhenInactive = false;
    area.BloodSpeedOverride = -1;
    area.GetParalaxBackground().SetSpeed(float(area.GetParalaxBackground().DefaultSpeed()));
}

void GiantCraneHandler::SetBackgroundSpeed()
{
    controller->GetArea().GetParalaxBackground().SetSpeed(SafeRead::Float(Data(), "bg_scroll_speed"_sym));
}

void GiantCraneHandler::StayInTransition(Callback<void()> done)
{
    done();
}

void GiantCraneHandler::StayVisible()
{
    for (FormationSlot* const slot : formation->Slots()) {
        slot->ShowHero();
        slot->MoveSlot(slot->SlotBasePosition());
    }
}

}
