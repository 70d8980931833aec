/*
 * Holds what the account has reached in each season and keeps rewards, tiers, challenges and the
 * season button in step with it. Server answers enter through ReadData, which creates missing
 * entries for the known definitions, fills them season by season and starts the watch on the
 * active season's end. Between answers, the setters change single values and raise events. During
 * play, GameStarted shows the button and one-time notices, and AddSaveData reports which notices
 * were seen. Lookups of unknown seasons give null, -1, 0 or false instead of failing.
 */
#include "game/user/account/user_seasons_handler.h"

#include "engine/core/util/utils_text.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/console/menu/console_menu_display.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/defs/progress/season_buff_def.h"
#include "game/defs/progress/season_challenge_history_def.h"
#include "game/defs/progress/season_def.h"
#include "game/defs/progress/season_reward_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/hud/bottombar/bottom_bar.h"
#include "game/hud/bottombar/inventory_button.h"
#include "game/hud/ui_controller.h"
#include "game/server/server_requests.h"
#include "game/user/account/season_buff_handler.h"
#include "game/user/account/user_challenge_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_season_data.h"
#include "game/user/account/user_season_reward_data.h"
#include "game/user/account/user_season_reward_tier_data.h"
#include "game/user/features/user_reset_currency_handler.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t secondsInWeek = 7 * 24 * 60 * 60;

// Later seasons have a category of their own in the shop.
constexpr std::int32_t lastSeasonWithoutCategory = 4;

UIController* UIOf(const QuellaneGameInstance* party)
{
    // Either step may be missing, for example when no party is active, so callers must check for
    // null.
    const OstvarsGameScreen* const screen = party ? party->Screen() : nullptr;
    return screen ? screen->GetUIController() : nullptr;
}

}

UserSeasonsHandler::UserSeasonsHandler(UserData& user) : UserDataHandler(user), buffs(New<SeasonBuffHandler>(*this)) { }

// --- Reading

void UserSeasonsHandler::ReadData(const Json& details)
{
    if (!details.Has("season_details"_sym))
        return;
    const Json& section = details["season_details"_sym];
    SeasonPassPremiumItemID = SafeRead::Int(section, "season_pass_premium_item_id"_sym);
    SeasonPassPlusPremiumItemID = SafeRead::Int(section, "season_pass_plus_premium_item_id"_sym);
    SeasonRewardsTierPremiumItemID = SafeRead::Int(section, "season_rewards_tier_premium_item_id"_sym);
    SeasonXPGraphicID = SafeRead::Int(section, "season_xp_graphic_id"_sym);
    SeasonBonusTokenGraphicID = SafeRead::Int(section, "season_bonus_token_graphic_id"_sym);
    SeasonPassGraphicID = SafeRead::Int(section, "season_pass_graphic_id"_sym);
    SeasonPassAdOwnedGraphicID = SafeRead::Int(section, "season_pass_ad_owned_graphic_id"_sym);
    BoostXPIncrease = SafeRead::Int(section, "reward_tier_xp_increase"_sym);
    BoostFavorPercentIncrease = SafeRead::Int(section, "reward_tier_favor_percent_increase"_sym);
    SeasonPassPlusXPIncrease = SafeRead::Int(section, "season_pass_plus_xp_increase"_sym);
    // -1 stands for no such season. GetCurrentSeasonID accepts active and postview ids from 1 up.
    LatestSeasonID = SafeRead::Int(section, "latest_season_id"_sym, -1);
    ActiveSeasonID = SafeRead::Int(section, "current_season_id"_sym, -1);
    PreviewSeasonID = SafeRead::Int(section, "preview_season_id"_sym, -1);
    PostviewSeasonID = SafeRead::Int(section, "postview_season_id"_sym, -1);
    // Shared by all history records, so it is set before ReadSeason builds them.
    SeasonChallengeHistoryDef::SetServerDateOffset(SafeRead::GetString(section, "server_date"_sym));
    // ReadSeason skips a season that has no account data, so entries for new definitions must be
    // made first.
    EnsureUserData();
    for (const Json& entry : section["season_data"_sym].Items())
        ReadSeason(entry);
    if (!IsSeasonActive())
        return;
    StartQuestCheck();
    // Repeats because CheckSeasonEnd merely looks whether the countdown has run out, and stops the
    // timer itself once it has.
    seasonEndTimer.Start(
        1, Bind<&UserSeasonsHandler::CheckSeasonEnd>(this), engine::Repeat::Loop, engine::FrameTime::Real);
    // Comes after the entries are read, because it uses the account's level and copies the locked
    // reasons of existing tiers and rewards.
    ExtendBonusTiers(ActiveSeasonID);
    if (UIController* const ui = UIOf(Game::Instance().ActiveValdrunsInstance()))
        ui->GetInventoryButton().RefreshSeasonButtonGraphic();
}

