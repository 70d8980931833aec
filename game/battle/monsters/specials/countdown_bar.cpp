/*
 * Shows a red bar for a value that runs down. Show has to come first: until then, and again after
 * Hide, the other calls do nothing.
 */
#include "game/battle/monsters/specials/countdown_bar.h"

#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/hud/monster_health_bar.h"

namespace game
{

void CountdownBar::Show(OstvarsGameController& controller, engine::Drawable& parent, Quad max, float width)
{
    if (controller.GameInstance().IsHeadless())
        return;
    // Built once and kept after Hide; Init below fits it to the new maximum and width at each
    // Show.
    if (!bar) {
        bar = New<MonsterHealthBar>("HealthBarBG_Short");
        bar->SetInnerBarPaddingY(1.5f);
    }
    const InnerBarGraphics red{"HealthBarRed_Short", "HealthBarRed_Short", Color(1, 0, 0)};
    bar->Init(nullptr, max, width, nullptr, 1, &red);
    parent.addChild(bar);
    shown = true;
}

void CountdownBar::SetValue(Quad value, bool tween)
{
    if (shown)
        bar->SetHealth(value, tween, true);
}

void CountdownBar::Update(Quad value, Vector2 topCenter, float z)
{
    if (!shown)
        return;
    if (value != bar->Health()) // else what was just lost would vanish at once
        SetValue(value, false);
    // Centres the bar: a centre x of 100 and a width of 40 put its left edge at 80.
    bar->SetPosition({topCenter.x - bar->BarWidth() / 2, topCenter.y});
    bar->SetZ(z);
}

void CountdownBar::Hide()
{
    // The exchange makes a second Hide do nothing.
    if (std::exchange(shown, false))
        bar->RemoveFromParent();
}

}
