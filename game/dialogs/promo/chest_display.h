/*
 * Declares a chest panel that can serve as a base: derived displays share its background and texts
 * and override Layout to place their own graphics.
 */
#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// The chest of a promotion, with a title and a description.
class ChestDisplay : public engine::Drawable
{
public:
    ChestDisplay();
    void Init(std::string_view description, const ChestTypeDef& chest, std::string_view title = {}); // none: as before
    virtual void Layout(float width, float height);

protected:
    void SetTexts(std::string_view description, std::string_view newTitle);
    // Keeps roomForChests free below the description, which is fitted into the rest.
    void LayoutTexts(float width, float height, float roomForChests);

    Ref<engine::Drawable> background;
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> explanation;
    Ref<engine::UniformScaledGraphic> chestGraphic;
};

}
