/*
 * Turns a list of hero IDs into animated figures and hands them to an Arc, which puts them in
 * place. Init collects the figures, and Layout scales and places what Init has collected, so Init
 * has to come first. Both work on the same list, which a new Init empties before it fills it
 * again.
 */
#include "game/dialogs/shop/hero_fan.h"

#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/widgets/arc.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"

namespace game
{

HeroFan::HeroFan() : arc(New<Arc>())
{
    addChild(arc);
}

void HeroFan::Init(std::span<const std::int32_t> heroIDs, Missing missing)
{
    Clear();
    for (const std::int32_t id : heroIDs) {
        HeroDef* const hero = OstvarsGameDataSet::Instance().GetHeroDefByID(id);
        if (!hero)
            continue;
        const HeroDef& base = hero->GetQueryHeroDef(DefQueryType::Base);
        const Hero* const owned = UserData::Instance().HeroHandler().GetHeroByID(id);
        // With Missing::Alive ownership doesn't matter and the figure stands. Otherwise a hero
        // without an entry in the user's data counts as missing, just like one whose entry has
        // Owned unset; the null check has to come before that read.
        const bool isAlive = missing == Missing::Alive || (owned && owned->Owned);
        const Ref<engine::Drawable>& figure = figures.emplace_back(New<engine::Drawable>());
        figure->LoadFromGraphicID(base.GraphicLarge());
        figure->SetSequence(isAlive ? base.AnimationFrames.Idle() : base.AnimationFrames.KOed());
        figure->SetGreyscale(!isAlive);
        figure->SetFlattenedAlpha(!isAlive);
        figure->SetAlpha(isAlive ? 1 : 0.4f);
        figure->UseRealTime = true;
        figure->gotoAndPlay(0);
    }
    arc->Init(figures);
}

void HeroFan::Layout(float scale)
{
    constexpr float radius = 400, degreesStep = 12;
    for (const Ref<engine::Drawable>& figure : figures)
        figure->SetScale(scale);
    arc->Layout(radius * scale, degreesStep, true, false);
    if (figures.size() % 2 == 0) // the first one stands right of the middle, not left
        for (const Ref<engine::Drawable>& figure : figures)
            figure->SetXYUnrounded(-figure->X(), figure->Y());
}

void HeroFan::Clear()
{
    arc->Clear();
    figures.clear();
}

}