void UserSeasonsHandler::EnsureUserData()
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    // The map gives a null entry for a new id, which is filled here. Entries already there are
    // kept, so the seen flags outlast repeated reads.
    for (const Ref<SeasonDef>& def : definitions.SeasonDefines())
        if (Ref<UserSeasonData>& data = seasons[def->ID]; !data)
            data = New<UserSeasonData>(*def);
    for (const Ref<SeasonRewardTierDef>& def : definitions.SeasonRewardTierDefines())
        if (Ref<UserSeasonRewardTierData>& data = tiers[def->ID]; !data)
            data = New<UserSeasonRewardTierData>(*this, *def);
    for (const Ref<SeasonRewardDef>& def : definitions.SeasonRewardDefines())
        if (Ref<UserSeasonRewardData>& data = rewards[def->ID]; !data)
            data = New<UserSeasonRewardData>(*this, *def);
}

void UserSeasonsHandler::ReadSeason(const Json& entry)
{
    const std::int32_t id = SafeRead::Int(entry, "id"_sym);
    if (UserSeasonData* const season = GetUserSeasonData(id))
        season->ReadData(entry);
    const Json& balance = entry["reset_currency_user_data"_sym];
    // Without a balance in the entry, the amounts held so far stay.
    if (ResetCurrencyDef* const favor = GetSeasonResetCurrencyDef(id); favor && !balance.IsNothing())
        favor->ReadUserData(balance);
    ReadLockedRewardTiers(entry["reward_tiers_locked"_sym]);
    ReadRewards(entry["reward_items_locked"_sym], entry["reward_item_warnings"_sym]);
    // Compares with the id from the same answer, which ReadData therefore takes before it reads
    // the season entries.
    if (GameSettings::Instance().SeasonsEnabled && id == ActiveSeasonID)
        buffs->SetActiveSeasonBuffs(SafeRead::ListInt(entry, "active_season_buffs"_sym));
}

void UserSeasonsHandler::AddSaveData(Json& save, bool)
{
    // Stays nothing until the first Append, so a save without notices gets no season_data. Both
    // flags are sent for a season even if just one of them changed.
    Json entries;
    for (const std::int32_t id : noticedSeasons)
        if (const UserSeasonData* const season = GetUserSeasonData(id)) {
            Json entry;
            entry.Set("season_id"_sym, id);
            entry.Set("seen_start_notif"_sym, season->SeenStartNotification);
            entry.Set("seen_near_end_notif"_sym, season->SeenNearEndNotification);
            entries.Append(std::move(entry));
        }
    if (!entries.IsNothing())
        save.Set("season_data"_sym, std::move(entries));
}

void UserSeasonsHandler::LoadSeasonDetails(Callback<void()> done, bool byPlayer)
{
    const auto answered = [this, done](const Json& answer) {
        // New definitions go in first, since ReadData creates account entries from them.
        ParentUser().ReadDefines(answer);
        // Kept because ReadData overwrites it, and the challenges are refreshed only when a
        // different season has become active.
        const std::int32_t before = ActiveSeasonID;
        ReadData(answer);
        if (IsSeasonActive() && ActiveSeasonID != before) // its quests came with no account yet
            ParentUser().ChallengeHandler().RefreshData();
        done();
    };
    ServerRequests::Instance().GetSeasonDetails(Bind(this, answered), byPlayer);
}

// --- Values

std::int32_t UserSeasonsHandler::GetCurrentSeasonID() const
{
    // The active season goes first, then postview, then preview. With active -1, postview 3 and
    // preview 4 the result is 3; with all three at -1 it is -1.
    if (ActiveSeasonID >= 1)
        return ActiveSeasonID;
    return PostviewSeasonID >= 1 ? PostviewSeasonID : PreviewSeasonID;
}

bool UserSeasonsHandler::IsSeasonsDialogAccessible() const
{
    return GameSettings::Instance().SeasonsEnabled && ParentUser().StatHandler().Resets >= 1
        && GetCurrentSeasonID() > 0;
}

UserSeasonData* UserSeasonsHandler::GetUserSeasonData(std::int32_t seasonID) const
{
    return seasons.Get(seasonID);
}

