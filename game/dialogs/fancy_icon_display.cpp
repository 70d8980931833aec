/*
 * Builds and lays out a small card with an icon, texts, an optional picture, an optional line to
 * type into and a row of buttons. Init and the setters change only the parts, and Layout then
 * measures them, stacks them and stores the card's size. SetButtons ends with a Layout at the
 * usual width, so a caller that wants another width calls Layout after it. The choices given to
 * SetButtons serve both clicks and gamepad buttons, and DisableButtons takes the action from both.
 */
#include "game/dialogs/fancy_icon_display.h"

#include "engine/core/gamepad_button.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/gamepad_text_field.h"

namespace game
{

namespace
{

// The icon's own box is 58 - 2 * 4 = 50 units wide, so that the holder shows as a rim of 4 around
// it.
constexpr float iconBox = 58, iconInset = 4; // half of the box stands above the card
constexpr float gap = 5;
constexpr float textFieldHeight = 26, besideField = 4; // a gamepad's selection surrounds the field
constexpr std::int32_t longestEntry = 100;

float UsualTextWidth()
{
    return engine::IsConsole() ? 360 : 290;
}

}

FancyIconDisplay::FancyIconDisplay()
    : background(engine::AddPanel(*this, "ContainerBox2")),
      iconHolder(engine::AddPanel(*this, "AchievementIcon_Container", {0, 0, iconBox, iconBox})),
      icon(engine::AddIcon(*this, "", {iconBox - 2 * iconInset, iconBox - 2 * iconInset})),
      titleText(engine::AddLabel(
          *this, "", "Zhavarr16", {.width = UsualTextWidth(), .align = "center", .color = Color::FromHex(0xFFCF06)})),
      subDescriptionText(engine::AddLabel(
          *this, "", "Zhavarr10", {.width = UsualTextWidth(), .align = "center", .color = Color::White})),
      descriptionText(engine::AddLabel(
          *this, "", "Zhavarr10", {.width = UsualTextWidth(), .align = "center", .color = Color::FromHex(0xFFAA00)}))
{
    if (engine::IsConsole())
        SetFonts("Zhavarr22", "Zhavarr16", "Zhavarr16");
    // The icon covers most of its holder, so it must let clicks through to the holder, which
    // handles them.
    icon->SetMouseEnabled(false);
    background->Events().MouseClick.Add(Bind<&FancyIconDisplay::Clicked>(this));
    iconHolder->Events().MouseClick.Add(Bind<&FancyIconDisplay::Clicked>(this));
}

// Readies the card for another notice. Only the picture of SetContent is removed; buttons and a
// text field stay until they are replaced or removed. Nothing is arranged here, so a Layout has to
// follow.
void FancyIconDisplay::Init(std::int32_t iconID, std::string_view title, std::string_view subDescription,
    std::string_view description, Callback<void()> clicked)
{
    onClick = std::move(clicked);
    if (content)
        content->RemoveFromParent();
    content = nullptr;
    icon->Clear();
    icon->SetGraphicByID(iconID);
    SetTexts(title, subDescription, description);
}

void FancyIconDisplay::SetTexts(std::string_view title, std::string_view subDescription, std::string_view description)
{
    engine::ChangeText(*titleText, title);
    engine::ChangeText(*subDescriptionText, subDescription);
    SetDescription(description);
}

void FancyIconDisplay::SetDescription(std::string_view to)
{
    engine::ChangeText(*descriptionText, to);
}

// The font is given together with a text, so each label gets its present text again.
void FancyIconDisplay::SetFonts(std::string_view title, std::string_view sub, std::string_view description)
{
    const std::pair<engine::Drawable*, std::string_view> fonts[]{
        {titleText, title}, {subDescriptionText, sub}, {descriptionText, description}};
    for (const auto& [text, font] : fonts)
        text->SetText(std::string(text->Text()), font, "center");
}

void FancyIconDisplay::SetColors(const Color& title, const Color& sub, const Color& description)
{
    titleText->SetTint(title);
    subDescriptionText->SetTint(sub);
    descriptionText->SetTint(description);
}

void FancyIconDisplay::SetContent(std::string_view graphic, Vector2 box)
{
    if (content)
        content->RemoveFromParent();
    content = engine::AddIcon(*this, graphic, box);
}

// The other overload removes the old picture and makes an icon of the right box, which then takes
// its graphic by ID.
void FancyIconDisplay::SetContent(std::int32_t graphicID, Vector2 box)
{
    SetContent("", box);
    content->SetGraphicByID(graphicID);
}

// --- Buttons

void FancyIconDisplay::SetButtons(std::vector<Choice> to)
{
    // The choices are kept beside the buttons because OnGamepadButton looks the actions up there.
    choices = std::move(to);
    for (const Ref<engine::DrawableButton>& old : buttons)
        old->RemoveFromParent();
    buttons.clear();
    for (const Choice& choice : choices) {
        buttons.push_back(engine::AddButton(*this, "Button_SimpleGreen", choice.label, {100, 40}));
        buttons.back()->OnClick = choice.action;
        if (engine::IsConsole() && choice.gamepadButton != engine::GamepadButton::None)
            buttons.back()->SetConsoleButton(choice.gamepadButton);
    }
    Layout();
}

// Both halves are needed: without choices OnGamepadButton finds nothing, and the emptied OnClick
// stops the mouse.
void FancyIconDisplay::DisableButtons()
{
    choices.clear();
    for (const Ref<engine::DrawableButton>& button : buttons)
        button->OnClick = Callback<void()>();
}

bool FancyIconDisplay::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // None is refused below, since a choice may have no gamepad button of its own. If two choices
    // share a button, the first one wins.
    const auto chosen = std::ranges::find(choices, button, &Choice::gamepadButton);
    if (mode != engine::GamepadButtonMode::Down || button == engine::GamepadButton::None || chosen == choices.end())
        return false;
    Callback<void()>(chosen->action)(); // a copy: the callback may replace the choices
    return true;
}

