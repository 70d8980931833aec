#pragma once

#include "engine/display/node/drawable.h"
#include "engine/names.h"

namespace engine
{

// An entry of a list's pane: its place and size, and its node while it is in view. RecycledScrollItem adds the data of
// the entry.
class ScrollEntry : public base::Object
{
public:
    // Moves the node along.
    float X() const { return x; }
    void SetX(float to);
    float Y() const { return y; }
    void SetY(float to);
    // Sizes count at the next layout.
    float Width() const { return width; }
    void SetWidth(float to) { width = to; }
    float Height() const { return height; }
    void SetHeight(float to) { height = to; }

    bool HasClip() const { return clip != nullptr; }
    bool IsIn(const Drawable& pane) const { return clip && clip->Parent() == &pane; }
    void AddTo(Drawable& pane); // asks for a node if it has none, and puts it at its place
    void Remove(); // gives its node back

protected:
    ScrollEntry(float width, float height) : width(width), height(height) { }
    Drawable* EnsureClip(); // null if the owner has none to give
    virtual Ref<Drawable> AskForClip() = 0;
    virtual void GiveBack(Drawable& lent) = 0;

    Ref<Drawable> clip;

private:
    float x = 0;
    float y = 0;
    float width;
    float height;
};

}
