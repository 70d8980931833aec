/*
 * Go starts 50 timers with delays by chance, and each adds one bolt from the drawable pool. A bolt
 * leaves when its animation ends or, with flashing disabled, after a fixed time. Two counts, of
 * bolts to come and bolts shown, tell when the last one has gone and the callback is due.
 */
#include "game/visuals/effects/electrify_floor.h"

#include "engine/core/simple_timer.h"
#include "engine/core/util/looks_random.h"
#include "engine/display/node/drawable.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/user/account/user_options.h"

namespace game
{

namespace
{

constexpr std::int32_t BoltGraphic = 5562;
constexpr std::int32_t Bolts = 50;
constexpr float MostDelay = 0.3f;
constexpr float StillTime = 1; // of a bolt that doesn't flicker
constexpr float TopMargin = 50;

}

ElectrifyFloor::ElectrifyFloor(OstvarsGameController& controller) : controller(controller) { }

void ElectrifyFloor::Go(Callback<void()> done)
{
    onDone = std::move(done);
    active = true;
    boltsShown = 0;
    boltsToCome = Bolts;
    for (std::int32_t i = 0; i < Bolts; ++i)
        New<engine::SimpleTimer>(engine::LooksPart() * MostDelay, Bind<&ElectrifyFloor::AddBolt>(this));
}

void ElectrifyFloor::AddBolt()
{
    --boltsToCome;
    if (!active)
        return;
    ++boltsShown;
    const Ref<engine::Drawable> bolt = engine::Drawable::GetPoolDrawable();
    bolt->LoadFromGraphicID(BoltGraphic);
    const Rect& area = controller.PlayAreaRect().PlayArea();
    bolt->SetPosition({(1 - engine::LooksPart()) * (area.x + area.width),
        area.y + TopMargin + engine::LooksPart() * (area.height - TopMargin)});
    controller.GameScreen().CharacterLayer().addChild(bolt);
    if (UserOptions::Instance().DisableFlashingEffects) {
        New<engine::SimpleTimer>(StillTime, Bind(this, [this, bolt] { BoltDone(*bolt); }));
        return;
    }
    bolt->SetStopAtEnd(true);
    bolt->AnimationCompleted = Bind<&ElectrifyFloor::BoltDone>(this);
    bolt->gotoAndPlay(0);
}

void ElectrifyFloor::BoltDone(engine::Drawable& bolt)
{
    // The drawable goes back to a pool, so the callback must be gone before its next user plays an
    // animation.
    bolt.AnimationCompleted = {};
    bolt.RemoveFromParent();
    engine::Drawable::ReturnPoolDrawable(&bolt);
    // Both counts matter: an early bolt can be gone while others still wait for their timers, up
    // to 0.3 seconds.
    if (active && --boltsShown == 0 && boltsToCome == 0)
        Finished();
}

void ElectrifyFloor::Finished()
{
    if (!active)
        return;
    // Cleared first, so Active() is already false inside the callback.
    active = false;
    onDone.CallOnce();
}

}
