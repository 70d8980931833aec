/*
 * Turns a tagged text into questions and answers and lists them in a scrolling window. Show lays
 * out the dialog for the current screen, splits the text with Read, measures the entries and adds
 * them to the window. Write serves both for measuring and for filling the window's nodes, so the
 * heights reserved fit what is drawn.
 */
#include "game/dialogs/event/event_faq_dialog.h"

#include "base/text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "engine/ui/scroll/scroll_window.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr float shareOfScreen = 0.7f;
constexpr float margin = 20, inset = 14;
constexpr std::int32_t maskLayer = 7;
constexpr std::string_view questionTag = "<span class=\"italic_title\">", answerTag = "<span class=\"italic\">",
                           endTag = "</span>";

}

EventFAQDialog::EventFAQDialog(engine::Drawable* parentClip)
    : FramedDialog(parentClip, game::Text("event_faq"_sym, "Event FAQ"), {600, 400}),
      window(New<Window>(engine::ScrollWindowLook{.maskLayer = maskLayer, .consoleHideBar = false})),
      measure(New<engine::Drawable>())
{
    frame = engine::AddPanel(*this, "ContainerBox2");
    addChild(window);
    window->LendFromPool(Bind<&EventFAQDialog::Write>(this));
}

void EventFAQDialog::Show(std::string_view title, std::string_view text)
{
    Frame().SetTitle(title);
    // Must come before the measuring loop, because it sets the entryWidth at which Write wraps the
    // text.
    Layout();
    window->Clear();
    for (const Entry& entry : Read(text)) {
        Write(*measure, entry);
        // Less space follows a question than an answer, so a question stands closer to its own
        // answer than to the one before.
        const float gap = entry.isQuestion ? 8 : 16;
        window->AddItem(entry, std::int32_t(entryWidth), std::int32_t(measure->TextHeight() + gap));
    }
    window->Refresh();
    window->SetScrollPercent(0, true);
    if (engine::IsConsole())
        ShowPrompts();
    ShowDialog();
}

void EventFAQDialog::ShowPrompts()
{
    std::vector<engine::ConsoleButtonData> prompts;
    // Depends on the window's content, so Show calls this only after Refresh. If everything fits,
    // there is no scroll prompt.
    if (window->ScrollPane().GetScrollHeight() > 0)
        prompts.emplace_back("[LeftStick] " + game::Text("scroll"_sym, "Scroll"));
    SetBottomContextMenu(prompts, true, "ConsoleContextBG", true, game::Text("CLOSE_TEXT"_sym, "Close"));
    LayoutBottomContextMenu();
}

void EventFAQDialog::Layout()
{
    const engine::EngineSettings& screen = engine::EngineSettings::Instance();
    Resize(screen.ScreenSize() * shareOfScreen);
    // Resize comes first, as the title bar and the dialog's size are read from here on.
    const float top = Frame().BottomOfTitleBar() + margin;
    const Vector2 size{float(DialogWidth) - 2 * margin, float(DialogHeight) - top - margin};
    frame->SetPosition({margin, top});
    frame->SetWidth(size.x);
    frame->SetHeight(size.y);
    window->SetPosition({margin + inset, top + inset});
    window->Layout(std::int32_t(size.x - 2 * inset), std::int32_t(size.y - 2 * inset));
    // The scroll bar's width is taken off: a frame 760 wide with a bar of 12 leaves 760 - 28 - 12
    // = 720 for the text.
    entryWidth = size.x - 2 * inset - float(window->ScrollBarWidth());
}

// Texts between two questions are one answer; a text before the first question is a question itself.
std::vector<EventFAQDialog::Entry> EventFAQDialog::Read(std::string_view text)
{
    std::vector<Entry> entries;
    const auto add = [&](std::string_view part, bool isQuestion) {
        std::string plain(part);
        for (const std::string_view tag : {questionTag, answerTag, endTag})
            plain = base::Replace(plain, tag, "");
        // Parts that are blank once their tags are gone make no entry, so spaces between two tags
        // don't become an empty answer.
        if (const std::string_view trimmed = base::Trim(plain); !trimmed.empty())
            entries.push_back({std::string(trimmed), isQuestion});
    };
    while (!text.empty()) {
        // Without another question find gives npos, which min turns into the text's end, so the
        // rest becomes the last part.
        const std::size_t start = std::min(text.find(questionTag), text.size());
        add(text.substr(0, start), entries.empty());
        const std::size_t end = text.find(endTag, start);
        // A question without its end tag runs to the end of the text. "Why?" in question tags
        // followed by "Because." gives a question in the first round and an answer in the second,
        // where the text is used up and the loop ends.
        const std::size_t next = end == std::string_view::npos ? text.size() : end + endTag.size();
        add(text.substr(start, next - start), true);
        text.remove_prefix(next);
    }
    return entries;
}

void EventFAQDialog::Write(engine::Drawable& node, const Entry& entry) const
{
    node.SetTextAreaWidth(entryWidth);
    node.SetText(entry.text, "Verdana16", "left");
    node.SetTint(entry.isQuestion ? Color::White : Color{0.73f, 0.73f, 0.73f, 1});
}

bool EventFAQDialog::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    const bool isStick = axis == engine::GamepadAxis::LeftStick || axis == engine::GamepadAxis::RightStick;
    // Only a stick that is held scrolls. Its other modes, and the other axes, go to the base
    // class.
    if (!isStick || mode != engine::GamepadAxisMode::Sustain)
        return FramedDialog::OnGamepadOwnerAxis(axis, mode, stick);
    window->ScrollByGamepad(stick);
    return true;
}

}
