/*
 * Declares a drawable row of fixed height that ties one buff to an area and tells its owner, by
 * buff ID, when the row is removed or its area changes.
 */
#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/widgets/hover_tip.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

class AreaField;

// A potion that a core uses by itself, and the area at which it does.
class TikkorBuffItem : public engine::Drawable
{
public:
    static constexpr std::int32_t Height = 48;

    TikkorBuffItem();
    void Init(const BuffDef& buff, std::int32_t area, bool isHeld);
    void Layout(float width);
    void StopTyping();
    bool Contains(const engine::IGamepadElement* element) const;
    bool RemoveIfSelected(); // by the gamepad
    // This callback and the next pass the buff's ID, so an owner with several rows can bind one
    // handler to them all and still know which row spoke.
    Callback<void(std::int32_t buffID)> OnRemove;
    Callback<void(std::int32_t buffID, std::int32_t area)> OnAreaChanged;

private:
    std::int32_t buffID = 0;
    Ref<engine::Drawable> background;
    Ref<engine::DrawableButton> removeButton;
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::Drawable> name;
    Ref<engine::Drawable> noneAvailable;
    Ref<AreaField> area;
    HoverTip tip;
};

}
