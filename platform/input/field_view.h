#pragma once

#include "platform/graphics/scene_object.h"
#include "platform/input/gui.h"
#include "platform/text/text_part.h"

namespace platform
{

// Draws a text field: one line that scrolls horizontally, with selection and caret. Only the camera of Gui sees it.
class FieldView : public base::Object
{
public:
    FieldView();

    static constexpr int Layer = 8; // no other camera draws it
    static constexpr float Z = 5000;

    struct Marks {
        bool caretShown = false;
        int caret = 0;
        int selectionBegin = 0;
        int selectionEnd = 0;
        int composedBegin = 0; // text that an input method is still composing is underlined
        int composedEnd = 0;
    };
    // `rect` is in pixels, y down from the top of the window.
    void Show(const base::Rect& rect, std::string text, const GuiStyle& style, const Marks& marks, bool focused);

    int CharacterAt(float x); // x in pixels of the window
    base::Rect CaretBox() const { return caretBox; }

    int unseen = 0; // frames since it was last used

private:
    void Scroll(int caret, bool focused);
    void AddBox(Mesh& mesh, float left, float right, float top, float bottom, const base::Color& color);

    base::Ref<SceneObject> below; // selection and underline
    base::Ref<SceneObject> letters;
    base::Ref<SceneObject> above; // the caret
    base::Ref<TextPart> text;
    base::Rect rect;
    base::Rect caretBox;
    float left = 0; // of the text, from the rectangle's left edge
    int column = 0; // 0 left, 1 middle, 2 right
};

}