std::int32_t UserSeasonsHandler::GetSeasonLevel(std::int32_t seasonID) const
{
    const UserSeasonData* const season = GetUserSeasonData(seasonID);
    // -1 keeps an unknown season apart from one at level 0, and fails a comparison with a required
    // level of 0.
    return season ? season->Level : -1;
}

std::int32_t UserSeasonsHandler::GetSeasonLevelXP(std::int32_t seasonID) const
{
    const UserSeasonData* const season = GetUserSeasonData(seasonID);
    return season ? season->LevelXP : -1;
}

std::int32_t UserSeasonsHandler::GetSeasonLevelUpGoal(std::int32_t seasonID) const
{
    const UserSeasonData* const season = GetUserSeasonData(seasonID);
    return season ? season->LevelUpGoal : -1;
}

std::int32_t UserSeasonsHandler::GetSeasonCurrency(std::int32_t seasonID) const
{
    const UserSeasonData* const season = GetUserSeasonData(seasonID);
    return season ? season->Currency : -1;
}

std::int32_t UserSeasonsHandler::GetSeasonBonusTokens(std::int32_t seasonID) const
{
    const UserSeasonData* const season = GetUserSeasonData(seasonID);
    return season ? season->BonusTokens : -1;
}

float UserSeasonsHandler::GetSeasonLevelProgress(std::int32_t seasonID) const
{
    const UserSeasonData* const season = GetUserSeasonData(seasonID);
    // Unlike the whole numbers, progress gives 0 for an unknown season, the same as for a level
    // just begun.
    return season ? season->LevelProgress : 0;
}

bool UserSeasonsHandler::HasSeasonPass(std::int32_t seasonID) const
{
    const UserSeasonData* const season = GetUserSeasonData(seasonID);
    return season && season->HasSeasonPass;
}

ResetCurrencyDef* UserSeasonsHandler::GetSeasonResetCurrencyDef(std::int32_t seasonID) const
{
    const SeasonDef* const season = OstvarsGameDataSet::Instance().GetSeasonDefByID(seasonID);
    // A currency id of 0 or less means that the season has no favor, which GetSeasonFavor reports
    // as -1.
    return season && season->ResetCurrencyID > 0
        ? ParentUser().ResetCurrencyHandler().GetResetCurrencyByID(season->ResetCurrencyID)
        : nullptr;
}

double UserSeasonsHandler::GetSeasonFavor(std::int32_t seasonID) const
{
    const ResetCurrencyDef* const favor = GetSeasonResetCurrencyDef(seasonID);
    return favor ? favor->CurrentAmount : -1;
}

// Shared by the plain setters: field points to the member to change, and fire to the matching
// event of the dispatcher. An unknown season or an equal value raises nothing. The value is stored
// before the event, so listeners that ask the handler get the new one.
template <class Value, class Event>
void UserSeasonsHandler::SetValue(std::int32_t seasonID, Value UserSeasonData::* field, Value to, Event fire)
{
    UserSeasonData* const season = GetUserSeasonData(seasonID);
    if (!season || season->*field == to)
        return;
    season->*field = to;
    (ParentUser().EventDispatcher().*fire)(seasonID, to);
}

void UserSeasonsHandler::SetLevelXP(std::int32_t seasonID, std::int32_t to)
{
    SetValue(seasonID, &UserSeasonData::LevelXP, to, &UserEventDispatcher::FireSeasonLevelXPChanged);
    // Done even when the XP is the same, since the goal may have changed. 30 XP of 120 gives 0.25.
    // A goal of 0, or the -1 of an unknown season, is left out because no share can be worked out
    // from it.
    if (const std::int32_t goal = GetSeasonLevelUpGoal(seasonID); goal > 0)
        SetLevelProgress(seasonID, float(to) / float(goal));
}

void UserSeasonsHandler::SetCurrency(std::int32_t seasonID, std::int32_t to)
{
    SetValue(seasonID, &UserSeasonData::Currency, to, &UserEventDispatcher::FireSeasonCurrencyChanged);
}

void UserSeasonsHandler::SetBonusTokens(std::int32_t seasonID, std::int32_t to)
{
    SetValue(seasonID, &UserSeasonData::BonusTokens, to, &UserEventDispatcher::FireSeasonBonusTokensChanged);
}

void UserSeasonsHandler::SetLevelProgress(std::int32_t seasonID, float to)
{
    SetValue(seasonID, &UserSeasonData::LevelProgress, to, &UserEventDispatcher::FireSeasonLevelProgressChanged);
}

