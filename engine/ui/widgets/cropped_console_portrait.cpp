/*
 * Shows a portrait cut to a box by adding a smaller frame to the graphic itself and switching to
 * it. The cuts are listed by graphic ID in a singleton, so portraits with an equal box share one
 * frame. Crop needs both a loaded graphic and a set box, which can come in either order, so both
 * setters and the graphic's ready event call it.
 */
#include "engine/ui/widgets/cropped_console_portrait.h"

#include "base/singleton.h"
#include "engine/display/graphic_def.h"

namespace engine
{

namespace
{

constexpr float portraitScale = 0.6f; // of the graphics

// The frames that were cut so far. They hold as long as the graphic stays loaded, which cutting it ensures.
struct CutFrames : base::Object, base::Singleton<CutFrames> {
    struct Cut {
        LayoutParams box;
        std::int32_t frame;
    };
    Dictionary<std::int32_t, std::vector<Cut>> byGraphic;
};

}

CroppedConsolePortrait::CroppedConsolePortrait() : portrait(New<Drawable>())
{
    portrait->SetMouseEnabled(false);
    portrait->OnGraphicReady.Add(Bind<&CroppedConsolePortrait::Crop>(this));
    addChild(portrait);
}

void CroppedConsolePortrait::SetGraphicByID(std::int32_t id)
{
    portrait->LoadFromGraphicID(id);
    Crop();
}

void CroppedConsolePortrait::Layout(std::int32_t width, std::int32_t height, float scale)
{
    box = {width, height, scale};
    portrait->SetPosition({float(width / 2), float(height)});
    // Set before Crop, which hands this scale to MakeFrame.
    portrait->SetScale(portraitScale * scale);
    Crop();
}

void CroppedConsolePortrait::Crop()
{
    GraphicDef* graphic = portrait->Graphic();
    if (!graphic || !graphic->IsLoaded() || !box.IsSet())
        return;
    auto& cuts = CutFrames::Instance().byGraphic[portrait->GraphicID()];
    auto cut = std::ranges::find(cuts, box, &CutFrames::Cut::box);
    if (cut == cuts.end() && !graphic->Sequences.empty())
        cut = cuts.insert(cuts.end(), {box, MakeFrame(*graphic, box, portrait->Scale())});
    portrait->SetSequence(0, cut == cuts.end() ? 0 : cut->frame, true);
    portrait->gotoAndStop(cut == cuts.end() ? 0 : cut->frame);
}

std::int32_t CroppedConsolePortrait::MakeFrame(GraphicDef& graphic, const LayoutParams& box, float scale)
{
    graphic.AllowUnload = false;
    SpriteSequenceDef& sequence = *graphic.Sequences[0];
    // Crop records this 0 as well, so the box then shows the uncut first frame and no second copy
    // is tried.
    if (!sequence.AddFrameCopy(sequence, 0))
        return 0;
    const Rect pixels = sequence.PixelRects[0], uv = sequence.Rects[0];
    const Vector2 center = sequence.CenterPoints[0];
    const auto beyond = [](float size) { return std::max(0.f, std::trunc(size)); };
    // The box is turned into graphic pixels. At a scale of 0.5, 100 x 80 keeps 200 x 160: a
    // picture of 300 x 220 centred at 150, 220 loses 50 on the left, 50 on the right and 60 at the
    // top. A picture smaller than the box loses nothing.
    const float half = std::trunc(std::trunc(float(box.Width) / scale) / 2);
    const float left = beyond(center.x - half), right = beyond(pixels.width - center.x - half);
    const float top = beyond(pixels.height - std::trunc(float(box.Height) / scale));
    const float u = uv.width / pixels.width, v = uv.height / pixels.height;
    sequence.PixelRects.back() = {pixels.x + left, pixels.y + top, pixels.width - left - right, pixels.height - top};
    // Cutting the top adds to the pixel y but takes from the uv y, as the two run in opposite
    // directions.
    sequence.Rects.back() = {uv.x + u * left, uv.y - v * top, uv.width - u * (left + right), uv.height - v * top};
    // Keeps the same point of the picture at the node's position: 150, 220 becomes 100, 160.
    sequence.CenterPoints.back() = center - Vector2{left, top};
    return std::int32_t(sequence.PixelRects.size()) - 1;
}

}
