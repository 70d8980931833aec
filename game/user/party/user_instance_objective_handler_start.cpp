/*
 * Takes an adventure from the player's choice to the server's answer. StartAdventure checks
 * tokens, a run in progress and an unsuited patron; SelectAdventure and SelectAdventureTimeGate
 * then wrap their own request in a callback and hand it to CheckHeroes. That settles heroes who
 * are in other parties, through RecallHeroes if the player agrees, before the request goes out.
 * StartAnswered ends every request, either by having the party loaded anew or by opening the
 * campaign map. The flag starting is set from the request to that answer and keeps a second start
 * out. GetCampaignDetails separately fetches campaigns and passes on copies of their definitions
 * that hold the player's data.
 */
#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/app/ostvars_utils.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/patron_def.h"
#include "game/defs/progress/reset_details_data.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/widgets/recalling_valdruns_box.h"
#include "game/game_text.h"
#include "game/rules/game_rules.h"
#include "game/server/server_requests.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/special_event_token_info.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/features/user_patron_handler.h"
#include "game/user/features/user_reset_currency_handler.h"
#include "game/user/features/user_reset_upgrade_handler.h"
#include "game/user/features/user_special_events.h"
#include "game/user/features/user_tikkor_handler.h"
#include "game/user/features/user_time_gate_handler.h"
#include "game/user/features/user_trials_handler.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/user/party/user_instance_patron_handler.h"
#include "game/user/party/user_instance_reset_handler.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/background/paralax_background.h"

