#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "engine/names.h"

namespace engine
{

// A graphic with its sequences. It is made smaller if it doesn't fit.
// Nothing in the game makes one yet.
class GraphicPreviewBox : public Drawable
{
public:
    GraphicPreviewBox();
    void SetSize(float width, float height);
    void SetGraphic(GraphicDef& graphic);

private:
    void ShowSequence(std::int32_t change);
    void NextSequence() { ShowSequence(1); }
    void PrevSequence() { ShowSequence(-1); }
    void Unload();
    void GraphicChanged();
    void WriteSequence();
    void PlacePreview();

    GraphicDef* def = nullptr;
    Ref<Drawable> background;
    Ref<Drawable> previewBackground;
    Ref<Drawable> nameText;
    Ref<Drawable> sequenceText;
    Ref<DrawableButton> prevButton;
    Ref<DrawableButton> nextButton;
    Ref<DrawableButton> unloadButton;
    Ref<Drawable> preview;
    Ref<Drawable> origin; // marks the graphic's own
    Rect area;
};

}
