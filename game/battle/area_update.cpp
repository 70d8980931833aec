// The work of an area in each pass, and its loss by the party.
#include "engine/core/enter_frame_manager.h"
#include "engine/display/node/drawable.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_click_rate_controller.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/instrumentation/instrumentation_handler.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/monster_spatial_hash.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/battle/area_def.h"
#include "game/tutorial/tutorial_events.h"
#include "game/user/account/user_options.h"
#include "game/visuals/background/distraction_controller.h"
#include "game/visuals/background/paralax_background.h"

namespace game
{

// Works in layers that drop out one by one. Fading blood, the background and static monsters are
// handled even in an inactive area; the clock and the drift of blood need an active one; clicks,
// monsters, the wipe check and the formation also need the game not to be paused.
void Area::Update(float elapsed)
{
    // A fresh splatter with alpha 1 is gone after 3 seconds.
    for (const Ref<engine::Drawable>& splatter : bloodSplatters)
        splatter->SetAlpha(splatter->Alpha() - elapsed / 3);
    std::erase_if(bloodSplatters, [](const Ref<engine::Drawable>& splatter) {
        const bool faded = splatter->Alpha() <= 0;
        if (faded) {
            splatter->RemoveFromParent();
            engine::Drawable::ReturnPoolDrawable(splatter);
        }
        return faded;
    });

    // An inactive area still updates its background, but with 0 seconds unless the flag lets it
    // scroll on. Doodads don't heed that flag.
    const float scrolling = active || ScrollBackgroundWhenInactive ? elapsed : 0;
    background->Update(scrolling);
    if (hasOverlay)
        backgroundOverlay->Update(scrolling);
    std::erase_if(doodads, [&](const Ref<DoodadInfo>& doodad) {
        UpdateDoodadPosition(*doodad, active ? elapsed : 0);
        // Only scrolling doodads leave this way; fixed and static ones stay in the list wherever
        // they are.
        const bool gone = doodad->PositionType == DoodadPositionType::Scrolling && doodad->Graphic->X() < -200;
        if (gone) {
            doodad->Graphic->RemoveFromParent();
            engine::Drawable::ReturnPoolDrawable(doodad->Graphic);
        }
        return gone;
    });
    {
        const ActiveMonstersLoop loop(*this); // listeners hear of each move
        for (const Ref<Monster>& monster : activeMonsters)
            if (monster->CurrentlyStatic())
                UpdateStaticMonsterPosition(*monster);
    }
    if (!active)
        return;

    if (!inCinematic)
        secondsSinceStarted += elapsed;
    // A negative override means none is set, while 0 holds the blood still. At speed 60, a pass of
    // 0.5 seconds moves it 30 to the left.
    const float bloodSpeed = BloodSpeedOverride >= 0 ? float(BloodSpeedOverride) : background->Speed();
    for (const Ref<engine::Drawable>& splatter : bloodSplatters)
        splatter->SetXYUnrounded(splatter->X() - bloodSpeed * elapsed, splatter->Y());
    if (gameController.Paused())
        return;
    if (queuedClicks > 0)
        DoQueuedClick(elapsed);
    clickRate->Update(elapsed);

    {
        // The block ends this loop before the wipe check, because AreaFailed only postpones its
        // work while a monster loop runs.
        const ActiveMonstersLoop loop(*this);
        engine::EnterFrameManager& frames = engine::EnterFrameManager::Instance();
        for (const Ref<Monster>& monster : activeMonsters)
            frames.Guarded([&] { monster->Update(elapsed); }); // one that fails doesn't stop the battle
    }
    // Checked on its own line so that it runs even when a wipe was already noted. The flag is
    // cleared before AreaFailed is called, which may set it again.
    const bool passed = CheckMonstersPastFormation();
    if (std::exchange(wipedInUpdate, false) || passed)
        AreaFailed();
    UpdateFarthestMonster();
    gameController.GetFormation().Update(elapsed);
    if (GameSettings::Instance().BetterOfflineGold && !gameController.Transitioning()
        && gameController.ShouldGameTimersRun())
        gameController.ActiveCampaign().GetInstrumentationHandler().Update(elapsed);
    distractions->Update(elapsed);
}

// A second pass, after the monsters have been updated. The text groupings and the names come last,
// when each active monster has done its part.
void Area::PostUpdate()
{
    const ActiveMonstersLoop loop(*this);
    for (const Ref<Monster>& monster : activeMonsters)
        monster->PostUpdate();
    spatialHash->UpdateTextPopGroupings();
    CoverMonsterNames();
}

// The drawable comes from a pool and may have been used before, so place, scale and alpha are set
// anew. Alpha matters most: Update returns splatters to the pool with 0 or less.
void Area::AddBloodSplatter(Vector2 place, Vector2 scale, std::string_view graphicName)
{
    if (UserOptions::Instance().DisableBlood || gameController.GameInstance().InOfflineMode())
        return;
    const Ref<engine::Drawable> graphic = engine::Drawable::GetPoolDrawable();
    bloodSplatters.push_back(graphic);
    graphic->SetPosition(place);
    graphic->SetScaleX(scale.x);
    graphic->SetScaleY(scale.y);
    graphic->SetAlpha(1);
    graphic->SetStopAtEnd(true);
    graphic->LoadFromGraphicName(graphicName);
    graphic->gotoAndPlay(0);
    gameController.GameScreen().AreaBackgroundLayer().addChild(graphic);
}

// --- Wipes

bool Area::FormationHasAliveHeroes() const
{
    // Empty slots and other hero types don't count, so a formation without any living hero of this
    // type, even an empty one, is taken as wiped.
    return std::ranges::any_of(gameController.GetFormation().Slots(), [](const FormationSlot* slot) {
        const Hero* hero = slot->GetHero();
        return hero && hero->Type() == HeroType::Hero && hero->Alive();
    });
}

// Waits 3 seconds before acting. CheckWipe then looks again, so a hero who is alive by that time
// averts the retreat.
void Area::HeroKilled()
{
    if (areaLevel && areaLevel->GetAreaDef().RetreatWhenPartyWipes && !FormationHasAliveHeroes())
        wipeTimer.Start(3, Bind<&Area::CheckWipe>(this));
}

void Area::CheckWipe()
{
    if (!FormationHasAliveHeroes())
        AreaFailed();
}

// Reached from Update and from the wipe timer. It goes on at once if the formation is ready, or
// else when the formation says so.
void Area::AreaFailed()
{
    wipeTimer.Stop();
    if (gameController.Transitioning())
        return; // on the way all are healed, and Activate looks again
    if (monsterLoops > 0) {
        wipedInUpdate = true; // the next update calls again
        return;
    }
    Formation& formation = gameController.GetFormation();
    if (formation.ReadyToTransitionAfterWipe())
        TransitionAfterWipe();
    else {
        // Several failures may come before the formation is ready; removing first leaves one
        // listener and so one retreat.
        formation.OnReadyToTransitionAfterWipe.Remove(Bind<&Area::TransitionAfterWipe>(this));
        formation.OnReadyToTransitionAfterWipe.Add(Bind<&Area::TransitionAfterWipe>(this));
    }
}

void Area::TransitionAfterWipe()
{
    gameController.GetFormation().OnReadyToTransitionAfterWipe.Remove(Bind<&Area::TransitionAfterWipe>(this));
    // Asked again, since another transition may have begun while the formation got ready.
    if (gameController.Transitioning())
        return;
    // Only an unfinished quest is reset; a completed one keeps its state.
    if (!areaLevel->IsComplete())
        areaLevel->ResetQuest(true);
    // Listeners hear of the failure before the party is sent away.
    gameController.ActiveCampaign().EventDispatcher().FireAreaFailed(*areaLevel);
    gameController.AreaFailed(*areaLevel);
    GotoPrevArea(false);
}

// From level 10 the party is sent to 9.
void Area::GotoPrevArea(bool isUserAction)
{
    gameController.SetActiveAreaByID(areaLevel->Level() - 1, isUserAction);
}

void Area::AreaCompleted()
{
    // The exchange sets the flag and yields its old value, so only the first call adds the
    // tutorial flag.
    if (!std::exchange(questCompleteFlagSet, true))
        gameController.GetTutorialEvents().AddTutorialFlag("area_quest_complete"_sym);
}

}
