/*
 * Draws a hero's portrait in a square frame whose border tells a rarity. Both Init overloads go
 * through Show: a HeroDef gets the border of Trash, a Hero that of his minimum loot rarity. Show
 * also hides the checkmark, so MarkComplete has to follow Init.
 */
#include "game/dialogs/collections/hero_rarity_box.h"

#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/rarity.h"
#include "game/dialogs/collections/checkmark.h"
#include "game/dialogs/collections/collection_colors.h"
#include "game/dialogs/collections/simple_square.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr std::int32_t checkSize = 32;
constexpr float inset = 3; // of the portrait, whose corners the frame hides

}

HeroRarityBox::HeroRarityBox() : frame(New<SimpleSquare>()), checkmark(New<Checkmark>(checkSize))
{
    addChild(frame);
    frame->SetFillColour(CollectionColors::BoxFillRed, CollectionColors::Deep);
    portrait = New<engine::UniformScaledGraphic>();
    portrait->SetMouseEnabled(false);
    // The portrait goes into the frame, below its line, so that the border covers the portrait's
    // corners.
    frame->AddBelowLine(*portrait);
    addChild(checkmark);
    checkmark->SetMouseEnabled(false);
}

void HeroRarityBox::Show(const HeroDef& hero, Rarity rarity)
{
    checkmark->SetVisible(false);
    frame->SetBorderColour(UIConstants::RarityColors::GetRarityColor(std::int32_t(rarity)));
    portrait->Clear();
    portrait->SetGraphicByID(hero.PortraitGraphic);
}

void HeroRarityBox::Init(HeroDef& hero)
{
    Show(hero, Rarity::Trash);
}

void HeroRarityBox::Init(Hero& hero)
{
    Show(hero.Def(), hero.GetHeroMinLootRarity());
}

void HeroRarityBox::SetSize(std::int32_t size)
{
    frame->SetSize(size, size);
    portrait->SetSize(float(size) - 2 * inset, float(size) - 2 * inset, 4);
    portrait->SetPosition({inset, inset});
    // The checkmark keeps its 32 at every size and ends at the frame's right edge: in a box of 90
    // it starts at 58.
    checkmark->SetPosition({float(size - checkSize), 0});
}

void HeroRarityBox::MarkComplete()
{
    checkmark->SetVisible(true);
}

float HeroRarityBox::Width() const
{
    return frame->Width();
}

}
