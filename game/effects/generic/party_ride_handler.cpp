/*
 * Puts a vehicle into the area's background and holds the formation in place while the effect
 * lasts. Overrides on the formation replace its walk and its transitions; the subclass supplies
 * the vehicle and reacts to new areas through AreaBegins. RemoveEffect must give back what
 * AddEffect took over, since these settings belong to the formation and the area and outlive the
 * handler.
 */
#include "game/effects/generic/party_ride_handler.h"

#include "engine/display/node/drawable.h"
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

void PartyRideHandler::AddEffect()
{
    const auto [graphic, place] = GetVehicle();
    vehicle = New<engine::Drawable>();
    vehicle->LoadFromGraphicID(graphic);
    vehicle->SetPosition(place);
    vehicle->gotoAndPlay(0);
    controller->GameScreen().AreaBackgroundLayer().addChild(vehicle);

    StandInTransitions();
    // Each transition uses up what plays instead of the run.
    listen(campaignEvents->HeroTransitionOffComplete, Bind<&PartyRideHandler::StandInTransitions>(this));
    formation->MidTransitionOverride = Bind<&PartyRideHandler::StayVisible>(this);
    formation->FormationCanWalk = false;
    controller->GetArea().BloodSpeedOverride = 0;
    // AreaChanged tells of later areas, so the present one needs this call.
    AreaBegins();
    listen(campaignEvents->AreaChanged, Bind<&PartyRideHandler::AreaBegins>(this));
}

void PartyRideHandler::RemoveEffect()
{
    std::exchange(vehicle, nullptr)->RemoveFromParent();
    RunInTransitions();
    formation->MidTransitionOverride = nullptr;
    formation->FormationCanWalk = true;
    Area& area = controller->GetArea();
    area.BloodSpeedOverride = -1;
    // AreaBegins of a subclass may have changed the speed, so the default is restored here.
    area.GetParalaxBackground().SetSpeed(float(area.GetParalaxBackground().DefaultSpeed()));
}

void PartyRideHandler::StandInTransitions()
{
    // Takes out what is left from the last round first, so that a direction doesn't hold the same
    // override twice.
    RunInTransitions();
    for (const TransitionDirection direction : directions)
        formation->AddTransitionOverride(direction, Bind<&PartyRideHandler::StayInTransition>(this));
}

void PartyRideHandler::RunInTransitions()
{
    for (const TransitionDirection direction : directions)
        formation->RemoveTransitionOverride(direction, Bind<&PartyRideHandler::StayInTransition>(this));
}

void PartyRideHandler::StayInTransition(Callback<void()> done)
{
    // Reports the end at once, without moving a hero, so that what waits for the transition can go
    // on.
    done();
}

void PartyRideHandler::StayVisible()
{
    for (FormationSlot* const slot : formation->Slots()) {
        slot->ShowHero();
        slot->MoveSlot(slot->SlotBasePosition());
    }
}

}
