#pragma once

#include "engine/display/node/drawable.h"
#include "engine/names.h"

namespace engine
{

// Copies of a graphic, piled up in rows like a heap. Its middle is at its origin.
class GraphicStackDisplay : public Drawable
{
public:
    void Init(std::int32_t graphicID, std::int32_t count); // call Layout afterwards
    void Clear();
    void Layout(float spacing);
    void DoWhenAllGraphicsReady(Callback<void()> callback); // at once if they are

    float Width() const override { return TotalWidth * ScaleX(); }
    float Height() const override { return TotalHeight * ScaleY(); }
    float TotalWidth = 0; // of the last layout, unscaled
    float TotalHeight = 0;

    static std::vector<std::int32_t> GetRowAmounts(std::int32_t count); // the lowest row first

private:
    void GraphicReady();

    std::vector<Ref<Drawable>> copies;
    std::int32_t loading = 0;
    Callback<void()> whenReady;
};

}
