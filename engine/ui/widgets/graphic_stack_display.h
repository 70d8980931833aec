#pragma once

#include "engine/display/node/display_tree.h"
#include "engine/names.h"

namespace engine
{

class GraphicStackDisplay : public Drawable
{
public:
    void Init(std::int32_t graphicID, std::int32_t count);
    void Layout(float spacing);
    void DoWhenAllGraphicsReady(Callback<void()>); // at once when all are
    void Clear();
    float TotalWidth = 0;
    float TotalHeight = 0;
};

}
