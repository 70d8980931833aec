/*
 * Declares the item that the skin dialog repeats in its grid.
 */
#pragma once

#include "engine/display/node/display_tree.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// A skin of a familiar, with its name below it.
class FamiliarSkinSelectorItem : public engine::Drawable
{
public:
    // The picture alone. The name lies below ItemHeight, so a row in a list must be higher than
    // this.
    static constexpr std::int32_t ItemWidth = 128, ItemHeight = 64;

    FamiliarSkinSelectorItem();
    void Init(FamiliarSkinDef& skin);
    FamiliarSkinDef* Def() const { return skin; }
    Callback<void(FamiliarSkinDef&)> OnSkinSelected;

private:
    // Needs a skin from Init and a handler in OnSkinSelected before the first click.
    void Clicked() { OnSkinSelected(*skin); }
    void Move();

    Ref<engine::UniformScaledGraphic> preview;
    Ref<engine::Drawable> clickRegion;
    Ref<engine::Drawable> name;
    Ref<FamiliarSkinDef> skin;
};

}
