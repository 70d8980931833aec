/*
 * Keeps an extra picture in step with a monster's own graphic. Init copies the layer's definition
 * and subscribes to the graphic's loading and to sequence changes; both lead to UpdateFrame, which
 * copies sequence and frame and, unless the layer is held, position and depth. Clear drops the
 * subscriptions and the monster so that the object can be used again.
 */
#include "game/battle/monsters/monster_additional_graphic_layer.h"

#include "game/battle/monsters/monster.h"

namespace game
{

void MonsterAdditionalGraphicLayer::Init(const AdditionalLayer& layer, Monster& of)
{
    monster = &of;
    def = layer;
    LoadFromGraphicID(def.GraphicID);
    engine::Drawable& graphic = of.MonsterGraphic();
    if (graphic.Loaded())
        UpdateFrame(true);
    else
        listen(graphic.OnGraphicLoaded, Bind<&MonsterAdditionalGraphicLayer::MonsterGraphicLoaded>(this));
    listen(of.OnSequenceChanged, Bind<&MonsterAdditionalGraphicLayer::SequenceChanged>(this));
    if (def.StaticPosition && of.StaticPosition) {
        SetPosition(*of.StaticPosition + Vector2{def.XOffset, def.YOffset});
        SetZ(Y() + def.ZOffset);
    }
    Vector2 scale = {def.FlipGraphic ? -1.f : 1.f, 1};
    const Vector2 ofGraphic = {std::abs(graphic.ScaleX()), std::abs(graphic.ScaleY())};
    if ((def.UseScale && ofGraphic.x != 1) || ofGraphic.y != 1)
        scale = {scale.x * ofGraphic.x, scale.y * ofGraphic.y};
    SetScaleX(scale.x);
    SetScaleY(scale.y);
}

void MonsterAdditionalGraphicLayer::UpdateFrame(bool force)
{
    if (!monster || !Parent() || !AttachedToRoot())
        return;
    const engine::Drawable& graphic = monster->MonsterGraphic();
    if (force || GetSequence() != graphic.GetSequence()) {
        SetSequence(graphic.GetSequence());
        gotoAndStop(graphic.CurrentFrame());
    } else if (CurrentFrame() != graphic.CurrentFrame())
        gotoAndStop(graphic.CurrentFrame());
    if (!def.StaticPosition) {
        // The graphic's origin goes through global coordinates, because the layer hangs under
        // another parent than the graphic.
        SetPosition(Parent()->GlobalToLocal(graphic.LocalToGlobal({})) + Vector2{def.XOffset, def.YOffset});
        SetZ(monster->Z() + def.ZOffset);
    }
    ManualAnimationUpdate();
}

void MonsterAdditionalGraphicLayer::HoldInPlace(bool held)
{
    // UpdateFrame places the layer only while StaticPosition is false, so the flag is lowered for
    // one last placement before it takes the new value.
    def.StaticPosition = false;
    UpdateFrame(false); // it stays where the monster is now
    def.StaticPosition = held;
}

void MonsterAdditionalGraphicLayer::Clear()
{
    listen.Clear();
    monster = nullptr;
    ClearSprite();
}

}
