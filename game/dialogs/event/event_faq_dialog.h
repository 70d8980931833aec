/*
 * Declares a dialog that splits a tagged text into entries and shows them in a scrolling window,
 * with one spare node to measure them beforehand.
 */
#pragma once

#include "engine/ui/forward.h"
#include "game/dialogs/forward.h"
#include "game/dialogs/framed_dialog.h"
#include "game/names.h"

namespace game
{

// Questions and answers in a window that scrolls.
class EventFAQDialog : public FramedDialog
{
public:
    explicit EventFAQDialog(engine::Drawable* parentClip);
    // Questions stand in <span class="italic_title">…</span>, answers between them.
    void Show(std::string_view title, std::string_view text);
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    struct Entry {
        std::string text;
        bool isQuestion;
        // Compares the words and the kind, so the same words as question and as answer are
        // different entries.
        bool operator==(const Entry&) const = default;
    };
    using Window = engine::ScrollWindow<Entry, engine::Drawable>;

    static std::vector<Entry> Read(std::string_view text);
    void Layout();
    void ShowPrompts();
    void Write(engine::Drawable& node, const Entry& entry) const;

    Ref<engine::Drawable> frame;
    Ref<Window> window;
    // Show writes the entries into it in turn to learn their heights.
    Ref<engine::Drawable> measure; // never shown
    // Zero until Layout has run; Write needs it.
    float entryWidth = 0;
};

}
