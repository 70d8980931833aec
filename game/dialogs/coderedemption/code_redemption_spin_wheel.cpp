/*
 * Shows the characters of a code on a drum that seems to roll, and turns it by buttons, by a pull
 * or by an index from outside. The integer turned is the character aimed at, and rotation is the
 * position drawn, which a tween brings to it. Buttons and SetCharacter go through TurnTo, while a
 * pull moves rotation directly and leaves it to TurnTo to settle on a whole letter. All of them
 * end in SetRotation, which rewrites and places the same seven labels from the drum's size, so
 * Layout has to set that size first.
 */
#include "game/dialogs/coderedemption/code_redemption_spin_wheel.h"

#include "base/text.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/kit.h"

namespace game
{

namespace
{

constexpr std::int32_t count = std::int32_t(CodeRedemptionSpinWheel::Characters.size());
constexpr std::int32_t besideMiddle = 3; // letters that the front shows above and below
constexpr float angleBetween = 0.5f; // radians
constexpr float pixelsPerLetter = 40, turnSeconds = 0.3f, buttonWidth = 60, buttonHeight = 44;
const Color plain = Color::FromHex(0x9a8bb5), chosen = Color::FromHex(0xffe07a);

// Takes negative counts too. With 44 characters, -1 % 44 is -1 in C++; adding 44 before the second
// % gives 43, the last character.
std::int32_t Wrapped(std::int32_t index)
{
    return ((index % count) + count) % count;
}

}

std::optional<std::int32_t> CodeRedemptionSpinWheel::IndexOf(char typed)
{
    const std::size_t found = Characters.find(base::ToUpper(std::string(1, typed)));
    return found == std::string_view::npos ? std::nullopt : std::optional(std::int32_t(found));
}

CodeRedemptionSpinWheel::CodeRedemptionSpinWheel() : drum(engine::AddPanel(*this, "ContainerBox4"))
{
    for (std::int32_t i = 0; i < 2 * besideMiddle + 1; ++i)
        letters.push_back(engine::AddLabel(*this, "", "Zhavarr36"));
    hitArea = engine::AddBox(*this, {}, Color::Clear);
    hitArea->Events().MouseDown.Add(Bind<&CodeRedemptionSpinWheel::Grabbed>(this));
    next = engine::AddButton(*this, "UI_CodeRedemption_TopBtn", "", {buttonWidth, buttonHeight});
    previous = engine::AddButton(*this, "UI_CodeRedemption_BottomBtn", "", {buttonWidth, buttonHeight});
    for (const auto& [button, steps] : {std::pair(next, 1), std::pair(previous, -1)}) {
        button->SetName(steps > 0 ? "next letter" : "previous letter");
        button->RepeatOnHold = true;
        button->OnClick = Bind(this, [this, steps] {
            OnTouched();
            Turn(steps);
        });
    }
}

Rect CodeRedemptionSpinWheel::Window() const
{
    const float letter = 60;
    return {0, drum->Y() + (drum->Height() - letter) / 2, drum->Width(), letter};
}

void CodeRedemptionSpinWheel::Layout(float width, float height)
{
    const float buttonX = (width - buttonWidth) / 2;
    next->SetPosition({buttonX, 0});
    previous->SetPosition({buttonX, height - buttonHeight});
    // The drum gets what the buttons leave, with a gap of 4 at both ends: a height of 300 gives a
    // front from 48 to 252.
    const Rect front{0, buttonHeight + 4, width, height - 2 * buttonHeight - 8};
    drum->SetPosition({front.x, front.y});
    drum->SetWidth(front.width);
    drum->SetHeight(front.height);
    hitArea->SetPosition({front.x, front.y});
    hitArea->Sprite().SetAsBox(std::int32_t(front.width), std::int32_t(front.height), Color::Clear);
    // The letters are placed by the drum's size, so they are set again at the same rotation.
    SetRotation(rotation);
}

// --- Turning

char CodeRedemptionSpinWheel::CurrentLetter() const
{
    return Characters[std::size_t(Wrapped(turned))];
}

void CodeRedemptionSpinWheel::SetCharacter(std::int32_t index)
{
    // Stays in the present round: from 45, which is index 1, to index 3 the target is 45 - 1 + 3 =
    // 47.
    TurnTo(turned - Wrapped(turned) + index);
}

void CodeRedemptionSpinWheel::Turn(std::int32_t steps)
{
    TurnTo(turned + steps);
}

void CodeRedemptionSpinWheel::TurnTo(std::int32_t target)
{
    // The target counts at once, so CurrentLetter is ahead of the picture and quick steps add up,
    // while the tween starts from wherever the drum is.
    turned = target;
    tween.UseRealTime = true;
    tween.Init(Bind<&CodeRedemptionSpinWheel::SetRotation>(this), engine::SimpleTween::QuadEaseOut, rotation,
        float(turned), turnSeconds);
}

// The next letters stand above.
void CodeRedemptionSpinWheel::SetRotation(float to)
{
    rotation = to;
    const auto middle = std::int32_t(std::lround(rotation));
    const float radius = drum->Height() / 2, centre = drum->Y() + radius;
    for (std::int32_t i = 0; i < std::int32_t(letters.size()); ++i) {
        const std::int32_t letter = middle + i - besideMiddle;
        const float angle = (float(letter) - rotation) * angleBetween, facing = std::cos(angle);
        engine::Drawable& label = *letters[std::size_t(i)];
        // At rest the outermost labels are 1.5 radians away, where the cosine is about 0.07, so
        // they stay hidden until a turn brings them nearer.
        label.SetVisible(facing > 0.1f);
        engine::ChangeText(label, WithoutMarkup(Characters.substr(std::size_t(Wrapped(letter)), 1)));
        label.SetTint(letter == middle ? chosen : plain);
        label.SetAlpha(facing);
        label.SetScaleY(facing);
        label.SetPosition({(drum->Width() - label.TextWidth()) / 2,
            centre - std::sin(angle) * radius * 0.85f - label.TextHeight() * facing / 2});
    }
}

// --- Pulling

void CodeRedemptionSpinWheel::Grabbed()
{
    OnTouched();
    // A second press during a pull must not add the listeners again.
    if (std::exchange(pulled, true))
        return;
    engine::MouseUpdater& pointer = engine::MouseUpdater::Instance();
    pointerY = pointer.MousePos.y;
    pointer.MouseMove.Add(Bind<&CodeRedemptionSpinWheel::Pulled>(this));
    pointer.MouseUp.Add(Bind<&CodeRedemptionSpinWheel::Release>(this));
}

void CodeRedemptionSpinWheel::Pulled(Vector2 to)
{
    tween.Stop();
    // A pull of 40 pixels downwards adds one letter, which brings the next one down from above.
    SetRotation(rotation + (to.y - std::exchange(pointerY, to.y)) / pixelsPerLetter);
    turned = std::int32_t(std::lround(rotation));
}

void CodeRedemptionSpinWheel::Release()
{
    // Does nothing without a pull, so it may be called at any time.
    if (!std::exchange(pulled, false))
        return;
    engine::MouseUpdater& pointer = engine::MouseUpdater::Instance();
    pointer.MouseMove.Remove(Bind<&CodeRedemptionSpinWheel::Pulled>(this));
    pointer.MouseUp.Remove(Bind<&CodeRedemptionSpinWheel::Release>(this));
    TurnTo(turned);
}

}
