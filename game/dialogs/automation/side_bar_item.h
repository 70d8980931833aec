/*
 * Declares a row that shows an amount of something beside a button; the row does nothing with a
 * click itself, as its owner binds the button's handler through Button().
 */
#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// Something that the player has some of: picture, count, name, and a button that uses it.
class SideBarItem : public engine::Drawable
{
public:
    SideBarItem(
        std::string_view icon, std::string_view name, std::string_view buttonGraphic, std::string_view buttonText);
    void InitChest(ChestTypeDef& chest, std::int32_t amount);
    void UpdateCount(std::int32_t amount);
    void Layout(std::int32_t width, std::int32_t height, std::int32_t buttonWidth);
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }
    engine::DrawableButton& Button() const { return *button; }

private:
    void PlaceCounter();

    // Zero until Layout sets it, so Width() and Height() report nothing useful before then.
    Vector2 size;
    Ref<engine::Drawable> box;
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::Drawable> name;
    Ref<engine::Drawable> counter;
    Ref<engine::DrawableButton> button;
};

}
