/*
 * Spreads the server's answer to a user data request over settings, definitions, account fields,
 * handlers and parties. ReadUserData drives this in a fixed order: definitions first, then feature
 * switches, account, handlers and parties, the last four from the details dictionary. Once all
 * that is in, it lets guarded events through, sets loaded and calls back whoever waits for the
 * load. Some reads keep the present value when a key is missing, others fall back to a fixed
 * default, so the rule for a field matters whenever the server leaves something out.
 */
#include "game/user/account/user_data.h"

#include "engine/core/util/utils_time.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "game/app/game_settings.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/game_dialogs.h"
#include "game/effects/heroes/bazzoon/bazzoon_component_scavenger_handler.h"
#include "game/game_text.h"
#include "game/tutorial/tutorial_state_def.h"
#include "game/user/account/twitch_benefits.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_options.h"
#include "game/user/completion/guidequest/guide_quest_handler.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/party/user_instance_data.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

namespace Utils = engine::Utils;

namespace
{

// Ties a key in the server's details to the setting it controls, so that one loop can read a whole
// table. A pointer to member names the field without needing an object, which lets the tables be
// static. Only the loop over bools uses fallback.
struct Switch {
    Symbol key;
    bool GameSettings::* setting;
    bool fallback = false;
};

}

// Can run again for a later answer. The early returns leave a load unfinished: an answer without
// details still brings definitions, link code and server time, but it neither sets loaded nor runs
// the callback, so MakeSaveCall goes on refusing to save if nothing was loaded before.
void UserData::ReadUserData(const Json& answer)
{
    if (!answer.AsDictionary())
        return;
    LastUserDataReadSeconds = Utils::NowTime();
    lastData = answer;
    Json details = answer["details"_sym];
    // ReadDefines needs this setting.
    if (details.AsDictionary())
        GameSettings::Instance().NewDPS = SafeRead::Int(details, "new_dps_display"_sym) != 0;
    ReadDefines(answer);
    if (answer.Has("link_code"_sym))
        LinkCodeReceived(answer);
    if (answer.Has("linked_accounts"_sym))
        linkedAccounts = answer["linked_accounts"_sym];
    const auto asksForRating
        = [](const Json& action) { return action["action"_sym].AsText() == "show_ratings_dialog"; };
    if (std::ranges::any_of(answer["actions"_sym].Items(), asksForRating) && !GameSettings::Instance().IsTwitchPlays)
        shouldShowRateUsDialog = true;
    if (answer.Has("current_time"_sym))
        Utils::InitializeServerTime(SafeRead::UInt(answer, "current_time"_sym));
    if (!details.AsDictionary())
        return;

    ReadFeatures(details);
    // An account that is not on the multi-party backend stops here. Its handlers and parties are
    // not read, and the load callback keeps waiting, but the switches just read stay in force.
    if (!SafeRead::Bool(details, "multi_instance_backend"_sym)) {
        GameDialogs::Instance().ShowPrettyMessageBox(
            Text("USERDATA_THIS_IS_TEXT"_sym,
                "This is a multi-party aware build, attempting to connect to an account still on the single-party "
                "backend. Please switch to a single-party build, or add the multi-party flag to your account!"),
            "", "OK");
        return;
    }
    // The sales stand beside details in the answer, yet the handlers are given details alone, so
    // the entry is put where their ReadData can find it.
    if (answer.Has("current_sales"_sym))
        details.Set("current_sales"_sym, answer["current_sales"_sym]);
    ReadAccount(answer, details);
    ReadHandlers(details);
    ReadParties(details);
    // Until this is set, UserEventDispatcher drops the events it guards with the flag, so filling
    // handlers and parties during the first load does not pass for play.
    eventDispatcher->GameActive = true;
    if (answer.Has("actions"_sym))
        std::ranges::copy(answer["actions"_sym].Items(), std::back_inserter(userLoadActions));
    else
        userLoadActions.clear();
    loaded = true;
    // The callback leaves the member before it runs. It is therefore not run again by a later
    // load, and if it sets a new callback, that one is not wiped afterwards.
    std::exchange(loadCallback, {})();
}

