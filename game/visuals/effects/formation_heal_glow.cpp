/*
 * Go measures the formation, puts the holder into the character layer and runs one tween twice,
 * first to grow and then to fade. Grow works out the wanted size and Layout turns it into scale,
 * height and place. The picture may load late, so Layout does nothing until its size is known, and
 * GlowLoaded catches up.
 */
#include "game/visuals/effects/formation_heal_glow.h"

#include "engine/display/node/drawable.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"

namespace game
{

namespace
{

constexpr Vector2 Margin{100, 40};
constexpr float GrowTime = 0.3f;
constexpr float FadeTime = 1.4f;

// Slots from 200 to 500 across and 300 to 400 down give a rectangle at 100, 260 that is 500 wide
// and 180 high.
Rect BoundsOf(const Formation& formation)
{
    Vector2 least, most;
    bool first = true;
    for (const FormationSlot* slot : formation.Slots()) {
        const Vector2 place = slot->SlotBasePosition();
        least = first ? place : Vector2{std::min(least.x, place.x), std::min(least.y, place.y)};
        most = first ? place : Vector2{std::max(most.x, place.x), std::max(most.y, place.y)};
        first = false;
    }
    return {least.x - Margin.x, least.y - Margin.y, most.x - least.x + 2 * Margin.x, most.y - least.y + 2 * Margin.y};
}

}

FormationHealGlow::FormationHealGlow(OstvarsGameController& controller)
    : controller(controller),
      holder(New<engine::Drawable>()),
      glow(New<engine::Drawable>("Ultimate_TivarelHeal_Glow"))
{
    glow->SetNineRect({0, 0.2f, 1, 0.8f});
    glow->SetZ(9999);
    holder->SetZ(9999);
    holder->addChild(glow);
    if (glow->Loaded())
        GlowLoaded();
    else
        glow->OnGraphicLoaded.Add(Bind<&FormationHealGlow::GlowLoaded>(this));
}

void FormationHealGlow::GlowLoaded()
{
    baseSize = {glow->OriginalWidth(), glow->OriginalHeight()};
    if (active)
        Layout();
}

void FormationHealGlow::Go(Callback<void()> done)
{
    onDone = std::move(done);
    active = true;
    bounds = BoundsOf(controller.GetFormation());
    controller.GameScreen().CharacterLayer().addChild(holder);
    // Sets the size and an alpha of 0 before the glow can be seen, and before a late picture asks
    // for a layout.
    Grow(0);
    glowTween.Init(Bind<&FormationHealGlow::Grow>(this), engine::SimpleTween::EaseLinear, 0, 1, GrowTime);
    glowTween.OnFinish = Bind<&FormationHealGlow::FadeOut>(this);
}

void FormationHealGlow::Grow(float part)
{
    const float from = std::max(300.0f, 0.7f * bounds.height);
    const float to = std::max(500.0f, 1.3f * bounds.height);
    // The width goes from 80 to 100 percent of the bounds, the height from 70 to 130 percent but
    // at least from 300 to 500. Full alpha is reached after an eighth of the time.
    size = {(0.8f * (1 - part) + part) * bounds.width, (1 - part) * from + part * to};
    glow->SetAlpha(std::min(1.0f, 8 * part));
    Layout();
}

void FormationHealGlow::Layout()
{
    if (baseSize.x <= 0)
        return;
    const float scale = size.x / baseSize.x;
    holder->SetScale(scale);
    glow->SetWidth(baseSize.x);
    // The holder's scale also stretches the height, so it is divided out: at a scale of 2, a
    // wanted 600 is set as 300.
    glow->SetHeight(size.y / scale);
    // Centred across, with the lower edge fixed to that of the bounds, so the glow grows upwards.
    holder->SetXYUnrounded(bounds.x + (bounds.width - size.x) / 2, bounds.y + bounds.height - size.y);
}

void FormationHealGlow::FadeOut()
{
    glowTween.Init(Bind<&FormationHealGlow::Fade>(this), engine::SimpleTween::EaseLinear, 1, 0, FadeTime);
    glowTween.OnFinish = Bind<&FormationHealGlow::Done>(this);
}

void FormationHealGlow::Fade(float alpha)
{
    glow->SetAlpha(alpha);
}

void FormationHealGlow::Done()
{
    active = false;
    holder->RemoveFromParent();
    onDone.CallOnce();
}

}
