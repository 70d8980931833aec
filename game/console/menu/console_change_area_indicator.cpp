/*
 * Shows the progress of an area change in a bar, with hints below it for the right stick. Update
 * reads the screen, the controller and the options in each pass, moves the bar and gathers what
 * the texts depend on into a State. WriteTexts runs only when that differs from the last one, and
 * ends by placing the hints anew. Layout sets the bar's left edge, on which their place depends.
 */
#include "game/console/menu/console_change_area_indicator.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/foundation/safe_read.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/console_progress_bar.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/console/console_area_change.h"
#include "game/console/console_ostvars_game_screen.h"
#include "game/defs/game_rule_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/game_text.h"
#include "game/user/account/user_options.h"
#include "game/visuals/familiars/familiar_display.h"
#include "game/visuals/familiars/familiar_slot.h"

namespace game
{

namespace
{

constexpr float barHeight = 30, gap = 8, hintHeight = 36; // in a bar of 562

// Long languages need more room.
float BarWidth()
{
    switch (GameSettings::Instance().Language()) {
    case GameLanguage::German:
    case GameLanguage::Spanish:
        return 337;
    case GameLanguage::Russian:
    case GameLanguage::French:
    case GameLanguage::Portuguese:
        return 281;
    default:
        return 240;
    }
}

engine::ConsoleButtonData HintData(std::string_view text)
{
    return engine::ConsoleButtonData(text, "Zhavarr14", std::int32_t(hintHeight));
}

}

ConsoleChangeAreaIndicator::ConsoleChangeAreaIndicator(OstvarsGameController& controller)
    : controller(controller),
      bar(New<engine::ConsoleProgressBar>(
          "MainScreen_AreaBG", "MainScreen_ProgressBar_Yellow", "MainScreen_AreaBorder")),
      press(New<engine::ConsoleButton>()),
      hint(New<engine::ConsoleButton>())
{
    addChild(bar);
    addChild(press);
    addChild(hint);
    AddFamiliarSlot();
}

void ConsoleChangeAreaIndicator::AddFamiliarSlot()
{
    const GameRuleDef* const rule
        = OstvarsGameDataSet::Instance().GetGameRuleDefByRuleName("auto_progress_familiar_slot"_sym);
    // Without the rule, or with its flag off, familiarSlot stays null, so Layout has to check it.
    if (!rule || !SafeRead::Bool(rule->Rule, "global"_sym))
        return;
    familiarSlot = New<FamiliarSlot>(controller.GetFamiliarDisplay());
    // The callback looks up the screen when it runs. It reports success only if that is a console
    // screen which accepts the change.
    familiarSlot->SetAssignment(AssignmentType::AutoProgress, 0, Bind(this, [this] {
        auto* const screen = dynamic_cast<ConsoleOstvarsGameScreen*>(&controller.GameScreen());
        return screen && screen->FamiliarSetAutoProgress(true);
    }));
    controller.GetFamiliarDisplay().AddSlot(*familiarSlot);
    addChild(familiarSlot);
}

void ConsoleChangeAreaIndicator::Layout(std::int32_t width, float scale)
{
    SetScale(scale);
    const float barWidth = BarWidth();
    // The width is given in the parent's units, so it is divided by the scale to get this node's
    // own. A width of 562 at scale 2 leaves 281, and a bar of 240 then starts at 20.5. The lower
    // limit prevents a division by zero.
    const float left = (float(width) / std::max(scale, 0.01f) - barWidth) / 2;
    bar->SetPosition({left, 0});
    bar->Layout(std::int32_t(barWidth), std::int32_t(barHeight));
    // Kept because WriteTexts places the hints again between layouts.
    barLeft = left;
    PlaceHints();
    // The slot stands to the right of the bar and isn't counted when the bar is centred.
    if (familiarSlot)
        familiarSlot->SetPosition({left + barWidth + gap, 0});
}

void ConsoleChangeAreaIndicator::Update(float)
{
    const auto* const screen = dynamic_cast<ConsoleOstvarsGameScreen*>(&controller.GameScreen());
    if (!screen)
        return;
    // While the details are shown, pressing the right stick changes what they show.
    press->SetEnabled(screen->Hears(engine::GamepadButton::R3) && !screen->DetailsShown());
    hint->SetEnabled(screen->HasGamepad() && !controller.Transitioning());
    const ConsoleAreaChange& change = screen->AreaChange();
    // Only going back turns the bar round; with no direction it counts as forward.
    bar->SetProgressDirection(change.Direction() != AreaStep::Previous);
    bar->UpdateBar(change.Progress(), false);
    const State now{.Direction = change.Direction(),
        .AreasBack = change.AreasBack(),
        .TriggerHeld = change.TriggerHeld(),
        .GoesOn = UserOptions::Instance().ShouldAutoProgress(&controller.GameInstance()),
        .HasOtherAreas = controller.ActiveCampaign().HighestAvailableAreaLevel() > 1};
    // The exchange stores the new state and compares the old one. At first there is none, which
    // differs from any state, so the first pass always writes the texts.
    if (std::exchange(shown, now) != now)
        WriteTexts(now);
}

// Chooses the texts by stick and trigger. At rest the bar tells that auto progress is on, and the
// hint offers to change areas. Holding the stick back by 3 areas gives "Go back 3 Areas" on the
// bar and "[RT] Go back to Area 1" below. With the trigger held too, the bar says "Go back to Area
// 1" and the hint is empty. Forwards, the trigger moves "Go forward 1 Area" from the hint to the
// bar.
void ConsoleChangeAreaIndicator::WriteTexts(const State& now)
{
    const std::string next = game::Text("alt_action_go_forward_1_area"_sym, "Go forward 1 Area"),
                      first = game::Text("alt_action_go_back_area_1"_sym, "Go back to Area 1"),
                      autoProgressOn = now.GoesOn ? game::Text("auto_progress_on"_sym, "Auto Progress On") : "";
    const bool isHeld = now.Direction != AreaStep::None, back = now.Direction == AreaStep::Previous;
    std::string onBar, below;
    if (!isHeld) {
        onBar = autoProgressOn;
        // With only one area available there is nowhere to go, so the hint stays empty and is
        // hidden below.
        below = now.HasOtherAreas ? "[RightStick] " + game::Text("change_areas"_sym, "Change Areas") : "";
    } else if (now.TriggerHeld) {
        onBar = back ? first : next;
    } else {
        below = "[RT] " + (back ? first : next);
        if (!back)
            onBar = autoProgressOn;
        else if (now.AreasBack == 1)
            onBar = game::Text("go_back_1_area"_sym, "Go back 1 Area");
        else if (now.AreasBack > 1)
            onBar = game::Text("go_back_num_areas"_sym, "Go back $numAreas Areas", {{"$numAreas", now.AreasBack}});
    }
    bar->SetVisible(isHeld || now.GoesOn); // never empty
    bar->OverrideText(onBar, "Zhavarr16");
    // Pressing the stick is only offered at rest, not while it is being pushed.
    press->SetVisible(!isHeld);
    press->Init(HintData("[R] "
        + (now.GoesOn ? game::Text("auto_progress"_sym, "Auto Progress")
                      : game::Text("turn_on_auto_progress"_sym, "Auto Progress Is Off: Turn On"))));
    hint->SetVisible(!below.empty());
    hint->Init(HintData(below));
    // New texts change the hints' widths and which of them are visible, so their old places no
    // longer fit.
    PlaceHints();
}

void ConsoleChangeAreaIndicator::PlaceHints()
{
    // A hidden hint is passed as null and gets no place in the row. The row is centred on the bar,
    // from 34 to 70 below its top.
    engine::Row(20, {press->Visible() ? press.Get() : nullptr, hint->Visible() ? hint.Get() : nullptr})
        .PlaceInMiddleOf({barLeft, barHeight + 4, BarWidth(), hintHeight});
}

}