// Without partyID only the shared definitions are read. With one, the adventure entries are read a
// second time for that party. ReadData must come first, since the lookup by id searches the
// definitions. Entries with an id below 1 or an unknown id are passed over.
void UserData::ReadDefines(const Json& answer, std::optional<std::int32_t> partyID)
{
    const Json& defines = answer["defines"_sym];
    OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    definitions.ReadData(defines, true);
    if (!partyID)
        return;
    for (const Json& entry : defines["adventure_defines"_sym].Items())
        if (const std::int32_t id = SafeRead::Int(entry, "id"_sym); id >= 1)
            if (AdventureDef* const adventure = definitions.GetAdventureDefByID(id))
                adventure->ReadForInstance(entry, *partyID);
}

// Reads the features that the server switches on. A missing key switches its feature off.
void UserData::ReadFeatures(const Json& details)
{
    GameSettings& settings = GameSettings::Instance();
    // These keys are read as numbers, and any number but 0 switches on, so 2 counts as much as 1.
    static const Switch numbers[] = {
        {"new_dps_display"_sym, &GameSettings::NewDPS},
        {"new_code_redemption"_sym, &GameSettings::NewCodeRedemption},
        {"y1_rebalance"_sym, &GameSettings::Y1Rebalance},
        {"y1_rebalance_p2"_sym, &GameSettings::Y1RebalancePart2},
        {"patron_system_enabled"_sym, &GameSettings::PatronSystemEnabled},
        {"trials_system_available"_sym, &GameSettings::TrialsSystemEnabled},
        {"trials_system_unlocked"_sym, &GameSettings::TrialsSystemUnlocked},
        {"legendary_system_available"_sym, &GameSettings::LegendarySystemEnabled},
        {"show_twitch_ui"_sym, &GameSettings::ShowTwitchUI},
        {"multi_instance"_sym, &GameSettings::MultiInstance},
        {"familiar_hats_enabled"_sym, &GameSettings::FamiliarHatsEnabled},
    };
    for (const Switch& each : numbers)
        settings.*each.setting = SafeRead::Int(details, each.key) != 0;

    // These are read as booleans, and an entry ending in true is on when its key is missing:
    // without use_more_chest_opening that setting becomes true, while without collections_enabled
    // CollectionsEnabled becomes false. Either way the earlier value is overwritten.
    static const Switch bools[] = {
        {"tikkor_purchases_enabled"_sym, &GameSettings::TikkorPurchasesEnabled},
        {"webgl_transfers_enabled"_sym, &GameSettings::WebGLTransfersEnabled},
        {"party_2_rebalance_tech"_sym, &GameSettings::Party2RebalanceTech},
        {"other_rebalance_tech"_sym, &GameSettings::OtherRebalanceTech},
        {"localization_enabled"_sym, &GameSettings::LocalizationEnabled},
        {"consolidate_user_saves"_sym, &GameSettings::ConsolidateUserSaves},
        {"supercharge_enabled"_sym, &GameSettings::SuperchargeEnabled},
        {"use_new_area_skip"_sym, &GameSettings::UseNewAreaSkip},
        {"use_new_save_handler"_sym, &GameSettings::UseNewSaveHandler},
        {"use_aggregate_chest_loot_awarding"_sym, &GameSettings::UseAggregateChestLootAwarding, true},
        {"use_more_chest_opening"_sym, &GameSettings::UseMoreChestOpening, true},
        {"use_more_chest_purchasing"_sym, &GameSettings::UseMoreChestPurchasing, true},
        {"use_more_blacksmith_contracts"_sym, &GameSettings::UseMoreBlacksmithContracts, true},
        {"use_new_offline_buff_runoff"_sym, &GameSettings::UseNewOfflineBuffRunoff, true},
        {"use_familiar_fast_recall"_sym, &GameSettings::UseFamiliarFastRecall, true},
        {"collections_enabled"_sym, &GameSettings::CollectionsEnabled},
        {"shop_3_enabled"_sym, &GameSettings::Shop3Enabled},
        {"seasons_enabled"_sym, &GameSettings::SeasonsEnabled},
        {"trials_changes_enabled"_sym, &GameSettings::TrialsRevampEnabled},
        {"legendary_changes_enabled"_sym, &GameSettings::LegendaryRevampEnabled},
        {"challenge_tracking_enabled"_sym, &GameSettings::ChallengeTrackingEnabled},
        {"use_new_offline_mode_selection"_sym, &GameSettings::UseNewOfflineModeSelection, true},
        {"use_moved_bg_progress"_sym, &GameSettings::UseMovedBGProgress},
        {"new_buff_familiars"_sym, &GameSettings::NewBuffFamiliars, true},
        {"show_hide_button_bar"_sym, &GameSettings::ShowHideBottomBar, true},
    };
    for (const Switch& each : bools)
        settings.*each.setting = SafeRead::Bool(details, each.key, each.fallback);

    settings.SetAccountIsAdmin(SafeRead::Bool(details, "is_admin"_sym));
    settings.SkipsBeforeForceSave = SafeRead::Int(details, "boss_skips_before_force_save"_sym);
    settings.SkipSecondTimer = SafeRead::Float(details, "time_after_boss_skip_save"_sym);
    settings.LegendaryLevelCap = SafeRead::Int(details, "legendary_level_cap"_sym, -1);
    engine::EngineSettings::Instance().UseSharedMeshCode = SafeRead::Bool(details, "use_shared_mesh_code"_sym, true);

    // Features that keep their state when their key is missing
    static const Switch kept[] = {
        {"show_jukebox"_sym, &GameSettings::ShowJukebox},
        {"tanking_and_healing"_sym, &GameSettings::TankingAndHealingChanges},
        {"march_13_qol"_sym, &GameSettings::QOLUpdate},
        {"shop_2_translated_titles"_sym, &GameSettings::Shop2TranslatedTitles},
    };
    for (const Switch& each : kept)
        if (details.Has(each.key))
            settings.*each.setting = SafeRead::Int(details, each.key) != 0;
    if (details.Has("instance_id"_sym))
        settings.SetInstanceID(SafeRead::Long(details, "instance_id"_sym));
    if (details.Has("twitch_link_url"_sym))
        settings.TwitchLinkURL = SafeRead::GetString(details, "twitch_link_url"_sym);
}