void UserSeasonsHandler::SetLevel(std::int32_t seasonID, std::int32_t to)
{
    UserSeasonData* const season = GetUserSeasonData(seasonID);
    if (!season || season->Level == to)
        return;
    // Not done through SetValue, because more must happen between storing and the event. The level
    // is stored first, as ExtendBonusTiers reads it back through GetSeasonLevel, and the event
    // goes last so that listeners find the added tiers.
    season->Level = to;
    OpenReachedLevels(seasonID, to);
    ExtendBonusTiers(seasonID);
    ParentUser().EventDispatcher().FireSeasonLevelChanged(seasonID, to);
}

void UserSeasonsHandler::SetFavor(std::int32_t seasonID, double to)
{
    ResetCurrencyDef* const favor = GetSeasonResetCurrencyDef(seasonID);
    if (!favor)
        return;
    // Must come before CurrentAmount is overwritten. Only gains count as earned: going from 100 to
    // 150 adds 50, going down to 80 adds 0. The event below is raised even if the amount is the
    // same.
    favor->AmountEarned += std::max(0.0, to - favor->CurrentAmount);
    favor->CurrentAmount = to;
    ParentUser().EventDispatcher().FireSeasonFavorChanged(seasonID, to);
}

void UserSeasonsHandler::EnableSeasonPass(std::int32_t seasonID)
{
    UserSeasonData* const season = GetUserSeasonData(seasonID);
    // A season that already has its pass ends here, without a second event.
    if (!season || season->HasSeasonPass)
        return;
    season->HasSeasonPass = true;
    // Takes away just the pass reason, so a reward that is also locked for its level or tier stays
    // locked.
    for (UserSeasonRewardData* const reward : GetRewards(seasonID, RewardQueryFlags::All))
        reward->RemoveLockedReason("season_item_locked_pass"_sym);
    ParentUser().EventDispatcher().FireSeasonPassEnabled(seasonID);
}

void UserSeasonsHandler::UnlockAndApplySeasonBuff(std::int32_t buffID)
{
    SeasonBuffDef* const buff = OstvarsGameDataSet::Instance().GetSeasonBuffDefByID(buffID);
    // Buffs of other seasons are ignored, even if their id is known.
    if (GameSettings::Instance().SeasonsEnabled && buff && buff->SeasonID == ActiveSeasonID)
        buffs->UnlockAndApplyBuff(*buff);
}

void UserSeasonsHandler::OpenSeasonPassInShop(std::string_view source)
{
    // Needs both a late enough season and a shop that has the category. Season 4 takes the
    // recommend category with season_pass_1 in any case, season 5 only when season_pass is
    // missing.
    const bool hasCategory = GetCurrentSeasonID() > lastSeasonWithoutCategory
        && OstvarsGameDataSet::Instance().GetShopCategoryByName("season_pass");
    GameDialogs::Instance().ShowShopDialog(source, Game::Instance().ActiveValdrunsInstance()->Controller(),
        {.category = hasCategory ? "season_pass"_sym : "recommend"_sym,
            .itemKey = hasCategory ? "season_pass_and_plus_1" : "season_pass_1",
            .itemView = true});
}

// --- During play

void UserSeasonsHandler::Setup()
{
    UserEventDispatcher& events = ParentUser().EventDispatcher();
    // ReadData starts the quest check as well; here it starts again when the challenge sets are
    // reloaded.
    events.ChallengeSetsReloaded.Add(Bind<&UserSeasonsHandler::StartQuestCheck>(this));
    events.ChallengeCompleted.Add(Bind<&UserSeasonsHandler::ChallengeCompleted>(this));
}

void UserSeasonsHandler::InitActive()
{
    buffs->InitActive();
}

void UserSeasonsHandler::ResetActive()
{
    buffs->ResetActive();
}

void UserSeasonsHandler::InstanceActivated(QuellaneGameInstance& party)
{
    party.Events().GameStarted.Add(Bind<&UserSeasonsHandler::GameStarted>(this));
    buffs->InstanceActivated(party);
}

void UserSeasonsHandler::InstanceDeactivated(QuellaneGameInstance& party)
{
    // Undoes InstanceActivated in the opposite order. The event is unbound with the same method it
    // was bound with.
    buffs->InstanceDeactivated(party);
    party.Events().GameStarted.Remove(Bind<&UserSeasonsHandler::GameStarted>(this));
}

