#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// A title on a thin bracket round a group. Set the fields before Layout.
class TitledGroupLabel : public engine::Drawable
{
public:
    TitledGroupLabel();
    std::string Font = "Verdana12";
    std::int32_t LineWeight = 2;
    Color LineColour; // of the title, too
    bool FaceUp = false; // the group is above
    void SetTitle(std::string_view to);
    void Layout(std::int32_t width, std::int32_t height);

private:
    Ref<engine::Drawable> title;
    std::array<Ref<engine::Drawable>, 4> lines; // left and right of the title, and the ends
};

}
