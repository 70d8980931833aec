// The chest of a boss. The server decides what is in it, so the party is saved first; then a sack lies on the
// battlefield, and once its drops are collected the party moves on.
#include "base/log.h"
#include "base/text.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/server/server_requests.h"
#include "game/user/account/save_notices.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_options.h"
#include "game/user/account/user_save_handler.h"
#include "game/user/party/user_instance_reset_handler.h"
#include "game/visuals/drops/goober.h"
#include "game/visuals/drops/goober_manager.h"

namespace game
{

namespace
{

constexpr std::int32_t sackGraphic = 558;
constexpr float longestWait = 15; // for an answer, in real seconds, however fast the party plays

std::string CantSaveText()
{
    return Text("AREA_WE_ARE_TEXT"_sym,
        "We are currently unable to contact server to save your progress to complete this boss. Check your internet "
        "connection and Try Again.");
}

// The party went elsewhere before its sack could fall.
void SendAfter(OstvarsGameController& party)
{
    if (party.Inited())
        party.CollectLateBossChest();
}

}

void Area::CheckForBossLoot()
{
    bossChestState = BossChestStates::WaitingForLoot;
    Deactivate();
    bossStillHasChest = false;
    failedSaves = 0;
    gameController.GameInstance().OweBossChest(areaLevel->Level());
    SaveForBossLoot("CheckForBossLoot");
}

void Area::SaveForBossLoot(std::string_view reason)
{
    // On a silent line the save fails after minutes. The party doesn't stand about for so long: its chest follows it.
    const auto goOn = [this] {
        if (bossChestState != BossChestStates::WaitingForLoot)
            return;
        bossChestState = BossChestStates::None;
        GotoNextArea(false);
    };
    bossLootTimer.Start(longestWait, Bind(this, goOn), engine::Repeat::Once, engine::FrameTime::Real);
    Json parameters;
    parameters.Set("expect_boss_loot"_sym, true);
    gameController.GetUserData().SaveParty(gameController.GameInstance(),
        {.ShowErrorBox = true,
            .Done = Bind<&Area::SavedForBossLoot>(this),
            .Source = "area_boss_loot",
            .ExtraParams = parameters},
        reason);
}

void Area::SavedForBossLoot(bool success)
{
    if (bossChestState != BossChestStates::WaitingForLoot)
        return SendAfter(gameController);
    if (success) {
        bossLootTimer.Start(0.1f, Bind<&Area::CheckWaitingBossLoot>(this));
        return;
    }
    if (GameSettings::Instance().UseNewSaveHandler) {
        // The party goes on, and gets the chest when the server is back.
        bossChestState = BossChestStates::None;
        gameController.CollectLateBossChest();
        GotoNextArea(false);
        return;
    }
    if (++failedSaves == 1)
        GameDialogs::Instance().ShowPrettyMessageBox(
            CantSaveText(), Text("RETRY_TEXT"_sym, "Retry"), {}, Bind<&Area::RetrySaveForBossLoot>(this));
    else
        SaveNotices::OfferSupport();
}

void Area::RetrySaveForBossLoot()
{
    SaveForBossLoot("RetrySaveForBossLoot");
}

void Area::CheckWaitingBossLoot()
{
    if (bossChestState != BossChestStates::WaitingForLoot)
        return SendAfter(gameController);
    QuellaneGameInstance& party = gameController.GameInstance();
    const ChestLootList loot = party.GetWaitingBossLoot();
    if (loot.empty()) {
        // Asks the server once more. Fighting again would bring nothing, because the level is won already.
        if (++repeatsWithoutLoot == 1)
            return SaveForBossLoot("CheckWaitingBossLoot");
        base::Log::Warning(base::Concat("the server has no loot for the boss of level ", areaLevel->Level()));
        repeatsWithoutLoot = 0;
        bossChestState = BossChestStates::None;
        GotoNextArea(false);
        return;
    }
    repeatsWithoutLoot = 0;
    GooberManager& goobers = gameController.GetGooberManager();
    goobers.PickupAllActiveGoobers();
    party.AwardWaitingBossLoot(false, false);
    bossChestState = BossChestStates::Awarding;
    gameController.GetFormation().FormationCheer();
    sackLoot = loot;
    sack = &goobers.AddLootSackGoober(sackGraphic, {std::trunc(ChestSpawnLoc.x), std::trunc(ChestSpawnLoc.y)}, loot,
        Bind<&Area::SackOpened>(this), true);
    sackTimer.Start(UserOptions::Instance().SkipChestDrop ? 1 : 5, Bind<&Area::OpenSack>(this));
}

void Area::OpenSack()
{
    if (!sack)
        return;
    sackTimer.Start(0.5f, Bind<&Area::OpenSack>(this)); // while it still hops or the game is paused it stays shut
    sack->OnClick();
}

void Area::SackOpened()
{
    if (sack)
        gameController.ActiveCampaign().EventDispatcher().FireBossLootSackOpened(*sack);
    waitingForGoobers = true;
    gooberPolls = 50;
    sackTimer.Start(0.1f, Bind<&Area::CheckSackGoobersCleared>(this), engine::Repeat::Loop);
    gameController.GetGooberManager().PickupAllGoldGoobers();
    if (sack)
        OnBossSackOpened(*sack, sackLoot);
}

void Area::CheckSackGoobersCleared()
{
    if (bossChestState != BossChestStates::Awarding)
        return sackTimer.Stop();
    GooberManager& goobers = gameController.GetGooberManager();
    if (--gooberPolls <= 0)
        goobers.PickupAllActiveGoobers();
    // A party that is being reset stays: the automation core would use potions for the next area.
    if (goobers.ActiveGooberCount() > 0 || gameController.GameInstance().ResetHandler().Resetting())
        return;
    sackTimer.Stop();
    bossChestState = BossChestStates::None;
    waitingForGoobers = false;
    if (areaLevel->IsBossArea() && gameController.ActiveCampaign().GetAdventureDef())
        GotoNextArea(false);
}

bool Area::GotoNextArea(bool isUserAction)
{
    if (bossChestState == BossChestStates::WaitingForBossDefeated || bossChestState == BossChestStates::WaitingForLoot)
        return false;
    const std::int32_t next = areaLevel->Level() + 1;
    const bool goes = gameController.SetActiveAreaByID(next, isUserAction);
    if (NeedsToCheckForAutoBuffs)
        gameController.TryUseAutoBuffRange(next, gameController.ActiveCampaign().HighestAvailableAreaLevel(), true);
    return goes;
}

// Every 30 seconds: a boss level that is over but doesn't end is left at the second look.
void Area::CheckBossComplete()
{
    if (!areaLevel)
        return;
    const ActiveCampaignData& campaign = gameController.ActiveCampaign();
    const std::int32_t highest = campaign.HighestAvailableAreaLevel(), level = areaLevel->Level();
    const QuellaneGameInstance& party = gameController.GameInstance();
    const bool isOver = (active || bossChestState != BossChestStates::None)
        && !bossLootTimer.Active() // it ends the wait for the loot
        && std::ranges::none_of(activeMonsters, [](const Monster* monster) { return monster->IsAlive(); })
        && !gameController.Transitioning() && !gameController.Paused() && !inCinematic && areaLevel->IsBossArea()
        && areaLevel->QuestRemaining() <= 0 && (highest == level || highest == level + 1)
        && UserOptions::Instance().ShouldAutoProgress(&party);
    if (!isOver || !std::exchange(bossLookedComplete, true)) {
        bossLookedComplete = isOver;
        return;
    }
    bossLookedComplete = false;

    static std::int32_t reportsLeft = 5; // in a run
    if (reportsLeft > 0) {
        constexpr std::array<std::string_view, 4> states{
            "None", "WaitingForBossDefeated", "WaitingForLoot", "Awarding"};
        const AdventureDef* const adventure = campaign.CurrentObjective();
        const auto text = [](bool value) { return value ? "True" : "False"; };
        ServerRequests::Instance().ReportException("boss_complete",
            base::Concat("AREA: Hit boss-completed bandaid timer(", reportsLeft,
                ") (goobers: ", gameController.GetGooberManager().ActiveGooberCount(),
                ")  (bcs: ", states[std::size_t(bossChestState)], ")  (area: ", level, ", ",
                adventure ? adventure->Name : "NONE", ")  (bossStillHasChest: ", text(bossStillHasChest),
                ")  (waitingForGooberClear: ", text(waitingForGoobers), ")"),
            {});
        --reportsLeft;
    }
    bossChestState = BossChestStates::None;
    waitingForGoobers = false;
    sackTimer.Stop();
    gameController.SetActiveAreaByID(highest, true);
}

}
