#pragma once

#include "engine/display/drawable_button.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// A card of the panel where the player chooses the look of his clicks.
class ClickDamageSkinItem : public engine::Drawable
{
public:
    static constexpr std::int32_t FixedWidth = 220, FixedHeight = 90;

    ClickDamageSkinItem();
    void Init(ClickSkinDef&, Callback<void(ClickSkinDef&)> swap);

private:
    void Swap() { swap(*skin); }

    Ref<ClickSkinDef> skin;
    Callback<void(ClickSkinDef&)> swap;
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::Drawable> nameText;
    Ref<engine::DrawableButton> swapButton;
};

}
