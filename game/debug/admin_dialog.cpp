/*
 * Builds the administrators' dialog and keeps its figures current. The constructor turns the table
 * from Tools into a grid of buttons and adds sliders whose handlers store the amounts that the
 * gold and area buttons later use. Show fetches the running game's controller, pauses an active
 * tutorial and refreshes the figures; Hide resumes the tutorial if this dialog paused it. The
 * controller is null until the first Show, so whatever goes through it or Campaign has to come
 * after that.
 */
#include "game/debug/admin_dialog.h"

#include "base/text.h"
#include "engine/display/graphic_factory.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/text_field.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area_level.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/debug/screen_facts.h"
#include "game/dialogs/widgets/slider.h"
#include "game/rules/game_rules.h"
#include "game/tutorial/tutorial_controller.h"

#include <ranges>

namespace game
{

using engine::Drawable;
using engine::DrawableButton;
using engine::Utils::FormatBigNumber;

namespace
{

constexpr std::int32_t width = 920, height = 580;
constexpr std::int32_t buttonWidth = 120;
// Rows lie at y 40, 75 and so on to 425; the next would be 460, past lowestButton, so a column
// holds 12 buttons and the next one starts at x 165. The fourth column, at x 445, overlaps the
// amounts at (480, 290) in width, so an eighth button there, at y 285, would run into the gold
// button.
constexpr Vector2 firstButton{25, 40}, buttonStep{140, 35};
constexpr float lowestButton = 451;
constexpr Vector2 amounts{480, 290};
constexpr std::int32_t goldPower = 10, mostGoldPower = 160, mostAreas = 50;
constexpr std::size_t mostNamesCounted = 25;
constexpr std::string_view button = "Button_SimpleGreen";

float Below(const Drawable& node)
{
    return node.Y() + node.Height();
}

}

AdminDialog::AdminDialog(Drawable* parentClip)
    : FramedDialog(parentClip, "Admin", {width, height}),
      screenFacts(New<ScreenFacts>())
{
    SetName("Admin Dialog");
    engine::AddLabel(*this, base::Concat("UserID:", GameSettings::Instance().UserID), "Verdana12", {.at = {20, 10}});

    Vector2 place = firstButton;
    for (std::size_t i = 0; i < Tools().size(); ++i) {
        buttons.push_back(engine::AddButton(*this, button, Tools()[i].label, {buttonWidth, 0}, place));
        // A tool without a function gets a disabled button, which keeps a click from calling a
        // null pointer.
        buttons.back()->SetEnabled(Tools()[i].use);
        // The index serves both lists, so buttons must keep the order of Tools and hold nothing
        // else; that is why the gold and area buttons have members of their own.
        buttons.back()->OnClick = Bind(this, [this, i] { Tools()[i].use(*this, *buttons[i]); });
        place.y += buttonStep.y;
        if (place.y >= lowestButton)
            place = {place.x + buttonStep.x, firstButton.y};
    }

    // The button has to exist before its slider, because the slider's handler writes the label.
    // The "+" stands until then.
    goldButton = engine::AddButton(*this, button, "+", {buttonWidth, 0}, amounts);
    goldButton->OnClick = Bind<&AdminDialog::GoldClicked>(this);
    const Ref<Slider> goldSlider
        = AddAmount(goldButton, goldPower, mostGoldPower, Bind<&AdminDialog::GoldSliderChanged>(this));
    // From here down, each control is placed by the bottom edge of the one above, so a change of
    // height moves the rest along.
    areaButton = engine::AddButton(*this, button, "+", {buttonWidth, 0}, {amounts.x, Below(*goldSlider) + 10});
    areaButton->OnClick = Bind<&AdminDialog::AreaClicked>(this);
    const Ref<Slider> areaSlider
        = AddAmount(areaButton, mostAreas, mostAreas, Bind<&AdminDialog::AreaSliderChanged>(this));
    const Ref<DrawableButton> setAreaButton
        = engine::AddButton(*this, button, "Set Area", {buttonWidth, 0}, {amounts.x, Below(*areaSlider) + 3});
    setAreaButton->OnClick = Bind<&AdminDialog::SetAreaClicked>(this);

    const Ref<Drawable> caption
        = engine::AddLabel(*this, "Hero Id for Loot: ", "Verdana12", {.at = {amounts.x, Below(*setAreaButton) + 10}});
    heroID = New<engine::TextField>(4, "", 4);
    addChild(heroID);
    heroID->Layout(38, 22);
    // Centres the field, 22 high, on the caption: a caption 16 high puts it 3 above the caption's
    // top.
    heroID->SetPosition({amounts.x + caption->TextWidth() + 5, caption->Y() + (caption->TextHeight() - 22) / 2});
    engine::AddButton(*this, button, "Show me the LOOT", {}, {amounts.x, caption->Y() + caption->TextHeight() + 10})
        ->OnClick = Bind<&AdminDialog::ShowHeroLoot>(this);

    const engine::LabelLook figure{.width = 320, .align = "center"};
    idleGold = engine::AddLabel(*this, "", "Zhavarr14", figure);
    idleGold->SetPosition({40, height - 70});
    monsterHealth = engine::AddLabel(*this, "", "Zhavarr14", figure);
    monsterHealth->SetPosition({40, height - 50});
    nodeCounts = engine::AddLabel(*this, "", "Verdana12", {.at = {650, 25}, .width = 250});
}

// Under the button that takes the amount.
Ref<Slider> AdminDialog::AddAmount(
    const Ref<DrawableButton>& taker, std::int32_t value, std::int32_t max, Callback<void(std::int32_t)> changed)
{
    const auto slider = New<Slider>();
    // Set before Init, so that a change reported while the starting value goes in already reaches
    // the handler.
    slider->OnChange = std::move(changed);
    slider->SetShowValue(false);
    slider->Init(value, 1, max);
    slider->Layout(buttonWidth, std::int32_t(taker->Height()) / 2);
    slider->SetPosition({taker->X() + 3, Below(*taker)});
    addChild(slider);
    return slider;
}

void AdminDialog::GoldSliderChanged(std::int32_t power)
{
    // The slider picks the power of ten, not the amount: 10 gives 10,000,000,000, and the top
    // value of 160 is still well within a double's range.
    goldToAdd = std::pow(10.0, power);
    goldButton->SetButtonText(base::Concat("+", FormatBigNumber(goldToAdd), " Gold"), "Zhavarr14");
}

void AdminDialog::AreaSliderChanged(std::int32_t areas)
{
    areasToAdd = areas;
    areaButton->SetButtonText(base::Concat("+", areas, " Areas"), "Zhavarr14");
}

// --- Showing

void AdminDialog::Show()
{
    // Fetched anew at each opening, as the running game may have another controller than last
    // time.
    controller = Game::Instance().ActiveValdrunsInstance()->Controller();
    // The exchange comes last in the condition, so the flag is set just when there is an active
    // tutorial to pause. A second Show without a Hide finds it set and doesn't pause again.
    if (TutorialController* const tutorial = controller->GetTutorialController();
        tutorial && controller->TutorialActive() && !std::exchange(pausesTutorial, true))
        tutorial->PauseForDialog();
    ShowFigures();
    ShowDialog();
    CountNodes();
    engine::GraphicFactory::Instance().GetTextureManager().DebugOutputTextureCache();
}

void AdminDialog::Hide(bool instant)
{
    // Clearing the flag while reading it makes a second Hide skip the resume. It also keeps a Hide
    // before the first Show away from the null controller.
    if (std::exchange(pausesTutorial, false))
        if (TutorialController* const tutorial = controller->GetTutorialController())
            tutorial->ResumeAfterDialog();
    FramedDialog::Hide(instant);
}

void AdminDialog::ShowFigures()
{
    ActiveCampaignData& campaign = Campaign();
    AreaLevel* const area = campaign.CurrentArea();
    // Without rules or an area, the label keeps the text it had.
    if (const GameRules* const rules = controller->CurrentRules(); rules && area) {
        const MonsterLevelOffsetsData& offsets = rules->MonsterLevelOffsets;
        const double damage = area->ComputeMonsterAttackDPS(nullptr, offsets.Damage, offsets.LevelMultiplier);
        engine::ChangeText(*monsterHealth,
            base::Concat(FormatBigNumber(area->Health(), true), " MHealth\n", FormatBigNumber(damage, true), " DPS"));
    }
    // The factor of 60 brings the computed rate to the per-minute measure of the actual one beside
    // it.
    engine::ChangeText(*idleGold,
        base::Concat("Idle Gold Rate ", FormatBigNumber(campaign.CalculateIdleGoldRateModified(true) * 60, true),
            " Actual ", FormatBigNumber(campaign.AdminGoldRatePerMinute(), true), " "));
}

void AdminDialog::CountNodes()
{
    // Copied into a vector because the counts are sorted below. They are a snapshot from the
    // opening of the dialog.
    std::vector<std::pair<std::string, std::int32_t>> counts;
    for (const auto& [name, count] : Drawable::DrawableCountsByName())
        counts.emplace_back(name, count);
    // Every name starts with the empty prefix, so sum("") gives the total of all nodes.
    const auto sum = [&](std::string_view prefix) {
        std::int32_t total = 0;
        for (const auto& [name, count] : counts)
            total += name.starts_with(prefix) ? count : 0;
        return total;
    };
    std::string text = base::Concat("Total: ", sum(""), "\n");
    for (const std::string_view prefix : {"Icon_", "Button_", "Familiar_", "Text -", "live_effect_", "PopText"})
        text += base::Concat("Prefix \"", prefix, "\": ", sum(prefix), "\n");
    // Highest count first; names with equal counts keep the order in which they were read. Nodes
    // summed under a prefix can appear again here by their full name.
    std::ranges::stable_sort(counts, std::greater(), [](const auto& each) { return each.second; });
    for (const auto& [name, count] : counts | std::views::take(mostNamesCounted))
        text += base::Concat(name, ": ", count, "\n");
    engine::ChangeText(*nodeCounts, text);
}

ActiveCampaignData& AdminDialog::Campaign() const
{
    return controller->ActiveCampaign();
}

}