// Uses two sources: the debug values and the current time sit at the top of the answer, the rest
// in details. Reads that pass the field itself as default, such as the coupons, leave it unchanged
// when the key is missing.
void UserData::ReadAccount(const Json& answer, const Json& details)
{
    if (details.Has("credited_dlc_packages"_sym))
        DLCCreditedOnLoad = SafeRead::ListInt(details, "credited_dlc_packages"_sym);
    NumAutoCreditCouponsAvailable
        = SafeRead::Int(details, "autocredit_coupons_available"_sym, NumAutoCreditCouponsAvailable);
    if (details.Has("shop_spotlight_dialog"_sym))
        ShopSpotlightData = details["shop_spotlight_dialog"_sym];
    if (details.Has("rlca"_sym))
        GotCompletedAdventures(SafeRead::GetString(details, "rlca"_sym));
    if (details.Has("high_value_reward_types"_sym)) {
        // Cleared first, so that types the server has dropped do not linger. Without the key the
        // whole table stays.
        HighValueRewardTypes.Clear();
        for (auto& [type, ids] : SafeRead::DictStrListInt(details, "high_value_reward_types"_sym))
            HighValueRewardTypes[type.AsSymbol()] = std::move(ids);
    }
    ReadNewsletter(details);
    ReadTwitch(details);
    NextInstanceUnlockCampaign = SafeRead::Int(details, "unlock_instance_campaign"_sym);
    // With IsTwitchPlays set, each tutorial state in the definitions counts as completed, which is
    // why ReadDefines must have run before. Neither branch removes a state, so one completed since
    // the last load survives another read.
    if (GameSettings::Instance().IsTwitchPlays)
        for (const Ref<TutorialStateDef>& state : OstvarsGameDataSet::Instance().TutorialStateDefines())
            CompletedProtipTutorialStates.Add(Symbol(state->Name));
    else
        for (const Symbol state : SafeRead::ListSymbol(details, "complete_tutorial_states"_sym))
            CompletedProtipTutorialStates.Add(state);

    // Unlike the three debug values after it, this one goes back to true when its key is missing.
    DebugBlockedSlots = SafeRead::Bool(answer, "debug_blocked_slots"_sym, true);
    DebugHeroHealth = SafeRead::Bool(answer, "debug_hero_health"_sym, DebugHeroHealth);
    DebugFamiliarsLevel = SafeRead::Int(answer, "debug_familiars_level"_sym, DebugFamiliarsLevel);
    DebugResetFailLevel = SafeRead::Int(answer, "debug_reset_fail_level"_sym, DebugResetFailLevel);
    SetRedRubies(SafeRead::Int(details, "red_rubies"_sym));
    SetRedRubiesSpent(SafeRead::Int(details, "red_rubies_spent"_sym));
    shouldShowToS = SafeRead::Bool(details, "show_tos"_sym, true);
    IsNewGame = SafeRead::Int(details, "is_new_game"_sym) == 1;
    SetServerReferenceTime(SafeRead::UInt(answer, "current_time"_sym));
    SecondsUntilAlphaChests = SafeRead::Float(details, "alpha_chest_seconds_remaining"_sym, SecondsUntilAlphaChests);

    UserOptions& options = UserOptions::Instance();
    options.Load(details["options"_sym]);
    options.SetVolumes();
    UserLoadTimeSinceLastSave = SafeRead::Int(details, "seconds_since_last_save"_sym);
    CorruptedGemGraphicData = details["event_gem_graphic_data"_sym];
}

