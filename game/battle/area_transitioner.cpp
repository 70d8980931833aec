/*
 * Takes the party from one area to another as a chain of steps, each started by a callback from
 * whatever the step before it waited for. TransitionTo opens the chain, the wipe calls EnterArea
 * and later BringHeroes, and HeroesArrived ends the transition before the area is activated or a
 * further one is asked for. The steps share target, direction and run. Callbacks made by Next go
 * dead once run changes, while the listeners on monsters and scenery are bound directly and need
 * the waitingForMonsters flag or an explicit Remove.
 */
#include "game/battle/area_transitioner.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/core/sound_player.h"
#include "engine/foundation/utils_number.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/cinematic_def.h"
#include "game/defs/features/quest_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/hud/ui_controller.h"
#include "game/server/server_requests.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_options.h"
#include "game/user/account/user_save_handler.h"
#include "game/visuals/background/paralax_background.h"
#include "game/visuals/drops/goober_manager.h"

namespace game
{

namespace
{

constexpr float wipeSeconds = 2;
// When this runs out the party goes on without the scenery.
constexpr float longestWaitForBackground = 10;
constexpr std::int32_t runSound = 48;

}

AreaTransitioner::AreaTransitioner(OstvarsGameController& controller) : controller(controller), wipe(controller)
{
    backgroundTimer.PlayCondition = Bind<&OstvarsGameController::GameInstanceRunning>(&controller);
}

// Remembers the value of run at the time the callback is made and compares it when the callback
// fires. If TransitionTo raises run to 5, its steps carry 5; after Clear has made it 6, a late
// callback from the wipe or the formation does nothing. A step must therefore be wrapped after run
// was raised, not before.
Callback<void()> AreaTransitioner::Next(void (AreaTransitioner::*step)())
{
    return Bind(this, [this, step, expected = run] {
        if (run == expected)
            (this->*step)();
    });
}

bool AreaTransitioner::TransitionTo(AreaLevel& level, AreaDirection to, bool byUser)
{
    if (transitioning)
        return false;
    // Raised before the first Next below, so that the steps of this transition carry the new
    // number and leftovers of an earlier one no longer match.
    ++run;
    transitioning = true;
    isUserAction = byUser;
    target = &level;
    direction = to;
    Area& area = controller.GetArea();
    area.Deactivate();
    if (area.WillAutoPlayBossCinematic())
        area.ClearPreCinematicMonsters();
    const AreaLevel* const from = area.GetAreaLevel();
    // The end cinematic is for moving on or staying level: from 12 to 13 or 12 it is checked, from
    // 12 to 11 it is skipped. Without an old level, or offline, the chain goes straight to the
    // monsters.
    if (!controller.GameInstance().InOfflineMode() && from && level.Level() >= from->Level())
        area.CheckCinematic(CinematicSequenceType::End, Next(&AreaTransitioner::WaitForMonsters));
    else
        WaitForMonsters();
    return true;
}

// --- Out of the old area

void AreaTransitioner::WaitForMonsters()
{
    Area& area = controller.GetArea();
    area.FinishPostCinematicMonsters();
    // Set before listening, since MonsterGone ignores calls while this is false.
    waitingForMonsters = true;
    for (const Ref<Monster>& monster : area.ActiveMonsters())
        if (monster->Active()) {
            // Removing first keeps a single listener on a monster that still has one from an
            // earlier transition, as nothing here takes them off afterwards.
            monster->OnDeactivate.Remove(Bind<&AreaTransitioner::MonsterGone>(this));
            monster->OnDeactivate.Add(Bind<&AreaTransitioner::MonsterGone>(this));
        }
    // Called by hand as well: with no active monster left, no event would come to move the chain
    // on.
    MonsterGone();
}

// Runs at each deactivation and goes on only when the last active monster is gone. Dropping the
// flag before LeaveArea keeps later events from leaving twice, and it also silences listeners that
// outlive Clear.
void AreaTransitioner::MonsterGone()
{
    const auto isActive = [](const Monster* monster) { return monster->Active(); };
    if (!waitingForMonsters || std::ranges::any_of(controller.GetArea().ActiveMonsters(), isActive))
        return;
    waitingForMonsters = false;
    LeaveArea();
}

void AreaTransitioner::LeaveArea()
{
    controller.GetArea().Clear(false);
    Formation& formation = controller.GetFormation();
    // In place nobody runs: the heroes play their static overrides instead, and both ways lead to
    // HeroesLeft.
    if (direction == AreaDirection::InPlace)
        return formation.DoStaticTransitionOverrides(
            StaticTransitionType::LeavingArea, Next(&AreaTransitioner::HeroesLeft));
    const QuellaneGameInstance& party = controller.GameInstance();
    if (party.IsForgroundInstance() && !party.IsHeadless())
        engine::SoundPlayer::Instance().PlaySound(runSound);
    formation.Transition(
        direction == AreaDirection::Forward ? TransitionDirection::OffToRight : TransitionDirection::OffToLeft,
        Next(&AreaTransitioner::HeroesLeft));
}

// Clears the overrides for both directions and for standing still, whichever was used, so that
// none is left for the next departure.
void AreaTransitioner::HeroesLeft()
{
    Formation& formation = controller.GetFormation();
    if (direction == AreaDirection::InPlace)
        formation.AreaTransitionStart();
    formation.ClearTransitionOverrides(TransitionDirection::OffToRight);
    formation.ClearTransitionOverrides(TransitionDirection::OffToLeft);
    formation.ClearStaticTransitionOverride(StaticTransitionType::LeavingArea);
    controller.GetGooberManager().PickupFamiliarGoobers(); // drops would otherwise lie in the next area
    // EnterArea sets up the new area and BringHeroes follows at the end. In between, AreaReady has
    // to call ContinueWipe.
    wipe.Start(wipeSeconds, Next(&AreaTransitioner::EnterArea), Next(&AreaTransitioner::BringHeroes));
    controller.ActiveCampaign().EventDispatcher().FireHeroTransitionOffComplete();
}

// --- Into the new one

void AreaTransitioner::EnterArea()
{
    ActiveCampaignData& campaign = controller.ActiveCampaign();
    if (!campaign.GetAdventureDef() || !campaign.CurrentRules())
        return;
    // Started before anything can fail: otherwise the screen would stay dark.
    backgroundTimer.Start(
        longestWaitForBackground, Next(&AreaTransitioner::AreaReady), engine::Repeat::Once, engine::FrameTime::Real);
    controller.SetNewArea(*target, isUserAction);
    // Fetched after SetNewArea, because it is the new scenery whose loading matters. If it is
    // loaded already, no event is awaited; otherwise the event or the timer calls AreaReady,
    // whichever comes first.
    ParalaxBackground& background = controller.GetArea().GetParalaxBackground();
    if (background.BackgroundLoaded())
        return AreaReady();
    background.OnBackgroundLoaded.Add(Bind<&AreaTransitioner::AreaReady>(this));
}

// Takes off the listener and stops the timer before going on, so that the slower of the two can't
// continue the wipe a second time.
void AreaTransitioner::AreaReady()
{
    controller.GetArea().GetParalaxBackground().OnBackgroundLoaded.Remove(Bind<&AreaTransitioner::AreaReady>(this));
    backgroundTimer.Stop();
    wipe.ContinueWipe();
    controller.GetFormation().MidTransition();
}

// Mirrors LeaveArea: heroes who ran off to the right come on from the left, and the other way
// round.
void AreaTransitioner::BringHeroes()
{
    Formation& formation = controller.GetFormation();
    if (direction == AreaDirection::InPlace)
        formation.DoStaticTransitionOverrides(
            StaticTransitionType::EnteringArea, Next(&AreaTransitioner::HeroesArrived));
    else
        formation.Transition(
            direction == AreaDirection::Forward ? TransitionDirection::OnFromLeft : TransitionDirection::OnFromRight,
            Next(&AreaTransitioner::HeroesArrived));
}

void AreaTransitioner::HeroesArrived()
{
    Formation& formation = controller.GetFormation();
    if (direction == AreaDirection::InPlace)
        formation.AreaTransitionDone();
    // Must be false before the calls below: a transition asked for from there would be refused by
    // TransitionTo while this is set.
    transitioning = false;
    formation.ClearTransitionOverrides(TransitionDirection::OnFromLeft);
    formation.ClearTransitionOverrides(TransitionDirection::OnFromRight);
    formation.ClearStaticTransitionOverride(StaticTransitionType::EnteringArea);
    ReportUnhealedHeroes();

    // Kept apart from target, which a new transition may replace before the event at the end names
    // the area reached here.
    const Ref<AreaLevel> reached = target;
    const QuellaneGameInstance& party = controller.GameInstance();
    const std::int32_t highest = controller.ActiveCampaign().HighestAvailableAreaLevel();
    // Offline the area is activated at once, without a start cinematic. With auto progress, a
    // party that arrives at 7 while 9 is the highest available is sent on to 9, and 7 is not
    // activated here. Otherwise activation waits for the cinematic check.
    if (party.InOfflineMode())
        ActivateArea();
    else if (UserOptions::Instance().ShouldAutoProgress(&party) && reached->Level() != highest)
        controller.SetActiveAreaByID(highest, true);
    else
        controller.GetArea().CheckCinematic(CinematicSequenceType::Start, Next(&AreaTransitioner::ActivateArea));
    // Tells of the arrival, not of the activation: a cinematic may still be running.
    controller.ActiveCampaign().EventDispatcher().FireAreaChangedTransitionComplete(*reached);
}

void AreaTransitioner::ActivateArea()
{
    controller.GetArea().Activate();
    controller.GetFormation().ShowHeroUIDisplays();
    QuellaneGameInstance& party = controller.GameInstance();
    if (GameSettings::Instance().UseNewSaveHandler)
        controller.GetUserData().SaveHandler().MakeInstanceAreaChangeSave(party);
    else {
        // This way of saving marks the instance as dirty first and passes a label with the level,
        // such as "ActivateArea(12)".
        party.IsDirty = true;
        party.Save(base::Concat("ActivateArea(", target->Level(), ")"));
    }
    QuestDef* const quest = target->GetAreaDef().GetQuestDef();
    if (quest && !quest->NPCText.empty())
        if (UIController* ui = controller.GameScreen().GetUIController())
            ui->ShowQuestDialogPopUp(*quest);
}

// Raising run kills the callbacks made by Next; the flag and the Remove below deal with the two
// directly bound listeners. TransitionTo is accepted again right away. The target and direction
// keep their old values until it sets them.
void AreaTransitioner::Clear()
{
    ++run;
    transitioning = isUserAction = waitingForMonsters = false;
    wipe.Clear();
    backgroundTimer.Stop();
    controller.GetArea().GetParalaxBackground().OnBackgroundLoaded.Remove(Bind<&AreaTransitioner::AreaReady>(this));
}

// --- The server may ask why heroes arrive wounded, though all are healed on the way.

void AreaTransitioner::ReportUnhealedHeroes() const
{
    if (!controller.GetUserData().DebugHeroHealth)
        return;
    const ActiveCampaignData& campaign = controller.ActiveCampaign();
    std::int32_t wounded = 0;
    std::string report = base::Concat("RestoreHeroHealth() failed at HeroTransitionOnComplete()\nAdventure: ",
        campaign.CurrentObjective() ? campaign.CurrentObjective()->ID : 0, "\nArea: ", campaign.CurrentAreaID());
    const std::vector<FormationSlot*>& slots = controller.GetFormation().Slots();
    for (std::size_t i = 0; i < slots.size(); ++i) {
        const Hero* const hero = slots[i]->GetHero();
        // Empty slots and heroes of other types are neither counted nor listed.
        if (!hero || hero->Type() != HeroType::Hero)
            continue;
        // Adds 1 for a hero below half health: with a maximum of 100, 49 counts and 50 doesn't. A
        // maximum of 0 never counts. The report lists the healthy ones too.
        wounded += hero->MaxHealth() > 0 && hero->Health() < hero->MaxHealth() / 2;
        std::vector<std::string> upgrades;
        for (const std::int32_t id : hero->PurchasedUpgradeIDs())
            upgrades.push_back(base::Concat(id));
        report += base::Concat("\n  Slot ", i, " has hero ", hero->Def().Name(), "(", hero->Level(), ")  with health (",
            engine::Utils::FormatBigNumber(hero->Health()), "/", engine::Utils::FormatBigNumber(hero->MaxHealth()),
            "), and upgrades [", base::Join(upgrades, ","), "]");
    }
    // A single wounded hero is not reported; it takes two.
    if (wounded < 2)
        return;
    base::Log::Error(base::Concat("(", controller.GameInstance().GameInstanceId(), ")   ", report));
    ServerRequests::Instance().ReportException("hero_health", report, {});
}

}
