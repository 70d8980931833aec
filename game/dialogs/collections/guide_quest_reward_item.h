/*
 * Declares the cell for one reward, used with or without a title. Call Init before Layout, and
 * Layout again after each new Init.
 */
#pragma once

#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/names.h"
#include "game/user/forward.h"
#include "game/widgets/hover_tip.h"

namespace game
{

// A reward of a guide quest. The pointer tells its name.
class GuideQuestRewardItem : public engine::Drawable, public engine::IGamepadElement
{
public:
    GuideQuestRewardItem();
    base::Object& AsObject() override { return *this; }
    enum class Titled : bool { No, Yes };
    void Init(const ChestLootDetails& reward, Titled titled);
    void Layout(float width, float height);

private:
    // Members are made in this order, so the background is the first child and exists before the
    // tip attached to it.
    Ref<engine::Drawable> background;
    Ref<engine::Drawable> glow;
    Ref<engine::Drawable> title;
    Ref<engine::UniformScaledGraphic> picture;
    Ref<engine::Drawable> amountBox;
    Ref<engine::Drawable> amount;
    HoverTip tip;
};

}
