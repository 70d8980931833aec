/*
 * Shows the first of a hero's next upgrades in a bordered box, with its level in the title and an
 * icon beside the description. Init fills in the texts and the icon frame; Layout then chooses
 * fonts and centres things by their measured sizes, so it has to run after Init. The box doesn't
 * listen for events or remember its size, so its owner repeats both calls when the hero's upgrades
 * change.
 */
#include "game/console/console_hero_next_upgrade_item.h"

#include "base/text.h"
#include "engine/core/util/utils_font.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr float border = 4, padding = 5, iconPart = 0.2f; // of the width

}

ConsoleHeroNextUpgradeItem::ConsoleHeroNextUpgradeItem()
    : background(engine::AddPanel(*this, "ConsoleBorder")),
      separators{engine::AddGraphic(*this, "ConsoleSeperatorLine"), engine::AddGraphic(*this, "ConsoleSeperatorLine")},
      title(engine::AddLabel(*this, "", "Zhavarr12", {.align = "center", .color = {1, 1, 0.6f, 1}})),
      text(engine::AddLabel(*this, "", "Verdana12", {.color = {1, 0.92156863f, 0.015686275f, 1}})),
      icon(engine::AddGraphic(*this, "UI_UpgradeIcon"))
{
}

void ConsoleHeroNextUpgradeItem::Init(OstvarsGameController& controller, Hero& hero)
{
    const std::vector<UpgradeDef*> next = hero.GetNextUpgrades(controller.GameInstance());
    icon->SetVisible(!next.empty());
    // With nothing left to buy, the old description is cleared and the icon stays hidden.
    if (next.empty()) {
        engine::ChangeText(*title, base::ToUpper(game::Text("no_more_upgrades"_sym, "NO MORE UPGRADES")));
        return engine::ChangeText(*text, "");
    }
    const UpgradeDef& upgrade = *next.front();
    icon->gotoAndStop(upgrade.ConsoleIconSequenceFrame());
    // For level 50 the English title reads NEXT UPGRADE (LVL 50):.
    engine::ChangeText(*title,
        base::Concat(
            base::ToUpper(game::Text("next_upgrade"_sym, "NEXT UPGRADE")), " (LVL ", upgrade.RequiredLevel, "):"));
    engine::ChangeText(*text,
        upgrade.IsSpecialization() ? game::Text("choose_specialization"_sym, "Choose Specialization")
                                   : upgrade.GetBaseDescription(&controller, &hero));
}

void ConsoleHeroNextUpgradeItem::Layout(std::int32_t toWidth, std::int32_t toHeight)
{
    const auto width = float(toWidth), height = float(toHeight);
    const bool isLarge = engine::EngineSettings::Instance().ScreenHeight >= 1080;
    background->SetWidth(width);
    background->SetHeight(height);
    title->SetTextAreaWidth(width - 2 * border);
    // Sets the font before the height is measured for the lower separator.
    title->SetText(std::string(title->Text()), isLarge ? "Zhavarr18" : "Zhavarr12", "center");
    title->SetPosition({border, border + 2 * padding});
    const float top = title->Y() + title->TextHeight() + padding;
    for (engine::Drawable* const line : {separators[0].Get(), separators[1].Get()}) {
        line->SetScaleX(width / 2 / std::max(1.f, line->OriginalWidth()));
        line->SetPosition({(width - line->Width()) / 2, line == separators[0] ? border + padding : top});
    }
    // At width 388 the icon column is 77.6 wide and the text gets 302.4.
    const float left = width * iconPart, room = height - border - top - padding;
    text->SetTextAreaWidth(width - left - 2 * border);
    text->ScaleTextToFit({}, room, engine::Utils::GetFontList(isLarge ? "Verdana14" : "Verdana9", "Verdana7"));
    // The text is centred in the room below the title: 40 high in a room of 100, it starts 30
    // down.
    text->SetPosition({left, top + padding + (room - text->TextHeight()) / 2});
    // Shrinks a wide icon to its column but doesn't enlarge a small one: 100 wide in 69.6 gives a
    // scale of 0.696.
    icon->SetScale(std::min(1.f, (left - 2 * border) / std::max(1.f, icon->OriginalWidth())));
    icon->SetPosition({(left - icon->Width()) / 2, text->Y() + (text->TextHeight() - icon->Height()) / 2});
}

}
