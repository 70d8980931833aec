/*
 * Asks for a last confirmation before the adventure ends, and shows the favor and rewards it
 * brings and what would be left behind. Show derives all of this from the party and the reset
 * info, then arranges the parts it needs and sizes the frame to them. Until Hide, gold gains
 * refresh the favor texts. Confirm answers true but leaves the dialog open with its buttons off,
 * so that the owner can hide it or call ResetFailed for another try; Dismiss answers false and
 * closes.
 */
#include "game/dialogs/features/soft_reset_warning_dialog.h"

#include "base/text.h"
#include "engine/core/sound_player.h"
#include "engine/display/drawable_button.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/dialogs/dialog_transitioner_slide.h"
#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/campaigns/adventure_reward_data.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/dialogs/widgets/strings_with_status.h"
#include "game/game_text.h"
#include "game/resetscreen/currency_box_display.h"
#include "game/resetscreen/objective_reward_box.h"
#include "game/tutorial/tutorial_controller.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_time_gate_handler.h"
#include "game/user/features/user_trials_handler.h"
#include "game/user/party/reset_info.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/user/party/user_instance_reset_handler.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

namespace
{

constexpr float width = 500, textWidth = 410, top = 40, gap = 12, titleGap = 3, bottom = 24;
constexpr Vector2 buttonSize{130, 50};
constexpr std::int32_t confirmSound = 62;
constexpr float raisedAtFirst = 50; // leaves room for what explains it
constexpr float lostAlpha = 0.45f, markSize = 48;
const Color grey = Color::FromHex(0x9B9B9B);

}

// The frame's height of 485 is provisional, since Show lays it out again from the contents. Labels
// that depend on the party start empty and are filled there.
SoftResetWarningDialog::SoftResetWarningDialog(engine::Drawable* parentClip)
    : Dialog(parentClip),
      frame(New<GenericDialogBackground>(game::Text("complete_adventure"_sym, "Complete Adventure"),
          std::int32_t(width), 485, Bind<&SoftResetWarningDialog::Dismiss>(this))),
      favor(New<CurrencyBoxDisplay>(CurrencyBoxDisplay::CurrencyType::Divine)),
      objectives(New<StringsWithStatus>()),
      rewards(New<ObjectiveRewardBox>())
{
    addChild(frame);
    addChild(favor);
    addChild(objectives);
    objectives->SetTextAreaWidth(textWidth);
    addChild(rewards);
    consequences = engine::AddLabel(*this, "", "Verdana12", {.width = textWidth, .align = "center"});
    favorTitle = engine::AddLabel(*this, game::Text("divine_favor"_sym, "DIVINE FAVOR"), "Verdana11", {.color = grey});
    basedOn = engine::AddLabel(*this, "", "Verdana11", {.width = textWidth, .align = "center"});
    rewardTitle
        = engine::AddLabel(*this, game::Text("adventure_reward"_sym, "ADVENTURE REWARD"), "Verdana11", {.color = grey});
    leftBehind = engine::AddLabel(*this,
        game::Text("objective_open_rewards_lost"_sym, "Not done yet: if you leave now, this stays behind."),
        "Verdana12", {.width = textWidth, .align = "center"});
    rewardsMark = engine::AddIcon(*this, "", {markSize, markSize});
    alreadyClaimed = engine::AddLabel(*this,
        game::Text("ADVENTUREREWARDDISPLAY_REWARDS_ALREADY_TEXT"_sym, "Rewards Already Claimed."), "Zhavarr14",
        {.color = grey});
    reason = engine::AddLabel(*this, "", "Zhavarr22", {.width = textWidth, .align = "center", .outlined = true});
    okButton = engine::AddButton(*this, "Button_SimpleGreen", "", buttonSize);
    cancelButton = engine::AddButton(*this, "Button_SimpleRed", "", buttonSize);
    okButton->SetButtonText(game::Text("COMPLETE_TEXT"_sym, "Complete"), "Zhavarr18");
    cancelButton->SetButtonText(game::Text("cancel_button"_sym, "Cancel"), "Zhavarr18");
    okButton->OnClick = Bind<&SoftResetWarningDialog::Confirm>(this);
    cancelButton->OnClick = Bind<&SoftResetWarningDialog::Dismiss>(this);
    // This text is the same for every adventure, so it is set once here and not in Show.
    engine::ChangeText(*consequences,
        base::Concat(game::Text("SOFTRESETWARNINGDIALOG_COMPLETING_YOUR_TEXT"_sym,
                         "Completing your current adventure will send\nyou back to the Realm Map."),
            "\n\n",
            game::Text("SOFTRESETWARNINGDIALOG_YOUR_VALDRUNS_TEXT"_sym,
                "Your valdruns' levels will reset for your next adventure, but all equipment, inventory items, and "
                "Divine Favor will be carried over.")));
}

