#pragma once

#include "engine/display/node/drawable.h"
#include "engine/names.h"

namespace engine
{

class ScrollBar;
template <class TData, class TClip>
class ScrollPaneVHRecycling;

// A line of the list: a graphic's id, name and version, on a ground that tells whether it is loaded.
class GraphicFileListItem : public Drawable
{
public:
    GraphicFileListItem();
    void Init(GraphicDef& graphic);
    void SetWidth(float to) override;
    GraphicDef* Def() const { return def; }
    Drawable& Background() const { return *background; }
    static std::string Describe(const GraphicDef& graphic);

    Callback<void(GraphicDef&)> OnClick;

private:
    void Pressed();
    void Released();
    void DefChanged() { Init(*def); }

    Ref<Drawable> background;
    Ref<Drawable> nameText;
    GraphicDef* def = nullptr;
    float width = 200;
    Color color;
    Vector2 pressedAt;
};

// All graphics that the game knows.
// Nothing in the game makes one yet.
class GraphicFileList : public Drawable
{
public:
    GraphicFileList();
    void SetSize(float newWidth, float newHeight);
    void SetGraphics(std::span<GraphicDef* const> graphics);
    Callback<void(GraphicDef&)> OnItemSelected;

private:
    Ref<GraphicFileListItem> MakeItem(GraphicDef* const& graphic);
    void ReturnItem(GraphicFileListItem* item);
    void Selected(GraphicDef& graphic) { OnItemSelected(graphic); }

    Ref<ScrollPaneVHRecycling<GraphicDef*, GraphicFileListItem>> pane;
    Ref<ScrollBar> scrollBar;
    float width = 230;
};

}
