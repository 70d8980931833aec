/*
 * Carries out one JSON command against the account, a party or the screen. Apply finds the symbol
 * under "action" in a fixed table, checks the key that the entry may require, and calls the
 * entry's function with an Action that bundles the account, the party and the command. The
 * functions read their arguments through the getters of Action, and where a hero, item, event or
 * record isn't found they mostly skip the work without a report. What they change lives in the
 * handlers of the account or in the Game, GameSettings and GameDialogs singletons, so nothing is
 * kept here between commands.
 */
#include "game/user/account/server_actions.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/core/util/utils_text.h"
#include "engine/foundation/safe_read.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/features/layout_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/items/rarity.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/defs/progress/season_reward_def.h"
#include "game/dialogs/chests/open_chest_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/hud/notification_manager.h"
#include "game/hud/ui_controller.h"
#include "game/server/server_requests.h"
#include "game/tutorial/tutorial_controller.h"
#include "game/user/account/user_buff_handler.h"
#include "game/user/account/user_challenge_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_dynamic_dialog_handler.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_season_data.h"
#include "game/user/account/user_seasons_handler.h"
#include "game/user/completion/guidequest/guide_quest_handler.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/corrupted_gem_info.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/special_event_token_info.h"
#include "game/user/features/user_chest_handler.h"
#include "game/user/features/user_click_skin_handler.h"
#include "game/user/features/user_familiar_handler.h"
#include "game/user/features/user_feat_handler.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/features/user_legendary_handler.h"
#include "game/user/features/user_loot_handler.h"
#include "game/user/features/user_marketing_promo_handler.h"
#include "game/user/features/user_special_events.h"
#include "game/user/features/user_tikkor_handler.h"
#include "game/user/features/user_trials_handler.h"
#include "game/user/party/user_instance_buff_handler.h"
#include "game/user/party/user_instance_data.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/user/stats/challenge_set.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/familiars/familiar_slot.h"

namespace game
{

namespace
{

// One command, with getters for the things that it names. They return null for things that the account doesn't have.
struct Action {
    // Borrowed like the other two fields. Apply builds the Action as a temporary, so a callback
    // that runs later must not capture it; ShowTicket binds the account itself and
    // ShowCustomMessage captures its own objects.
    UserData& user;
    QuellaneGameInstance* party; // or none
    // The whole command, with the "action" key still in it, so handlers that take all of it see
    // that key too.
    const Json& data;

    // With the default fallback a missing key looks like a real 0. Where that would overwrite a
    // balance, callers ask data.Has first or the table requires the key.
    std::int32_t Int(Symbol key, std::int32_t fallback = 0) const { return SafeRead::Int(data, key, fallback); }
    std::string Text(Symbol key) const { return SafeRead::GetString(data, key); }
    Hero* GetHero() const { return user.HeroHandler().GetHeroByID(Int("hero_id"_sym)); }
    // Needs both "hero_id" and "slot_id". A result that isn't null proves that GetHero() finds a
    // hero for the same command, and GildLoot, LevelUpLoot and UpgradeLegendary rely on this when
    // they dereference GetHero() without a test.
    LootDef* GetLoot() const
    {
        Hero* const hero = GetHero();
        return hero ? hero->GetLootBySlotID(Int("slot_id"_sym)) : nullptr;
    }
    // Found by the "instance_id" of the command, so it may belong to another party than the
    // `party` field.
    UserInstanceData* PartyRecord() const { return user.GetInstanceData(Int("instance_id"_sym)); }
    // The key is a parameter because commands differ: UserOfferPurchased reads "event", the
    // entries for gems and tokens read "event_id".
    SpecialEventHandler* Event(Symbol key) const { return user.SpecialEvents().GetEvent(Int(key)); }
    UserSeasonsHandler& Seasons() const { return user.SeasonsHandler(); }
    // For commands that name no season. EnableSeasonPass reads a "season_id" of its own instead.
    std::int32_t Season() const { return Seasons().GetCurrentSeasonID(); }

