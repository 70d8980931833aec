#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/dialogs/forward.h"
#include "game/names.h"
#include "game/user/account/user_options.h"
#include "game/widgets/forward.h"

namespace game
{

class TwitchLink;

// A page of options: rows of a title and what sets it. A page adds its rows once, from top to bottom. What the player
// changes counts at once.
//
// Its sources are split: settings_panel.cpp (rows) and settings_panel_options.cpp (what several pages set).
class SettingsPanel : public engine::Drawable
{
public:
    SettingsPanel();
    void Init(); // whenever it is shown: reads the values anew
    void Layout(std::int32_t width);
    float Height() const override { return height; }
    void RowSelected(engine::Drawable& row); // with a gamepad: explains a choice, as the pointer would

protected:
    void AddSwitch(std::string_view title, Callback<bool()> isOn, Callback<void(bool on)> set);
    void AddSwitches(std::initializer_list<UserOption<bool> UserOptions::*> options);
    void AddSwitch(std::string_view title, UserOption<bool> UserOptions::* option);

    void AddSection(std::string_view title);
    // Heads the choices that are added after it, of which one is chosen at a time.
    void AddTitle(std::string_view title);
    TitledCheckbox& AddChoice(std::string_view title, Callback<bool()> isChosen, Callback<void()> choose);
    engine::DrawableButton& AddButton(std::string_view label, Callback<void()> clicked);

    void AddVolumes(std::string_view soundTitle, std::string_view musicTitle);
    void AddMuting();
    void AddCinematicSpeed();
    void AddDpsDisplay();
    void AddEffectDescription();
    void AddLanguages(); // one counts from the next start on
    struct TwitchLabels {
        std::string Link, Unlink, Stream, Stop;
    };
    void AddTwitch(TwitchLabels labels);

private:
    struct Row {
        Ref<engine::Drawable> title;
        Ref<engine::Drawable> line; // below the title of a section
        Ref<TitledCheckbox> box; // in place of a title
        bool isChoice = false;
        Ref<Slider> slider;
        std::vector<Ref<engine::DrawableButton>> buttons;
        Callback<bool()> isOn;
    };

    struct Choice {
        std::string title;
        std::string explanation;
    };

    // By their place in the list. A value beyond it counts as the last.
    void AddChoices(UserOption<std::int32_t> UserOptions::* option, const std::vector<Choice>& choices);
    TitledCheckbox& AddBox(bool isChoice, std::string_view title, Callback<bool()> isOn, Callback<void()> clicked);
    Slider& AddSlider();
    void AddVolume(UserOption<std::int32_t> UserOptions::* option);
    static void ChooseLanguage(std::int32_t language);
    void ShowTwitchState();
    void TwitchChanged();
    void ShowStates(); // of all boxes
    void Explain(engine::Drawable& row, std::string_view text);
    void ShowToolTip(engine::Drawable& row);
    void HideToolTip();

    std::vector<Row> rows;
    std::vector<Callback<void()>> sliderReaders;
    std::int32_t width = 0;
    float height = 0;
    TwitchLabels twitchLabels;
    Ref<TwitchLink> twitch; // this and its buttons: null unless a page has them
    Ref<engine::DrawableButton> linkButton;
    Ref<engine::DrawableButton> streamButton;
    Dictionary<engine::Drawable*, std::string> explanations;
    Ref<ToolTipData> toolTipData;
    Ref<ColoredGameToolTip> toolTip;
};

}
