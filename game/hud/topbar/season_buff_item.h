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

// A picture and what it stands for, on a ground of its own: a buff of the season, a hero of an event.
class SeasonBuffItem : public engine::Drawable
{
public:
    explicit SeasonBuffItem(float pictureSize = 32);
    void Init(SeasonBuffDef&, std::string_view font, const Color& tint);
    void Init(std::int32_t graphicID, std::string_view text, std::string_view font, const Color& tint);
    void Layout(std::int32_t width, std::int32_t height = -1); // −1: as high as its content
    float Width() const override;
    float Height() const override;

    static Ref<SeasonBuffItem> Take();
    static void GiveBack(SeasonBuffItem*);

private:
    const float pictureSize;
    Ref<engine::Drawable> background;
    Ref<engine::UniformScaledGraphic> picture;
    Ref<engine::Drawable> text;
};

}
