/*
 * Shows a catch-up run to the player and describes it in text and Json. The dialog is there while
 * `dialog` is set, and ShowProgress does nothing without it, so a party in the background can go
 * through the same calls. A click on skip slows the game down, keeps the fast pace in
 * `speedBefore` and asks; the answer either brings that pace back or ends the run through Stop.
 * Apart from that, Log gathers lines stamped with the time since run.StartMS, and
 * GetOfflineDetails packs them with the results in `run` into a report.
 */
#include "base/codec.h"
#include "base/number.h"
#include "base/text.h"
#include "engine/core/util/utils_time.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "game/app/game_manager.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/offline/offline_progress_handler_v2.h"
#include "game/battle/offline/offline_types.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/offline_progress_dialog.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_save_handler.h"
#include "game/user/features/tikkor_core_data.h"
#include "game/user/features/user_familiar_handler.h"
#include "game/user/party/user_instance_data.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

namespace
{

// The cast to 32 bits holds about 68 years in seconds, far more than the spans the skip message
// has to show.
std::string Duration(std::int64_t seconds)
{
    return engine::Utils::FormatTime2(
        static_cast<std::int32_t>(seconds), engine::Utils::TimeResolution::Seconds, false, 2);
}

}

// --- The progress dialog, of the party on the screen only

void OfflineProgressHandlerV2::ShowProgressDialog()
{
    // A dialog that is still up is kept. A second one would overwrite the pointer, and the first
    // could no longer be hidden from here.
    if (dialog)
        return;
    dialog = &GameDialogs::Instance().ShowOfflineProgressDialog(*this);
    // The mobile check comes first, so a mobile device goes by its own switch whatever IsConsole()
    // says. What is neither of the two counts as a PC.
    const bool canSkip = GameSettings::Instance().IsMobileDevice() ? rules.SkipEnabledMobile
        : engine::IsConsole()                                      ? rules.SkipEnabledGamepad
                                                                   : rules.SkipEnabledPC;
    // Both are needed, a delay in the rules and a device that may skip. A missing delay means no
    // skip, which isn't the same as a delay of 0.
    if (rules.AllowSkipAfterSeconds && canSkip)
        dialog->ShowSkipIn(
            static_cast<float>(*rules.AllowSkipAfterSeconds), Bind<&OfflineProgressHandlerV2::SkipClicked>(this));
}

void OfflineProgressHandlerV2::HideOfflineProgressUI()
{
    // The pointer is cleared along with hiding, so later calls of ShowProgress do nothing and the
    // next ShowProgressDialog asks for a dialog again.
    if (dialog)
        dialog->Hide(true);
    dialog = nullptr;
}

// `percent` goes from 0 to 1 in spite of its name: Stop passes 0.98 for a bar that is nearly full.
// $area is the highest completed area, which needn't be the one being played.
void OfflineProgressHandlerV2::ShowProgress(float percent, Symbol key, std::string_view english)
{
    if (!dialog)
        return;
    dialog->SetBarPercent(percent);
    dialog->SetProgressText(Text(key, english, {{"$area", highestCompletedArea}}));
}

// From 0 to 1, after what earlier runs have filled. Nobody knows how far the party comes, so the bar grows fast at
// first and slowly later.
float OfflineProgressHandlerV2::PercentComplete(std::optional<float> ofThisRun) const
{
    const std::int32_t start = run.InitialCompletedArea;
    // The area the party would reach at the speed it started with, plus a fifth of the way. With a
    // time scale of 1.5, a quotient of 100 and 10 areas completed before, this is 1.5 * 100 * 1.2
    // + 10 = 190.
    const float expected
        = run.InitialTimeScale * static_cast<float>(timeRequested / rules.SecondsPerArea) * 1.2f + float(start);
    // However long the party was away, the goal stays at 1600 or below. A party that starts beyond
    // it has a goal behind its start; the max(1, ...) below then makes the distance 1 and avoids
    // dividing by zero or less.
    float goal = std::min(1600.0f, expected);
    float scale = 1;
    // If the core may reset and its target is within reach, the bar aims at the area after the
    // target, and this run fills a third of what is left. The rest is kept for what follows the
    // reset.
    if (const TikkorCoreData* const core = CanReset() ? FindCore() : nullptr;
        core && expected >= float(core->TargetArea())) {
        goal = float(core->TargetArea() + 1);
        scale = 0.333f;
    }
    // At the start the logarithm gives 0 and at the goal 1. A tenth of the way gives log 3 / log
    // 21 = 0.36, half of it log 11 / log 21 = 0.79. From about 72% of the way on it is held at
    // 0.9, which leaves room for the final values Stop shows.
    if (!ofThisRun) {
        const float part = float(highestCompletedArea - start) / std::max(1.0f, goal - float(start));
        ofThisRun = std::min(0.9f, std::log(1 + 20 * part) / std::log(21.0f));
    }
    // Stop saves where the bar ended, and the next run shares out the remainder, so the bar
    // doesn't fall back. With 0.4 from before, a scale of 1 and half of this run done, it stands
    // at 0.4 + 0.5 * 0.6 = 0.7.
    const UserInstanceData* const record = party.InstanceUserData();
    const float before = record ? record->LastOfflineDialogBarUsed : 0;
    return before + scale * *ofThisRun * (1 - before);
}