// How another adventure begins: what the player is asked, and what the server answers. The party is loaded anew then.
namespace game
{

using engine::Moment;

namespace
{

// The player's wait for heroes from other parties, which he can end.
struct Wait : base::Object {
    // The Cancel button of the waiting box calls this. It stops nothing by itself: the recall runs
    // on, and its callback reads the flag to decide whether the adventure still starts.
    void End() { ended = true; }
    bool ended = false;
};

}

// --- What may stop it

void UserInstanceObjectiveHandler::StartAdventure(AdventureDef& adventure, Callback<void(bool started)> done)
{
    // An adventure outside an event leaves event and tokens null, so the token check below is
    // passed over. The returns below leave done uncalled: it hears of the server's answer, not of
    // a refusal on this side.
    SpecialEventHandler* const event
        = adventure.IsEvent() ? ParentUser().SpecialEvents().GetEvent(adventure.EventID) : nullptr;
    SpecialEventTokenInfo* const tokens = event ? event->EventToken.Get() : nullptr;
    // The cost itself is enough: with a cost of 10, a count of 9 is refused and a count of 10 goes
    // on.
    if (tokens && tokens->UserCount < adventure.EventTokenCost) {
        GameDialogs::Instance().ShowPrettyMessageBox(
            Text("not_enough_to_start_objective"_sym, "You do not have enough $currency to start this objective.",
                {{"$currency", tokens->NamePlural}}),
            Text("AWW_TEXT"_sym, "Aww"), Text("SHUCKS_TEXT"_sym, "Shucks"));
        return;
    }
    // One party plays one adventure at a time, so the current one must end before SelectAdventure
    // may be reached from here.
    if (currentAdventure) {
        engine::DialogManager::Instance().ShowMessageBox(
            Text("LOCATIONADVENTURESDIALOG_YOU_WILL_TEXT"_sym,
                "You will need to complete your current adventure before you can start this adventure."),
            Text("OK_TEXT"_sym, "OK"));
        return;
    }
    // Tokens are spent once the adventure has begun.
    const Ref<SpecialEventTokenInfo> spent = adventure.EventTokenCost > 0 ? tokens : nullptr;
    // Wraps done so that spending hangs on the server's answer. The lambda holds its own reference
    // to the tokens and a copy of the cost, because dialogs and a recall may lie between this line
    // and the answer.
    const Callback<void(bool)> started
        = Bind(this, [this, spent, cost = adventure.EventTokenCost, done = std::move(done)](bool success) {
              // A failed start costs nothing. spent is null for an adventure without a token cost,
              // and then done alone is called.
              if (success && spent)
                  ParentUser().EventDispatcher().FireSpendEventTokens(*spent, cost);
              done(success);
          });
    GameSettings& settings = GameSettings::Instance();
    // The warning is needed when three things meet: the adventure takes no patron, the party has
    // one, and the player hasn't turned the warning off. Otherwise the start goes straight on.
    if (adventure.IsPatronEligible() || !GameInstance().PatronHandler().HasPatronActive()
        || settings.DontShowEventPatronWarning)
        return SelectAdventure(adventure, started);
    GameDialogs::Instance().ShowMessageBoxWithDontShowAgain(
        Text("LOCATIONADVENTURESDIALOG_WARNING_PATRONS_TEXT"_sym,
            "Warning: Patrons are not compatible with Trials Adventures. For this run we've cleared your Active "
            "Patron, and you'll have to set them again before starting your next Patron Adventure."),
        Bind(this,
            [this, &adventure, started](bool yes) {
                // Declining sends no request and leaves the party as it is. The definition is held
                // by reference here, so it has to outlive the question.
                if (yes)
                    SelectAdventure(adventure, started);
            }),
        Bind(&settings,
            [&settings](bool checked) {
                // Written to the local settings at once, so that the choice also holds in later
                // sessions.
                settings.DontShowEventPatronWarning = checked;
                settings.SaveLocalSettings();
            }),
        "Ok", "Cancel");
}

// The overrides let a caller name the patron instead of taking the party's active one, as Restart
// does after an automated reset. They count only as a pair above zero: 3 and 1 mean patron 3 at
// tier 1, while 0 and 0 fall back to the active patron.
void UserInstanceObjectiveHandler::SelectAdventure(AdventureDef& adventure, Callback<void(bool started)> done,
    std::int32_t patronOverride, std::int32_t patronTierOverride)
{
    // An adventure that takes no patron is sent with patron 0 and tier 0, even if the party has an
    // active patron.
    PatronDef* patron = adventure.IsPatronEligible() ? GameInstance().PatronHandler().ActivePatron() : nullptr;
    std::int32_t tier = patron ? patron->Tier : 0;
    if (patronOverride > 0 && patronTierOverride > 0) {
        patron = ParentUser().PatronHandler().GetPatronByID(patronOverride);
        tier = patronTierOverride;
    }
    // Holds IDs and numbers rather than the definitions, because the request may wait for the
    // player's answer and for a recall.
    const auto ask = [this, id = adventure.ID, patronID = patron ? patron->ID : 0, tier](
                         const engine::RequestResponse& answered) {
        ServerRequests::Instance().SetCurrentObjective(GameInstance().GameInstanceId(), id, patronID, tier, answered);
    };
    CheckHeroes(adventure, std::move(done), patron, tier, Bind(this, ask));
}

// A time gate is started without a patron: the heroes are checked with none and tier 0.
// patronAfterwards plays no part in the checks here and is just passed on to the server.
void UserInstanceObjectiveHandler::SelectAdventureTimeGate(AdventureDef& adventure, Callback<void(bool started)> done,
    std::int32_t timeGateObjective, std::optional<std::int32_t> patronAfterwards)
{
    const auto ask
        = [this, id = adventure.ID, timeGateObjective, patronAfterwards](const engine::RequestResponse& answered) {
              ServerRequests::Instance().SetCurrentObjective(
                  GameInstance().GameInstanceId(), id, timeGateObjective, answered, patronAfterwards);
          };
    CheckHeroes(adventure, std::move(done), nullptr, 0, Bind(this, ask));
}

// The adventure may need heroes who play in another party.
void UserInstanceObjectiveHandler::CheckHeroes(AdventureDef& adventure, Callback<void(bool)> done, PatronDef* patron,
    std::int32_t tier, Callback<void(Callback<void(const Json&)> answered)> ask)
{
    // From here the start takes one of three ways: at once if no hero is elsewhere, after a recall
    // if all those heroes may leave, or not at all if one of them may not.
    const CampaignDef* const campaign = adventure.GetCampaignDef();
    // Time gates and trials are left out even if their campaign has a map, so they don't change
    // the place where the map opens.
    const bool isOnMap = campaign && campaign->HasCampaignMap() && !campaign->IsTimeGate() && !campaign->IsTrials();
    // The whole start is packed into a callback, since it may run now, after a recall or never. It
    // keeps the adventure's ID, from which PrepareScenery looks up the definition again.
    const Callback<void()> start
        = Bind(this, [this, id = adventure.ID, isOnMap, ask = std::move(ask), done = std::move(done)] {
              // exchange sets the flag and returns its former value, so the first call goes on and
              // a second one stops here. StartAnswered clears it, which is why every way onward
              // from this line must end there; otherwise no adventure could be started again.
              if (std::exchange(starting, true))
                  return; // a second click: the server would refuse it, and the map open over the battle
              if (isOnMap)
                  GameInstance().StatHandler().LastChosenAdventureID = id; // the map opens there if the server refuses
              PrepareScenery(id);
              // The same callback serves the request's answer and a failure of
              // EndUnknownAdventure, so the flag is cleared in both cases.
              const engine::RequestResponse answered
                  = Bind(this, [this, done](const Json& answer) { StartAnswered(answer, done); });
              // The server must first be done with the adventure that the definitions no longer
              // know. The request for the new one therefore waits until that reset has succeeded.
              isOnUnknownAdventure ? EndUnknownAdventure(Bind(this, [ask, answered] { ask(answered); }), answered)
                                   : ask(answered);
          });
    // Patron and tier are passed on because the rules that force heroes are worked out for them.
    std::vector<Hero*> heroes = FindHeroesElsewhere(adventure, patron, tier);
    if (heroes.empty())
        return start();
    std::vector<Hero*> blocked;
    // One hero who can't leave is enough to refuse the start. If three are needed and one is held,
    // the message names that one and none of them is recalled.
    std::ranges::copy_if(heroes, std::back_inserter(blocked),
        [this](const Hero* hero) { return !ParentUser().HeroHandler().CanChangeHeroInstance(*hero); });
    if (blocked.empty())
        return RecallHeroes(adventure, std::move(heroes), start);
    // NameHeroes gets a wording for one hero and another for several. The adventure's name is put
    // in afterwards, since it's the same in both.
    GameDialogs::Instance().ShowPrettyMessageBox(
        base::Replace(
            OstvarsUtils::NameHeroes(blocked,
                {"valdrun_required_cant_start_adventure"_sym,
                    "Valdrun $valdrunName is a required Valdrun in their current Adventure, as well as "
                    "$adventureName. You will not be able to start $adventureName until the Valdrun's Adventure has "
                    "reset."},
                {"valdruns_required_cant_start_adventure"_sym,
                    "Valdruns $valdrunNameList are required Valdruns in their respective Adventures, as well as "
                    "$adventureName. You will not be able to start $adventureName until those Valdruns' Adventures "
                    "have reset."}),
            "$adventureName", adventure.DisplayName(GameInstance())),
        Text("OK_TEXT"_sym, "OK"));
}

// The battle is shown as soon as the server has answered, and would stand before a black sky.
void UserInstanceObjectiveHandler::PrepareScenery(std::int32_t adventureID) const
{
    const AdventureDef* const adventure = OstvarsGameDataSet::Instance().GetAdventureDefByID(adventureID);
    BackgroundDef* const scenery = adventure ? adventure->FirstScenery() : nullptr;
    // Loading ahead is of use only to the party on the screen, and it needs that party's
    // controller. An unknown adventure or one without scenery is passed over, and the start goes
    // on without it.
    if (scenery && GameInstance().IsActiveInstance() && GameInstance().Controller())
        GameInstance().Controller()->GetArea().GetParalaxBackground().PreCache(*scenery);
}

// Gathers the heroes whom the rules force into the adventure and keeps those who are now in a
// different party. An empty result means that nobody has to be recalled.
std::vector<Hero*> UserInstanceObjectiveHandler::FindHeroesElsewhere(
    AdventureDef& adventure, PatronDef* patron, std::int32_t tier) const
{
    const Ref<GameRules> rules = adventure.GetGameRules(patron, tier);
    if (!rules->ForceUseHeroesInfo)
        return {};
    // Two sources name forced heroes: the slots that hold from area 1, and the list of IDs. The
    // set lets a hero named by both appear once in the questions and in the recall.
    Set<std::int32_t> ids;
    if (const ForcedSlots* const slots = rules->ForceUseHeroesInfo->GetChangeAtArea(1))
        for (const auto& [id, slot] : slots->Forced)
            ids.Add(id);
    for (const std::int32_t id : rules->ForceUseHeroesInfo->GetHeroIDs(&GameInstance()))
        ids.Add(id);
    std::vector<Hero*> heroes;
    for (const std::int32_t id : ids) {
        Hero* const hero = ParentUser().HeroHandler().GetHeroByID(id);
        // An ID below 1 means that the hero is in no party. For party 2, a hero with 0 or 2 is
        // passed over and one with 3 has to be recalled.
        if (hero && hero->ActiveGameInstanceId >= 1 && hero->ActiveGameInstanceId != GameInstance().GameInstanceId())
            heroes.push_back(hero);
    }
    return heroes;
}

// Asks first, then shows a box while the heroes are recalled, and calls start when the recall
// reports back. Start stays uncalled if the player declines or cancels the wait.
void UserInstanceObjectiveHandler::RecallHeroes(
    AdventureDef& adventure, std::vector<Hero*> heroes, Callback<void()> start)
{
    // The names are filled in now and the question is built as one text, so that the general
    // warning about recalling can be added below it.
    std::string question = base::Replace(
        OstvarsUtils::NameHeroes(heroes,
            {"valdrun_needed_ask_recall"_sym,
                "Valdrun $valdrunName is needed in order to start $adventureName. Would you like to recall "
                "$valdrunName from their current Party to use in this adventure?"},
            {"valdruns_needed_ask_recall"_sym,
                "Valdruns $valdrunNameList are needed in order to start $adventureName. Would you like to recall them "
                "from their current Parties to use in this adventure?"}),
        "$adventureName", adventure.DisplayName(GameInstance()));
    question += "\n\n" + UserHeroHandler::RecallWarning();
    const auto recall = [this, heroes = std::move(heroes), start = std::move(start)](bool yes) {
        if (!yes)
            return;
        // The flag is shared by the box's button and the recall's callback, which both run after
        // this function has returned. The callback's copy of the reference keeps it alive until
        // then.
        const auto wait = New<Wait>();
        RecallingValdrunsBox* const box
            = &GameDialogs::Instance().ShowRecallingValdrunsBox(Text("recalling_valdruns"_sym, "Recalling Valdruns..."),
                Text("CANCEL_TEXT"_sym, "Cancel"), Bind<&Wait::End>(wait.Get()), {.overLayer = true});
        // The box is held weakly, because it may be gone by the time the recall is done.
        ParentUser().HeroHandler().RecallValdrunsQuick(
            heroes, GameInstance(), Bind(this, [box = Weak<RecallingValdrunsBox>(box), wait, start] {
                if (box)
                    box->Hide();
                // A cancelled wait drops the start, but doesn't bring the heroes back to their
                // former parties.
                if (!wait->ended)
                    start();
            }));
    };
    GameDialogs::Instance().ShowPrettyMessageBox(
        question, Text("YES_TEXT"_sym, "Yes"), Text("CANCEL_TEXT"_sym, "Cancel"), Bind(this, recall));
}

// An adventure that has gone from the definitions shows the map, but for the server the party is still on it.
void UserInstanceObjectiveHandler::EndUnknownAdventure(Callback<void()> ended, Callback<void(const Json&)> failed)
{
    // An answer that isn't a dictionary counts as a failure. The flag then stays set, so the next
    // start tries this reset again before it sends its own request.
    const auto answered = [this, ended = std::move(ended), failed = std::move(failed)](const Json& answer) {
        if (!answer.AsDictionary())
            return failed(answer);
        // Cleared before ended is called. The new count of resets and the answer's actions are
        // also taken over first, so the request that follows builds on the state after the reset.
        isOnUnknownAdventure = false;
        ParentUser().StatHandler().UpdateResets(answer);
        ParentUser().ReadActions(&GameInstance(), answer);
        ended();
    };
    // The count of resets goes along with the request, as it does in SendReset, and the third flag
    // is set as for a manual reset.
    ServerRequests::Instance().SoftReset(GameInstance().GameInstanceId(), ParentUser().StatHandler().Resets,
        Bind(this, answered), false, false, true, false);
}

// --- The server's answers

void UserInstanceObjectiveHandler::StartAnswered(const Json& answer, const Callback<void(bool)>& done)
{
    // Cleared before anything else, since the map that a refusal opens must be able to start an
    // adventure again.
    starting = false;
    QuellaneGameInstance& party = GameInstance();
    UserInstanceResetHandler& reset = party.ResetHandler();
    // Told to listeners after a refusal too, before the answer is looked at.
    party.Events().FireObjectiveChanged();
    const bool started = !answer.IsNothing();
    if (started) {
        // An account that isn't loaded yet gets the party's data from this answer, and gets it
        // before the actions are applied.
        if (!ParentUser().Loaded())
            ReadData(answer);
        ParentUser().ReadActions(&party, answer);
        // Has the party loaded anew in the next pass, so done below still runs before that.
        reset.NewObjectiveSelected();
    } else
        GameDialogs::Instance().ShowCampaignMapDialog(
            party.Controller(), this, Bind<&UserInstanceResetHandler::NewObjectiveSelected>(&reset), false);
    // Comes last, when the actions of a successful start are already applied. This is where the
    // wrapper from StartAdventure spends the tokens.
    done(started);
}

// Fetches the campaigns and refreshes what the answer brings along: favors, time gates, trials
// and, through ReadCampaigns, patrons and tikkor. The two ignore flags let a caller keep its
// present state of the last two.
void UserInstanceObjectiveHandler::GetCampaignDetails(
    CampaignsCallback done, std::int32_t campaignID, bool ignorePatronData, bool ignoreTikkorData, bool byPlayer)
{
    UserTimeGateHandler& gates = ParentUser().TimeGateHandler();
    UserTrialsHandler& trials = ParentUser().TrialsHandler();
    UserResetCurrencyHandler& favors = ParentUser().ResetCurrencyHandler();
    const auto answered = [this, &gates, &trials, &favors, done = std::move(done), ignorePatronData, ignoreTikkorData](
                              const Json& answer) {
        // Without an answer the caller still hears back, with an empty list, and the campaigns
        // loaded before are kept.
        if (answer.IsNothing())
            return done({}, nullptr);
        ReadCampaigns(answer, ignorePatronData, ignoreTikkorData);
        // With a gamepad the player may have converted favor, opened a gate or left a trials campaign since.
        if (Moment::OfAnswer > favors.LastConversion())
            ParentUser().ResetUpgradeHandler().ReadInPlay(answer);
        if (answer.Has("time_gates"_sym) && Moment::OfAnswer > gates.LastChange())
            gates.ReadData(answer);
        if (Moment::OfAnswer > trials.LastStep())
            trials.ReadData(answer);
        // The details live in this local, so the pointer given to done holds only during that
        // call. Whoever needs them longer must copy them. Null means that the answer had none.
        std::optional<ResetDetailsData> reset;
        if (answer.Has("reset_details"_sym))
            reset.emplace(answer["reset_details"_sym]);
        done(loadedCampaigns, reset ? &*reset : nullptr);
    };
    ServerRequests::Instance().GetCampaignDetails(
        GameInstance().GameInstanceId(), Bind(this, answered), campaignID, byPlayer);
}

void UserInstanceObjectiveHandler::KeepLoadedCampaign(CampaignDef& campaign)
{
    // Keeps one entry for each campaign ID: an entry with the same ID goes out before the new one
    // is added, and the new one stands at the end.
    std::erase_if(loadedCampaigns, [&](const CampaignDef* known) { return known->ID == campaign.ID; });
    loadedCampaigns.push_back(&campaign);
}

// Replaces the loaded campaigns by those in the answer. The list is emptied first, so a campaign
// that the answer leaves out doesn't stay.
void UserInstanceObjectiveHandler::ReadCampaigns(const Json& answer, bool ignorePatronData, bool ignoreTikkorData)
{
    UserData& user = ParentUser();
    user.ReadDefines(answer, GameInstance().GameInstanceId());
    loadedCampaigns.clear();
    // A record whose campaign isn't among the definitions is skipped. The player's data goes into
    // a copy, because the definition is shared and must stay free of it.
    for (const Json& record : answer["campaigns"_sym].Items())
        if (const CampaignDef* const def
            = OstvarsGameDataSet::Instance().GetCampaignDefByID(SafeRead::Int(record, "campaign_id"_sym))) {
            const Ref<CampaignDef> campaign = def->Copy();
            campaign->ReadUserData(record);
            loadedCampaigns.push_back(campaign);
        }
    // While an adventure runs, the patrons and tikkor in the answer are left aside, so opening the
    // campaigns doesn't change the run in play.
    if (currentAdventure)
        return;
    // The account's patrons are read before the party's choice, because ReadData checks there
    // whether the chosen patron is unlocked.
    if (answer.Has("patrons"_sym) && !ignorePatronData) {
        user.PatronHandler().ReadInPlay(answer["patrons"_sym]);
        GameInstance().PatronHandler().ReadData(answer["patrons"_sym]);
    }
    if (answer.Has("tikkor"_sym) && !ignoreTikkorData)
        user.TikkorHandler().ReadInPlay(answer["tikkor"_sym]);
}

}
