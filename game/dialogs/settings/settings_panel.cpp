#include "game/dialogs/settings/settings_panel.h"

#include "engine/display/drawable_button.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/dialogs/settings/titled_checkbox.h"
#include "game/dialogs/widgets/slider.h"
#include "game/game_text.h"
#include "game/widgets/colored_game_tool_tip.h"
#include "game/widgets/tool_tip_data.h"

namespace game
{

namespace
{

constexpr std::string_view font = "Zhavarr16";
constexpr float top = 27, edge = 20, indent = 30, rowGap = 16;
constexpr float beforeSlider = 30, betweenButtons = 8;
constexpr std::int32_t sliderHeight = 26, buttonHeight = 30;

std::string TitleOf(UserOption<bool> UserOptions::*option)
{
    static const struct {
        UserOption<bool> UserOptions::*option;
        Symbol key;
        std::string_view english;
    } titles[] = {
        {&UserOptions::AnimateFamiliarsRealtime, "animate_familiars_realtime"_sym,
            "Always Animate Familiars at 1x Speed"},
        {&UserOptions::DisableAsyncGraphicLoading, "disable_async_graphic_loading"_sym,
            "Disable Asynchronous Graphic Loading"},
        {&UserOptions::DisableBlood, "disable_procedural_blood"_sym, "Disable Procedural Blood Effects"},
        {&UserOptions::DisableFlashingEffects, "disable_flashing_light_effects"_sym,
            "Disable Flashing/Lighting Effects"},
        {&UserOptions::DisableScreenShake, "disable_screen_shake"_sym, "Disable Screen Shake"},
        {&UserOptions::EnableBouncyDamageText, "enable_bouncy_damage_text"_sym, "Enable Bouncy Damage Text"},
        {&UserOptions::EnableDamageTextDistanceMerging, "enable_merging_damage_text"_sym, "Enable Merging Damage Text"},
        {&UserOptions::EnemyInfoAlwaysOn, "always_show_enemy_data"_sym, "Always Show Enemy Information"},
        {&UserOptions::ForceAutoProgressWhileOffline, "always_auto_progress"_sym, "Always Auto Progress while offline"},
        {&UserOptions::ForceScientific, "scientific_notation"_sym, "Scientific Notation"},
        {&UserOptions::MuteFamiliarAttacks, "mute_familiar_attack_sounds"_sym, "Mute Familiar Attack Sounds"},
        {&UserOptions::NotifyUnreadChangelog, "notify_unread_changelog"_sym, "Notify of Unread Changelogs"},
        {&UserOptions::ScaleActiveFamiliars, "scale_hero_familiars"_sym, "Scale Familiars on Valdrun Level Up"},
        {&UserOptions::SkipCinematicsInFreeplay, "skip_cinematics_in_freeplay"_sym, "Skip Cinematics in Freeplay"},
        {&UserOptions::UpgradeNotifications, "show_upgrade_notifications"_sym, "Show Upgrade Notifications"},
    };
    const auto found = std::ranges::find(titles, option, [](const auto& title) { return title.option; });
    assert(found != std::end(titles));
    return Text(found->key, found->english);
}

}

SettingsPanel::SettingsPanel() : toolTipData(New<ToolTipData>())
{
    Events().Deactivated.Add(Bind<&SettingsPanel::HideToolTip>(this));
}

// --- Boxes

TitledCheckbox& SettingsPanel::AddBox(
    bool isChoice, std::string_view title, Callback<bool()> isOn, Callback<void()> clicked)
{
    using Side = TitledCheckbox::TitleSide;
    const auto box = New<TitledCheckbox>(isChoice ? Side::Right : Side::Left);
    box->SetName(std::string(title));
    box->Init(title, font);
    box->OnClick = std::move(clicked);
    box->OnClick.Add(Bind<&SettingsPanel::ShowStates>(this));
    addChild(box);
    rows.push_back({.box = box, .isChoice = isChoice, .isOn = std::move(isOn)});
    return *box;
}

void SettingsPanel::AddSwitch(std::string_view title, Callback<bool()> isOn, Callback<void(bool)> set)
{
    AddBox(false, title, isOn, Bind(this, [isOn, set] {
        set(!isOn());
        GameSettings::Instance().SaveLocalSettings(); // some options are kept on this device
    }));
}

void SettingsPanel::AddSwitches(std::initializer_list<UserOption<bool> UserOptions::*> options)
{
    for (const auto option : options) {
        AddSwitch(TitleOf(option), Bind(this, [option]() -> bool { return UserOptions::Instance().*option; }),
            Bind(this, [option](bool on) { UserOptions::Instance().*option = on; }));
        if (option == &UserOptions::DisableFlashingEffects)
            Explain(*rows.back().box,
                game::Text("visual_effects_setting_tooltip"_sym,
                    "Turns off the following visual effects:\n- Lightning flashing effect\n- Enemy damage flashing "
                    "effect\n- Shop flashing sale banner\n- Sheen effects on epic/shiny/gold cards\n- Click/touch "
                    "animations on Familiars"));
    }
}

TitledCheckbox& SettingsPanel::AddChoice(std::string_view title, Callback<bool()> isChosen, Callback<void()> choose)
{
    return AddBox(true, title, isChosen, Bind(this, [isChosen, choose] {
        if (!isChosen())
            choose();
    }));
}

void SettingsPanel::AddChoices(UserOption<std::int32_t> UserOptions::*option, const std::vector<Choice>& choices)
{
    for (std::size_t i = 0; i < choices.size(); ++i) {
        TitledCheckbox& box = AddChoice(choices[i].title,
            Bind(this,
                [option, i, last = choices.size() - 1] {
                    return std::min(std::size_t(std::int32_t(UserOptions::Instance().*option)), last) == i;
                }),
            Bind(this, [option, i] { UserOptions::Instance().*option = std::int32_t(i); }));
        if (!choices[i].explanation.empty())
            Explain(box, choices[i].explanation);
    }
}

void SettingsPanel::AddDpsDisplay()
{
    AddChoices(&UserOptions::DPSDisplay,
        {{game::Text("base_dps"_sym, "Base DPS"),
             game::Text("settings_panel_base_dps_desc"_sym,
                 "The DPS Display will show a static version of your Base DPS. Base DPS is not dynamically affected by "
                 "timed or random events, stacking, or enemy debuffs. Instead, static modifiers are used to represent "
                 "those upgrades' contribution to your DPS. Useful to compare formations, but may not fully reflect "
                 "total damage done to enemies.")},
            {game::Text("average_dps"_sym, "Average DPS"),
                game::Text("settings_panel_avg_dps_desc"_sym,
                    "The DPS Display will show your average DPS, computed as a running average of recent attacks from "
                    "each Valdrun. Will more accurately reflect the damage you are doing, but could increase or "
                    "decrease for reasons that are not immediately apparent and may not instantly update when you "
                    "purchase upgrades, move Valdruns, etc.")},
            {game::Text("both"_sym, "Both"),
                game::Text("dps_display_will_show_both"_sym,
                    "The DPS Display will show both the Base and Average DPS numbers at the same time, with the Base "
                    "DPS being displayed with a bigger font and the Average DPS being displayed underneath with a "
                    "smaller font.")}});
}

void SettingsPanel::AddEffectDescription()
{
    AddChoices(&UserOptions::EffectDescription,
        {{game::Text("basic"_sym, "Basic"), {}}, {game::Text("advanced"_sym, "Advanced"), {}}});
}

void SettingsPanel::ShowStates()
{
    for (const Row& row : rows)
        if (row.box)
            row.box->SetSelected(row.isOn());
}

// --- Titles with a slider or buttons

void SettingsPanel::AddTitle(std::string_view title)
{
    rows.push_back({.title = engine::AddLabel(*this, title, font)});
}

Slider& SettingsPanel::AddSlider()
{
    const auto slider = New<Slider>();
    slider->SetName(rows.back().title->Text());
    addChild(slider);
    rows.back().slider = slider;
    return *slider;
}

void SettingsPanel::AddVolume(UserOption<std::int32_t> UserOptions::*option)
{
    Slider* const slider = &AddSlider();
    slider->OnChange = Bind(this, [option](std::int32_t percent) {
        UserOptions::Instance().*option = percent;
        UserOptions::Instance().SetVolumes();
    });
    sliderReaders.push_back(
        Bind(this, [option, slider] { slider->Init(UserOptions::Instance().*option, 0, 100, "%", true); }));
}

void SettingsPanel::AddCinematicSpeed()
{
    Slider* const slider = &AddSlider();
    slider->OnChange = [](std::int32_t speed) { UserOptions::Instance().SetCinematicSpeed(CinematicSpeeds(speed)); };
    const std::vector<std::string> names{game::Text("manual"_sym, "Manual"), game::Text("slowest"_sym, "Slowest"),
        game::Text("slower"_sym, "Slower"), game::Text("normal"_sym, "Normal"), game::Text("faster"_sym, "Faster"),
        game::Text("fastest"_sym, "Fastest"), game::Text("instant"_sym, "Instant")};
    sliderReaders.push_back(Bind(this,
        [slider, names] { slider->Init(std::int32_t(UserOptions::Instance().CinematicSpeed()), names, "", true); }));
}

engine::DrawableButton& SettingsPanel::AddButton(std::string_view label, Callback<void()> clicked)
{
    const auto button = engine::AddButton(*this, "Button_SimpleGreen", label);
    button->SetHeight(buttonHeight);
    button->OnClick = std::move(clicked);
    rows.back().buttons.push_back(button);
    return *button;
}

// --- Showing

void SettingsPanel::Init()
{
    ShowStates();
    for (const auto& read : sliderReaders)
        read();
}

void SettingsPanel::Layout(std::int32_t width)
{
    float widestTitle = 0;
    for (const Row& row : rows)
        if (row.slider)
            widestTitle = std::max(widestTitle, row.title->TextWidth());
    const float sliderX = std::ceil(edge + widestTitle + beforeSlider);

    float y = top;
    for (const Row& row : rows) {
        if (row.box) {
            row.box->Layout(row.isChoice ? 0 : width - std::int32_t(2 * edge));
            const float titleHeight = row.box->TitleText().TextHeight();
            row.box->SetPosition({row.isChoice ? edge + indent : edge, std::floor(y - row.box->TitleText().Y())});
            y += std::ceil(titleHeight) + rowGap;
            continue;
        }
        row.title->SetPosition({edge, y});
        const float middle = y + row.title->TextHeight() / 2;
        if (row.slider) {
            row.slider->Layout(width - std::int32_t(sliderX + edge), sliderHeight);
            row.slider->SetPosition({sliderX, std::floor(middle - sliderHeight / 2.0f)});
        }
        float right = float(width) - edge;
        for (const Ref<engine::DrawableButton>& button : row.buttons) {
            if (!button->Visible())
                continue;
            right -= button->Background().Width();
            button->SetPosition({right, std::floor(middle - buttonHeight / 2.0f)});
            right -= betweenButtons;
        }
        y += std::ceil(row.title->TextHeight()) + rowGap;
    }
    height = y;
}

// --- Tooltip

void SettingsPanel::Explain(engine::Drawable& row, std::string_view text)
{
    explanations[&row] = text;
    row.Events().AddMouseRollOver(Bind<&SettingsPanel::ShowToolTip>(this));
    row.Events().AddMouseRollOut(Bind<&SettingsPanel::HideToolTip>(this));
}

void SettingsPanel::ShowToolTip(engine::Drawable& row)
{
    constexpr std::int32_t leastWidth = 370, distance = 25;
    if (!toolTip)
        toolTip = New<ColoredGameToolTip>();
    toolTipData->Clear();
    toolTipData->BuildFromDescription(explanations[&row], "Verdana14", leastWidth);
    toolTip->Init(*toolTipData, {.showArrow = true, .reduceSpacing = true});
    toolTip->Show(*engine::DialogManager::Instance().OverLayer(), row.ScreenBounds(), ToolTipPosition::Above, distance);
}

void SettingsPanel::HideToolTip()
{
    if (toolTip)
        toolTip->Hide();
}

}
