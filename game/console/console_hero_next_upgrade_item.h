#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

// The effect and level of a hero's next upgrade.
class ConsoleHeroNextUpgradeItem : public engine::Drawable
{
public:
    ConsoleHeroNextUpgradeItem();
    void Init(OstvarsGameController&, Hero&);
    void Layout(std::int32_t width, std::int32_t height);

private:
    Ref<engine::Drawable> background;
    std::array<Ref<engine::Drawable>, 2> separators; // above and below the title
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> text;
    Ref<engine::Drawable> icon;
};

}
