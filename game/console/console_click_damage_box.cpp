/*
 * Turns the parts made by the base class into a large picture with three lines of text beside it,
 * sized from the height alone and fitted again after each layout and each change of the button
 * states.
 */
#include "game/console/console_click_damage_box.h"

#include "engine/core/util/utils_font.h"
#include "game/game_text.h"

namespace game
{

ConsoleClickDamageBox::ConsoleClickDamageBox(OstvarsGameController* controller) : ClickDamageBox(controller)
{
    // Whatever the base constructor attached goes; of its parts, just these four come back.
    RemoveAllChildren();
    for (engine::Drawable* const part :
        std::initializer_list<engine::Drawable*>{iconGraphic, titleText, lvlText, dmgText})
        addChild(part);
    dmgText->SetTint({1, 0.78431374f, 0, 1});
}

void ConsoleClickDamageBox::SetButtonStatesAndLevelUpText(Quad gold)
{
    ClickDamageBox::SetButtonStatesAndLevelUpText(gold);
    PlaceTexts();
}

void ConsoleClickDamageBox::Layout(std::int32_t, std::int32_t toHeight)
{
    height = toHeight;
    iconGraphic->SetSize(float(height), float(height), 10);
    iconGraphic->SetPosition({});
    PlaceTexts();
}

void ConsoleClickDamageBox::PlaceTexts()
{
    const float scale = float(height) / BaseHeight, room = std::floor(180 * scale), left = 20 * scale + float(height);
    titleText->SetText(game::Text("spell_damage"_sym, "Spell Damage"), "Zhavarr36");
    float y = std::floor((float(height) - room) / 2);
    // The lines share the room: at height 292 it is 180, so the title is given 90 and the others
    // 45 each, from y = 56 down.
    for (const auto& [text, part] : {std::pair(titleText, 2.f), std::pair(lvlText, 4.f), std::pair(dmgText, 4.f)}) {
        text->SetTextAreaWidth(std::floor(360 * scale));
        text->SetText(
            std::string(text->Text()), {}, room / part, engine::Utils::GetFontList("Zhavarr36", "Zhavarr9"), "center");
        text->SetPosition({left, y});
        y += text->TextHeight() + (text == titleText ? 2 * scale : 0);
    }
}

}