    // The new path of saves applies answers to whichever party is in the foreground, which may not be playing.
    QuellaneGameInstance* PlayingParty() const
    {
        // With UseNewSaveHandler off, the party is returned as it is. With it on, a party that
        // isn't active for user actions becomes null, so that ChangeBuffEffect, for example,
        // leaves its buffs alone.
        return party && (!GameSettings::Instance().UseNewSaveHandler || party->IsActiveForUserActions()) ? party
                                                                                                         : nullptr;
    }
};

// The OK text comes before the close text; a caller that wants just a closing button passes {} for
// the first, as ShowMessage does.
void ShowBox(std::string_view message, std::string_view okText, std::string_view closeText = {},
    Callback<void(bool ok)> answered = {})
{
    // overLayer is set here for the callers; the functions that call ShowPrettyMessageBox
    // themselves decide on it separately.
    GameDialogs::Instance().ShowPrettyMessageBox(message, okText, closeText, std::move(answered), {.overLayer = true});
}

// Looks at the foreground party, whichever party the command came with. Null without such a party,
// while it is in offline mode, or before it has a screen, so callers must test the result.
UIController* ForegroundUI()
{
    const QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    return party && !party->InOfflineMode() && party->Screen() ? party->Screen()->GetUIController() : nullptr;
}

// --- Heroes and equipment

void RefreshAllParties()
{
    // Goes through the parties of the game rather than the command's own, because heroes and their
    // loot are reached through the account and a change can matter to more than one party.
    for (QuellaneGameInstance* const party : Game::Instance().GameInstances())
        party->GetActiveCampaignData().DisplayValuesUpdated(AnimateDPSMode::Default, false, true);
}

void ApplyPigment(const Action& action)
{
    if (LootDef* const loot = action.GetLoot()) {
        // The pigment is applied by the loot's ID and the refresh follows on the definition; the
        // other way round, the refresh would still work with the old pigment.
        action.user.LootHandler().ApplyPigments(loot->ID, SafeRead::UInt(action.data, "pigment_id"_sym));
        action.user.LootHandler().RefreshLoot(*loot);
    }
}

void RemovePigments(const Action& action)
{
    // This command names no slot: the hero's whole loot is cleared, and each piece is refreshed
    // right after its own clearing.
    Hero* const hero = action.GetHero();
    if (!hero)
        return;
    for (LootDef* const loot : hero->Loot()) {
        loot->ClearAppliedPigments();
        action.user.LootHandler().RefreshLoot(*loot);
    }
}

// The three fields are written first, then the bonus is updated, then the events are fired and the
// parties redrawn. Each step reads what the one before it left, so a listener or display moved
// forward would see old numbers.
void GildLoot(const Action& action)
{
    LootDef* const loot = action.GetLoot();
    if (!loot)
        return;
    loot->Gild = Shininess(action.Int("gild_level"_sym));
    // The level reached, not a step: with 5 in the data Enchant becomes 5, whatever it was.
    // Applying the command twice therefore leaves the same level.
    loot->Enchant = action.Int("enchant_level"_sym);
    // A missing "new_rarity" is read as -1 rather than 0, and Common is handed along as the
    // fallback for a number that is no rarity.
    loot->SetRarity(GetRarity(action.Int("new_rarity"_sym, -1), Rarity::Common));
    action.user.LootHandler().UpdateLootBonus(*loot);
    // Safe to dereference, since GetLoot found the item through this same hero.
    action.user.EventDispatcher().FireHeroChanged(*action.GetHero());
    action.user.EventDispatcher().FireLootGildChanged(*loot);
    RefreshAllParties();
}

// Follows the order of GildLoot but leaves gild and rarity alone, and ends with the event for
// levels instead of the one for gilding.
void LevelUpLoot(const Action& action)
{
    LootDef* const loot = action.GetLoot();
    if (!loot)
        return;
    loot->Enchant = action.Int("enchant_level"_sym);
    action.user.LootHandler().UpdateLootBonus(*loot);
    action.user.EventDispatcher().FireHeroChanged(*action.GetHero());
    action.user.EventDispatcher().FireLootBlacksmithLeveled(*loot);
    RefreshAllParties();
}

void UpgradeLegendary(const Action& action)
{
    // Works from the IDs, before the item is looked up, so the legendary data is handed over even
    // if GetLoot then finds nothing. It must precede the refresh below, which should see the new
    // data.
    action.user.LegendaryHandler().SetLegendaryLoot(
        action.Int("hero_id"_sym), action.Int("slot_id"_sym), action.data["legendary_data"_sym]);
    // Covers just the follow-up for an item that is equipped in the slot: refresh, event, display.
    if (LootDef* const loot = action.GetLoot()) {
        action.user.LootHandler().RefreshLoot(*loot);
        action.user.EventDispatcher().FireHeroChanged(*action.GetHero());
        RefreshAllParties();
    }
}

void AwardBossLoot(const Action& action)
{
    // The party that the command names wins; the one passed to Apply stands in if no instance has
    // that ID. If instance 3 is named and exists, the loot goes there even while instance 1 was
    // passed.
    QuellaneGameInstance* const winner = Game::Instance().GameInstanceById(action.Int("instance_id"_sym));
    QuellaneGameInstance* const party = winner ? winner : action.party;
    // Done before the test for a party, because the loot is processed through the account's
    // handler in either case.
    const ChestLootList loot
        = action.user.LootHandler().ProcessChestLoot(party, action.data["loot"_sym], false, LootSourceType::Boss);
    // From here on the loot is handed to the party to wait there, which needs one.
    // AwardBossLootOffline adds it to the account at once instead.
    if (!party)
        return;
    party->BossChestsCame(action.data["boss_fights"_sym]);
    party->AddWaitingBossLoot(loot);
}

void AwardBossLootOffline(const Action& action)
{
    // Unlike AwardBossLoot there is no falling back on action.party: counting the chests for a
    // different party would spoil its statistics. A missing ID is read as -1.
    QuellaneGameInstance* const party = Game::Instance().GameInstanceById(action.Int("instance_id"_sym, -1));
    UserLootHandler& handler = action.user.LootHandler();
    const ChestLootList loot = handler.ProcessChestLoot(party, action.data["loot"_sym], false, LootSourceType::Boss);
    // Adds the loot right away, and does so before the test for a party, so that a party which
    // isn't loaded costs the player nothing.
    handler.AddChestLoots(party, loot, false);
    if (!party) // its statistics come with its next details
        return;
    // Adds the amount, not one per entry: a silver entry with AddChestAmount 2 raises
    // ThisResetSilverChestsFound by 2. Loot that is neither a silver nor a gold chest leaves both
    // counts as they are.
    for (const Ref<ChestLootDetails>& one : loot) // not by an event of the account: all parties would count them
        if (one->AddChestID == ChestTypeDef::SILVER_CHEST_ID)
            party->StatHandler().AddToStatValue("ThisResetSilverChestsFound"_sym, one->AddChestAmount);
        else if (one->AddChestID == ChestTypeDef::GOLD_CHEST_ID)
            party->StatHandler().AddToStatValue("ThisResetGoldChestsFound"_sym, one->AddChestAmount);
}

void ResetFamiliarsOffline(const Action& action)
{
    // An empty list is skipped here, although the table has already made sure that the key exists:
    // presence says nothing of the content.
    if (const auto ids = SafeRead::ListInt(action.data, "familiar_ids"_sym); !ids.empty())
        action.user.FamiliarHandler().HandleOfflineResetFamiliars(ids);
    // Outside the condition, so the report is made even when no familiar was reset.
    FamiliarSlot::ReportFamiliarsDebug();
}

void ResetHeroesOffline(const Action& action)
{
    const Json& heroes = action.data["heroes"_sym];
    // AsDictionary gives null for a value that isn't a dictionary, so it is tested before IsEmpty.
    // Wrong types and empty dictionaries both end here.
    if (heroes.AsDictionary() && !heroes.AsDictionary()->IsEmpty())
        action.user.HeroHandler().HandleOfflineResetHeroes(heroes);
}

// --- Parties and events

void ChangeBuffEffect(const Action& action)
{
    QuellaneGameInstance* const party = action.PlayingParty();
    const std::int32_t id = action.Int("buff_id"_sym);
    // Looks among the active buffs of the playing party; without the party or the buff the command
    // has no effect.
    BuffDef* const buff = party ? party->BuffHandler().GetActiveBuff(id) : nullptr;
    if (!buff)
        return;
    // The new string must be in the definition before ReapplyBuff runs, or the buff would be
    // applied again with its old effect.
    buff->UpdateEffectString(action.Text("effect_string"_sym));
    party->BuffHandler().ReapplyBuff(id);
}

void UserOfferPurchased(const Action& action)
{
    QuellaneGameInstance* const party = action.PlayingParty();
    // The event is looked up just when there is a playing party, since the offer's buff is
    // refreshed on that party.
    if (SpecialEventHandler* const event = party ? action.Event("event"_sym) : nullptr)
        event->RefreshOfferBuff(*party, true);
}

void UpdateOfflineProperties(const Action& action)
{
    // Writes to the account's record of the party, so no running instance is needed.
    if (UserInstanceData* const party = action.PartyRecord()) {
        party->SetTimeSinceLastSave(action.Int("time_since_last_save"_sym));
        party->ServerRequiredOffline = SafeRead::Bool(action.data, "offline_progress_required"_sym);
    }
}

void GainTikkorExp(const Action& action)
{
    const std::int32_t id = action.Int("instance_id"_sym);
    // Tests for a running instance with this ID; the experience for any other ID is dropped.
    // "exp_gained" is an amount to add, not a new total, so applying the command twice would count
    // it twice.
    if (Game::Instance().GameInstanceById(id))
        action.user.TikkorHandler().AddTikkorExpToInstance(id, action.Int("exp_gained"_sym));
}

// --- Seasons and challenges

void SetSeasonBonusTokens(const Action& action)
{
    // Without this test a command that lacks the key would set the tokens to 0. EarnSeasonXP
    // depends on it, as it calls this function whether or not tokens came along. Earning and
    // spending share the function because the data holds the balance afterwards: 40 tokens less 15
    // arrive as 25.
    if (action.data.Has("bonus_tokens_after"_sym))
        action.Seasons().SetBonusTokens(action.Season(), action.Int("bonus_tokens_after"_sym));
}

void SetSeasonCurrency(const Action& action)
{
    // No test for the key here: both entries in the table that lead here require "currency_after".
    // A new caller must make sure of it too, or the currency could be set to 0.
    action.Seasons().SetCurrency(action.Season(), action.Int("currency_after"_sym));
}

void SetSeasonFavor(const Action& action)
{
    ResetCurrencyDef* const favor = action.Seasons().GetSeasonResetCurrencyDef(action.Season());
    // The definition may be missing, and so may the balance; either one skips this step but not
    // the next.
    if (const Json& balance = action.data["reset_currency_user_data"_sym]; favor && !balance.IsNothing())
        favor->ReadUserData(balance); // also what it will be converted into
    // Tested on its own, so a command can bring the user data, the favor, both or neither. The
    // season_start entry uses this function as well.
    if (action.data.Has("favor_after"_sym))
        action.Seasons().SetFavor(action.Season(), SafeRead::Double(action.data, "favor_after"_sym));
}

void EarnSeasonXP(const Action& action)
{
    UserSeasonsHandler& seasons = action.Seasons();
    const std::int32_t season = action.Season();
    // XP, level, locks and tokens are independent of each other: a part that isn't in the data
    // keeps its present value.
    if (action.data.Has("xp_after"_sym))
        seasons.SetLevelXP(season, action.Int("xp_after"_sym));
    if (action.data.Has("level_after"_sym))
        seasons.SetLevel(season, action.Int("level_after"_sym));
    // A missing key means that nothing is said about locks, and they stay. An empty dictionary
    // does pass: `ids` is then empty, and the removal below still runs with that empty list.
    if (const Json& tiers = action.data["reward_tiers_locked"_sym]; tiers.AsDictionary()) {
        seasons.ReadLockedRewardTiers(tiers);
        std::vector<std::int32_t> ids;
        // Collects the keys alone, as the dictionary itself has just gone to
        // ReadLockedRewardTiers.
        for (const auto& [id, reasons] : SafeRead::DictIntObj(action.data, "reward_tiers_locked"_sym))
            ids.push_back(id);
        seasons.RemoveTierLockedReasonFromRewardsInUnlockedTiers(ids);
    }
    SetSeasonBonusTokens(action);
}

void EnableSeasonPass(const Action& action)
{
    // The pass may be for a season other than the running one, so the tokens below go to this same
    // ID. SetSeasonBonusTokens would put them on the current season.
    const std::int32_t season = action.Int("season_id"_sym);
    action.Seasons().EnableSeasonPass(season);
    if (action.data.Has("bonus_tokens_after"_sym))
        action.Seasons().SetBonusTokens(season, action.Int("bonus_tokens_after"_sym));
}

void SeasonRewardPurchased(const Action& action)
{
    const std::int32_t id = action.Int("reward_id"_sym);
    // The command names just the reward; its definition tells the season whose data records the
    // purchase. An unknown reward, or a season without user data, changes nothing.
    const SeasonRewardDef* const reward = OstvarsGameDataSet::Instance().GetSeasonRewardDefByID(id);
    if (UserSeasonData* const season = reward ? action.Seasons().GetUserSeasonData(reward->SeasonID) : nullptr)
        season->RewardIDsPurchased.Add(id);
}

// Shared by three commands that differ in the key of their list and in the method of ChallengeSet
// that takes it.
void UpdateSeasonChallenges(
    const Action& action, Symbol list, void (ChallengeSet::*update)(std::span<const std::int32_t> ids))
{
    // Without a set for the active season the event isn't fired either. With one, it comes after
    // the update, so that listeners read the new list.
    if (ChallengeSet* const challenges = action.Seasons().GetChallengeSetForActiveSeason()) {
        (challenges->*update)(SafeRead::ListInt(action.data, list));
        action.user.EventDispatcher().FireAvailableSeasonChallengesUpdated();
    }
}

void UpdateChallengeStat(const Action& action)
{
    // The set is found by its ID and need not be the one of the active season. The value is read
    // as a Quad, so it isn't squeezed through an integer on the way.
    if (ChallengeSet* const set
        = action.user.ChallengeHandler().GetChallengeSetByID(action.Int("challenge_set_id"_sym)))
        set->UpdateUserStatValue(action.Int("challenge_id"_sym), SafeRead::Quad(action.data, "value"_sym),
            SafeRead::Bool(action.data, "save_if_completed"_sym));
}

// --- Display

void ShowAutoCreditCoupon(const Action& action)
{
    OstvarsGameController* const controller = action.party ? action.party->Controller() : nullptr;
    // An offer that comes while another dialog is open is dropped here, not queued.
    if (!controller || engine::DialogManager::Instance().ActiveDialogCount() > 0)
        return;
    const UIController* const ui = controller->GameScreen().GetUIController();
    if (ui && ui->GetNotificationManager().WelcomesBack())
        return; // the chests would open behind it; once it is closed, the party offers them
    const TutorialController* const tutorial = controller->GetTutorialController();
    // A missing tutorial controller counts as no open tutorial dialog, so the offer is shown.
    if (!tutorial || !tutorial->HasDialogOpen())
        GameDialogs::Instance().ShowAutoCreditCoupon(controller, action.Int("num_coupons"_sym));
}

void ShowCustomMessage(const Action& action)
{
    if (GameSettings::Instance().IsTwitchPlays || !action.party || !action.party->Controller())
        return;
    const Json& message = action.data["message_data"_sym];
    // The layout is read now and held by a Ref, because the dialog may open long after Apply has
    // returned, when the borrowed JSON may be gone.
    const Ref<LayoutDef> layout = New<LayoutDef>();
    layout->ReadData(message);
    OstvarsGameController* const controller = action.party->Controller();
    TutorialController* const tutorial = controller->GetTutorialController();
    const bool waits = action.party->IsActiveForUserActions()
        && (!message.AsDictionary() || SafeRead::Bool(message, "override_tutorial_check"_sym))
        && controller->TutorialActive() && tutorial && tutorial->InActiveState();
    // The lambda takes the controller and the Ref by value, which keeps the layout alive until the
    // tutorial's state is cleared. Capturing `action` or `message` would leave dangling
    // references.
    if (waits)
        tutorial->OnCurrentStateCleared.Add(Bind(controller,
            [controller, layout] { GameDialogs::Instance().ShowCustomMessageDialog(controller, *layout); }));
    else
        GameDialogs::Instance().ShowCustomMessageDialog(controller, *layout);
}

void ShowDiceRoll(const Action& action)
{
    // An open chest dialog is used again; otherwise one is opened for the foreground party, with a
    // null controller if there is none. Either way the roll is set on the dialog that the player
    // sees.
    OpenChestDialog* dialog = OpenChestDialog::FindOpen();
    const QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    if (!dialog)
        dialog = &GameDialogs::Instance().ShowOpenChestDialog(party ? party->Controller() : nullptr);
    dialog->SetDiceRoll(action.Int("roll"_sym));
}

void ShowTicket(const Action& action)
{
    const std::int32_t updated = action.Int("last_update_time"_sym);
    // The time of the update serves as the mark of what was shown: after a box for 100, another
    // command with 100 is ignored and one with 101 opens a box. A command without "show_dialog"
    // returns before the mark is stored, so it doesn't use up the update.
    if (!action.party || !action.data.Has("show_dialog"_sym) || updated == action.user.LastTicketUpdateShown)
        return;
    // Stored before the player answers, so choosing "Wait" doesn't bring the same box back with
    // the next command.
    action.user.LastTicketUpdateShown = updated;
    ShowBox(Text("USERDATA_YOU_HAVE_TEXT"_sym, "You have a new response to your support ticket waiting to be read!"),
        "Read Now", "Wait", Bind<&UserData::ShowSupportPage>(&action.user));
}

void ShowExternalNotification(const Action& action)
{
    const GameSettings& settings = GameSettings::Instance();
    if (settings.IsTwitchPlays || settings.IsXBox || settings.IsPlayStation || settings.IsSwitch)
        return;
    // Shown on the foreground party's screen, or dropped if that has no UI for it.
    if (UIController* const ui = ForegroundUI())
        ui->ShowExternalLinkNotification(action.Text("message"_sym), action.Text("link"_sym),
            SafeRead::Float(action.data, "timeout"_sym), action.Int("announcement_id"_sym),
            action.Text("thumbnail_url"_sym), action.data["properties"_sym]);
}

void ShowStreamNotification(const Action& action)
{
    GameSettings& settings = GameSettings::Instance();
    UIController* const ui = ForegroundUI();
    // Once the flag is set, later commands show nothing. It is set at the end, after the
    // notification, so a command that finds no UI leaves it unset and the next one gets its
    // chance.
    if (!ui || settings.IsStreamingForDrops)
        return;
    ui->ShowExternalLinkNotification(
        action.Text("message"_sym), {}, SafeRead::Float(action.data, "timeout"_sym), 0, {}, {});
    settings.IsStreamingForDrops = true;
}

void ShowViewingRewards(const Action&)
{
    ShowBox(Text("CONSOLESETTINGSPANEL_YOU_HAVE_TEXT"_sym, "You have unclaimed rewards from watching a Twitch Stream!"),
        "Redeem", {}, [](bool) {
            // Looked up when the box is answered, not when it opens, since the foreground party
            // may have changed or gone in between. The claim needs a controller to receive the
            // reply.
            const QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
            if (party && party->Controller())
                ServerRequests::Instance().ClaimTwitchBenefits(
                    Bind<&OstvarsGameController::ProcessTwitchBenefitCallback>(party->Controller()));
        });
}

void ShowTimeGatePieces(const Action& action)
{
    const std::int32_t count = action.Int("count"_sym);
    // The text for one piece has no placeholder, so the replacement below leaves it as it is. A
    // count of 3 gives "3 Time Gate Pieces have been awarded", and 0 takes the plural too.
    const std::string text = count == 1
        ? Text("one_time_gate_piece_awarded"_sym,
              "1 Time Gate Piece has been awarded as consolation for unclaimed Time Gate rewards.")
        : Text("time_gate_pieces_awarded"_sym,
              "$pieceCount Time Gate Pieces have been awarded as consolation for "
              "unclaimed Time Gate rewards.");
    ShowBox(engine::Utils::Replace(text, "$pieceCount", count), Text("great"_sym, "Great") + "...");
}

void ShowMessage(const Action& action)
{
    // Picks the keyed text if its key is in the data, else the plain one. With both "message_key"
    // and "message" present, the plain text is ignored, even if the keyed one has no entry and
    // shows "Text Not Found".
    const auto text = [&action](Symbol keyedBy, Symbol plain) {
        return action.data.Has(keyedBy) ? Text(SafeRead::GetSymbol(action.data, keyedBy), "Text Not Found")
                                        : action.Text(plain);
    };
    const std::string button = text("button_key"_sym, "button"_sym);
    // An empty button text would leave the box without a label to close it by, hence the fallback
    // to "Close".
    ShowBox(text("message_key"_sym, "message"_sym), {}, button.empty() ? Text("close"_sym, "Close") : button);
}

void ShowTrialsRefund(const Action& action)
{
    // Calls the dialogs directly, since ShowBox would add the overLayer option.
    GameDialogs::Instance().ShowPrettyMessageBox(action.Text("message"_sym), {}, Text("close"_sym, "Close"));
}

void ShowReward(const Action& action)
{
    // Display alone; nothing is given to the account here. The popup has room for one reward, so
    // the first in the list is used, and a list without a usable first item shows nothing.
    const std::span<const Json> rewards = action.data["rewards"_sym].Items();
    if (rewards.empty() || !rewards.front().Has("reward"_sym))
        return;
    const Json& reward = rewards.front();
    // Stays null for a reward that isn't a chest and for an unknown chest type.
    const ChestTypeDef* const chest = reward["reward"_sym].AsText() == "chest"
        ? OstvarsGameDataSet::Instance().GetChestTypeDefByID(SafeRead::Int(reward, "chest_type_id"_sym))
        : nullptr;
    // Without a chest the popup has its title and button but graphic 0 and empty texts. With one,
    // a count of 3 reads "+3", and a missing count reads "+1".
    GameDialogs::Instance().ShowGenericRewardPopup(SafeRead::GetString(action.data, "title"_sym, "Awarded:"), "OK",
        chest ? chest->GraphicID : 0, chest ? base::Concat("+", SafeRead::Int(reward, "count"_sym, 1)) : "",
        chest ? chest->Name : "", {}, {.overLayer = true});
}

// --- The server begins the account anew. The player must start the game again, so the last box always comes back.

void AskForRestart()
{
    GameDialogs::Instance().ShowPrettyMessageBox(
        Text("ALPHADIALOG_PLEASE_CLOSE_TEXT"_sym, "Please close and restart the game to activate reset account."), "Ok",
        "Sure", [](bool) { AskForRestart(); });
}

void ResetAccount(const Action&)
{
    // Nothing is reset until the player answers; the work is in the callback.
    GameDialogs::Instance().ShowPrettyMessageBox(
        Text("USERDATA_AS_PART_TEXT"_sym,
            "As part of the Alpha testing, specifically early game balance we are resetting all accounts. Press "
            "continue to reset."),
        {}, "Continue",
        [](bool) {
            // Saving stops before the request goes out, so that the old progress can't be saved
            // while the account is being reset. Nothing in these functions turns it on again,
            // which fits with the restart that follows.
            GameSettings::Instance().AllowSave = false;
            ServerRequests::Instance().ResetExternalIDLookup([](const Json&) { AskForRestart(); });
        },
        {.overLayer = true});
}

// --- The table

struct Entry {
    // A plain function pointer: free functions and lambdas without captures fit, a lambda with
    // captures won't compile. All input must come through the Action. An entry that gives just
    // this field leaves `required` empty, which means no condition.
    void (*apply)(const Action&);
    Symbol required = {}; // without this key nothing happens
};

const Dictionary<Symbol, Entry>& Table()
{
    // Built at the first call and constant afterwards. Commands are found by symbol, so the order
    // of the rows has no effect; a new command needs its function and a row here.
    static const Dictionary<Symbol, Entry> table = {
        {"apply_pigment"_sym, {ApplyPigment}},
        {"auto_credit_coupon_available"_sym, {ShowAutoCreditCoupon}},
        {"award_boss_loot"_sym, {AwardBossLoot}},
        {"award_boss_loot_offline"_sym, {AwardBossLootOffline}},
        {"bazzoon_tikkor_components_updated"_sym, {[](const Action& action) {
             // Fires the event and stores nothing itself; the totals come ready in the data, so
             // listeners needn't add the gain to them.
             action.user.EventDispatcher().FireBazzoonComponentsChanged(action.Int("components_gained"_sym),
                 action.Int("bazzoon_total_tikkor_components_collected"_sym),
                 action.Int("bazzoon_tikkor_components_collected_this_adventure"_sym));
         }}},
        {"change_active_buff_effect"_sym, {ChangeBuffEffect}},
        {"corrupted_gems_data"_sym,
            {[](const Action& action) {
                 // An event without a gem is passed over just like an unknown event.
                 if (SpecialEventHandler* const event = action.Event("event_id"_sym); event && event->EventGem)
                     event->EventGem->ReadAction(action.data);
             },
                "event_id"_sym}},
        {"custom_message"_sym, {ShowCustomMessage}},
        {"dice_roll_result"_sym, {ShowDiceRoll}},
        {"display_notification_tooltip"_sym, {[](const Action& action) {
             action.user.DynamicDialogHandler().ShowNotificationNotification(
                 action.Text("notification_identifier"_sym), action.Text("tooltip"_sym));
         }}},
        {"display_ticket"_sym, {ShowTicket}},
        {"enable_season_pass"_sym, {EnableSeasonPass}},
        {"external_notification"_sym, {ShowExternalNotification}},
        {"force_reset"_sym, {ResetAccount}},
        {"generic_reward_popup"_sym, {ShowReward, "rewards"_sym}},
        {"gild_loot"_sym, {GildLoot}},
        {"give_time_gate_key_fragments"_sym, {ShowTimeGatePieces, "count"_sym}},
        {"instance_offline_reset_failed"_sym,
            {[](const Action& action) {
                 // Marks the account's record, so it works for a party that isn't running.
                 // "instance_id" is required, since a missing one would otherwise be looked up as
                 // 0.
                 if (UserInstanceData* const party = action.PartyRecord())
                     party->HasOfflineResetFailed = true;
             },
                "instance_id"_sym}},
        {"instance_progress_caught_up"_sym,
            {[](const Action& action) {
                 if (UserInstanceData* const party = action.PartyRecord())
                     party->InstanceCaughtUpRealTime = true;
             },
                "instance_id"_sym}},
        {"level_up_loot"_sym, {LevelUpLoot}},
        {"lock_feat"_sym,
            {[](const Action& action) { action.user.FeatHandler().RemoveFeat(action.Int("feat_id"_sym)); }}},
        {"mark_user_offer_purchased"_sym, {UserOfferPurchased}},
        {"message_box"_sym, {ShowMessage}},
        {"new_unclaimed_twitch_drop"_sym, {ShowViewingRewards}},
        {"offline_reset_familiars"_sym, {ResetFamiliarsOffline, "familiar_ids"_sym}},
        {"offline_reset_heroes"_sym, {ResetHeroesOffline, "heroes"_sym}},
        {"refresh_trials_data"_sym, {[](const Action& action) { action.user.TrialsHandler().ReadData(action.data); }}},
        {"remove_all_hero_pigment"_sym, {RemovePigments}},
        {"remove_event_tokens"_sym, {[](const Action& action) {
             // "removed" is the amount to take away, where the season commands send the balance
             // that remains.
             if (SpecialEventHandler* const event = action.Event("event_id"_sym); event && event->EventToken)
                 event->EventToken->RemoveTokens(action.Int("removed"_sym));
         }}},
        {"season_earn_bonus_tokens"_sym, {SetSeasonBonusTokens}},
        {"season_spend_bonus_tokens"_sym, {SetSeasonBonusTokens}},
        {"season_earn_currency"_sym, {SetSeasonCurrency, "currency_after"_sym}},
        {"season_spend_currency"_sym, {SetSeasonCurrency, "currency_after"_sym}},
        {"season_earn_favor"_sym, {SetSeasonFavor}},
        {"season_start"_sym, {SetSeasonFavor}},
        {"season_earn_xp"_sym, {EarnSeasonXP}},
        {"set_buff_amount"_sym, {[](const Action& action) {
             // The whole command goes along with the ID and the amount, so the handler can read
             // further fields from it.
             action.user.BuffHandler().SetBuffInventoryCount(
                 action.Int("buff_id"_sym), action.Int("amount"_sym), action.data);
         }}},
        {"set_gems"_sym, {[](const Action& action) { action.user.SetRedRubies(action.Int("gems"_sym)); }}},
        {"set_season_reward_purchased"_sym, {SeasonRewardPurchased}},
        {"show_marketing_promotion_notification"_sym,
            {[](const Action& action) { action.user.MarketingPromoHandler().ReadAction(action.data); }}},
        {"tikkor_exp_gained"_sym, {GainTikkorExp}},
        {"trials_refund_alert"_sym, {ShowTrialsRefund}},
        {"twitch_stream_notification"_sym, {ShowStreamNotification}},
        {"unlock_click_skin"_sym, {[](const Action& action) {
             action.user.ClickSkinHandler().AddClickSkin(action.Int("click_skin_id"_sym));
         }}},
        {"unlock_season_buff"_sym, {[](const Action& action) {
             // Goes by ID through the seasons handler, which owns the season's buffs, rather than
             // to SeasonBuffHandler directly.
             action.Seasons().UnlockAndApplySeasonBuff(action.Int("season_buff_id"_sym));
         }}},
        {"unlock_trials"_sym, {[](const Action&) { GameSettings::Instance().TrialsSystemUnlocked = true; }}},
        {"update_available_bonus_challenges"_sym, {[](const Action& action) {
             // The key and the method must match. The three update methods have the same
             // signature, so the compiler accepts a wrong pair.
             UpdateSeasonChallenges(
                 action, "available_bonus_challenges"_sym, &ChallengeSet::UpdateAvailableBonusSeasonChallenges);
         }}},
        {"update_available_milestone_challenges"_sym, {[](const Action& action) {
             UpdateSeasonChallenges(
                 action, "available_milestone_challenges"_sym, &ChallengeSet::UpdateAvailableMilestonelChallenges);
         }}},
        {"update_available_seasonal_challenges"_sym, {[](const Action& action) {
             UpdateSeasonChallenges(
                 action, "available_seasonal_challenges"_sym, &ChallengeSet::UpdateAvailableSeasonalChallenges);
         }}},
        {"update_challenge_stat"_sym, {UpdateChallengeStat}},
        {"update_chest_count"_sym, {[](const Action& action) {
             action.user.ChestHandler().SetChestCount(action.Int("chest_type_id"_sym), action.Int("count"_sym), true);
         }}},
        {"update_offline_properties"_sym, {UpdateOfflineProperties, "instance_id"_sym}},
        {"update_recently_crafted_heroes"_sym, {[](const Action& action) {
             // Replaces the list as a whole instead of adding to it.
             action.user.LegendaryHandler().RecentlyCraftedHeroIDs = SafeRead::ListInt(action.data, "ids"_sym);
         }}},
        {"update_stat"_sym, {[](const Action& action) {
             // The value is passed on as JSON, without being converted to a number here, so its
             // type is left to the stat handler.
             action.user.StatHandler().UpdateStatByStatKey(action.Text("stat"_sym), action.data["value"_sym]);
         }}},
        {"update_stats"_sym,
            {[](const Action& action) { action.user.StatHandler().UpdateStatsByStatKey(action.data["stats"_sym]); }}},
        {"update_tile_count"_sym, {[](const Action& action) {
             action.user.TikkorHandler().UpdateTileCount(action.Int("tile_id"_sym), action.Int("count"_sym));
         }}},
        {"update_user_guide_quest"_sym, {[](const Action& action) {
             // Asks for a handler that exists already; without one the data is dropped.
             if (GuideQuestHandler* const quests = GuideQuestHandler::Existing())
                 quests->ReadData(action.data);
         }}},
        {"upgrade_legendary"_sym, {UpgradeLegendary}},
    };
    return table;
}

}

// Entry point for a single command. `party` may be null, so a function in the table that uses it
// has to test it.
void ServerActions::Apply(UserData& user, QuellaneGameInstance* party, const Json& action)
{
    const Entry* const entry = Table().Find(SafeRead::GetSymbol(action, "action"_sym));
    // An unknown command or a missing required key is ignored without a message. Has tests for
    // presence, not value: a "count" of 0 still reaches ShowTimeGatePieces.
    if (entry && (entry->required.IsEmpty() || action.Has(entry->required)))
        entry->apply({user, party, action});
}

}
