/*
 * Lets the player set up a new campaign and hands it to OnStart together with the chosen price.
 * Show makes an empty campaign and fills the selector; each difficulty the selector reports goes
 * to ShowDifficulty, which writes it into the campaign, rebuilds rewards and prices, and lays
 * everything out again. A price button, the free button or a gamepad press leads to Start, which
 * adds the choice of privacy, hides the dialog and calls OnStart.
 */
#include "game/dialogs/trials/trials_create_dialog.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/display/drawable_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_utils.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/defs/campaigns/adventure_reward_data.h"
#include "game/defs/campaigns/trials_campaign_def.h"
#include "game/defs/campaigns/trials_difficulty_def.h"
#include "game/dialogs/campaign_select/objective_reward_item.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/dialogs/legendary/legendary_number_display.h"
#include "game/dialogs/settings/titled_checkbox.h"
#include "game/dialogs/trials/trials_cost_button.h"
#include "game/dialogs/trials/trials_difficulty_selector.h"
#include "game/dialogs/trials/trials_look.h"
#include "game/game_text.h"
#include "game/user/features/user_trials_handler.h"

namespace game
{

namespace
{

constexpr float width = 556, height = 690;
constexpr float margin = 60, noteMargin = 30, inner = width - 2 * margin, padding = 10;
constexpr float selectorHeight = 92, rewardsHeight = 92;
constexpr std::int32_t priceWidth = 128, priceHeight = 56;

// Centred lines of text; returns where the next thing begins.
float PlaceLines(engine::Drawable& text, float y, float gap)
{
    // Centres the text's area, not its words: an area of 496 begins at (556 - 496) / 2 = 30. The
    // height is rounded up so that what follows starts clear of the last line.
    text.SetPosition({(width - text.TextAreaWidth()) / 2, y});
    return y + std::ceil(text.TextHeight()) + gap;
}

}

TrialsCreateDialog::TrialsCreateDialog(engine::Drawable* parentClip)
    : FramedDialog(parentClip, game::Text("trials_create_campaign_title"_sym, "Create Campaign"), {width, height}),
      explanation(engine::AddLabel(*this,
          game::Text("trials_create_campaign_select_difficulty"_sym,
              "Select your difficulty to start a new campaign.\nRewards and starting cost vary by difficulty."),
          "Verdana12", {.width = width - 2 * noteMargin, .align = "center"})),
      difficultyHeading(
          TrialsLook::AddHeading(*this, game::Text("trials_create_campaign_difficulty_header"_sym, "DIFFICULTY"))),
      difficultyBox(engine::AddPanel(*this, "Trials_Box")),
      selector(New<TrialsDifficultySelector>()),
      difficultyName(engine::AddLabel(*this, "", "Zhavarr16", {.width = inner, .align = "center", .outlined = true})),
      health(engine::AddLabel(*this, "", "Verdana12", {.width = inner, .align = "center", .color = TrialsLook::Pale})),
      rewardsHeading(
          TrialsLook::AddHeading(*this, game::Text("trials_create_campaign_rewards_header"_sym, "POTENTIAL REWARDS"))),
      rewardsBox(engine::AddPanel(*this, "Trials_Box")),
      autoStart(New<TitledCheckbox>(TitledCheckbox::TitleSide::Right)),
      isPrivate(New<TitledCheckbox>(TitledCheckbox::TitleSide::Right)),
      privateNote(engine::AddLabel(*this,
          game::Text("trials_create_campaign_private_campaign_sub_text"_sym,
              "(Private campaigns will have a private join code for other players to join)"),
          "Verdana10", {.width = width - 2 * noteMargin, .align = "center", .color = TrialsLook::Pale})),
      freeButton(engine::AddButton(*this, "Button_SimpleGreen",
          game::Text("trials_create_campaign_create"_sym, "Create"), {priceWidth, priceHeight})),
      note(engine::AddLabel(*this, "", "Verdana10", {.width = width - 2 * noteMargin, .align = "center"}))
{
    addChild(selector);
    // Bound before Show first fills the selector, so no choice it reports is missed.
    selector->OnDifficultySelected = Bind<&TrialsCreateDialog::ShowDifficulty>(this);
    for (const Ref<TitledCheckbox>& box : {autoStart, isPrivate})
        addChild(box);
    autoStart->Init(
        game::Text("trials_start_when_ready_checkbox"_sym, "Start the campaign when the party is ready"), "Verdana14");
    isPrivate->Init(game::Text("trials_create_campaign_private_campaign"_sym, "Create private campaign"), "Verdana14");
    isPrivate->SetGamepadButton(engine::GamepadButton::Y);
    autoStart->SetGamepadButton(engine::GamepadButton::LeftBump);
    if (engine::IsConsole())
        freeButton->SetConsoleButton(engine::GamepadButton::A, 24);
    // A and X stand for the first and second price, as in the pictures set by ShowPrices. With no
    // price, A starts the campaign for free.
    SetButtonAction(engine::GamepadButton::A, Bind(this, [this] { ClickPrice(0); }));
    SetButtonAction(engine::GamepadButton::X, Bind(this, [this] { ClickPrice(1); }));
    SetButtonAction(engine::GamepadButton::Y, Bind<&TitledCheckbox::Clicked>(isPrivate.Get()));
    // The box can be hidden by a setting, and a press must not change what the player can't see.
    SetButtonAction(engine::GamepadButton::LeftBump, Bind(this, [this] {
        if (autoStart->Visible())
            autoStart->Clicked();
    }));
    freeButton->OnClick = Bind(this, [this] { Start(nullptr); });
    for (Ref<LegendaryNumberDisplay>& kind : vials) {
        kind = New<LegendaryNumberDisplay>();
        addChild(kind);
    }
}

void TrialsCreateDialog::Show(UserTrialsHandler& trials)
{
    // Handler and campaign are set before the selector is filled, because ShowDifficulty, which it
    // calls, uses both.
    handler = &trials;
    // A new one for each Show, so nothing is left of a campaign that was set up before.
    campaign = New<TrialsCampaignDef>(trials);
    isPrivate->SetSelected(false);
    autoStart->SetSelected(true);
    // Decided before the difficulty is shown, as Layout leaves no room for a hidden box.
    autoStart->SetVisible(GameSettings::Instance().TrialsRevampEnabled);
    selector->Init(trials);
    // The selector lies inside the box with a padding of 10 on each side: 436 - 20 = 416 wide.
    selector->Layout(std::int32_t(inner - 2 * padding), std::int32_t(selectorHeight));
    ShowDialog();
}

void TrialsCreateDialog::ShowDifficulty(TrialsDifficultyDef& difficulty)
{
    campaign->DifficultyID = difficulty.ID;
    engine::ChangeText(*difficultyName, difficulty.Name);
    engine::ChangeText(*health,
        base::Concat(game::Text("trials_create_campaign_zhavarrs_health"_sym, "Zhavarr's Health"), ": ",
            engine::Utils::FormatBigNumber(difficulty.ZhavarrHealth)));
    ShowRewards(difficulty);
    ShowPrices(difficulty);
    // Comes last, since it measures the texts and counts the rewards and prices set above.
    Layout();
}

void TrialsCreateDialog::ShowRewards(const TrialsDifficultyDef& difficulty)
{
    for (const Ref<ObjectiveRewardItem>& old : std::exchange(rewards, {}))
        removeChild(old);
    for (const Ref<AdventureRewardData>& reward : handler->GetDifficultyRewards(difficulty)) {
        rewards.push_back(New<ObjectiveRewardItem>());
        rewards.back()->Init(*reward, nullptr, {.AmountFont = "Zhavarr12", .IconSize = 48, .TextWidth = 100});
        rewards.back()->Layout();
        addChild(rewards.back());
    }
}

void TrialsCreateDialog::ShowPrices(TrialsDifficultyDef& difficulty)
{
    // With 3 as the highest available ID, difficulty 3 can be started and 4 can only be looked at:
    // its prices are disabled and the note tells why.
    const bool isOpen = difficulty.ID <= handler->HighestAvailableDifficultyID;
    for (const Ref<TrialsCostButton>& old : std::exchange(prices, {}))
        removeChild(old);
    for (Cost& cost : difficulty.CostOptions) {
        prices.push_back(New<TrialsCostButton>(game::Text("trials_create_campaign_create"_sym, "Create")));
        prices.back()->Init(cost, isOpen);
        prices.back()->Layout(priceWidth, priceHeight);
        // The Cost passed on is the one in the difficulty, not a copy, so its address stays good
        // when the buttons are rebuilt.
        prices.back()->OnClick = Bind(this, [this](Cost& paid) { Start(&paid); });
        // Tested after the button has joined the list, so a size of 1 means the first button and 2
        // the second.
        if (engine::IsConsole() && prices.size() <= 2)
            prices.back()->SetConsoleButton(prices.size() == 1 ? engine::GamepadButton::A : engine::GamepadButton::X);
        addChild(prices.back());
    }
    // The free button takes the place of the prices, so the two are never seen together.
    freeButton->SetVisible(prices.empty());
    note->SetTint(isOpen ? TrialsLook::Pale : TrialsLook::Ember);
    engine::ChangeText(*note,
        isOpen ? game::Text("trials_create_campaign_cost_deduction"_sym,
                     "(Cost to create will not be deducted until campaign successfully started)")
               : game::Text("trials_create_campaign_previous_difficulty"_sym,
                     "(Must complete previous difficulty level to unlock)"));
}

// Places everything from top to bottom, with y as the upper edge of the next part. It runs for
// each difficulty because texts and numbers of items change, and ends by fitting the dialog's
// height to the result.
void TrialsCreateDialog::Layout()
{
    const auto placeBox = [](engine::Drawable& box, float y, float high) {
        box.SetPosition({margin, y});
        box.SetWidth(inner);
        box.SetHeight(high);
    };
    float y = PlaceLines(*explanation, Frame().BottomOfTitleBar() + padding, padding);
    difficultyHeading->SetPosition({margin, y});
    y += std::ceil(difficultyHeading->TextHeight()) + 2;
    selector->SetPosition({margin + padding, y + padding});
    const float boxTop = y;
    y = PlaceLines(*difficultyName, y + padding + selectorHeight + 6, 0);
    y = PlaceLines(*health, y, padding);
    // The box is sized only after its content is placed, since its height is the distance y has
    // moved since boxTop.
    placeBox(*difficultyBox, boxTop, y - boxTop);
    y += padding;
    rewardsHeading->SetPosition({margin, y});
    y += std::ceil(rewardsHeading->TextHeight()) + 2;
    placeBox(*rewardsBox, y, rewardsHeight);
    for (std::size_t i = 0; i < rewards.size(); ++i) {
        // Worked out inside the loop, so an empty list never divides by zero. Two rewards get 218
        // each; items 100 wide are moved by 59 and stand at 60 + 59 = 119 and 60 + 218 + 59 = 337.
        const float room = inner / float(rewards.size());
        rewards[i]->SetPosition({margin + std::floor(room * float(i) + (room - rewards[i]->Width()) / 2), y + padding});
    }
    y += rewardsHeight + padding;
    for (const Ref<TitledCheckbox>& box : {autoStart, isPrivate})
        if (box->Visible()) {
            // Must come before Width and Height are read, as they are needed to centre the box and
            // to move on.
            box->Layout();
            box->SetPosition({std::floor((width - box->Width()) / 2), y});
            y += std::ceil(box->Height()) + 6;
        }
    y = PlaceLines(*privateNote, y, padding);
    // Spreads the prices with equal gaps before, between and after them. Two prices leave (436 -
    // 256) / 3 = 60, so they begin at 120 and 308, and the second ends at 436, 60 short of the
    // inner edge at 496. The + 1 also keeps the division valid when there are no prices.
    float x = margin + std::floor((inner - priceWidth * float(prices.size())) / float(prices.size() + 1));
    // One gap and one button: x still holds margin plus gap here, so 120 - 60 + 128 = 188. It has
    // to be taken before the loop moves x.
    const float step = x - margin + priceWidth;
    for (const Ref<TrialsCostButton>& price : prices) {
        price->SetPosition({x, y});
        x += step;
    }
    freeButton->SetPosition({std::floor((width - priceWidth) / 2), y});
    // The free button is as high as the prices, so the note lies at the same distance below
    // either.
    y = PlaceLines(*note, y + priceHeight + 6, padding);
    TrialsLook::ShowVials(vials, {0, y, width, 40});
    Resize({width, y + 40 + 24});
}

void TrialsCreateDialog::Start(Cost* cost)
{
    // Read only now, so the last state of the box counts, however often it was changed.
    campaign->Private = isPrivate->Selected();
    Hide();
    // A null cost means that nothing has to be paid. The visibility is tested as well because Show
    // selects the box even when it is hidden, and a hidden box must not start the campaign by
    // itself.
    OnStart(*campaign, cost, autoStart->Visible() && autoStart->Selected());
}

void TrialsCreateDialog::ClickPrice(std::size_t index)
{
    // A price that is disabled ignores the click itself. Without prices, index 0 stands for the
    // free button and index 1 does nothing.
    if (index < prices.size())
        prices[index]->Click();
    else if (index == 0)
        Start(nullptr);
}

bool TrialsCreateDialog::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    const engine::AxisDirection direction = engine::GamepadUtils::GetDirectionFromVector(stick);
    // Only an impulse changes the difficulty, one step to the left or right. Other modes and
    // directions go to the base dialog, whose answer is returned.
    if (mode == engine::GamepadAxisMode::Impulse && direction == engine::AxisDirection::Left)
        selector->LeftClicked();
    else if (mode == engine::GamepadAxisMode::Impulse && direction == engine::AxisDirection::Right)
        selector->RightClicked();
    else
        return FramedDialog::OnGamepadOwnerAxis(axis, mode, stick);
    return true;
}

}
