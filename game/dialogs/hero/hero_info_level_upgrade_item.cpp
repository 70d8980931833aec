/*
 * Fills a row with the icon of an upgrade, a headline and a description. Init and InitChoice
 * differ in the words that they choose and leave the rest to Show. Show sets the texts before it
 * places anything, because the description's place follows from the height of the headline, and
 * the icon's from the height of both.
 */
#include "game/dialogs/hero/hero_info_level_upgrade_item.h"

#include "base/text.h"
#include "engine/ui/kit.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr float iconSize = 32, gap = 6, textX = iconSize + gap;
const Color gilt = Color::FromHex(0xffdf7e), grey = Color::FromHex(0xa094b8);

}

HeroInfoLevelUpgradeItem::HeroInfoLevelUpgradeItem(float width)
    : LevelWord(game::Text("level_text"_sym, "LEVEL")),
      icon(engine::AddIcon(*this, "", {iconSize, iconSize})),
      description(engine::AddLabel(*this, "", "Verdana11", {.at = {textX, 0}, .width = width - textX})),
      level(engine::AddLabel(*this, "", "Zhavarr16", {.at = {textX, 0}, .width = width - textX}))
{
}

void HeroInfoLevelUpgradeItem::Init(
    const UpgradeDef& upgrade, OstvarsGameController* controller, Hero* hero, std::string_view title)
{
    const std::string special = upgrade.SpecializationName();
    Show(upgrade,
        !title.empty()        ? std::string(title)
            : special.empty() ? upgrade.Name()
                              : special,
        upgrade.GetBaseDescription(controller, hero));
}

void HeroInfoLevelUpgradeItem::InitChoice(const UpgradeDef& option)
{
    Show(option, game::Text("specialization_option"_sym, "Specialization Option"), "");
}

void HeroInfoLevelUpgradeItem::Show(const UpgradeDef& upgrade, std::string_view name, std::string_view words)
{
    icon->SetGraphicByName(upgrade.IconGraphicName());
    icon->SetAlpha(upgrade.IsPurchased ? 1 : 0.6f);
    engine::ChangeText(*level, base::Concat(LevelWord, " ", upgrade.RequiredLevel, " ", name));
    engine::ChangeText(*description, words);
    level->SetTint(upgrade.IsPurchased ? Color::White : grey);
    description->SetTint(upgrade.IsPurchased ? gilt : grey);
    // Has to come before the icon is placed: Height reads this position.
    description->SetY(std::ceil(level->TextHeight()));
    // Centres the icon beside the text: with a height of 50 it starts at 9.
    icon->SetY(std::max(std::floor((Height() - iconSize) / 2), 0.f));
}

// Follows from the texts as Show has placed them, and is never less than the icon, so a text 20
// high still gives 32.
float HeroInfoLevelUpgradeItem::Height() const
{
    return std::max(description->Y() + std::ceil(description->TextHeight()), iconSize);
}

}
