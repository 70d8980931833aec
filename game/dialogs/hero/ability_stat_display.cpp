/*
 * Fills a row of stat boxes from a hero and keeps them up to date. Subclasses hand over their
 * boxes through AddBox, Init writes the values into them, and each change of the shown hero's
 * scores runs Init again with the same settings.
 */
#include "game/dialogs/hero/ability_stat_display.h"

#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/character_sheet_details.h"
#include "game/defs/heroes/hero_def.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"

namespace game
{

std::span<const Symbol> AbilityStats()
{
    return CharacterSheetDetails::StatNames();
}

AbilityStatDisplayBase::AbilityStatDisplayBase()
{
    UserData::Instance().EventDispatcher().HeroAbilityScoreChanged.Add(
        Bind<&AbilityStatDisplayBase::ScoreChanged>(this));
}

void AbilityStatDisplayBase::AddBox(Box box)
{
    // The node is added before the box is moved from.
    addChild(box.node);
    boxes.push_back(std::move(box));
}

void AbilityStatDisplayBase::Init(Hero& shown, bool inEventDialog)
{
    // Only a pointer is kept, for later refreshes, so the hero must outlive its display here.
    hero = &shown;
    isInEventDialog = inEventDialog;
    for (const Box& box : boxes) {
        if (box.stat == "total_ability_score"_sym)
            box.node->SetVisible(!inEventDialog);
        box.contents->Init(box.stat, CharacterSheetDetails::StatShortName(box.stat),
            hero->StatStringFromString(box.stat, inEventDialog ? DefQueryType::Base : DefQueryType::Current),
            hero->StatBonusStringFromString(box.stat), GetMouseOverText(*hero, box.stat));
    }
}

std::string AbilityStatDisplayBase::GetMouseOverText(const Hero& hero, Symbol stat)
{
    constexpr std::int32_t exceptionallyStrong = 7; // hero id
    std::string text = CharacterSheetDetails::StatFullName(stat);
    // One hero has an extra line below the name of this stat.
    if (hero.Def().ID == exceptionallyStrong && stat == "str"_sym)
        text += "\n18/93";
    return text;
}

void AbilityStatDisplayBase::ScoreChanged(std::int32_t heroID)
{
    // There is no hero before the first Init, and the event also tells of other heroes.
    if (hero && hero->Def().ID == heroID)
        Init(*hero, isInEventDialog);
}

}