void SoftResetWarningDialog::Show(
    QuellaneGameInstance& of, const ResetInfo& info, Callback<void(bool yes)> answered, bool force)
{
    party = &of;
    callback = std::move(answered);
    // A forced reset can't be refused: closing is disallowed, and both the cancel and the close
    // button disappear.
    AllowClose = !force;
    // Confirm has switched the buttons off if the dialog was used before.
    okButton->SetEnabled(true);
    cancelButton->SetEnabled(true);
    cancelButton->SetVisible(!force);
    frame->CloseButton().SetVisible(!force);

    AdventureDef& adventure = *info.AdventureBeforeReset;
    // Brings the objective's state up to date before the lines below read it.
    adventure.UpdateObjectiveCompleted(of);
    // An adventure that counts as completed pays its repeat rewards, others their regular ones.
    std::vector<Ref<AdventureRewardData>> won
        = adventure.Completed(of) ? adventure.RepeatRewards(of) : adventure.Rewards(&of);
    // Decided before the hidden rewards are removed, because those depend on the objectives as
    // well. With one reward that is not displayed, the objectives appear but the reward box does
    // not.
    objectives->SetVisible(!won.empty()); // else nothing depends on them
    std::erase_if(won, [](const auto& reward) { return !reward->ShowInDisplay; }); // favor stands above
    rewards->SetVisible(!won.empty());
    if (!won.empty())
        rewards->Show(won, of);
    // Nothing is left to claim if the adventure was completed, has rewards, and none of them
    // repeat. An adventure without rewards doesn't get this note.
    const bool isClaimed
        = adventure.Completed(of) && adventure.RepeatRewards(of).empty() && !adventure.Rewards(&of).empty();
    alreadyClaimed->SetVisible(isClaimed);
    rewardTitle->SetVisible(isClaimed || !won.empty());
    // This is about the current run, whereas Completed above picks the kind of rewards. An
    // adventure completed before can thus still show its repeat rewards as not yet won.
    const bool isWon = of.ObjectiveHandler().ObjectiveCompletedLocal();
    rewardsMark->SetVisible(!won.empty());
    rewardsMark->SetGraphicByName(isWon ? "SingleCheckIcon" : "AdventureIncompleteX");
    rewards->SetAlpha(isWon ? 1 : lostAlpha);
    // Needs a reward that is displayed: an unmet objective alone brings neither the yellow button
    // nor the note on what stays behind.
    const bool isLost = !isWon && !won.empty();
    ShowObjectives(adventure);
    leftBehind->SetVisible(isLost);
    okButton->SetBackgroundGraphic(isLost ? "Button_SimpleYellow" : "Button_SimpleGreen");
    // Asked whether or not force is set. An empty reason drops out of the arrangement below.
    engine::ChangeText(*reason, ForcedBecause());
    // Has to come before the arrangement, which measures these texts.
    ShowFavor(info);
    // Later gains change the favor texts in place, without a new arrangement. Hide removes the
    // handler by an equal Bind.
    of.Events().GoldGained.Add(Bind<&SoftResetWarningDialog::GoldGained>(this));

    const engine::Arrangement reward = engine::Column(titleGap,
        {rewardTitle, alreadyClaimed,
            won.empty() ? engine::Arrangement(nullptr) : engine::Row(gap, {rewards, rewardsMark})},
        engine::Across::Middle);
    // A null entry stands for a part that isn't shown in this case. The space at the top is as
    // wide as the dialog and so sets its least width; the one at the bottom is 24 - 12 = 12 high,
    // as the column's gap adds the rest.
    const engine::Arrangement all = engine::Column(gap,
        {engine::Space({width, top}), consequences,
            engine::Column(titleGap, {favorTitle, favor}, engine::Across::Middle), basedOn,
            engine::Column(titleGap, {objectives, leftBehind}, engine::Across::Middle),
            rewardTitle->Visible() ? reward : engine::Arrangement(nullptr),
            reason->Text().empty() ? nullptr : reason.Get(), engine::Spread({okButton, cancelButton}),
            engine::Space({width, bottom - gap})},
        engine::Across::Middle);
    // Places the parts and returns the size they take, which the dialog and its frame then adopt.
    const Vector2 size = all.PlaceAt({});
    DialogWidth = std::int32_t(size.x);
    DialogHeight = std::int32_t(size.y);
    frame->Layout(DialogWidth, DialogHeight);
    // Set in both cases, so that an offset from the first reset doesn't remain for later ones.
    if (auto* const slide = dynamic_cast<engine::DialogTransitionerSlide*>(Transitioner.Get()))
        slide->TargetOffsetY = UserData::Instance().StatHandler().Resets == 0 ? -raisedAtFirst : 0;
    OstvarsGameController* const controller = of.Controller();
    // If Show runs again while a tutorial is still paused, it is not paused twice, because Hide
    // resumes it once. A party may also have no controller.
    if (!pausedTutorial && controller && controller->TutorialActive()
        && controller->GetTutorialController()->HasDialogOpen()) { // it would cover what is lost
        pausedTutorial = controller->GetTutorialController();
        pausedTutorial->PauseForDialog();
    }
    ShowDialog();
}