// --- Skip

void OfflineProgressHandlerV2::TemporaryRestoreFastFrames()
{
    // Takes away the fast pace while the skip question is open. It needs a running game and a
    // running catch-up, else there is no pace to save.
    GameManager* const root = GameManager::Running();
    if (!root || !Running())
        return;
    bool& fastRender = engine::Drawable::GlobalSettings().FastRenderMode;
    // Saved the first time and then left alone. On a second click before the answer, the values
    // read here would already be the slow ones, and the fast pace would be lost.
    if (!speedBefore)
        speedBefore = {fastRender, root->GameFramesPerRealFrame, root->ForceFrameTime};
    fastRender = false;
    root->ForceFrameTime.reset();
    // A pace still waiting here could replace the 1 set on the next line.
    root->NextGameFramesPerRealFrame.reset();
    root->GameFramesPerRealFrame = 1;
}

void OfflineProgressHandlerV2::EndTemporaryRestoreFastFrames()
{
    GameManager* const root = GameManager::Running();
    // The saved pace is taken out even if it can't be applied, so a later call has nothing to
    // restore. Stop empties it too, and from then on this method leaves the pace alone.
    const std::optional<LoopSpeed> before = std::exchange(speedBefore, {});
    if (!root || !before)
        return;
    engine::Drawable::GlobalSettings().FastRenderMode = before->FastRender;
    root->NextGameFramesPerRealFrame = before->Passes;
    root->ForceFrameTime = before->PassTime;
}

void OfflineProgressHandlerV2::SkipClicked()
{
    // Slows the game first and asks then. Nothing here pauses the run, so the numbers in the text
    // are those of the moment of the click and the party may get further before the answer.
    TemporaryRestoreFastFrames();
    std::string text = Text("OFFLINEPROGRESSDIALOG_SKIP_MESSAGE"_sym,
        "You have been running Offline Progress for {$REALTIME}#FCC201, and have progressed from area {$START}#7CC4F9 "
        "to area {$END}#7CC4F9 in {$GAMETIME}#FCC201 of in-game time.\n\nWould you like to skip the remaining "
        "{$REMTIME}#FCC201 of in-game time?");
    // The names are replaced after the text was looked up, so a translation may put them in
    // another order but has to keep their spelling. Areas are written one higher than the
    // completed ones: with 24 completed at the start, $START becomes 25, the highest area that was
    // open then.
    const std::pair<std::string_view, std::string> values[] = {
        {"$REALTIME", Duration((engine::Utils::GetTimer() - run.StartMS) / 1000)},
        {"$START", base::Concat(run.InitialCompletedArea + 1)},
        {"$END", base::Concat(highestCompletedArea + 1)},
        {"$GAMETIME", Duration(run.Simulated)},
        {"$REMTIME", Duration(TimeLeft())},
    };
    for (const auto& [name, value] : values)
        text = base::Replace(text, name, value);
    // The controls are unlocked for the question; SkipAnswered puts the lock back.
    if (engine::IsConsole())
        engine::GamepadManager::Instance().RemoveControlsLock();
    // skipConfirm can hold one box, so a question left from an earlier click is taken down first.
    HideSkipConfirm();
    skipConfirm = &GameDialogs::Instance().ShowPrettyMessageBox(text,
        Text("OFFLINEPROGRESSDIALOG_KEEP_RUNNING"_sym, "Keep Running"),
        Text("OFFLINEPROGRESSDIALOG_CANCEL_PROGRESS"_sym, "CANCEL PROGRESS"),
        Bind<&OfflineProgressHandlerV2::SkipAnswered>(this), {.overLayer = true});
    skipConfirm->AllowClose = false; // its "no" gives up what is still to be won
}

