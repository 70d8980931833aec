#pragma once

#include "base/subscriptions.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

// Who a hero is, with his health. It follows him until the next one.
class ConsoleHeroDisplayBox : public engine::Drawable
{
public:
    ConsoleHeroDisplayBox();
    void Init(Hero& hero, bool inEventDialog = false); // events show him as the tables have him
    void Layout(std::int32_t width, std::int32_t height, float scale); // the scale is that of its texts and the hero

private:
    void HealthChanged();
    void ShowHealth();
    void ShowFigure();

    const Ref<engine::Drawable> nameGround, ground, blush, window, figure, frame;
    const Ref<engine::Drawable> name, calling, alignment, itemLevel;
    const Ref<engine::ConsoleSplitProgressBar> health;
    Hero* hero = nullptr;
    bool inEventDialog = false;
    base::Subscriptions listen;
};

}
