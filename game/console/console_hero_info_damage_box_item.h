#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// A hero's base attack: what it deals, its part of the party's damage, and what it does.
class ConsoleHeroInfoDamageBoxItem : public engine::Drawable
{
public:
    ConsoleHeroInfoDamageBoxItem();
    void Init(OstvarsGameController& of, Hero& whose);
    void Layout(std::int32_t width, std::int32_t height);

private:
    void HeroAttackChanged(ActiveCampaignData&, Hero& changed);
    void ShowDamageTypes(const AttackDef* attack);
    double PartOfDamage() const; // percent

    const Ref<engine::Drawable> background;
    const std::array<Ref<engine::Drawable>, 2> separators; // above and below the name
    const Ref<engine::Drawable> name, stats, part, cooldown, description;
    const Ref<engine::UniformScaledGraphic> cooldownIcon;
    std::vector<Ref<engine::UniformScaledGraphic>> damageTypes;
    OstvarsGameController* controller = nullptr;
    Hero* hero = nullptr;
    Vector2 size;
};

}
