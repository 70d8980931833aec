#pragma once

#include "engine/display/node/drawable.h"
#include "engine/names.h"
#include "engine/ui/widgets/layout_params.h"

namespace engine
{

// A portrait cut to a box, with its middle at the middle of the box's lower edge. Each cut is made once: it becomes a
// further frame of the graphic.
class CroppedConsolePortrait : public Drawable
{
public:
    CroppedConsolePortrait();
    void SetGraphicByID(std::int32_t id);
    void Layout(std::int32_t width, std::int32_t height, float scale);

private:
    void Crop();
    static std::int32_t MakeFrame(GraphicDef& graphic, const LayoutParams& box, float scale);

    Ref<Drawable> portrait;
    LayoutParams box;
};

}
