/*
 * Builds a page as a list of rows, keeps its boxes and sliders in step with the stored values, and
 * places the rows from top to bottom. The adding methods push a row, or hang a slider or button on
 * the last one, so the order of the calls is the order on the page. Init then reads the values and
 * Layout sets the positions. A click on a box runs its setter and then reads all boxes anew, so
 * the stored values decide what is ticked.
 */
#include "game/dialogs/settings/settings_panel.h"

#include "engine/display/drawable_button.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/foundation/engine_settings.h"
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

}

SettingsPanel::SettingsPanel() : toolTipData(New<ToolTipData>())
{
    // The tooltip is shown in the dialog manager's over layer, not under this panel, so it has to
    // be hidden separately when the panel goes.
    Events().Deactivated.Add(Bind<&SettingsPanel::HideToolTip>(this));
}

// --- Boxes

TitledCheckbox& SettingsPanel::AddBox(
    bool isChoice, std::string_view title, Callback<bool()> isOn, Callback<void()> clicked)
{
    using Side = TitledCheckbox::TitleSide;
    const auto box = isChoice ? New<TitledCheckbox>(Side::Right, game::Text("SELECT_TEXT"_sym, "Select"))
                              : New<TitledCheckbox>(Side::Left);
    box->SetName(std::string(title));
    box->Init(title, font);
    box->OnClick = std::move(clicked);
    // Added after the setter, so that the states are read once the value has changed.
    box->OnClick.Add(Bind<&SettingsPanel::ShowStates>(this));
    addChild(box);
    rows.push_back({.box = box, .isChoice = isChoice, .isOn = std::move(isOn)});
    return *box;
}

void SettingsPanel::AddSwitch(std::string_view title, Callback<bool()> isOn, Callback<void(bool)> set)
{
    // isOn serves twice: the row reads its tick from it, and a click stores its opposite, whatever
    // the box itself shows.
    AddBox(false, title, isOn, Bind(this, [isOn, set] {
        set(!isOn());
        GameSettings::Instance().SaveLocalSettings(); // needed for the options that are kept on this device
    }));
}

TitledCheckbox& SettingsPanel::AddChoice(std::string_view title, Callback<bool()> isChosen, Callback<void()> choose)
{
    return AddBox(true, title, isChosen, Bind(this, [isChosen, choose] {
        // The box has already flipped itself by now. A click on the chosen one stores nothing, and
        // ShowStates ticks it again.
        if (!isChosen())
            choose();
    }));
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

void SettingsPanel::AddSection(std::string_view title)
{
    rows.push_back({.title = engine::AddLabel(*this, title, font, {.color = Color::FromHex(0xffdf7e)}),
        .line = engine::AddPanel(*this, "LineFade")});
}

Slider& SettingsPanel::AddSlider()
{
    // Needs a title or section as the last row: a row with a box has no title to take the name
    // from.
    const auto slider = New<Slider>();
    slider->SetName(rows.back().title->Text());
    addChild(slider);
    rows.back().slider = slider;
    return *slider;
}

engine::DrawableButton& SettingsPanel::AddButton(std::string_view label, Callback<void()> clicked)
{
    const auto button = engine::AddButton(*this, "Button_SimpleGreen", label);
    button->SetHeight(buttonHeight);
    button->OnClick = std::move(clicked);
    // Layout passes over the buttons of a row with a box, so this too belongs after a title or
    // section.
    rows.back().buttons.push_back(button);
    return *button;
}

// --- Showing

void SettingsPanel::Init()
{
    ShowStates();
    for (const auto& read : sliderReaders)
        read();
    if (twitch)
        ShowTwitchState();
}

void SettingsPanel::Layout(std::int32_t newWidth)
{
    width = newWidth;
    HideToolTip(); // its row may move
    float widestTitle = 0;
    for (const Row& row : rows)
        if (row.slider)
            widestTitle = std::max(widestTitle, row.title->TextWidth());
    // The sliders share one column, right of the widest title that has one. If that is 100 wide,
    // they start at 20 + 100 + 30 = 150, and in a page of 600 each gets 600 - 170 = 430.
    const float sliderX = std::ceil(edge + widestTitle + beforeSlider);

    float y = top;
    for (const Row& row : rows) {
        if (row.box) {
            if (row.isChoice)
                row.box->Layout();
            else
                row.box->LayoutWithin(width - std::int32_t(2 * edge), 0);
            const float titleHeight = row.box->TitleText().TextHeight();
            // The title is centred against its box, so its own Y is taken off to let the text
            // begin at y. Text 20 high beside a box of 26 has a Y of 3, and the row moves up by 3.
            row.box->SetPosition({row.isChoice ? edge + indent : edge, std::floor(y - row.box->TitleText().Y())});
            y += std::ceil(titleHeight) + rowGap;
            continue;
        }
        if (row.line && &row != &rows.front())
            y += rowGap;
        row.title->SetPosition({edge, y});
        if (row.line) {
            row.line->SetWidth(float(width) - 2 * edge);
            row.line->SetPosition({edge, std::ceil(y + row.title->TextHeight()) + 4});
        }
        const float middle = y + row.title->TextHeight() / 2;
        if (row.slider) {
            row.slider->Layout(width - std::int32_t(sliderX + edge), sliderHeight);
            row.slider->SetPosition({sliderX, std::floor(middle - sliderHeight / 2.0f)});
        }
        // Filled from the right edge, so the button added first stands outermost. In a page of
        // 600, buttons 100 and 80 wide land at 480 and 392. Hidden ones take no room.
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
    // Looking up an unknown row would add an empty text. Explain stores one before it adds the
    // event, and RowSelected checks for one.
    toolTipData->BuildFromDescription(explanations[&row], "Verdana14", leastWidth);
    const bool isConsole = engine::IsConsole(); // beside the row, the other choices stay readable
    toolTip->Init(*toolTipData, {.showArrow = !isConsole, .reduceSpacing = true});
    toolTip->Show(*engine::DialogManager::Instance().OverLayer(), row.ScreenBounds(),
        isConsole ? ToolTipPosition::Left : ToolTipPosition::Above, distance);
}

void SettingsPanel::RowSelected(engine::Drawable& selected)
{
    // Goes first, so that a row without an explanation doesn't keep the previous one's tooltip.
    // Switches get none here, even if they have an explanation.
    HideToolTip();
    for (const Row& row : rows)
        if (row.isChoice && row.box == &selected && explanations.Contains(&selected))
            ShowToolTip(selected);
}

void SettingsPanel::HideToolTip()
{
    if (toolTip)
        toolTip->Hide();
}

}
