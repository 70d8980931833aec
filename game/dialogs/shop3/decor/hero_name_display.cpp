/*
 * Shows a hero's portrait with the name to its right, in a box that becomes clickable once Init
 * has given it a hero. HeroID stays readable for whoever handles the click, and Clear sets it back
 * to -1.
 */
#include "game/dialogs/shop3/decor/hero_name_display.h"

#include "engine/display/scaling_text.h"
#include "engine/ui/kit.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"

namespace game
{

HeroNameDisplay::HeroNameDisplay()
    : portrait(engine::AddIcon(Content(), "", {40, 40})),
      name(New<engine::ScalingText>())
{
    Content().addChild(name);
}

void HeroNameDisplay::Init(std::int32_t heroID)
{
    HeroID = heroID;
    SetClickable(true);
    if (const HeroDef* const hero = OstvarsGameDataSet::Instance().GetHeroDefByID(heroID)) {
        portrait->SetGraphicByID(hero->PortraitGraphic);
        name->SetText(hero->Name(), "Zhavarr16", "center");
    }
}

void HeroNameDisplay::Layout(float width, float height, float scale)
{
    constexpr float gap = 4;
    Box::Layout(width, height, scale);
    portrait->SetSize(ContentHeight, ContentHeight, 4);
    // The portrait's room is a square as high as the content: with 200 by 40, the name starts at
    // 44 and gets 152.
    const float x = ContentHeight + gap;
    name->LayoutSize(ContentWidth - gap - x, ContentHeight, "center");
    name->SetPosition({x, (ContentHeight - name->TextHeight()) / 2});
}

void HeroNameDisplay::Clear()
{
    Box::Clear();
    HeroID = -1;
    portrait->Clear();
    name->Clear();
}

}
