#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// A running buff: its picture, name, effect and time. Compact ones have no name. Nothing in the game makes one yet.
class ActiveBuffsPanelItem : public engine::Drawable
{
public:
    ActiveBuffsPanelItem(BuffDef&, OstvarsGameController&, bool isCompact);
    float HeightFor(float width); // the height that its texts need
    void Layout(float width, float height);

private:
    float TextsHeight() const;

    Ref<engine::Drawable> frame, background;
    Ref<engine::UniformScaledGraphic> picture;
    Ref<engine::Drawable> name, effect;
    Ref<engine::UniformScaledGraphic> clock;
    Ref<engine::Drawable> time;
};

}