void UserSeasonsHandler::CheckSeasonEnd()
{
    const UserSeasonData* const season = GetUserDataForActiveSeason();
    if (!season || season->TimeToEnd.Active())
        return;
    // Stopped first, so that the end is handled once. ReadData starts it again when it finds an
    // active season.
    seasonEndTimer.Stop();
    if (const UIController* const ui = UIOf(Game::Instance().ActiveValdrunsInstance()))
        HideNotice(*ui); // it says that the season is new, or ends soon
    OnActiveSeasonEnded();
    ParentUser().ChallengeHandler().RefreshData();
}

void UserSeasonsHandler::GameStarted(ActiveCampaignData& campaign)
{
    const QuellaneGameInstance& party = campaign.GameInstance();
    UIController* const ui = UIOf(&party);
    // Parties without a screen or the full interface get neither the button nor notices.
    if (!ui || !party.FullUI())
        return;
    const bool isOpen = IsSeasonsDialogAccessible();
    ShowButton(*ui, isOpen);
    if (!isOpen)
        return;
    // At most one notice is shown at each start: the one for the new season goes first, and the
    // one for the near end waits for a later game start.
    if (ShowNotice(*ui, &UserSeasonData::SeenStartNotification, "season_start_notif"_sym, "New Season Available!")) {
        // ShowNotice has already marked it as seen, so once hidden here it doesn't come back.
        if (openedSeasonID == ActiveSeasonID) // on the map
            HideNotice(*ui);
        return;
    }
    const UserSeasonData* const season = GetUserDataForActiveSeason();
    // A week is 604800 seconds: with six days left, 518400, the notice is due; with eight, 691200,
    // it isn't.
    if (season && season->TimeToEnd.TimeRemaining() <= secondsInWeek)
        ShowNotice(*ui, &UserSeasonData::SeenNearEndNotification, "season_near_end_notif"_sym,
            "$seasonName ends in less than a week!");
}

void UserSeasonsHandler::ShowButton(const UIController& ui, bool shown)
{
    InventoryButton& buttons = ui.GetInventoryButton();
    ConsoleMenuDisplay* const menu = ui.GetBottomBar().ConsoleMenu(); // in place of the buttons
    if (menu && shown)
        menu->ShowSeasonButton();
    else if (menu)
        menu->RemoveItemType(ConsoleMenuType::Seasons);
    else if (shown)
        buttons.ShowSeasonButton();
    else
        buttons.HideSeasonButton();
}

// Shows a notice once for each season.
bool UserSeasonsHandler::ShowNotice(
    const UIController& ui, bool UserSeasonData::* seen, Symbol textKey, std::string_view english)
{
    // The result is true only if this call showed the notice, which is what GameStarted relies on
    // to show no second one.
    UserSeasonData* const season = GetUserDataForActiveSeason();
    if (!season || season->*seen)
        return false;
    const std::string text = engine::Utils::Replace(Text(textKey, english), "$seasonName", season->GetSeasonDef().Name);
    if (const ConsoleMenuDisplay* const menu = ui.GetBottomBar().ConsoleMenu()) {
        ConsoleMenuItem* const entry = menu->GetMenuItem(ConsoleMenuType::Seasons);
        // The flag stays unset, so the notice gets another chance at the next game start.
        if (!entry)
            return false;
        entry->ShowNotification(text, 0);
    } else {
        InventoryButton& buttons = ui.GetInventoryButton();
        buttons.ShowInfoNotification(text, buttons.SeasonsButton());
    }
    // Set only after showing, and the season is noted so that AddSaveData sends the flag. Until
    // the server has it, UserSeasonData::ReadData keeps the local true.
    season->*seen = true;
    noticedSeasons.Add(ActiveSeasonID);
    return true;
}

void UserSeasonsHandler::SeasonOpened()
{
    // An id instead of a yes or no, so that a player who opened one season still gets the notice
    // of the next.
    openedSeasonID = ActiveSeasonID;
    if (const UIController* const ui = UIOf(Game::Instance().ActiveValdrunsInstance()))
        HideNotice(*ui);
}

void UserSeasonsHandler::HideNotice(const UIController& ui)
{
    const ConsoleMenuDisplay* const menu = ui.GetBottomBar().ConsoleMenu(); // in place of the buttons
    // Must choose between menu and buttons as ShowNotice does, or the notice would stay up.
    if (!menu)
        ui.GetInventoryButton().HideInfoNotification();
    else if (ConsoleMenuItem* const entry = menu->GetMenuItem(ConsoleMenuType::Seasons))
        entry->HideNotification();
}

}