// Keeping on brings back the fast pace. The other answer stops the run with Skip, a reason for
// which Stop still credits what was reached.
void OfflineProgressHandlerV2::SkipAnswered(bool keepRunning)
{
    if (engine::IsConsole())
        engine::GamepadManager::Instance().AddControlsLock();
    // Cleared before Stop is called, whose HideSkipConfirm would otherwise hide a box that has
    // just been answered.
    skipConfirm = nullptr;
    if (keepRunning)
        EndTemporaryRestoreFastFrames();
    else
        Stop(StopReason::Skip);
}

void OfflineProgressHandlerV2::HideSkipConfirm()
{
    if (skipConfirm)
        skipConfirm->Hide();
    skipConfirm = nullptr;
}

// --- Log and report

void OfflineProgressHandlerV2::Log(std::string_view text)
{
    // Callers needn't check the mode: while no catch-up is due, nothing is written.
    if (!InOfflineProgress())
        return;
    const std::int64_t now = engine::Utils::GetTimer();
    const auto seconds = static_cast<std::int64_t>(base::RoundEven(double(now - run.StartMS) / 1000));
    // The seconds are padded to four digits, so 57 becomes 0057. The min keeps substr within its
    // four zeros, so 12345 gets no padding instead of causing an exception.
    const std::string passed = base::Concat(seconds);
    const std::string time = base::Concat(
        now, ": ", std::string_view("0000").substr(std::min<std::size_t>(4, passed.size())), passed, ": ");
    // A text of several lines gets the same stamp on each of them, so any line can be read alone.
    for (const std::string_view line : base::Split(text, "\n"))
        log.append(time).append(line).append("\n");
}

// Deflate at its strongest level and without a wrapper, so a reader has to inflate it as a raw
// stream. Base64 then turns the bytes into text that fits into Json.
std::string OfflineProgressHandlerV2::GetCompressedLog() const
{
    return base::ToBase64(base::AsBytes(base::Deflate(base::AsBytes(log), 9, base::Wrapping::None)));
}

// "12:340:L5,X,7:120 CL:210 U:3": heroes with their levels and the familiars (L, U) at their seats, an empty slot, the
// level of clicks, and familiars that use abilities. ST are those at seats of heroes who don't fight, CF those who
// click.
std::string OfflineProgressHandlerV2::GetFormationDebug() const
{
    // A familiar assigned to this seat is written behind the level of clicks: level 210 and
    // familiar 5 give CL:210:5.
    constexpr std::int32_t clickSeat = 99;
    const std::vector<FamiliarDef*> familiars = UserData::Instance().FamiliarHandler().FamiliarsInInstance(party);
    // Gives the first familiar that fits, or an empty text. Further ones with the same assignment
    // and seat are not written.
    const auto at = [&](AssignmentType assignment, std::int32_t seat, std::string_view mark) {
        for (const FamiliarDef* const familiar : familiars)
            if (familiar->Assignment == assignment
                && familiar->GetInstanceAssignmentSlot(party.GameInstanceId()) == seat)
                return base::Concat(":", mark, familiar->ID);
        return std::string();
    };
    const auto list = [](std::string_view label, const std::vector<std::string>& entries) {
        return entries.empty() ? std::string() : base::Concat(label, base::Join(entries, ","));
    };

    std::vector<std::string> slots, idle, ultimates, clickers;
    for (const FormationSlot* slot : Controller().GetFormation().Slots()) {
        const Hero* const hero = slot->GetHero();
        // The 0 for an empty slot has no effect, as such a slot is written as X without looking
        // for familiars.
        const std::int32_t seat = hero ? hero->Def().SeatID : 0;
        slots.push_back(hero ? base::Concat(hero->Def().ID, ":", hero->Level(), at(AssignmentType::Seat, seat, "L"),
                                   at(AssignmentType::UltimateSpecific, seat, "U"))
                             : "X");
    }
    for (const FamiliarDef* const familiar : familiars) {
        const std::int32_t slot = familiar->GetInstanceAssignmentSlot(party.GameInstanceId());
        const Hero* const hero
            = familiar->Assignment == AssignmentType::Seat ? party.HeroHandler().GetHeroInSeat(slot) : nullptr;
        // Familiars at the seat of a fighting hero already stand behind that hero. Here follow
        // those whose hero has level 0 or no slot, as seat:familiar:hero, such as 7:4:31.
        if (hero && (hero->Level() == 0 || !hero->Slot()))
            idle.push_back(base::Concat(slot, ":", familiar->ID, ":", hero->Def().ID));
        else if (familiar->Assignment == AssignmentType::Ultimates)
            ultimates.push_back(base::Concat(familiar->ID));
        else if (familiar->Assignment == AssignmentType::Clicks)
            clickers.push_back(base::Concat(familiar->ID));
    }
    return base::Concat(base::Join(slots, ","), list(" ST:", idle), " CL:", party.ClickLevel,
        at(AssignmentType::Seat, clickSeat, ""), list(" U:", ultimates), list(" CF:", clickers));
}

