// The scenes that are played before and after a level.
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/cinematic_def.h"
#include "game/hud/ui_controller.h"
#include "game/rules/game_rules.h"
#include "game/tutorial/tutorial_events.h"
#include "game/user/account/user_options.h"
#include "game/user/party/user_instance_buff_handler.h"
#include "game/user/party/user_instance_reset_handler.h"

namespace game
{

// Definitions are shared: the party's own copies know what has played.
CinematicDef* Area::Cinematic(const AreaLevel* level)
{
    const CinematicDef* const def = level ? level->GetAreaDef().GetCinematicDef() : nullptr;
    if (!def)
        return nullptr;
    // An unknown ID adds an empty entry here, which is then filled with a copy. Levels whose
    // definition has the same ID share that copy and its played marks.
    Ref<CinematicDef>& own = cinematics[def->ID];
    if (!own)
        own = def->Copy();
    return own;
}

bool Area::SkipsCinematics() const
{
    // The adventure is dereferenced untested, so callers make sure first that there is one.
    const UserOptions& options = UserOptions::Instance();
    return (gameController.ActiveCampaign().GetAdventureDef()->IsRepeatable() && options.SkipCinematicsInFreeplay)
        || options.CinematicSpeed() == CinematicSpeeds::Instant || gameController.CurrentRules()->SkipCinematics;
}

bool Area::ForcesCinematics() const
{
    // A change with Force set outweighs SkipsCinematics, but CheckCinematic still wants the scene
    // to be due and not yet played.
    const GameRules& rules = *gameController.CurrentRules();
    const ForceCinematicsInfo* const change
        = rules.ForceCinematics && areaLevel ? rules.ForceCinematics->GetChangeAtArea(areaLevel->Level()) : nullptr;
    return change && change->Force;
}

// Leads to next, either within this call or once what is shown has been closed; until then it
// waits in afterCinematic. Without an adventure it runs directly, before the buff countdown is
// touched.
void Area::CheckCinematic(CinematicSequenceType type, Callback<void()> next)
{
    ActiveCampaignData& campaign = gameController.ActiveCampaign();
    if (!campaign.GetAdventureDef())
        return next();
    UserInstanceBuffHandler& buffs = gameController.GameInstance().BuffHandler();
    buffs.PauseBuffCountdown = true;
    // The countdown resumes after next has returned, so buffs lose no time while it runs.
    afterCinematic = Bind(this, [this, next] {
        next();
        gameController.GameInstance().BuffHandler().PauseBuffCountdown = false;
    });
    // Done at the first check of this Area only. If that is at level 6, the end scene of level 5
    // counts as played, so going back to 5 doesn't bring it up, although 6 >= 5 makes it due.
    if (!std::exchange(cinematicsChecked, true))
        if (CinematicDef* before = Cinematic(areaLevel->PreviousArea()))
            before->PlayedSequence(CinematicSequenceType::End);

    UIController* const ui = gameController.GameScreen().GetUIController(); // none for a party in the background
    if (!ui || (SkipsCinematics() && !ForcesCinematics())) {
        gameController.CheckTutorialShouldStart();
        afterCinematic.CallOnce();
        return;
    }
    const std::int32_t level = areaLevel->Level(), highest = campaign.HighestAvailableAreaLevel();
    // Winning may already have raised the highest level: at level 5 with highest 6 the end scene
    // is still due, the start scene no longer.
    const bool due = type == CinematicSequenceType::End ? highest >= level : highest == level;
    CinematicDef* const cinematic = areaLevel->IsLoopedArea() ? nullptr : Cinematic(areaLevel);
    const bool isPlayed = cinematic && due && !cinematic->HasSequencePlayed(type)
        && std::ranges::any_of(
            cinematic->Sequences, [type](const CinematicSequence* sequence) { return sequence->Type == type; });
    if (isPlayed) {
        // Set before the popup opens, because its callback may clear the flag within the call.
        inCinematic = true;
        highestLevelIntroduced = level;
        cinematic->PlayedSequence(type);
        ui->ShowCinematicPopup(*cinematic,
            type == CinematicSequenceType::Start ? Callback<void()>(Bind<&Area::StartCinematicDone>(this))
                                                 : Callback<void()>(Bind<&Area::EndCinematicDone>(this)),
            type);
    } else {
        if (type != CinematicSequenceType::Start)
            return EndCinematicDone();
        // The quest is introduced once, at the highest level. With highest 8 and 7 introduced,
        // level 8 shows it; coming back to 8, or going to 3, runs straight on.
        if (highest != level || highestLevelIntroduced >= level)
            return QuestPopupDone();
        highestLevelIntroduced = level;
        // If the quest popup opens, it sets inCinematic, which the test below relies on.
        StartCinematicDone();
    }
    if (!inCinematic)
        return; // over already, and the level runs
    if (AllowAreaToPauseBackground)
        PauseBackgrounds("cinematic"_sym);
    gameController.GetFormation().FormationCinematic();
}

void Area::StartCinematicDone()
{
    if (gameController.Transitioning())
        return; // the party has left during the scene; the next level begins by itself
    ShowQuestPopUp(Bind<&Area::QuestPopupDone>(this));
}

void Area::ShowQuestPopUp(Callback<void()> onFinish)
{
    UIController* const ui = gameController.GameScreen().GetUIController();
    // ForcesCinematics isn't asked here: at instant speed a forced scene plays, but its quest
    // popup is passed over.
    if (!ui || gameController.GameInstance().ResetHandler().Resetting()
        || UserOptions::Instance().CinematicSpeed() == CinematicSpeeds::Instant
        || gameController.CurrentRules()->SkipCinematics)
        return onFinish();
    inCinematic = true;
    ui->ShowQuestPopUp(*gameController.ActiveCampaign().CurrentArea()->GetAreaDef().GetQuestDef(), std::move(onFinish));
}

void Area::QuestPopupDone()
{
    // Cleared before next runs, so next finds the scene over.
    inCinematic = false;
    if (gameController.Inited())
        gameController.CheckTutorialShouldStart();
    openingCinematicPlayed = true;
    if (!gameController.Inited() || !gameController.ActiveCampaign().GetAdventureDef())
        return;
    gameController.GetTutorialEvents().FireAreaOpeningCinematicPlayed();
    afterCinematic.CallOnce();
}

void Area::EndCinematicDone()
{
    gameController.CheckTutorialShouldStart();
    afterCinematic.CallOnce();
    // Unlike in QuestPopupDone, the flag falls only after next has run.
    inCinematic = false;
}

void Area::AdventureReset()
{
    // The played marks go with the copies, so scenes can play again. cinematicsChecked stays set.
    cinematics.Clear();
    highestLevelIntroduced = -1;
}

bool Area::WillAutoPlayBossCinematic() const
{
    const ActiveCampaignData& campaign = gameController.ActiveCampaign();
    if (!bossStillHasChest || !campaign.GetAdventureDef() || !areaLevel || !areaLevel->IsBossArea())
        return false;
    // The cast is needed because the lookup may add the party's copy; nothing is marked as played.
    const CinematicDef* const cinematic = const_cast<Area*>(this)->Cinematic(areaLevel);
    if (!cinematic)
        return false;
    if (ForcesCinematics())
        return true;
    // At level 10 with highest 11 the answer is no, unless the scene is forced.
    return !SkipsCinematics() && areaLevel->Level() == campaign.HighestAvailableAreaLevel()
        && !cinematic->HasSequencePlayed(CinematicSequenceType::End)
        && std::ranges::any_of(cinematic->Sequences,
            [](const CinematicSequence* sequence) { return sequence->Type == CinematicSequenceType::End; });
}

void Area::ClearPreCinematicMonsters()
{
    // DeactivateMonster would otherwise change the list during the walk. Dead monsters that wait
    // for the end scene stay.
    const ActiveMonstersLoop loop(*this);
    for (const Ref<Monster>& monster : activeMonsters)
        if (!monster->IsDead() || !monster->WaitingForEndCinematic())
            DeactivateMonster(*monster);
}

void Area::FinishPostCinematicMonsters()
{
    const ActiveMonstersLoop loop(*this);
    // Where no death process starts, the monster is deactivated directly.
    for (const Ref<Monster>& monster : activeMonsters)
        if (!monster->StartDeathProcess())
            monster->Deactivate(true);
}

}
