/*
 * Sorts a favor into one of three states, a record of its last conversion, a choice to make, or
 * nothing to do yet, and shows the panel or a plain label to match. Init makes that decision;
 * Update then only refreshes the note and the convert button at intervals. The same refresh pauses
 * the party while a conversion can't wait. The pause is remembered in a flag, so that
 * UnPauseAfterConvert ends only one that was begun here.
 */
#include "game/dialogs/blessings/blessing_store_convert_window.h"

#include "engine/core/util/utils_text.h"
#include "engine/core/util/utils_time.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/dialogs/blessings/blessing_convert_panel.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_reset_currency_handler.h"

namespace game
{

namespace
{

std::string WithTime(std::string_view text, double seconds)
{
    // The cast drops the fraction, so 59.9 counts as 59. If this form gives no text, the default
    // form is tried, so that the sentence isn't left with a gap.
    std::string time = engine::Utils::FormatTime(std::int64_t(seconds), false);
    if (time.empty())
        time = engine::Utils::FormatTime(std::int64_t(seconds));
    return engine::Utils::Replace(text, "$formattedTime", time);
}

std::string SecondaryNote(const ResetCurrencyDef& favor, bool isInUse)
{
    // The first match wins: the demand to convert outranks the hint about the adventure, and an
    // amount of 0 is mentioned only when nothing above applies.
    if (favor.HardForceConvert && favor.IsTimegate)
        return game::Text("time_gate_currency_must_be"_sym, "Time gate currency must be converted immediately!");
    if (favor.HardForceConvert && favor.IsTrials)
        return game::Text("trials_currency_must_be"_sym, "Trials of Zhavarr currency must be converted immediately!");
    if (isInUse)
        return game::Text("cannot_convert_while_on_adventure"_sym,
            "(Cannot convert while on an adventure that uses this divine favor)");
    return favor.CurrentAmount <= 0 ? game::Text("cannot_convert_0_favor"_sym, "(Cannot convert 0 favor)") : "";
}

}

BlessingStoreConvertWindow::BlessingStoreConvertWindow(Vector2 size)
    : size(size),
      panel(New<BlessingConvertPanel>(size))
{
    if (!engine::IsConsole()) // their page has a frame already
        engine::AddPanel(*this, "FancyInnerContainerBox", {0, 0, size.x, size.y});
    addChild(panel);
    nothingToShow = engine::AddLabel(*this, "", "Zhavarr18", {.width = size.x, .align = "center"});
}

void BlessingStoreConvertWindow::SetOnConvert(Callback<void(ResetCurrencyDef& from, ResetCurrencyDef* to)> to)
{
    panel->OnConvert = std::move(to);
}

engine::GamepadElements BlessingStoreConvertWindow::GamepadElements() const
{
    return favor ? panel->GamepadElements() : engine::GamepadElements();
}

void BlessingStoreConvertWindow::FlashNote()
{
    panel->FlashNote();
}

const ConvertData* BlessingStoreConvertWindow::RecordToShow(const ResetCurrencyDef& favor)
{
    // Both conditions must hold. An amount of 5 leads to the choice instead, and an amount of 0
    // with a wait still running gives null, so Init shows the label.
    return favor.CurrentAmount == 0 && favor.GetTimeUntilCanConvert() == 0 ? favor.GetMostRecentConvertData() : nullptr;
}

void BlessingStoreConvertWindow::Init(OstvarsGameController* of, ResetCurrencyDef& shown)
{
    // Must come before the controller is replaced, because the pause was made on the old one. If
    // the new favor is just as urgent, the call at the end of Init pauses again.
    UnPauseAfterConvert();
    controller = of;
    const ConvertData* const record = RecordToShow(shown);
    const bool canChoose = shown.CurrentAmount > 0;
    // Null here also switches off the refresh of the note and the gamepad elements.
    favor = canChoose ? &shown : nullptr;
    panel->SetVisible(record || canChoose);
    nothingToShow->SetVisible(!record && !canChoose);
    if (record)
        panel->ShowRecord(shown, *record);
    else if (canChoose)
        panel->ShowChoice(shown);
    else {
        engine::ChangeText(*nothingToShow,
            game::Text("come_back_once_you"_sym, "Come back once you have earned more $eventCurrency.",
                {{"$eventCurrency", shown.Name}}));
        // Centred only after the text was set, as the height depends on it. Rounded down to whole
        // units: 400 high with a text of 25 gives 187.
        nothingToShow->SetY(std::floor((size.y - nothingToShow->TextHeight()) / 2));
    }
    SetNoteTextAndConvertButton();
}

void BlessingStoreConvertWindow::Update(float elapsed)
{
    untilRefresh -= elapsed;
    if (untilRefresh <= 0)
        SetNoteTextAndConvertButton();
}

void BlessingStoreConvertWindow::SetNoteTextAndConvertButton()
{
    // Set before the early return, so that without a favor the countdown starts over as well.
    untilRefresh = 1;
    if (!favor)
        return;
    const bool isInUse = UserData::Instance().ResetCurrencyHandler().IsBeingEarned(*favor);
    const double untilCan = favor->GetTimeUntilCanConvert(), untilMust = favor->GetTimeUntilForceConvert();
    std::string note;
    bool canConvert = favor->CurrentAmount > 0;
    // The store doesn't close before such a favor is converted, whatever the times say.
    const bool mustConvert = favor->ForceConvert || favor->HardForceConvert;
    // With an amount of 5, no force and no use in an adventure, untilCan 3600 shows the first note
    // with the button off; untilCan 0 and untilMust 7200 show the second with the button on. If
    // either force flag is set, both times are skipped and the last branches decide.
    if (untilCan > 0 && !mustConvert) {
        note = WithTime(
            game::Text("time_until_you_can_convert"_sym, "Time until you can convert: $formattedTime"), untilCan);
        canConvert = false;
    } else if (untilMust > 0 && !mustConvert) {
        note = WithTime(
            game::Text("time_until_forced_to_convert"_sym, "Time until you are forced to convert: $formattedTime"),
            untilMust);
        canConvert = canConvert && !isInUse;
    } else if (isInUse)
        canConvert = canConvert && mustConvert; // the server would refuse it
    else
        note = game::Text("you_are_being_forced_to_convert"_sym, "You are being forced to convert");
    panel->SetNote(note, SecondaryNote(*favor, isInUse));
    panel->SetCanConvert(canConvert);

    // A pause ends by itself after a while.
    if (favor->HardForceConvert && favor->CurrentAmount > 0 && controller && !controller->Paused()) {
        // Reached only if the party isn't paused already, so a pause made elsewhere is never
        // claimed by the flag. As each refresh checks this again, a pause that ran out is renewed.
        controller->Pause();
        unPauseAfterConvert = true;
    }
}

void BlessingStoreConvertWindow::UnPauseAfterConvert()
{
    // The exchange clears the flag first, which makes repeated calls harmless. The controller
    // needs no null check, since the flag is set only after a pause on it, and Init calls this
    // before changing the pointer.
    if (std::exchange(unPauseAfterConvert, false) && controller->Paused())
        controller->Resume();
}

}
