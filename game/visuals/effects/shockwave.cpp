/*
 * Draws five tinted rings that grow and fade together, driven by one tween. Spread runs part from
 * 0 to 1 through Draw, and the end of the tween takes the node off its parent.
 */
#include "game/visuals/effects/shockwave.h"

#include "game/visuals/characters/drawable_circle.h"

namespace game
{

Shockwave::Shockwave(const Look& look) : look(look)
{
    SetMouseEnabled(false);
    SetMouseChildren(false);
    for (const std::int32_t graphic : {10109, 10110, 10111, 10128, 10129}) {
        const auto ring = New<DrawableCircle>(graphic);
        ring->TextureBaker().SetFramerate(60);
        ring->SetTint(look.Tint);
        addChildAt(ring, 0); // behind the last one
        rings.push_back(ring);
    }
}

void Shockwave::Spread(Callback<bool()> playCondition)
{
    spreading.PlayCondition = std::move(playCondition);
    spreading.Init(Bind<&Shockwave::Draw>(this), look.Curve, 0, 1, look.Seconds);
    spreading.OnFinish = Bind(this, [this] { RemoveFromParent(); });
}

void Shockwave::Draw(float part) const
{
    for (std::size_t i = 0; i < rings.size(); ++i) {
        // Later rings run ahead of the first. With Spacing 0.5 the fifth gets 0.5 * 4 / 5 = 0.4,
        // so its radius is 1.4 times the first one's and its alpha starts at 0.6.
        const float ahead = look.Spacing * static_cast<float>(i) / static_cast<float>(rings.size());
        const float turn = i % 2 == 1 ? 1 : 0, radius = look.Radius * part * (1 + ahead);
        rings[i]->SetAlpha((1 - ahead) * (1 - part));
        rings[i]->TextureBaker().SetRotation(90 * part * turn);
        rings[i]->SetRotation(360 * (ahead + part) * turn - 1);
        rings[i]->SetCircle(16, radius, look.Hole * radius);
    }
}

}
