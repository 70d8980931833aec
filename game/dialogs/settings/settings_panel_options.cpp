/*
 * Fills pages with the options that several of them share, and ties each to its place in
 * UserOptions. A pointer to member names the option, and small callbacks read or write it through
 * the singleton when they are called, so no row keeps a copy of the value. Sliders also leave a
 * reader in sliderReaders, which Init runs. The Twitch buttons follow a TwitchLink instead, whose
 * change callback sets their labels and lays the page out again.
 */
#include "engine/display/drawable_button.h"
#include "game/app/game_settings.h"
#include "game/defs/language_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/settings/settings_panel.h"
#include "game/dialogs/settings/titled_checkbox.h"
#include "game/dialogs/settings/twitch_link.h"
#include "game/dialogs/widgets/slider.h"
#include "game/game_text.h"

namespace game
{

namespace
{

std::string TitleOf(UserOption<bool> UserOptions::* option)
{
    // An option passed to AddSwitches needs an entry here. The table is built once, but holds keys
    // rather than finished titles, so the text is looked up at each call.
    static const struct {
        UserOption<bool> UserOptions::* option;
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
    // Compares the pointers to members one after the other. An option without an entry stops at
    // the assert below, where asserts are compiled in.
    const auto found = std::ranges::find(titles, option, [](const auto& title) { return title.option; });
    assert(found != std::end(titles));
    return Text(found->key, found->english);
}

// For those who can't read any other.
std::string OwnName(const LanguageDef& language)
{
    static constexpr std::string_view names[]{
        "English", "Deutsch", "Русский", "Français", "Português", "Español", "中文"};
    // IDs count from 1: 1 gives index 0, "English", and 7 gives index 6, "中文". An ID of 8 is past
    // the list, and 0 wraps round to a huge index, so both fall back to the definition's name.
    const std::size_t index = std::size_t(language.ID) - 1;
    return index < std::size(names) ? std::string(names[index]) : language.Name;
}

}

void SettingsPanel::AddSwitches(std::initializer_list<UserOption<bool> UserOptions::*> options)
{
    for (const auto option : options) {
        AddSwitch(TitleOf(option), option);
        // rows.back() is the switch added just above, so this has to come before the next one is
        // added.
        if (option == &UserOptions::DisableFlashingEffects)
            Explain(*rows.back().box,
                game::Text("visual_effects_setting_tooltip"_sym,
                    "Turns off the following visual effects:\n- Lightning flashing effect\n- Enemy damage flashing "
                    "effect\n- Shop flashing sale banner\n- Sheen effects on epic/shiny/gold cards\n- Click/touch "
                    "animations on Familiars"));
    }
}

void SettingsPanel::AddSwitch(std::string_view title, UserOption<bool> UserOptions::* option)
{
    // Both callbacks keep only the pointer to member. ShowStates therefore sees a value that was
    // changed elsewhere, too.
    AddSwitch(title, Bind(this, [option]() -> bool { return UserOptions::Instance().*option; }),
        Bind(this, [option](bool on) { UserOptions::Instance().*option = on; }));
}

// --- Sound and cinematics

void SettingsPanel::AddVolumes(std::string_view soundTitle, std::string_view musicTitle)
{
    AddTitle(soundTitle);
    AddVolume(&UserOptions::Sound);
    AddTitle(musicTitle);
    AddVolume(&UserOptions::Music);
}

void SettingsPanel::AddMuting()
{
    // Not in the table of titles, because a change must also be passed on with SetVolumes; a plain
    // switch would only store it.
    AddSwitch(
        game::Text("mute"_sym, "Mute"), [] { return bool(UserOptions::Instance().Muted); },
        [](bool on) {
            UserOptions::Instance().Muted = on;
            UserOptions::Instance().SetVolumes();
        });
    AddSwitches({&UserOptions::MuteFamiliarAttacks});
}

void SettingsPanel::AddVolume(UserOption<std::int32_t> UserOptions::* option)
{
    // Goes to the row that AddTitle has just made. The callbacks below can hold a plain pointer,
    // since that row keeps the slider alive.
    Slider* const slider = &AddSlider();
    slider->OnChange = Bind(this, [option](std::int32_t percent) {
        // Stored first, since SetVolumes gets no value passed and has to find the new one in the
        // options.
        UserOptions::Instance().*option = percent;
        UserOptions::Instance().SetVolumes();
    });
    // Run by each Init, so the slider starts from the stored percentage, between 0 and 100,
    // whenever the page is shown.
    sliderReaders.push_back(
        Bind(this, [option, slider] { slider->Init(UserOptions::Instance().*option, 0, 100, "%", true); }));
}

void SettingsPanel::AddCinematicSpeed()
{
    // The page has to add a title or section first, as this adds none itself.
    Slider* const slider = &AddSlider();
    slider->OnChange = [](std::int32_t speed) { UserOptions::Instance().SetCinematicSpeed(CinematicSpeeds(speed)); };
    // The slider's number is cast to CinematicSpeeds and back without a table, so these names have
    // to stay in the order of that enum.
    const std::vector<std::string> names{game::Text("manual"_sym, "Manual"), game::Text("slowest"_sym, "Slowest"),
        game::Text("slower"_sym, "Slower"), game::Text("normal"_sym, "Normal"), game::Text("faster"_sym, "Faster"),
        game::Text("fastest"_sym, "Fastest"), game::Text("instant"_sym, "Instant")};
    // The names are copied into the reader, which is called long after this function has returned.
    sliderReaders.push_back(Bind(this,
        [slider, names] { slider->Init(std::int32_t(UserOptions::Instance().CinematicSpeed()), names, "", true); }));
}

// --- Numbers and descriptions

void SettingsPanel::AddChoices(UserOption<std::int32_t> UserOptions::* option, const std::vector<Choice>& choices)
{
    for (std::size_t i = 0; i < choices.size(); ++i) {
        TitledCheckbox& box = AddChoice(choices[i].title,
            Bind(this,
                [option, i, last = choices.size() - 1] {
                    // Limits the stored number to the list. With three choices last is 2, so a
                    // stored 5 ticks the third. A negative number becomes huge as size_t and ticks
                    // the last as well.
                    return std::min(std::size_t(std::int32_t(UserOptions::Instance().*option)), last) == i;
                }),
            Bind(this, [option, i] { UserOptions::Instance().*option = std::int32_t(i); }));
        // Without an explanation the row gets no pointer events, and RowSelected finds nothing to
        // show for it.
        if (!choices[i].explanation.empty())
            Explain(box, choices[i].explanation);
    }
}

void SettingsPanel::AddDpsDisplay()
{
    // The place in this list is what gets stored: 0 for base, 1 for average, 2 for both. Another
    // order would change the meaning of values already saved.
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
    // Stored as 0 and 1, again by place.
    AddChoices(&UserOptions::EffectDescription,
        {{game::Text("basic"_sym, "Basic"), {}}, {game::Text("advanced"_sym, "Advanced"), {}}});
}

// --- Languages

void SettingsPanel::AddLanguages()
{
    // Told apart by ID, not by place as in AddChoices, so the definitions may come in any order.
    // The tick is read from GameSettings, while a click writes through UserOptions.
    for (const LanguageDef* const language : OstvarsGameDataSet::Instance().LanguageDefines())
        AddChoice(OwnName(*language),
            Bind(this, [id = language->ID] { return GameSettings::Instance().LanguageID() == id; }),
            Bind(this, [id = language->ID] { ChooseLanguage(id); }));
}

void SettingsPanel::ChooseLanguage(std::int32_t language)
{
    // Reached only for a language that isn't the current one, as AddChoice drops the other clicks;
    // so the message doesn't appear for those.
    UserOptions::Instance().SetLanguageID(language);
    GameDialogs::Instance().ShowPrettyMessageBox(
        game::Text("restart_language_text"_sym, "You must restart the app for language changes to take effect."),
        game::Text("ok_button"_sym, "Ok"), {}, {}, {.overLayer = true});
}

// --- Twitch

void SettingsPanel::AddTwitch(TwitchLabels labels)
{
    // Kept for later, because the buttons change their labels with the state of the link.
    twitchLabels = std::move(labels);
    twitch = New<TwitchLink>();
    twitch->OnChanged = Bind<&SettingsPanel::TwitchChanged>(this);
    // Added first, so it stands at the right edge and stays there when the stream button to its
    // left is hidden. Both need a title or section before them. The labels given here last until
    // ShowTwitchState sets the fitting ones.
    linkButton = &AddButton(twitchLabels.Unlink, Bind<&TwitchLink::LinkOrUnlink>(twitch));
    streamButton = &AddButton(twitchLabels.Stream, Bind<&TwitchLink::StartOrStopStream>(twitch));
}

void SettingsPanel::ShowTwitchState()
{
    // The label names what a click will do, not the present state: a linked account shows Unlink.
    linkButton->SetButtonText(twitch->IsLinked() ? twitchLabels.Unlink : twitchLabels.Link);
    streamButton->SetVisible(twitch->CanStream());
    streamButton->SetButtonText(twitch->IsStreaming() ? twitchLabels.Stop : twitchLabels.Stream);
}

void SettingsPanel::TwitchChanged()
{
    // Before the layout, which measures the buttons and leaves out hidden ones. The width is that
    // of the last Layout.
    ShowTwitchState();
    Layout(width); // a button may come or go, and each is as wide as its label
}

}
