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

// The way to the season's page on the web; on consoles a code for the phone's camera. Hidden if there is none.
class SeasonCheckBlogDisplay : public engine::Drawable
{
public:
    SeasonCheckBlogDisplay();
    void Init(const SeasonDef* season);
    void Layout(float width, float height);

private:
    void Clicked();
    void Entered();
    void Left();

    Ref<engine::Drawable> ground;
    Ref<engine::UniformScaledGraphic> picture;
    Ref<engine::Drawable> text;
    Ref<engine::Drawable> light;
    std::string link;
};

}
