#pragma once

#include "game/battle/heroes/forward.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/battle/monsters/do_t_manager.h"
#include "game/names.h"

namespace game
{

// Burns and poisons on a hero, a field of it. With each entry stands the graphic that the hero shows meanwhile.
class HeroDoTManager : public DoTManager<std::optional<OverlaySource>>
{
public:
    explicit HeroDoTManager(Hero& hero) : hero(hero) { }

private:
    using Entry = DamageOverTime<std::optional<OverlaySource>>;
    bool IsAlive() const override;
    void DoDamage(DamageOverTimeData&, Quad amount, IEffectSource*) override;
    void Added(Entry&) override;
    void Removed(Entry&) override;

    Hero& hero;
};

}
