/*
 * Lays out one line of text in a rectangle and draws it with three scene objects: boxes below, the
 * letters, and the caret above. Show rebuilds everything on each call: it sets the font and size,
 * scrolls so that the caret can be seen, and then fills the two box meshes. The scroll position in
 * `left` survives between calls, and CharacterAt depends on it, so it answers for the layout of
 * the last Show.
 */
#include "platform/input/field_view.h"

#include "platform/app/window.h"
#include "platform/graphics/material.h"
#include "platform/graphics/mesh.h"
#include "platform/text/fonts.h"

namespace platform
{

FieldView::FieldView()
    : below(base::New<SceneObject>("Gui selection")),
      letters(base::New<SceneObject>("Gui text")),
      above(base::New<SceneObject>("Gui caret")),
      text(base::New<TextPart>())
{
    // The objects get the keys 2, 1 and 0 in this order.
    int sortKey = 2;
    for (SceneObject* object : {below.Get(), letters.Get(), above.Get()}) {
        object->SetLayer(Layer);
        object->SetLocalPosition({0, 0, Z});
        object->SetSortKey(sortKey--);
    }
    for (SceneObject* object : {below.Get(), above.Get()})
        object->SetMaterial(Material::Load("Materials/SpriteMat"));
    letters->SetText(text);
}

// In pixels of the window, y down, clipped to the field.
void FieldView::AddBox(Mesh& mesh, float from, float to, float top, float bottom, const base::Color& color)
{
    from = std::clamp(from, rect.x, rect.Right());
    to = std::clamp(to, rect.x, rect.Right());
    // A box beside the field ends up empty: in a field from 100 to 300, a selection from 320 to
    // 400 is clamped to 300 and 300.
    if (!(from < to))
        return;
    // Turns y around for the scene: in a window 600 high, top 20 becomes 580.
    const float up = static_cast<float>(Window::Height()) - top, down = static_cast<float>(Window::Height()) - bottom;
    // The setters take whole lists, so the present content is copied and extended. Thus selection
    // and underline can share a mesh.
    std::vector<base::Vector3> corners(mesh.Vertices().begin(), mesh.Vertices().end());
    std::vector<base::Color> colors(mesh.Colors().begin(), mesh.Colors().end());
    std::vector<std::int32_t> indices(mesh.Indices().begin(), mesh.Indices().end());
    const auto first = static_cast<std::int32_t>(corners.size());
    for (const base::Vector3 corner : {base::Vector3{from, up}, {from, down}, {to, down}, {to, up}}) {
        corners.push_back(corner);
        colors.push_back(color);
    }
    // Two triangles over the corners top left, bottom left, bottom right, top right. For a second
    // box `first` is 4, which gives 4, 7, 5 and 7, 6, 5.
    for (const int index : {0, 3, 1, 3, 2, 1})
        indices.push_back(first + index);
    mesh.SetVertices(corners);
    mesh.SetColors(colors);
    mesh.SetIndices(indices);
}

// Scrolls a long text so that the caret is visible and no gap appears at the end.
void FieldView::Scroll(int caret, bool focused)
{
    // A place beyond the last character stands for the end of the text, which gives its width.
    const float width = text->PlaceOf(std::numeric_limits<int>::max());
    const float caretWidth = std::max(1.0f, caretBox.width);
    // If all fits, the free room is shared out by column: for a text of 100 in a field of 200,
    // left is 0, 50 or 100.
    if (width + caretWidth <= rect.width) {
        left = (rect.width - width) * static_cast<float>(column) / 2;
        return;
    }
    if (!focused) {
        left = 0;
        return;
    }
    const float place = text->PlaceOf(caret);
    // Moves only as far as the caret needs. With a field of 200, a caret 1 wide at place 300 and
    // left = 0, left becomes -101 and the caret appears at 199.
    left = std::clamp(left, -place, rect.width - caretWidth - place);
    // After letters were erased, the old position could leave a gap at the right. With a text
    // width of 250 the lowest value is -51, so -201 moves up to it.
    left = std::clamp(left, rect.width - caretWidth - width, 0.0f);
}

void FieldView::Show(const base::Rect& area, std::string shown, const GuiStyle& style, const Marks& marks, bool focused)
{
    rect = area;
    unseen = 0;
    // The anchor counts row by row through a 3 × 3 grid: 5 is row 1 and column 2, middle right.
    column = std::clamp(style.anchor, 0, 8) % 3;
    FontFace* font = style.font ? style.font : Fonts::Instance().Get("Verdana");
    const float pitch = font ? font->LinePitch() : 1;
    // Without a size in the style, the text fills the height: 30 pixels and a pitch of 1.25 give
    // size 24.
    const float size = style.fontSize > 0 ? style.fontSize : std::floor(rect.height / pitch);
    text->SetFont(font);
    text->SetSettings({.size = size, .wrap = false});
    text->SetText(shown);
    text->SetColor(style.text);

    const float height = pitch * size;
    const float top
        = std::round(rect.y + (rect.height - height) * static_cast<float>(std::clamp(style.anchor, 0, 8) / 3) / 2);
    // Must come before Scroll, which keeps room for the caret's width. Its x follows once the
    // scroll position is known.
    caretBox = {0, top, std::max(1.0f, std::round(size / 14)), height};
    Scroll(marks.caret, focused);
    const float start = std::round(rect.x + left);
    const float up = static_cast<float>(Window::Height()) - top;
    letters->SetLocalPosition({start, up, Z});
    // Clips at the sides only, since tall letters may extend above and below.
    text->SetClip({{rect.x - start, -2 * height, rect.width, 3 * height}, {}, true});

    const auto placeOf = [&](int character) { return start + text->PlaceOf(character); };
    caretBox.x = std::round(placeOf(marks.caret));
    Mesh& back = below->OwnMesh();
    // AddBox only appends, so the boxes of the last call have to go first.
    back.Clear();
    if (marks.selectionBegin < marks.selectionEnd)
        AddBox(back, placeOf(marks.selectionBegin), placeOf(marks.selectionEnd), top, top + height, style.selection);
    if (marks.composedBegin < marks.composedEnd)
        AddBox(back, placeOf(marks.composedBegin), placeOf(marks.composedEnd), top + height - caretBox.width,
            top + height, style.cursor);
    Mesh& front = above->OwnMesh();
    front.Clear();
    if (marks.caretShown)
        AddBox(front, caretBox.x, caretBox.Right(), top, top + height, style.cursor);
}

int FieldView::CharacterAt(float x)
{
    // Rounds just as Show does for `start`; otherwise clicks near the edge of a letter could pick
    // its neighbour.
    return text->CharacterAt(x - std::round(rect.x + left));
}

}
