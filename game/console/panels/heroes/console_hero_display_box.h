#pragma once

#include "base/subscriptions.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace game
{

// A hero's name and health.
class ConsoleHeroDisplayBox : public engine::Drawable
{
public:
    ConsoleHeroDisplayBox();
    bool TellsGenderAndAge = false; // set it before Init
    static std::string AgeOf(const Hero& hero);
    // Follows him until the next one or Clear. Events show him as the tables have him, and follow only his
    // temporary health.
    void Init(Hero& hero, bool inEventDialog = false);
    void Clear();
    void Layout(std::int32_t width, std::int32_t height, float scale); // the scale is that of its texts and the hero

private:
    const HeroDef& ShownDef() const;
    void ShowHealth();
    void ShowFigure();

    const Ref<engine::Drawable> nameGround, ground, blush, window, shade, figure, overlays, frame;
    const Ref<engine::Drawable> name, calling, alignment, itemLevel;
    const Ref<engine::ConsoleSplitProgressBar> health;
    const Ref<PortraitHandler> effects; // effects that show on him
    Hero* hero = nullptr;
    bool inEventDialog = false;
    base::Subscriptions listen;
};

}
