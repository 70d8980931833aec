/*
 * Shows one entry of a list as a row and fades its highlight in and out. Init fills in the texts,
 * the picture and any prompt of the entry's own, then Layout sizes everything from the row's
 * height. SetState picks colours and prompt and starts a tween, whose steps go through Shine, so
 * that band and prompt share one alpha. Clear brings a used row back to its dark, plain state.
 */
#include "game/console/menu/console_selector_row.h"

#include "engine/core/gamepad_button.h"
#include "engine/core/util/utils_font.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"
#include "game/console/menu/console_look.h"

namespace game
{

namespace
{

constexpr float edge = 6, nameGap = 14, promptSize = 45, fadeTime = 0.1f, lowRow = 90;
constexpr std::int32_t smallPrompt = 34;

}

ConsoleSelectorRow::ConsoleSelectorRow()
    : area(engine::AddBox(*this, {}, Color::Clear)),
      band(engine::AddBox(*this, {}, Color::White)),
      ground(engine::AddPanel(*this, "UI_ValdrunBG", {2, 2, 0, 0})),
      frame(engine::AddPanel(*this, "UI_ValdrunBorder")),
      picture(engine::AddIcon(*this, "", {1, 1})),
      name(engine::AddLabel(*this, "", "Zhavarr26", {.outlined = true})),
      amount(engine::AddLabel(*this, "", "Zhavarr18", {.outlined = true, .color = ConsoleLook::Value})),
      prompt(New<engine::ConsoleButton>())
{
    setChildIndex(frame, -1); // over the picture
    addChild(prompt);
    Shine(0);
}

// Layout has to follow, since the room for the name depends on the width of the prompt chosen
// here.
void ConsoleSelectorRow::Init(const ConsoleSelectorEntry& entry)
{
    RemoveExtra();
    SetName(entry.Name);
    picture->Clear();
    picture->SetGraphicByID(entry.GraphicID);
    engine::ChangeText(*name, entry.Name);
    engine::ChangeText(*amount, entry.Amount);
    amount->SetVisible(!entry.Amount.empty());
    // A prompt that is set but empty still counts as the row's own, so SetState then puts neither
    // A nor B there.
    hasOwnPrompt = entry.Prompt.has_value();
    if (hasOwnPrompt)
        prompt->Init(engine::ConsoleButtonData(*entry.Prompt, "Zhavarr20", smallPrompt));
}

void ConsoleSelectorRow::Clear()
{
    // The order matters: SetState may start a fade to 0, which is stopped here, and Shine then
    // goes to 0 at once. Shine hides the parts only because the state is already Plain.
    RemoveExtra();
    SetState(State::Plain);
    fading.Stop();
    Shine(0);
}

void ConsoleSelectorRow::RemoveExtra()
{
    // Extra is emptied first, while the local Ref keeps the drawable alive until it has left its
    // parent. A second call finds nothing to remove.
    if (const Ref<engine::Drawable> last = std::exchange(Extra, nullptr))
        last->RemoveFromParent();
    picture->SetGreyscale(false);
}

void ConsoleSelectorRow::Layout(std::int32_t width, std::int32_t height)
{
    size = {float(width), float(height)};
    area->Sprite().SetAsBox(width, height, Color::Clear);
    ground->SetWidth(size.y - 4);
    ground->SetHeight(size.y - 4);
    frame->SetWidth(size.y);
    frame->SetHeight(size.y);
    picture->SetSize(size.y - 2 * edge, size.y - 2 * edge, 8);
    picture->SetPosition({edge, edge});
    // Room for the prompt is kept even while none shows, so the name keeps its size when the row
    // is selected. A row of 400 by 105 without its own prompt has left = 119 and room = 400 - 119
    // - 45 - 14 = 222.
    const float left = size.y + nameGap, room = size.x - left - (hasOwnPrompt ? prompt->Width() : promptSize) - nameGap;
    const auto fonts = engine::Utils::GetFontList(size.y < lowRow ? "Zhavarr20" : "Zhavarr26", "Zhavarr12");
    name->SetText(std::string(name->Text()), room, size.y / 2, fonts);
    const engine::Arrangement texts = engine::Column(2, {name, amount});
    texts.PlaceAt({left, std::floor((size.y - texts.Size().y) / 2)});
    // The same state again starts no fade; it only fits band and prompt to the new size.
    SetState(state);
}

void ConsoleSelectorRow::SetState(State to)
{
    const State last = std::exchange(state, to);
    const bool isPlain = state == State::Plain, isEntered = state == State::Entered;
    frame->SetSequence(isPlain ? 0 : 1);
    name->SetTint(isPlain ? ConsoleLook::Pale : Color::FromHex(0xfff3d2));
    if (!isPlain) { // otherwise what is there fades out
        Color start = Color::FromHex(isEntered ? 0xa98fd0 : 0xa6e05e), end = start;
        start.a = 0.5f;
        end.a = 0.08f;
        constexpr float bandShare = 0.73f;
        // At a height of 105 the band is 76 high, starts at x = 101, 4 under the frame's right
        // edge, and lies 14 from the top.
        const float bandHeight = std::floor(size.y * bandShare);
        band->Sprite().SetAsBox(std::int32_t(size.x - size.y + 4), std::int32_t(bandHeight), start, end, true);
        band->SetPosition({size.y - 4, std::floor((size.y - bandHeight) / 2)});
        if (!hasOwnPrompt)
            prompt->Init(engine::ConsoleButtonData(isEntered ? engine::GamepadButton::B : engine::GamepadButton::A, "$",
                "Zhavarr20", std::int32_t(promptSize)));
        prompt->SetPosition({size.x - prompt->Width() - nameGap, std::floor((size.y - prompt->Height()) / 2)});
    }
    // This comes after the drawing above, as Layout relies on a redraw without a change of state.
    if (state == last)
        return;
    // A goes at once when B comes.
    const float from = isPlain || last == State::Plain ? shine : 0, goal = isPlain ? 0 : 1;
    // The time shrinks with the way left to go, so a fade turned round halfway keeps its speed:
    // from 0.4 down to 0 takes 0.04 s, the full way 0.1 s.
    fading.Init(Bind<&ConsoleSelectorRow::Shine>(this), engine::SimpleTween::EaseLinear, from, goal,
        std::abs(goal - from) * fadeTime);
    Shine(from);
}

// At alpha 0 the parts are hidden only in a plain row; a row that has just been selected starts at
// 0 and has them visible already.
void ConsoleSelectorRow::Shine(float alpha)
{
    shine = alpha;
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{band, prompt}) {
        part->SetAlpha(alpha);
        part->SetVisible(alpha > 0 || state != State::Plain);
    }
}

void ConsoleSelectorRow::SetPromptEnabled(bool to)
{
    prompt->SetEnabled(to);
}

bool ConsoleSelectorRow::OnGamepadSelectionChanged(bool selected)
{
    if (selected)
        OnFocused();
    return true;
}

}
