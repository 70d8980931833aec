/*
 * Declares a box that keeps one hero's name, level and facts as labels and text groups, the groups
 * being listed in a top and a bottom row. Init takes the controller and the hero, and Layout takes
 * a width. The Show methods are split by fact, the handlers by kind of change: level, name,
 * overwhelm, crit and tags.
 */
#pragma once

#include "base/subscriptions.h"
#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/hero/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// A hero's identity: name, level, and two rows of facts. It follows the hero.
class HeroInfoNameBox : public engine::Drawable
{
public:
    static constexpr float FixedHeight = 146;

    HeroInfoNameBox();
    void Init(OstvarsGameController&, Hero&);
    void Layout(std::int32_t width);

private:
    Ref<HeroInfoNameTextGroup> AddFact(std::vector<HeroInfoNameTextGroup*>& row);
    void ShowName();
    void ShowLevel();
    void ShowCrits();
    void ShowAlignment();
    void ShowOverwhelm();
    void ShowCharacter();
    void PlaceRow(std::span<HeroInfoNameTextGroup* const> row, float left, float width, float bottom);

    void HeroLeveled(Hero&);
    void NameChanged(ActiveCampaignData&, Hero&);
    void OverwhelmChanged(ActiveCampaignData&, Hero*);
    void CritChanged(ActiveCampaignData&, Symbol, IEffectOwner*);
    void TagsChanged(ActiveCampaignData&, Hero&);

    // Const, so it is settled at construction and holds for the box's whole life.
    const bool showsCrits;
    Ref<engine::Drawable> background;
    Ref<engine::Drawable> name;
    Ref<engine::Drawable> levelLabel;
    Ref<engine::Drawable> level;
    // The rows hold plain pointers, which keep no group alive by themselves.
    std::vector<HeroInfoNameTextGroup*> top;
    std::vector<HeroInfoNameTextGroup*> bottom;
    Ref<HeroInfoNameTextGroup> gender, age, alignment, overwhelm;
    Ref<HeroInfoNameTextGroup> critChance, critDamage, race, heroClass, role, affiliation;
    std::int32_t width = 829;
    Hero* hero = nullptr;
    OstvarsGameController* controller = nullptr;
    // Declared last and so destroyed first, before the labels and groups above it.
    base::Subscriptions listen;
};

}
