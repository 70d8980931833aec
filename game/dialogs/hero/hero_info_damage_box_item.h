#pragma once

#include "base/subscriptions.h"
#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// One attack of a hero: name, damage, cooldown and what it does; a lock when he has none.
class HeroInfoDamageBoxItem : public engine::Drawable
{
public:
    HeroInfoDamageBoxItem();
    void Init(OstvarsGameController&, Hero&, AttackDef*, std::string_view title);
    virtual void Layout(std::int32_t width, std::int32_t height);
    // Between them it follows the hero's attack and damage.
    void AddListeners();
    void RemoveListeners();

protected:
    Ref<engine::Drawable> background;
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> attackName;
    Ref<engine::Drawable> stats;
    Ref<engine::Drawable> description;
    Ref<engine::Drawable> miss;

private:
    void ShowDamageTypes();
    void ShowStats();
    void ShowMissChance();
    void Refresh();
    void AttackChanged(ActiveCampaignData&, Hero&, AttackDef*);
    void UltimateChanged(ActiveCampaignData&, Hero&, AttackDef*);

    Ref<engine::Drawable> lock;
    std::vector<Ref<engine::Drawable>> damageTypes;
    OstvarsGameController* controller = nullptr;
    Weak<Hero> hero;
    Ref<AttackDef> attack;
    std::int32_t width = 165;
    std::int32_t height = 150;
    base::Subscriptions listen;
};

}