std::string OfflineProgressHandlerV2::MonsterDebug() const
{
    std::string text;
    for (const Ref<Monster>& monster : Controller().GetArea().ActiveMonsters()) {
        text += base::Concat(text.empty() ? "" : ",", monster->Def().ID);
        // Health is added below 99% of the maximum: monster 12 with 985 of 1000 becomes
        // 12:985/1000, with 995 it is just 12.
        if (monster->Health() < monster->MaxHealth() * 0.99)
            text += base::Concat(":", monster->Health(), "/", monster->MaxHealth());
    }
    return text;
}

// These words go into logs and reports, so changing one changes what their readers have to look
// for. They don't follow the names of the enum everywhere, as TooSlow shows. Without a default, a
// compiler can warn about a reason that has no case.
std::string_view OfflineProgressHandlerV2::TextOf(StopReason reason)
{
    switch (reason) {
    case StopReason::Cancel:
    case StopReason::CancelNoReload:
        return "cancel";
    case StopReason::Exception:
        return "exception";
    case StopReason::NoAutoProgress:
        return "no_auto_progress";
    case StopReason::TooManyDead:
        return "too_many_dead";
    case StopReason::WentBackwards:
        return "went_backwards";
    case StopReason::TooSlow:
        return "not_enough_monsters_killed";
    case StopReason::Skip:
        return "skip";
    case StopReason::RanFullTime:
        return "timeout";
    case StopReason::Reset:
        return "tikkor_reset";
    // Has no word of its own and goes out as "unknown", like a value outside the enum.
    case StopReason::ManualReset:
        break;
    }
    return "unknown";
}

Json OfflineProgressHandlerV2::GetOfflineDetails() const
{
    Json report = Json::Dictionary();
    // The new save handler is asked directly; the old way goes by PreventSave, which Start sets. A
    // party that can't be saved gets an empty report.
    const bool canSave = GameSettings::Instance().UseNewSaveHandler
        ? UserData::Instance().SaveHandler().CanSaveInstance(party, true)
        : !party.PreventSave;
    if (!InOfflineProgress() || !canSave)
        return report;
    const UserInstanceData* const record = party.InstanceUserData();
    const TikkorCoreData* const core = FindCore();
    // A run that is still going is reported with the reason Cancel and without a run_number.
    const StopReason reason = run.Stopped.value_or(StopReason::Cancel);
    if (run.Stopped) // `run` describes the stopped run completely
        report.Set("run_number"_sym, run.Number);
    report.Set("offline_time_simulated"_sym, run.Simulated);
    report.Set("did_resets"_sym, run.Resets);
    report.Set("details"_sym, run.Details);
    report.Set("log"_sym, GetCompressedLog());
    report.Set("offline_type"_sym, std::int32_t(mode));
    report.Set("gold_rate"_sym, Campaign().CalculateIdleGoldRateModified(false).ToString());
    report.Set("idled_seconds"_sym, run.Idle);
    report.Set("stop_reason"_sym, TextOf(reason));
    report.Set("offline_gold_gained"_sym, Campaign().GoldGainedThisSession().ToString());
    report.Set("has_run_online"_sym, record && (record->HasRunOnline || record->InstanceCaughtUpRealTime));
    if (reason == StopReason::Reset && core)
        report.Set("tikkor_reset_area"_sym, core->TargetArea());
    return report;
}

}