void UserData::ReadNewsletter(const Json& details)
{
    if (details.Has("newsletter_link_code"_sym))
        newsletterLinkCode = SafeRead::GetString(details, "newsletter_link_code"_sym);
    signedUpForNewsLetter = SafeRead::Bool(details, "signed_up_for_newsletter"_sym, signedUpForNewsLetter);
    timesNewsletterShown = SafeRead::Int(details, "shown_newsletter_dialog"_sym, timesNewsletterShown);
    lastNewsletterDialogShownTime
        = SafeRead::Int(details, "last_newsletter_dialog_time"_sym, lastNewsletterDialogShownTime);
    // Tests the flag as just updated. If details lack the flag but an earlier load set it, an
    // email in this answer is still taken.
    if (signedUpForNewsLetter && details.Has("newsletter_email"_sym))
        newsletterEmail = SafeRead::GetString(details, "newsletter_email"_sym);
}

void UserData::ReadTwitch(const Json& details)
{
    if (details.Has("twitch_account_details"_sym))
        TwitchDetails = details["twitch_account_details"_sym];
    if (details.Has("twitch_benefits"_sym))
        TwitchRewards = ReadTwitchRewards(details["twitch_benefits"_sym]);
}

void UserData::ReadHandlers(const Json& details)
{
    // Two passes: all handlers have read their data before the first Setup runs, so a Setup can
    // rely on what the others have read. The exchange lets only the first load run the second
    // pass.
    for (UserDataHandler* const handler : dataHandlers)
        handler->ReadData(details);
    isFirstPlaythrough = statHandler->Resets == 0;
    if (!std::exchange(handlersSetup, true))
        for (UserDataHandler* const handler : dataHandlers)
            handler->Setup();
    if (details.Has("bazzoon_max_components"_sym))
        BazzoonComponentScavengerHandler::SetTikkorComponentMax(SafeRead::Int(details, "bazzoon_max_components"_sym));
    if (details.Has("guidequest"_sym))
        if (GuideQuestHandler* const quests = GuideQuestHandler::Existing())
            quests->ReadData(details);
}

void UserData::ReadParties(const Json& details)
{
    // Emptied before new data goes in, so a party that the answer no longer lists does not keep
    // its old data. The record itself stays in the map.
    for (const auto& [id, party] : userGameInstances)
        party->Clear();
    if (!details.Has("game_instances"_sym))
        return;
    for (const Json& party : details["game_instances"_sym].Items())
        SetInstanceData(party);
    ActiveUserGameInstance = SafeRead::Int(details, "active_game_instance_id"_sym, 1);
    std::vector<std::int32_t> listed; // records of parties that are gone stay, too
    for (const auto& [id, party] : userGameInstances)
        if (!party->IsGone())
            listed.push_back(id);
    // The active party must be one that is not gone. With parties 2 and 4 left and no active id
    // sent, the default 1 is not listed, so 2, the smallest, takes over. With none left the id
    // stays as read, since min needs at least one element.
    if (!listed.empty() && std::ranges::find(listed, ActiveUserGameInstance) == listed.end())
        ActiveUserGameInstance = std::ranges::min(listed);
}

}
