/*
 * Counts the formation abilities that reach a hero, split into helping and hindering, and draws
 * each count as a column of at most three arrows. Init counts and then calls Layout, which only
 * shows, hides and moves graphics that the constructor has made. A clear box behind the arrows
 * takes the mouse and leads to OnFormationBuffsClicked.
 */
#include "game/dialogs/hero/hero_info_formation_buffs.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/kit.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/source_grouped_effect_key_tracker.h"

namespace game
{

namespace
{

constexpr std::int32_t mostArrows = 3;
constexpr std::int32_t width = 28;
constexpr float step = 14, firstHindering = 25, moreLower = 8;

}

HeroInfoFormationBuffs::HeroInfoFormationBuffs()
    : clickRegion(engine::AddBox(*this, {}, Color::Clear)),
      helping(AddColumn("UIPhone_BuffGreen_", "UIPhone_BuffGreenArrow")),
      hindering(AddColumn("UIPhone_BuffRed_", "UIPhone_BuffRedArrow"))
{
    clickRegion->Events().MouseDown.Add(Bind<&HeroInfoFormationBuffs::Clicked>(this));
}

HeroInfoFormationBuffs::Column HeroInfoFormationBuffs::AddColumn(
    std::string_view moreGraphic, std::string_view arrowGraphic)
{
    Column column;
    for (std::int32_t i = 0; i < mostArrows; ++i)
        column.arrows.push_back(engine::AddGraphic(*this, arrowGraphic));
    column.more = engine::AddGraphic(*this, moreGraphic);
    // The arrows lie above the click region, so they must let the mouse through to it.
    for (const Ref<Drawable>& arrow : column.arrows)
        arrow->SetMouseEnabled(false);
    column.more->SetMouseEnabled(false);
    return column;
}

void HeroInfoFormationBuffs::Init(Hero& hero)
{
    const std::vector<Effect*> abilities = hero.IncomingFormationAbilities().Sources();
    hasFormationBuffs = !abilities.empty();
    helping.count = hindering.count = 0;
    // Whatever is not a Debuff counts as helping.
    for (const Effect* const ability : abilities)
        ++(ability->GetBuffOrDebuffOn(hero) == EffectBuffType::Debuff ? hindering : helping).count;
    Layout();
}

void HeroInfoFormationBuffs::Layout()
{
    // Arranges one column and returns the height of its visible arrows. A negative step builds
    // upwards: with 5 abilities and a step of -14 the arrows stand at 0, -14 and -28, and the sign
    // for more at -42.
    const auto place = [](const Column& column, float first, float each) {
        const std::int32_t shown = std::min(column.count, mostArrows);
        for (std::int32_t i = 0; i < mostArrows; ++i) {
            column.arrows[std::size_t(i)]->SetVisible(i < shown);
            column.arrows[std::size_t(i)]->SetY(first + each * float(i));
        }
        column.more->SetVisible(column.count > mostArrows);
        column.more->SetPosition({std::floor((width - column.more->Width()) / 2), first + each * float(shown)});
        return float(shown) * column.arrows.front()->Height();
    };
    const float upwards = place(helping, 0, -step), downwards = place(hindering, firstHindering, step);
    // This doesn't add up over several calls, since place has just set the position anew.
    hindering.more->SetY(hindering.more->Y() + moreLower);
    clickRegion->Sprite().SetAsBox(width, std::int32_t(upwards + downwards), Color::Clear);
    clickRegion->SetY(-std::floor(upwards / 2));
}

}
