// A party's way from area to area.
#include "engine/core/simple_timer.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/area_skip_handler.h"
#include "game/battle/area_transitioner.h"
#include "game/battle/campaign_event_types.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/offline/offline_progress_handler_v2.h"
#include "game/battle/offline/offline_types.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/battle/background_def.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/collection/effect_key_range.h"
#include "game/effects/generic/stacks_data_binder_handler.h"
#include "game/hud/topbar/area_level_bar.h"
#include "game/hud/topbar/objective_progress_box.h"
#include "game/hud/topbar/top_bar.h"
#include "game/hud/ui_controller.h"
#include "game/rules/game_rules.h"
#include "game/tutorial/tutorial_events.h"
#include "game/user/account/user_buff_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_options.h"
#include "game/user/account/user_save_handler.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/tikkor_core_data.h"
#include "game/user/features/user_tikkor_handler.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/user/party/user_instance_reset_handler.h"
#include "game/visuals/background/paralax_background.h"
#include "game/visuals/drops/goober_manager.h"

#include "base/text.h"

namespace game
{

// A level of 0 or below is looked up as 1. The result is null when the campaign has no adventure,
// so callers have to test it before use. They read Level() from the result rather than trust the
// number they asked for.
Ref<AreaLevel> OstvarsGameController::GetLevel(std::int32_t level) const
{
    ActiveCampaignData& campaign = ActiveCampaign();
    const AdventureDef* const adventure = campaign.GetAdventureDef();
    return adventure ? adventure->GetAreaByLevel(campaign, std::max(1, level)) : nullptr;
}

// The party may have been saved after its area was done and before it had gone on. Nothing else would move it.
Ref<AreaLevel> OstvarsGameController::GetFirstLevel() const
{
    const ActiveCampaignData& campaign = ActiveCampaign();
    AreaLevel* const current = campaign.CurrentArea();
    const std::int32_t highest = campaign.HighestAvailableAreaLevel();
    // CurrentRules() may be none, so the rules are read only when there is a current area. With a
    // reset area of 50, a party saved on 50 while 51 is open stays on 50, since SetActiveArea
    // would answer 51 with a reset.
    const std::optional<std::int32_t> last = current ? CurrentRules()->ForceResetArea : std::nullopt;
    const bool goesOn = current && current->Level() < highest && (!last || highest <= *last)
        && UserOptions::Instance().ShouldAutoProgress(&gameInstance);
    return goesOn ? GetLevel(highest) : Ref<AreaLevel>(current);
}

// Turns a wanted level into the one the party really goes to, then hands it to SetActiveArea. The
// order counts: skips first, then the rules' cap on them, then an automatic reset, and last the
// limits of a catch-up.
bool OstvarsGameController::SetActiveAreaByID(std::int32_t requested, bool isUserAction)
{
    ActiveCampaignData& campaign = ActiveCampaign();
    const std::int32_t previous = campaign.CurrentAreaID();
    Ref<AreaLevel> target = GetLevel(requested);
    if (!target)
        return false;
    const std::int32_t first = target->Level();
    // Skip stacks are consumed only on the way to the highest open area. Going back to an earlier
    // one leaves them untouched.
    if (first == campaign.HighestAvailableAreaLevel())
        if (const std::optional<SkipResult> skipped = areaSkipHandler->ConsumeSkipStacks(*target)) {
            if (skipped->HasBossLoot && !gameInstance.InOfflineMode()) { // the report of an absence brings it
                if (!gameInstance.WaitsForBossChest()) // one chest for all that are skipped before the save
                    gameInstance.OweBossChest(first);
                CollectBossLoot(false);
            }
            target = skipped->FinishArea;
            const std::optional<std::int32_t> cap = CurrentRules()->AreaSkipLevelCap;
            // With a cap of 100, a skip from 90 to 120 ends at 100. A party that already stands at
            // 100 is let through to 120, because the cap would otherwise send it to the area it is
            // in.
            if (cap && *cap < target->Level() && *cap != previous)
                target = GetLevel(*cap);
            // CanAutoReset asks about a finished level, and arriving at 101 means that 100 is
            // done, hence the minus one. The move is instant so that the party doesn't wait for a
            // transition before the reset is requested.
            if (CanAutoReset(target->Level() - 1)) {
                SetActiveArea(*target, isUserAction, true);
                AutoReset();
                return true;
            }
        }

    OfflineProgressHandlerV2* const offline = gameInstance.OfflineHandler();
    const bool catchingUp = offline && offline->InOfflineProgress();
    OfflineAreaChangeResult change;
    if (catchingUp) {
        // The offline handler may answer with another level, so the target is looked up again. The
        // same change record goes back to the handler below, once the area has been set.
        change = offline->ValidateAreaChange(previous, target->Level());
        target = GetLevel(change.NewArea);
    }
    // The range starts at the level before the skip, so buffs for areas that were jumped over
    // count too. Going from 40 to 55 notes a buff set for 47. This raises a flag on the area and
    // uses nothing yet.
    NoteAutoBuffs(first, target->Level());
    if (!SetActiveArea(*target, isUserAction, false))
        return false;
    if (catchingUp)
        offline->CompletedOfflineAreaChange(change, previous, target->Level());
    return true;
}

// The automation core may have buffs to use on the way.
void OstvarsGameController::NoteAutoBuffs(std::int32_t fromLevel, std::int32_t toLevel)
{
    if (const TikkorCoreData* core
        = GetUserData().TikkorHandler().GetTikkorCoreDataByInstance(gameInstance.GameInstanceId()))
        for (const auto& [buff, level] : core->Buffs)
            if (level >= fromLevel && level <= toLevel)
                area->NeedsToCheckForAutoBuffs = true;
}

// Moves the party at once when it is offline or the caller wants it instant, and otherwise starts
// a transition. False means that the rules called for a reset instead or that the transitioner
// refused.
bool OstvarsGameController::SetActiveArea(AreaLevel& level, bool isUserAction, bool instant)
{
    gooberManager->PickupAllActiveGoobers();
    ActiveCampaignData& campaign = ActiveCampaign();
    const GameRules& rules = *CurrentRules();
    const bool offline = gameInstance.InOfflineMode();
    Ref<AreaLevel> target = &level;
    // The background cap comes before the reset check. With a cap of 200 and a reset area of 250,
    // an offline party bound for 260 goes to 200 and triggers no reset.
    if (offline && rules.BackgroundAreaLevelCap && *rules.BackgroundAreaLevelCap < level.Level())
        target = GetLevel(*rules.BackgroundAreaLevelCap);
    // The reset area itself can still be entered: with 250, the party may go to 250, and 251
    // brings the reset or its warning dialog. Either way the area stays as it is.
    if (rules.ForceResetArea && *rules.ForceResetArea < target->Level()) {
        if (rules.ForceResetAreaInstant) {
            gameInstance.ObjectiveHandler().SetObjectiveCompletedLocal(true);
            gameInstance.ResetHandler().StartReset(true);
        } else
            gameInstance.ResetHandler().ShowSoftResetWarningDialog(true);
        return false;
    }
    // No transition runs here, so the old area is shut down and emptied by hand before SetNewArea,
    // and activated only after it. On the other path SetNewArea is called when the transition
    // arrives.
    if (offline || instant) {
        area->Deactivate();
        area->Clear(false);
        SetNewArea(*target, isUserAction);
        area->Activate();
        formation->ShowHeroUIDisplays();
        return true;
    }

    campaign.EventDispatcher().FireAreaChangedTransitionStart(*target);
    // Entering the same level again counts as going back: from 50 to 50 is Back, from 50 to 51 is
    // Forward.
    AreaDirection direction
        = campaign.CurrentAreaID() >= target->Level() ? AreaDirection::Back : AreaDirection::Forward;
    if (const AreaLevel* current = campaign.CurrentArea()) {
        const AreaDef &to = target->GetAreaDef(), &from = current->GetAreaDef();
        const BackgroundDef *there = to.GetBackgroundDef(), *here = from.GetBackgroundDef();
        // Two fixed areas on the same background need no movement, so this overrides the direction
        // chosen from the levels.
        if (to.IsFixed() && from.IsFixed() && there && here && there->ID == here->ID)
            direction = AreaDirection::InPlace;
    }
    return transitioner->TransitionTo(*target, direction, isUserAction);
}

void OstvarsGameController::SetNewArea(AreaLevel& level, bool wasUserAction)
{
    // Read before area->Init is given the new level, because the event at the end needs the old
    // one. It is null for the first area, and then no change is announced.
    const Ref<AreaLevel> previous = area->GetAreaLevel();
    // Holds a reference until the method ends, as the calls below replace the current area and the
    // caller's hold on the level may go with it.
    const Ref<AreaLevel> entered = &level;
    ActiveCampaignData& campaign = ActiveCampaign();
    campaign.SetCurrentArea(level);
    gameInstance.AnalyticsAreaLevel = level.Level();
    GameRules& rules = *CurrentRules();
    const AreaDef& def = level.GetAreaDef();

    // Requests from the old area are dropped first. Otherwise they would lie beneath the new
    // weather and show again once that is removed.
    ClearWeather();
    SetWeather(level.Weather(), def.WeatherProperties, WeatherChangeSource::NewAreaSet);

    level.SetQuest(true);
    if (rules.DoodadOverrides)
        rules.DoodadOverrides->SetNewAreaAndCheckForChange(level.Level());
    area->Init(level, wasUserAction);
    // A time of day set by the rules wins over the area's own. The background gets 1 for night and
    // 0 for everything else.
    area->GetParalaxBackground().SetNightPercent(
        rules.TimeOfDay.value_or(def.TimeOfDay) == TimeOfDayType::Night ? 1 : 0);
    formation->SetNewArea(level);
    rules.AreaChanged(level.Level(), *this);
    campaign.SetNewArea(level, *this);
    level.SetQuest(true); // a second time: the area's effects may change the quest
    if (previous)
        campaign.EventDispatcher().FireAreaChanged(*previous, level, wasUserAction);
}

// --- The end of an area

void OstvarsGameController::AreaCompleted(AreaLevel& level)
{
    for (const FormationSlot* slot : formation->Slots()) {
        Hero* const hero = slot->GetHero();
        // Each hero with at least one such effect adds 1, however many of these effects it has.
        // The counter is kept per hero: ID 12 counts under "area_complete_with_12".
        if (hero && !gameInstance.InOfflineMode() // a catch-up counts all its areas at once
            && !hero->EffectKeys()
                .GetEffectsByKey(
                    "valdrun_areas_complete_favor_bonus"_sym, ParentMode::DontIncludeParents, &ControllerQueryParams())
                .ToList()
                .empty())
            gameInstance.ObjectiveHandler().AddOrIncrementAdventureSpecificDataField(
                base::Concat("area_complete_with_", hero->Def().ID), 1);
    }
    // Online, a due reset comes before the player's auto-progress setting, and with that setting
    // off the party stays. Offline neither is asked and the party goes straight on.
    if (!gameInstance.InOfflineMode()) {
        if (CanAutoReset(level.Level())) {
            AutoReset();
            return;
        }
        if (!UserOptions::Instance().ShouldAutoProgress(&gameInstance))
            return;
    }
    area->GotoNextArea(false);
}

// Switches auto-progress off so that the party doesn't head straight back into the area it has
// just lost. If it is off already, nothing is left to do.
void OstvarsGameController::AreaFailed(AreaLevel&)
{
    UserOptions& options = UserOptions::Instance();
    if (!options.ShouldAutoProgress(&gameInstance))
        return;
    options.SetAutoProgress(gameInstance, false, true);
    // The setting changes for a party in the background too, but the level bar is touched only for
    // the active one, and only if there is a UI controller.
    if (gameInstance.IsActiveInstance())
        if (UIController* ui = GameScreen().GetUIController())
            ui->GetTopBar().GetObjectiveProgressBox().GetAreaLevelBar().SetAutoProgress(false);
}

// Whether the automation core ends the adventure at this level.
bool OstvarsGameController::CanAutoReset(std::int32_t level) const
{
    // The level passed in is one that was finished. With a target area of 100 the answer can be
    // true from 100 on. The cost is judged by the highest open area, not by that level.
    if (gameInstance.InOfflineMode())
        return false;
    const TikkorCoreData* const core
        = GetUserData().TikkorHandler().GetTikkorCoreDataByInstance(gameInstance.GameInstanceId());
    AdventureDef* const adventure = ActiveCampaign().GetAdventureDef();
    return core && core->TargetArea() <= level && core->CanAutoReset() && adventure && adventure->IsRepeatable()
        && adventure->UserSatisfiesCostForAutoRestart(ActiveCampaign().HighestAvailableAreaLevel());
}

// The condition is checked again once the save is through, since things may have changed
// meanwhile. If 101 is open but unfinished, the last finished level is 100. If the rules end at
// 100 and it is complete, 100 itself is tested.
void OstvarsGameController::AutoReset()
{
    gameInstance.ResetHandler().ForceResetOnceSaved(Bind(this, [this] {
        const std::int32_t highest = ActiveCampaign().HighestAvailableAreaLevel();
        const Ref<AreaLevel> last = GetLevel(highest);
        return last && CanAutoReset(last->IsComplete() ? highest : highest - 1); // the rules may allow no area after it
    }));
}

// --- Buffs that the automation core uses by itself

void OstvarsGameController::TryUseAutoBuff(std::int32_t nextArea, bool consumeBuff)
{
    TryUseAutoBuffRange(nextArea, nextArea, consumeBuff);
}

void OstvarsGameController::TryUseAutoBuffRange(std::int32_t startArea, std::int32_t endArea, bool consumeBuff)
{
    // Lowered before the buffs are used, so NoteAutoBuffs has to raise it again for a later check.
    area->NeedsToCheckForAutoBuffs = false;
    UserData& user = GetUserData();
    std::int32_t used = 0;
    // The results of the activations are summed, so the statistic is written once for the whole
    // range.
    for (const std::int32_t buff :
        user.TikkorHandler().GetAutoBuffsForAreaRange(gameInstance.GameInstanceId(), startArea, endArea))
        used += user.BuffHandler().UserActivateBuff(*this, buff, consumeBuff, 1, true, false);
    StacksDataBinderHandler::AddToAccountStat(gameInstance, "TikkorBuffUses"_sym, used);
}

// --- Loot of bosses that were skipped. It waits in the party until a save has told the server to expect it.

namespace
{

constexpr float secondsToNextTry = 15;

// The timer is passed as a reference into bossLootTimers. A new one is thus stored there, where
// StopCollectBossLootTimer finds it, and later starts reuse it.
void StartTimer(Ref<engine::SimpleTimer>& timer, float seconds, Callback<void()> due)
{
    if (!timer)
        timer = New<engine::SimpleTimer>();
    timer->Start(seconds, std::move(due), engine::Repeat::Once, engine::FrameTime::Real);
}

}

void OstvarsGameController::ChestFound(std::int32_t typeID, std::int32_t amount)
{
    if (typeID == ChestTypeDef::GOLD_CHEST_ID)
        GetUserData().EventDispatcher().FireGoldChestsFound(amount);
    else if (typeID == ChestTypeDef::SILVER_CHEST_ID)
        GetUserData().EventDispatcher().FireSilverChestsFound(amount);
    tutorialEvents->FireBossChestOpened();
}

// The flag is set before the forced save and outlasts failed tries, because SavedForBossLoot
// clears it only after a success.
void OstvarsGameController::CollectLateBossChest()
{
    bossChestIsLate = true;
    CollectBossLoot(true);
}

// Gathers several skipped bosses into one save. With SkipsBeforeForceSave at 3, the first three
// calls are put off and the fourth saves. A forced call saves at once.
void OstvarsGameController::CollectBossLoot(bool force)
{
    const std::int32_t id = gameInstance.GameInstanceId();
    StopCollectBossLootTimer(id);
    ++postponedBossLoot;
    const GameSettings& settings = GameSettings::Instance();
    if (!force && postponedBossLoot <= settings.SkipsBeforeForceSave) {
        // Each postponed call starts the wait afresh, as the old timer was stopped above. With a
        // time of 0 there is no timer, and the loot waits for the count or a forced call.
        if (settings.SkipSecondTimer > 0)
            StartTimer(bossLootTimers[id], settings.SkipSecondTimer, Bind(this, [this] { CollectBossLoot(true); }));
        return;
    }
    // Reset before the save is sent, so collections that come in while it is under way count
    // towards the next one.
    postponedBossLoot = 0;
    Json parameters;
    parameters.Set("expect_boss_loot"_sym, true);
    GetUserData().SaveParty(gameInstance,
        {.ShowErrorBox = true,
            .Done = Bind<&OstvarsGameController::SavedForBossLoot>(this),
            .Source = "controller_boss_loot",
            .ExtraParams = parameters},
        "CollectBossLoot");
}

// While the server is away it is asked again and again.
void OstvarsGameController::SavedForBossLoot(bool success)
{
    // The retry is a forced collection, which stops this timer, saves again and comes back here
    // with the result. Nothing is awarded until a save succeeds.
    if (!success)
        return StartTimer(bossLootTimers[gameInstance.GameInstanceId()], secondsToNextTry,
            Bind(this, [this] { CollectBossLoot(true); }));
    // The list is fetched before the award so that its chests can still be announced afterwards.
    const ChestLootList loot = gameInstance.GetWaitingBossLoot();
    gameInstance.AwardWaitingBossLoot(true, true);
    if (std::exchange(bossChestIsLate, false)) // a late chest had no drops to announce it
        for (const Ref<ChestLootDetails>& one : loot)
            if (one->AddChestID > 0)
                ChestFound(one->AddChestID, one->AddChestAmount);
}

// A party without a timer is fine: the lookup gives null and nothing happens. A stopped timer
// stays in the dictionary for the next start.
void OstvarsGameController::StopCollectBossLootTimer(std::int32_t gameInstanceID)
{
    if (const Ref<engine::SimpleTimer> timer = bossLootTimers.Get(gameInstanceID))
        timer->Stop();
}

}
