#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/battle/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

// Shows one scenery after another over the whole screen. It is dragged sideways to look at its joins. The party stands
// still meanwhile.
class BackgroundSeamTester : public engine::Drawable
{
public:
    static void Show(OstvarsGameController&); // does nothing while it is open

    explicit BackgroundSeamTester(OstvarsGameController&);

private:
    void Open();
    void Close();
    void Update();
    void LoadBackground(std::size_t);
    void Next();
    void Back();
    std::optional<std::size_t> FindTyped() const; // none: there is no such scenery
    void IDTyped();
    void Jump();
    void DragStart();
    void Dragging(Vector2 pointer);
    void DragStop() { isDragging = false; }

    OstvarsGameController& controller;
    Ref<ParalaxBackground> background;
    Ref<engine::Drawable> indexer; // "3/20"
    Ref<engine::Drawable> titles;
    Ref<engine::Drawable> values;
    Ref<engine::DrawableButton> back;
    Ref<engine::DrawableButton> next;
    Ref<engine::DrawableButton> jump;
    Ref<engine::TextField> id;
    std::size_t index = 0;
    bool isDragging = false;
    float draggedFrom = 0;
};

}
