/*
 * Explains what completing the adventure brings, keeps its figures up to date and starts the reset
 * when A has been held. Init chooses texts and rewards for the current adventure, ShowAmounts and
 * ShowWarning fill in what can change, and Arrange stacks it all in the size Layout stored. Update
 * refreshes only when the gold differs from shownGold. Two conditions steer the buttons: isForced,
 * set from outside, and MustGoOn, worked out from the rules. Init must come before Update and
 * before A is passed in, while SetForced also works earlier.
 */
#include "game/console/panels/adventure/console_adventure_complete_panel.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/core/sound_player.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/console/menu/console_hold_prompt.h"
#include "game/console/menu/console_look.h"
#include "game/console/panels/adventure/console_adventure_rewards_panel.h"
#include "game/console/panels/adventure/console_gold_to_blessing_display.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/game_text.h"
#include "game/rules/game_rules.h"
#include "game/user/party/reset_info.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/user/party/user_instance_reset_handler.h"
#include "game/user/party/user_instance_stat_handler.h"

#include <numbers>

namespace game
{

namespace
{

constexpr float margin = 14, gap = 6, promptGap = 40, lineWidth = 400, shine = 16, flashTime = 0.5f;
constexpr std::int32_t confirmSound = 62;
constexpr std::string_view textFont = "Zhavarr20", promptFont = "Zhavarr26";

// The width of 1 only stands until Layout gives these texts their real width.
Ref<engine::Drawable> AddCentred(engine::Drawable& to, std::string_view font, const Color& color = Color::White)
{
    return engine::AddLabel(to, "", font, {.width = 1, .align = "center", .outlined = true, .color = color});
}

}

ConsoleAdventureCompletePanel::ConsoleAdventureCompletePanel()
    : glow(engine::AddPanel(*this, "UI_ValdrunBorderGlow")),
      frame(engine::AddPanel(*this, "ConsoleDarkBorder")),
      title(AddCentred(*this, "Zhavarr26", ConsoleLook::Title)),
      line(engine::AddPanel(*this, "ConsoleSeperatorLine", {0, 0, lineWidth, 0})),
      consequences(AddCentred(*this, "Verdana18")),
      owned(AddCentred(*this, textFont)),
      basedOn(AddCentred(*this, textFont)),
      conversion(New<ConsoleGoldToBlessingDisplay>()),
      gain(AddCentred(*this, textFont)),
      rewards(New<ConsoleAdventureRewardsPanel>()),
      warning(AddCentred(*this, textFont)),
      complete(New<ConsoleHoldPrompt>(
          engine::GamepadButton::A, game::Text("complete_adventure"_sym, "Complete Adventure"), promptFont)),
      viewMap(New<engine::ConsoleButton>())
{
    glow->SetAlpha(0.25f);
    addChild(conversion);
    addChild(rewards);
    addChild(complete);
    addChild(viewMap);
    complete->OnHeld = Bind<&ConsoleAdventureCompletePanel::Complete>(this);
    viewMap->Init(engine::ConsoleButtonData(
        engine::GamepadButton::Y, base::Concat("$ ", game::Text("view_map"_sym, "View Map")), promptFont));
    engine::ChangeText(*title, game::Text("complete_adventure"_sym, "Complete Adventure"));
}

// Update calls this again when the objective has been completed, so it must stay repeatable and
// set every visibility both ways.
void ConsoleAdventureCompletePanel::Init(OstvarsGameController& of)
{
    controller = &of;
    QuellaneGameInstance& party = of.GameInstance();
    const ResetCurrencyDef* const favor = party.ObjectiveHandler().ResetCurrency();
    // Without a reset currency there is nothing to convert: these four parts are hidden, and the
    // text below speaks of the rewards instead.
    for (engine::Drawable* const part :
        {owned.Get(), basedOn.Get(), static_cast<engine::Drawable*>(conversion), gain.Get()})
        part->SetVisible(favor);
    engine::ChangeText(*consequences,
        favor ? game::Text("your_valdruns_level_will_reset"_sym,
                    "Your Valdruns' levels will reset for your next adventure, but all equipment and inventory will be "
                    "carried "
                    "over. The gold you collected during this adventure will be converted to Divine Favor, which will "
                    "help you "
                    "collect even MORE gold on your next adventure!")
              : game::Text("valdruns_level_will_reset_for"_sym,
                    "Your Valdruns' levels will reset for your next adventure, but all equipment and inventory will be "
                    "carried over. If you have completed the objectives, you will also unlock the rewards listed "
                    "below."));
    AdventureDef* const adventure = party.ObjectiveHandler().CurrentAdventure();
    // Without a current adventure the rewards are not filled anew, only hidden, which is why
    // ShowWarning asks for their visibility before it asks what is unearned.
    rewards->SetVisible(adventure);
    if (adventure)
        rewards->Init(party, *adventure);
    viewMap->SetVisible(adventure && adventure->LocationID > 0);
    ShowAmounts();
    // Comes after the rewards are set up, because the warning depends on them.
    ShowWarning();
}

void ConsoleAdventureCompletePanel::ShowAmounts()
{
    QuellaneGameInstance& party = controller->GameInstance();
    const Ref<ResetInfo> info = party.ResetHandler().GenerateCurrentResetInfo();
    // Noted before the early return, so that Update has a figure to compare with even where there
    // is no reset currency.
    shownGold = info->GoldEarned;
    const ResetCurrencyDef* const favor = party.ObjectiveHandler().ResetCurrency();
    if (!favor)
        return;
    const auto written = [](Quad amount) { return engine::Utils::FormatBigNumber(amount); };
    const std::string has = written(favor->CurrentAmount), gains = written(info->ResetCurrency);
    conversion->Show(info->GoldEarned, *favor, info->ResetCurrency);
    owned->SetTextWithHighlightFormating(
        game::Text("currently_have_currency_name"_sym, "You currently have {$currency $name}",
            {{"$currency", has}, {"$name", favor->NameFor(has)}}),
        ConsoleLook::Favor, textFont, "center");
    basedOn->SetTextWithHighlightFormating(game::Text("based_on_the_active_campaign_gold"_sym,
                                               "Based on the {$activeCampaignGold Gold} collected this adventure:",
                                               {{"$activeCampaignGold", written(info->GoldEarned)}}),
        ConsoleLook::Value, textFont, "center");
    std::string text = game::Text("you_will_gain_currency_name"_sym, "You will gain {$currency $name}",
        {{"$currency", gains}, {"$name", favor->NameFor(gains)}});
    // The test also keeps the division from a zero amount: someone who owns nothing yet sees no
    // percentage. With 200 owned and 50 to gain it is 50 / 200 * 100 = 25.
    if (favor->CurrentAmount > 0)
        text += game::Text("a_number_percent_increase"_sym, ", a {$number%} increase!",
            {{"$number", written(info->ResetCurrency / favor->CurrentAmount * 100)}});
    // Two colours for the two marked parts of the text: first the amount, then the percentage.
    gain->SetTextWithHighlightFormating(text, std::array{ConsoleLook::Favor, ConsoleLook::Growth}, textFont, "center");
}

void ConsoleAdventureCompletePanel::Update()
{
    // While the gold stands still, no text is rebuilt and nothing is arranged.
    if (controller->GameInstance().StatHandler().GoldGained == shownGold)
        return;
    // Once the objective is completed, the rewards still shown as unearned are out of date, and
    // only a full Init fills them again.
    if (rewards->HasUnearned() && controller->GameInstance().ObjectiveHandler().ObjectiveCompletedLocal())
        Init(*controller);
    else {
        ShowAmounts();
        ShowWarning(); // the party may have come far enough
    }
    // New texts can differ in size, and the warning may have come or gone.
    Arrange();
}

// --- When it may not be completed, or must be

// Some adventures end only in a certain area. A player who is forced to end one would have no way out.
bool ConsoleAdventureCompletePanel::MustGoOn() const
{
    // SetForced may lead here before Init, when there is no controller yet; that counts as free to
    // complete.
    const GameRules* const rules = controller ? controller->CurrentRules() : nullptr;
    // The area below the highest available one is what counts. With ForceResetArea at 50, a
    // highest of 50 gives 49 < 50 and the player must go on; 51 gives 50 < 50, which is false, and
    // completing is allowed.
    return !isForced && rules && rules->ForceResetArea && !rules->AllowEarlyForceReset
        && controller->ActiveCampaign().HighestAvailableAreaLevel() - 1 < *rules->ForceResetArea;
}

void ConsoleAdventureCompletePanel::SetForced(bool to)
{
    isForced = to;
    ShowWarning();
    Arrange();
}

void ConsoleAdventureCompletePanel::ShowWarning()
{
    // The first case that holds wins: being forced, then not being allowed yet, then rewards that
    // would be lost. If none does, the text is empty and the label is hidden.
    engine::ChangeText(*warning,
        isForced ? game::Text("CONSOLEADVENTURECOMPLETEPANEL_YOU_ARE_TEXT"_sym, "You are being forced to complete!")
            : MustGoOn()
            ? game::Text("CONSOLEADVENTURECOMPLETEPANEL_YOU_CANNOT_TEXT"_sym, "You cannot complete at this time!")
            : rewards->Visible() && rewards->HasUnearned()
            ? game::Text("objective_open_rewards_lost"_sym, "Not done yet: if you leave now, this stays behind.")
            : "");
    warning->SetVisible(!warning->Text().empty());
}

void ConsoleAdventureCompletePanel::Flash()
{
    // Further presses during a flash don't restart it, so the warning doesn't stick near white
    // under quick tapping.
    if (flash.Active())
        return;
    // The tween runs from 0 to pi, so the sine rises to 1 and falls back: white at the start, full
    // red after 0.25 s, white again at 0.5 s.
    const auto redden = [this](float at) { warning->SetTint(Lerp(Color::White, Color{1, 0, 0, 1}, std::sin(at))); };
    flash.Init(Bind(this, redden), engine::SimpleTween::EaseLinear, 0, std::numbers::pi_v<float>, flashTime);
}

// --- Layout

void ConsoleAdventureCompletePanel::Layout(float width, float height)
{
    size = {width, height};
    frame->SetWidth(width);
    frame->SetHeight(height);
    // The glow reaches 16 beyond the frame on every side: for a width of 600 it starts at -16 and
    // is 632 wide.
    glow->SetPosition({-shine, -shine});
    glow->SetWidth(width + 2 * shine);
    glow->SetHeight(height + 2 * shine);
    // Widths are set before Arrange, since the height of a wrapped text follows from its width.
    for (const Ref<engine::Drawable>& text : {title, consequences, owned, basedOn, gain, warning})
        text->SetTextAreaWidth(width - 2 * margin);
    rewards->Layout(width - 2 * margin);
    Arrange();
}

// Uses the size from the last Layout, so Update and SetForced can call it whenever a text has
// changed.
void ConsoleAdventureCompletePanel::Arrange()
{
    using engine::Spring;
    engine::Column(gap,
        {engine::Column(gap, {title, line}, engine::Across::Middle), Spring(), consequences, Spring(),
            engine::Column(gap, {owned, basedOn, conversion, gain}, engine::Across::Middle), Spring(), rewards,
            Spring(), warning, engine::Row(promptGap, {complete, viewMap})},
        engine::Across::Middle)
        .PlaceIn({margin, margin, size.x - 2 * margin, size.y - 2 * margin});
}

// --- Gamepad

bool ConsoleAdventureCompletePanel::RefusesAll()
{
    // The result tells the caller whether the input is used up. It is so only while the player is
    // forced, and then each refusal also asks for a flash.
    if (isForced)
        Flash();
    return isForced;
}

bool ConsoleAdventureCompletePanel::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // Buttons other than A are swallowed while completion is forced and otherwise left to the
    // caller.
    if (button != engine::GamepadButton::A)
        return RefusesAll();
    // The prompt gets the mode and does the timing; it calls Complete through OnHeld. A counts as
    // handled even when it is refused and only the warning flashes.
    if (!MustGoOn())
        complete->Press(mode);
    else
        Flash();
    return true;
}

void ConsoleAdventureCompletePanel::Stop()
{
    complete->Stop();
}

void ConsoleAdventureCompletePanel::Complete()
{
    engine::SoundPlayer::Instance().PlaySound(confirmSound, 0.5f);
    controller->GameInstance().ResetHandler().StartReset(true);
}

}
