/*
 * Draws one card of 180 x 200: a backdrop for the place, the familiar over it, a name, a task mark
 * and up to two lines of prompts. The constructor builds the layers once; Init() then stores an
 * entry and brings each layer in line with it, through ShowPlace() and ShowPrompts(). A change of
 * selection reruns ShowPrompts() alone. Presses run the callbacks of the stored entry, so whoever
 * fills the entry decides what a press does.
 */
#include "game/console/panels/familiars/console_familiar_card.h"

#include "engine/core/gamepad_button.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/cropped_console_portrait.h"
#include "game/console/menu/console_look.h"
#include "game/defs/items/familiar_def.h"

namespace game
{

using engine::GamepadButton;

namespace
{

constexpr Vector2 size = ConsoleFamiliarCard::CardSize;
constexpr float edge = 5, margin = 10, pictureSize = 96, taskSize = 34, familiarScale = 1.5f;
constexpr float nameHeight = 46, shadeHeight = 66, lastLine = 166, lineHeight = 28;
constexpr Vector2 middle{size.x / 2, 108};
constexpr std::string_view marks = "UI_FamiliarTypeIcon";

}

ConsoleFamiliarCard::ConsoleFamiliarCard()
    : portrait(New<engine::CroppedConsolePortrait>()),
      picture(New<engine::UniformScaledGraphic>(pictureSize, pictureSize, 4)),
      familiar(New<engine::Drawable>()),
      note(New<engine::ConsoleButton>()),
      pressPrompt(New<engine::ConsoleButton>()),
      skinPrompt(New<engine::ConsoleButton>())
{
    // The order of adding is the order of drawing, from back to front: backdrop, familiar, shades,
    // border, then marks and text. A layer added elsewhere in this sequence would cover, or be
    // covered by, the wrong ones.
    engine::AddPanel(*this, "UI_ValdrunBG", {2, 2, size.x - 4, size.y - 4});
    addChild(portrait);
    portrait->SetPosition({edge, edge});
    portrait->Layout(std::int32_t(size.x - 2 * edge), std::int32_t(size.y - 2 * edge), 1);
    addChild(picture);
    picture->SetPosition(middle - Vector2{pictureSize, pictureSize} / 2);
    addChild(familiar);
    familiar->SetPosition(middle);
    familiar->SetScale(familiarScale);
    const Vector2 shaded{size.x - 2 * edge, shadeHeight};
    for (const bool isAbove : {true, false}) {
        // The two alphas add up to 0.8, so each band is dark at the card's outer edge and clear
        // towards the middle. That keeps the name and the prompts readable over a bright portrait.
        // The lower band starts at 200 - 5 - 66 = 129.
        const Color below{0, 0, 0, isAbove ? 0.f : 0.8f}, above{0, 0, 0, 0.8f - below.a};
        const auto shade = engine::AddBox(*this, {}, Color::Black);
        shade->Sprite().SetAsBox(std::int32_t(shaded.x), std::int32_t(shaded.y), below, above);
        shade->SetPosition({edge, isAbove ? edge : size.y - edge - shaded.y});
    }
    frame = engine::AddPanel(*this, "UI_ValdrunBorder", {0, 0, size.x, size.y});
    task = engine::AddIcon(*this, "", {taskSize, taskSize}, {size.x - margin - taskSize, middle.y - taskSize / 2});
    name = engine::AddLabel(*this, "", "Zhavarr18",
        {.at = {margin, margin}, .width = size.x - 2 * margin, .align = "center", .outlined = true});
    for (engine::Drawable* const line : std::initializer_list<engine::Drawable*>{note, pressPrompt, skinPrompt})
        addChild(line);
}

void ConsoleFamiliarCard::Init(ConsoleFamiliarEntry to)
{
    // Has to be compared before the entry is replaced. A refresh with the same familiar then
    // leaves its animation running instead of restarting it from the first frame.
    const bool isOther = to.FamiliarGraphicID != entry.FamiliarGraphicID;
    entry = std::move(to);
    SetName(entry.Name);
    name->SetText(entry.Name, size.x - 2 * margin, nameHeight, {"Zhavarr18", "Zhavarr16", "Zhavarr14"}, "center");
    familiar->SetVisible(entry.FamiliarGraphicID > 0);
    if (isOther && entry.FamiliarGraphicID > 0) {
        familiar->LoadFromGraphicID(entry.FamiliarGraphicID);
        familiar->gotoAndPlay(1);
    }
    familiar->SetGreyscale(entry.IsAway);
    task->SetVisible(entry.Task.has_value());
    if (entry.Task)
        task->SetGraphicByName(marks, FamiliarDef::GetIconFrame(*entry.Task));
    // Comes after the familiar's visibility is set, because ShowPlace() reads it to decide how far
    // to dim the backdrop.
    ShowPlace();
    ShowPrompts();
}

// Dimmed behind the familiar that works there.
void ConsoleFamiliarCard::ShowPlace()
{
    const bool isTaken = familiar->Visible();
    portrait->SetVisible(entry.PortraitID > 0);
    portrait->SetAlpha(isTaken ? 0.5f : 1);
    portrait->SetGraphicByID(entry.PortraitID);
    // A portrait wins over a picture, and a PictureID wins over the mark of the place. With none
    // of the three, just the panel is left as backdrop.
    picture->SetVisible(!portrait->Visible() && (entry.PictureID > 0 || entry.Place));
    picture->SetAlpha(isTaken ? 0.25f : 1);
    if (entry.PictureID > 0)
        picture->SetGraphicByID(entry.PictureID);
    else if (entry.Place)
        picture->SetGraphicByName(marks, FamiliarDef::GetIconFrame(*entry.Place));
}

void ConsoleFamiliarCard::ShowPrompts()
{
    frame->SetSequence(isSelected ? 1 : 0);
    name->SetTint(isSelected ? Color::White : ConsoleLook::Pale);
    // Lines are stacked upwards from the bottom. With both prompts wanted, the press prompt stands
    // at 166 and the skin prompt at 166 - 28 = 138; a line that isn't shown takes no room, so a
    // skin prompt alone stands at 166.
    float y = lastLine;
    const auto show = [&](engine::ConsoleButton& line, bool isWanted, GamepadButton button, std::string_view text) {
        line.SetVisible(isWanted && !text.empty());
        if (!line.Visible())
            return;
        line.SetScale(1);
        line.Init(engine::ConsoleButtonData(button, text, "Zhavarr18", std::int32_t(lineHeight) - 4));
        line.SetScale(std::min(1.f, (size.x - 2 * margin) / line.Width())); // some languages need more room
        line.SetPosition({std::floor((size.x - line.Width()) / 2), y});
        y -= lineHeight;
    };
    show(*note, !isSelected, GamepadButton::A, entry.Note);
    show(*pressPrompt, isSelected, GamepadButton::A, entry.PressPrompt);
    show(*skinPrompt, isSelected, GamepadButton::X, entry.SkinPrompt);
}

// --- Gamepad

bool ConsoleFamiliarCard::OnGamepadSelectionChanged(bool selected)
{
    isSelected = selected;
    ShowPrompts();
    return true;
}

bool ConsoleFamiliarCard::OnGamepadButton(GamepadButton button, engine::GamepadButtonMode mode)
{
    const Callback<void()> action
        = button == GamepadButton::A ? entry.OnPressed : entry.OnSkin; // a copy: the callback may replace the entry
    // False tells the caller that the press wasn't used here, which includes A or X without a
    // callback.
    if (mode != engine::GamepadButtonMode::Down || (button != GamepadButton::A && button != GamepadButton::X)
        || !action)
        return false;
    // A held button that repeats is still reported as used, but doesn't run the action again.
    if (!engine::GamepadManager::Instance().IsRepeatedButtonHold())
        action();
    return true;
}

}