// --- A line to type into

void FancyIconDisplay::AddTextField()
{
    if (textField)
        return;
    textField = engine::MakeTextField(longestEntry, "", 3);
    // The first button is looked up when Return is pressed, so buttons set after the field are
    // used too.
    textField->OnEnterPressed = Bind(this, [this] {
        if (!buttons.empty())
            buttons.front()->Clicked();
    });
    addChild(textField);
}

void FancyIconDisplay::EditTextField()
{
    if (!textField)
        return;
    textField->Deactivate(); // else the click on the button that leads here would end the typing
    textField->Activate();
}

void FancyIconDisplay::RemoveTextField()
{
    if (!textField)
        return;
    textField->Deactivate();
    textField->RemoveFromParent();
    textField = nullptr;
}

std::string FancyIconDisplay::TextFieldText() const
{
    return textField ? textField->Text() : std::string();
}

void FancyIconDisplay::SetTextFieldText(std::string_view to)
{
    if (textField)
        textField->SetText(std::string(to));
}

// --- Layout

void FancyIconDisplay::Layout(std::int32_t width, std::int32_t textPadding)
{
    const auto padding = float(textPadding);
    const float textWidth = width < 0 ? UsualTextWidth() : float(width) - 2 * padding;
    for (engine::Drawable* const text : {titleText, subDescriptionText, descriptionText}) {
        text->SetTextAreaWidth(textWidth);
        // The text is set again so that it is fitted to the new width.
        engine::ChangeText(*text, std::string(text->Text()));
    }
    if (textField)
        textField->Layout(textWidth, textFieldHeight);
    // An empty text takes part as null, just like an absent picture or text field.
    const auto shown = [](const Ref<engine::Drawable>& text) { return text->Text().empty() ? nullptr : text.Get(); };
    // The space on top is 29 high, which keeps the texts clear of the lower half of the icon. It
    // is also as wide as the text area, so short texts don't make the card narrower.
    const engine::Arrangement texts = engine::Column(gap,
        {engine::Space({textWidth, iconBox / 2}), shown(titleText), shown(subDescriptionText), content,
            shown(descriptionText), textField ? engine::Space({0, besideField}) : nullptr, textField,
            engine::Row(2 * gap, std::vector<engine::Arrangement>(buttons.begin(), buttons.end()))},
        engine::Across::Middle);
    size = engine::Framed(background, padding, texts).PlaceAt({});
    // The icon is centred on the upper edge, so this needs the size found just above. On a card
    // 310 wide the holder stands at x = (310 - 58) / 2 = 126 and y = -29.
    iconHolder->SetPosition({(size.x - iconBox) / 2, -iconBox / 2});
    icon->SetPosition(iconHolder->Position() + Vector2{iconInset, iconInset});
}

}