// Runs on Show and again on each gold gain, so it sets the graphic and all texts anew.
void SoftResetWarningDialog::ShowFavor(const ResetInfo& info)
{
    const CampaignDef* const campaign = info.AdventureBeforeReset->GetCampaignDef();
    const ResetCurrencyDef* const currency = campaign ? campaign->GetResetCurrency() : nullptr;
    favor->SetVisible(currency);
    // Without a reset currency, basedOn carries the explanation instead of the amounts.
    if (!currency) {
        engine::ChangeText(*basedOn,
            game::Text(
                "DIVINEFAVORINCREASEDISPLAY_THIS_ADVENTURE_TEXT"_sym, "This adventure does not grant Divine Favor."));
        return;
    }
    const auto written = [](Quad amount) { return engine::Utils::FormatBigNumber(amount); };
    const std::string owned = written(currency->CurrentAmount);
    const Quad bonus = info.ResetCurrencyAmountBonus();
    favor->SetGraphic(currency->GraphicID);
    // The bonus follows the earned amount just when there is one: amounts written as 5 and 2 give
    // "+5   +2 Bonus", and without a bonus it is "+5".
    favor->SetEarnedText(base::Concat("+", written(info.ResetCurrency),
        bonus > 0 ? base::Concat(
                        "   +", written(bonus), " ", game::Text("DIVINEFAVORINCREASEDISPLAY_BONUS_TEXT"_sym, "Bonus"))
                  : ""));
    engine::ChangeText(*basedOn,
        base::Concat(
            game::Text("based_on_your_gold_collected"_sym, "Based on your $amount gold collected this Adventure.",
                {{"$amount", written(info.GoldEarned)}}),
            "\n", game::Text("BLESSINGCONVERTPANEL_YOU_CURRENTLY_TEXT"_sym, "You currently have"), " ", owned, " ",
            currency->NameFor(owned), "."));
}

// The statuses match the texts by position. Each text also serves as the key for
// IsConditionComplete, so it has to be passed on unchanged.
void SoftResetWarningDialog::ShowObjectives(AdventureDef& adventure)
{
    using Status = StringsWithStatus::Status;
    const bool isWon = party->ObjectiveHandler().ObjectiveCompletedLocal();
    const std::vector<std::string> texts = adventure.GetObjectiveStrings(*party);
    std::vector<Status> statuses;
    // A won objective marks every line as finished, whatever the single conditions say. Open ones
    // count as started.
    for (const std::string& text : texts)
        statuses.push_back(isWon || adventure.IsConditionComplete(*party, text) ? Status::Finished : Status::Started);
    objectives->Init(texts, "Verdana12", statuses);
}

// An expired time gate takes precedence over the trials, so one reason is given even if both
// apply. Empty if neither forces a reset.
std::string SoftResetWarningDialog::ForcedBecause() const
{
    UserData& user = UserData::Instance();
    if (user.TimeGateHandler().ForceResetRequired(party))
        return game::Text("SOFTRESETWARNINGDIALOG_TIME_GATE_TEXT"_sym, "Time Gate Adventure Expired!");
    switch (user.TrialsHandler().ForceResetRequired(party)) {
    case TrialsForceResetStatus::ZhavarrDefeated:
        return game::Text("zhavarr_defeated"_sym, "Zhavarr Defeated!");
    case TrialsForceResetStatus::DayFinished:
        return game::Text("SOFTRESETWARNINGDIALOG_ZHAVARR_TEXT"_sym, "Trials of Zhavarr Day Ended!");
    case TrialsForceResetStatus::NoResetRequired:
        break;
    }
    return {};
}

void SoftResetWarningDialog::GoldGained()
{
    // The amounts are computed afresh from the party's present state. The temporary info lives
    // until ShowFavor returns, which keeps no reference to it.
    ShowFavor(*party->ResetHandler().GenerateCurrentResetInfo());
}

void SoftResetWarningDialog::Confirm()
{
    engine::SoundPlayer::Instance().PlaySound(confirmSound);
    // Switched off before the callback, against a second click, and because the callback may
    // itself end in ResetFailed: the buttons it switches on must stay on.
    okButton->SetEnabled(false);
    cancelButton->SetEnabled(false);
    callback(true);
}

// For the owner to call after a true answer that led to no reset. The dialog is still open, so
// both buttons work again.
void SoftResetWarningDialog::ResetFailed()
{
    okButton->SetEnabled(true);
    cancelButton->SetEnabled(true);
}

void SoftResetWarningDialog::Dismiss()
{
    // A second click while the dialog is closing would otherwise answer false twice.
    if (IsHiding())
        return;
    callback(false);
    Hide();
}

void SoftResetWarningDialog::Hide(bool instant)
{
    // Hide may come before the first Show, when there is no party yet.
    if (party)
        party->Events().GoldGained.Remove(Bind<&SoftResetWarningDialog::GoldGained>(this));
    if (pausedTutorial)
        pausedTutorial->ResumeAfterDialog();
    // Forgotten once resumed, so that hiding again doesn't resume it a second time and the next
    // Show can pause anew.
    pausedTutorial = nullptr;
    Dialog::Hide(instant);
}

}
