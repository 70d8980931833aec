#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/dialogs/hero/forward.h"
#include "game/names.h"

namespace engine
{
class ProgressBar;
}

namespace game
{

// Shows similar upgrades of a hero in one row: what they do together, and how many of them he has.
class HeroInfoUpgradeCombined : public engine::Drawable
{
public:
    HeroInfoUpgradeCombined();
    bool SaysMax = true; // when he has all; else they are still counted. Set it before Init
    void Init(OstvarsGameController&, Hero&, const ValdrunInfoGroupUpgrade&);
    void Layout(float width, float barHeight);
    float Height() const override { return height; }

private:
    Ref<engine::Drawable> name;
    Ref<engine::Drawable> description;
    Ref<engine::ProgressBar> bar;
    float height = 0;
};

}
