/*
 * Takes one line of a cinematic through its Pre actions, its speech and its Post actions, then
 * calls back. Each stage is the callback of the one before: Show leads to Speak, and Finish to
 * Done. Between them the line waits for a click or the timer, unless it has no box and Speak
 * finishes it at once. The flag finished lets the ending through a single time.
 */
#include "game/hud/notices/cinematic_popup_item.h"

#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/campaigns/cinematic_def.h"
#include "game/dialogs/widgets/portrait_with_text.h"
#include "game/rules/byarea/presentation_changes_by_area.h"
#include "game/rules/game_rules.h"
#include "game/user/account/user_options.h"

namespace game
{

namespace
{

constexpr float readingTime = 5; // seconds, at normal speed

}

CinematicPopupItem::CinematicPopupItem(
    CinematicSequenceItem& line, OstvarsGameController& controller, bool isPortraitOnRight)
    : controller(controller),
      line(&line)
{
    if (!Speaks())
        return;
    const bool onConsole = engine::IsConsole();
    box = New<PortraitWithText>();
    box->RemoveCloseButton();
    box->Init(line.GraphicID, line.Name, onConsole ? "Zhavarr22" : "Zhavarr18", line.Text,
        onConsole ? "Verdana18" : "Verdana12", !isPortraitOnRight);
    addChild(box);
}

bool CinematicPopupItem::Speaks() const
{
    return line->Type != CinematicSequenceItemType::Action;
}

void CinematicPopupItem::Layout(std::int32_t width, std::int32_t height)
{
    if (box)
        box->Layout(width, height);
}

float CinematicPopupItem::Height() const
{
    return box ? box->Height() : 0;
}

float CinematicPopupItem::GetContextY() const
{
    return box ? box->GetContextY() : 0;
}

// --- Its time

void CinematicPopupItem::Show(Callback<void()> done)
{
    onDone = std::move(done);
    // Subscribed before the Pre actions start, so that a dialog opened by them is noticed.
    if (line->PauseForCustomDialog)
        engine::DialogManager::Instance().ActiveDialogsChanged.Add(
            Bind<&CinematicPopupItem::ActiveDialogsChanged>(this));
    line->DoActions(controller, CinematicWhen::Pre, Bind<&CinematicPopupItem::Speak>(this));
}

void CinematicPopupItem::Speak()
{
    // A click or Cancel may have come while the Pre actions were running.
    if (finished)
        return;
    if (!box)
        return Finish();
    box->Show(false);
    // Without a timer the line stays until it is clicked. One that pauses for a dialog gets no
    // timer here, but ActiveDialogsChanged may start it later.
    if (UserOptions::Instance().CinematicSpeed() != CinematicSpeeds::Manual && !line->PauseForCustomDialog
        && !IsForced())
        StartTimer();
}

bool CinematicPopupItem::IsForced() const
{
    const GameRules* const rules = controller.CurrentRules();
    const ForceCinematicsInfo* const change = rules && rules->ForceCinematics
        ? rules->ForceCinematics->GetChangeAtArea(controller.ActiveCampaign().CurrentAreaID())
        : nullptr;
    // Without rules, or without a change for the current area, nothing is forced.
    return change && change->Force;
}

void CinematicPopupItem::StartTimer()
{
    // A modifier of 2 makes this ten seconds.
    timer.Start(
        UserOptions::Instance().CinematicSpeedModifier() * readingTime, Bind<&CinematicPopupItem::Finish>(this));
}

void CinematicPopupItem::ActiveDialogsChanged()
{
    if (engine::DialogManager::Instance().IsOpen("CustomMessageDialog"_sym))
        return;
    if (UserOptions::Instance().CinematicSpeed() != CinematicSpeeds::Manual || IsForced())
        StartTimer();
}

void CinematicPopupItem::Finish()
{
    if (std::exchange(finished, true))
        return;
    timer.Stop();
    engine::DialogManager::Instance().ActiveDialogsChanged.Remove(
        Bind<&CinematicPopupItem::ActiveDialogsChanged>(this));
    // Also covers a click that comes before Speak, which then returns without showing the box.
    if (box && !box->IsExpanded())
        box->Show(true);
    line->DoActions(controller, CinematicWhen::Post, Bind<&CinematicPopupItem::Done>(this));
}

void CinematicPopupItem::Cancel()
{
    // Setting finished makes a later Speak or Finish return at once, so Post actions that haven't
    // begun are left out.
    finished = true;
    onDone = nullptr;
    timer.Stop();
}

void CinematicPopupItem::Done()
{
    onDone.CallOnce();
}

}
