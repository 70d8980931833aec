/*
 * Draws a card with the large figure of a hero and four lines of text. The constructor makes the
 * parts empty; Init fills them and can be called again for another hero, as it sets each of them
 * anew. Name, calling, alignment and figure come from the hero's base definition, and the health
 * from the hero himself if he has any.
 */
#include "game/dialogs/event/large_hero_display_box.h"

#include "base/text.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_def.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr Vector2 feet{113, 282};
constexpr float heroScale = 1.25f, nameY = 11, healthY = 302;

}

LargeHeroDisplayBox::LargeHeroDisplayBox()
{
    engine::AddGraphic(*this, "LargeHeroDisplay_Container");
    figure = engine::AddGraphic(*this, "", feet);
    figure->SetScale(heroScale);
    figure->UseRealTime = true;
    figure->SetMouseEnabled(false);
    figure->SetMouseChildren(false);
    const auto addLine = [&](float y, std::string_view font, Color colour) {
        return engine::AddLabel(*this, "", font,
            {.at = {0, y}, .width = FixedSize.x, .align = "center", .outlined = true, .color = colour});
    };
    name = addLine(nameY, "Zhavarr22", Color::FromHex(0xff9c7c));
    // This line and the next start at 0, over each other; Init stacks them under the name once
    // their texts are set.
    calling = addLine(0, "Zhavarr16", engine::LabelLook().color);
    alignment = addLine(0, "Zhavarr14", Color::FromHex(0xcdbfe0));
    health = addLine(healthY, "Zhavarr14", engine::LabelLook().color);
}

void LargeHeroDisplayBox::Init(Hero& hero)
{
    const HeroDef& shown = hero.Def().GetQueryHeroDef(DefQueryType::Base);
    const CharacterSheetDetails& details = shown.CharacterDetails;
    engine::ChangeText(*name, shown.Name());
    engine::ChangeText(*calling, base::Concat(details.Race, " ", details.Class));
    engine::ChangeText(*alignment, details.Alignment);
    engine::Column(0, {name, calling, alignment}).PlaceAt({0, nameY}); // long names have two lines
    // A hero outside of all parties has no health yet.
    const double most = hero.MaxHealth() > 0 ? hero.MaxHealth() : shown.BaseHealth;
    engine::ChangeText(*health, base::Concat(engine::Utils::FormatBigNumber(most), " ", game::Text("hp"_sym, "HP")));
    figure->LoadFromGraphicID(shown.GraphicLarge());
    // Reckoned from feet each time, so the offsets of successive heroes don't add up.
    figure->SetPosition(feet + shown.LargeDisplayOffset);
    figure->gotoAndPlay(0);
}

}
