/*
 * Draws a clickable plate for one kind of quests and reports clicks to its owner. The constructor
 * builds the parts once; Init then fills them for a kind, so a button can be used again for
 * another one. Mouse and gamepad both end in OnClick, which doesn't change the look by itself: the
 * owner answers with SetSelected. ShowState derives the colours from the selection and the mouse.
 */
#include "game/dialogs/seasons/season_quest_type_button.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/core/util/utils_font.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"
#include "game/dialogs/collections/simple_square.h"
#include "game/dialogs/seasons/season_colors.h"

namespace game
{

namespace
{

constexpr float inset = 5, tileWidth = 86, iconSize = 62;
constexpr float textLeft = 104, textEnd = SeasonQuestTypeButton::size.x - 38;
constexpr float ribbonLeft = SeasonQuestTypeButton::size.x - 66, ribbonWidth = 32;
constexpr std::int32_t promptSize = 24;

}

// The time label is made in the initialiser list, as the countdown needs it, so it is a child
// already when the background comes; index 0 puts the background behind it.
SeasonQuestTypeButton::SeasonQuestTypeButton()
    : background(New<SimpleSquare>()),
      timeLeft(engine::AddLabel(*this, "", "Verdana12", {.color = SeasonColors::Pale})),
      countdown(*timeLeft)
{
    addChildAt(background, 0);
    background->SetSize(std::int32_t(size.x), std::int32_t(size.y));
    background->OnClick = Bind<&SeasonQuestTypeButton::Clicked>(this);
    background->OnMouseIn = Bind<&SeasonQuestTypeButton::Entered>(this);
    background->OnMouseOut = Bind<&SeasonQuestTypeButton::Left>(this);
    tile = engine::AddPanel(*this, "UI_NumberPlate", {inset, inset, tileWidth, size.y - 2 * inset});
    // Centred on the tile: 5 + (86 - 62) / 2 = 17 across and (92 - 62) / 2 = 15 down.
    icon = engine::AddIcon(
        *this, "", {iconSize, iconSize}, {inset + (tileWidth - iconSize) / 2, std::floor((size.y - iconSize) / 2)});
    title = engine::AddLabel(*this, "", "Zhavarr20", {.outlined = true});
    hourglass = engine::AddIcon(*this, "Icon_Prestige", {22, 22});
    arrow = engine::AddIcon(*this, "UI_AdventureItemBox_Arrow", {20, 20}, {size.x - 30, std::floor((size.y - 20) / 2)});
    ribbon = engine::AddGraphic(*this, "Seasons_Ribbon", {ribbonLeft - 2, -4});
    count = engine::AddLabel(*this, "", "Zhavarr16", {.align = "center", .color = Color::FromHex(0x35203F)});
    count->SetTextAreaWidth(ribbonWidth);
    count->SetPosition({ribbonLeft, 2});
    for (engine::Drawable* const part :
        std::initializer_list<engine::Drawable*>{tile, icon, hourglass, arrow, ribbon}) // clicks go to the background
        part->SetMouseEnabled(false);
    countdown.Format = &CountdownText::InWords;
    // Elsewhere prompt stays null, which SetPrompt and ShowState test for.
    if (!engine::IsConsole())
        return;
    arrow->SetVisible(false);
    prompt = New<engine::ConsoleButton>();
    prompt->SetPosition({size.x - 32, (size.y - promptSize) / 2});
    addChild(prompt);
}

void SeasonQuestTypeButton::Init(const SeasonQuestTypeKey& key, const Look& look)
{
    kind = key;
    background->SetFillColour(SeasonColors::Shaded(look.color), SeasonColors::Deep, true);
    tile->SetTint(look.color);
    icon->Clear();
    icon->SetGraphicByID(look.graphicID);
    hourglass->SetVisible(look.timeLeft.has_value());
    timeLeft->SetVisible(look.timeLeft.has_value());
    // A button that was used before may still count down for its last kind, even if the new one
    // has no time.
    countdown.Stop();
    if (look.timeLeft)
        countdown.Init(*look.timeLeft, "$time");
    title->SetTextAreaWidth(textEnd - textLeft);
    engine::ChangeText(*title, look.title);
    title->ScaleTextToFit(textEnd - textLeft, look.timeLeft ? 34.f : 56.f, engine::Utils::GetFontList("Zhavarr20"));
    // The column settles the heights; its area has no width, so the left edges are set afterwards.
    // The time starts at 104 + 28 = 132, after the hourglass of 22 and the gap of 6.
    engine::Column(4, {title, engine::Row(6, {hourglass, timeLeft})}).PlaceInMiddleOf({textLeft, 0, 0, size.y});
    title->SetX(textLeft);
    hourglass->SetX(textLeft);
    timeLeft->SetX(textLeft + 28);
    // Back to a plain state, so a count or another prompt must be set after Init.
    SetIncompleteQuests(0);
    SetPrompt(engine::GamepadButton::A);
    SetSelected(false);
}

void SeasonQuestTypeButton::SetIncompleteQuests(std::int32_t to)
{
    ribbon->SetVisible(to > 0);
    count->SetVisible(to > 0);
    engine::ChangeText(*count, base::Concat(to));
}

void SeasonQuestTypeButton::SetPrompt(engine::GamepadButton button)
{
    if (prompt)
        prompt->Init(engine::ConsoleButtonData(button, "$", "Zhavarr20", promptSize));
}

// --- State

void SeasonQuestTypeButton::SetSelected(bool to)
{
    // Whether the mouse is over the button isn't stored, so it is drawn as not pointed at until
    // the mouse enters again.
    isSelected = to;
    ShowState(false);
}

void SeasonQuestTypeButton::Entered()
{
    ShowState(true);
}

void SeasonQuestTypeButton::Left()
{
    ShowState(false);
}

void SeasonQuestTypeButton::ShowState(bool isPointedAt)
{
    const bool isLit = isSelected || isPointedAt;
    // Selection wins over the mouse; the arrow below follows the selection alone.
    background->SetBorderColour(isSelected ? SeasonColors::Honey
            : isPointedAt                  ? SeasonColors::Pale
                                           : SeasonColors::Line);
    arrow->SetTint(isSelected ? SeasonColors::Honey : SeasonColors::Pale);
    if (prompt)
        prompt->SetVisible(isSelected);
    icon->SetAlpha(isLit ? 1 : 0.9f);
    title->SetAlpha(isLit ? 1 : 0.9f);
}

bool SeasonQuestTypeButton::OnGamepadSelectionChanged(bool selected)
{
    // Moving onto the button chooses its kind at once, without a press; moving away changes
    // nothing here.
    if (selected)
        Clicked();
    return true; // the usual ring shows it
}

}
