/*
 * Shows one puddle and keeps its state: it drips, then lies or burns, and at last fades and leaves
 * its parent. It finds no monsters itself; its owner asks Covers and keeps the result in Caught.
 */
#include "game/effects/heroes/mendoral/grease_puddle.h"

#include "engine/core/util/looks_random.h"
#include "engine/display/play_with_callback.h"
#include "game/battle/area.h"
#include "game/battle/monsters/monster.h"

namespace game
{

namespace
{

constexpr std::int32_t puddleGraphic = 11434;
constexpr std::int32_t dripping = 0, lying = 1, burningSequence = 2;
constexpr Vector2 halfSize{160, 58};

}

GreasePuddle::GreasePuddle(Area& area, Vector2 place) : Drawable(puddleGraphic), area(area)
{
    SetMouseEnabled(false);
    SetXYUnrounded(place);
    SetZ(place.y);
    SetScaleX(engine::LooksPart() < 0.5f ? -1.f : 1.f);
}

void GreasePuddle::Drip()
{
    engine::PlayWithCallback::Play(*this, dripping, Bind(this, [this] {
        // Fire may have made it lie before the drip ended, and a second Lie would restart the
        // sequence. During the fade it would make the puddle active again.
        if (!burning && !fade.Active())
            Lie();
    }));
}

void GreasePuddle::Lie()
{
    active = true;
    SetStopAtEnd(false);
    SetSequence(burning ? burningSequence : lying);
    gotoAndPlay(0);
}

void GreasePuddle::SetBurning(bool to)
{
    if (std::exchange(burning, to) != to)
        Lie();
}

void GreasePuddle::FadeOut()
{
    active = burning = false;
    fade.Init(Bind(this,
                  [this](float left) {
                      // The owner no longer scrolls a fading puddle. Alpha falls by 1 in one
                      // second, so the drop from 0.8 to 0.75 stands for 0.05 seconds. This must
                      // come before SetAlpha, which overwrites the old value.
                      Scroll(Alpha() - left);
                      SetAlpha(left);
                  }),
        engine::SimpleTween::EaseLinear, 1, 0, 1);
    fade.OnFinish = Bind(this, [this] { RemoveFromParent(); });
}

void GreasePuddle::Scroll(float elapsed)
{
    if (area.Active())
        SetXYUnrounded(X() - area.ScrollSpeed() * elapsed, Y());
}

bool GreasePuddle::Covers(const Monster& monster) const
{
    const Vector2 offset = monster.Position() - Position();
    // The left and top edges belong to the puddle, the right and bottom ones do not: an x offset
    // of -160 is inside, 160 is outside.
    return offset.x >= -halfSize.x && offset.x < halfSize.x && offset.y >= -halfSize.y && offset.y < halfSize.y;
}

}
