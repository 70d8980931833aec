#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// A wheel with all characters of a code. It turns by its two buttons, or as the pointer pulls it.
class CodeRedemptionSpinWheel : public engine::Drawable
{
public:
    static constexpr std::string_view Characters = "ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789!@#$%^&*";
    static std::optional<std::int32_t> IndexOf(char typed); // small letters count as large ones

    CodeRedemptionSpinWheel();
    Callback<void()> OnTouched; // by the pointer
    void Layout(float width, float height);
    Rect Window() const; // the area of its character

    void SetCharacter(std::int32_t index);
    void Turn(std::int32_t steps);
    char CurrentLetter() const;
    void Release(); // the pointer lets go

private:
    void Grabbed();
    void Pulled(Vector2 to);
    void TurnTo(std::int32_t target);
    void SetRotation(float to) override;

    Ref<engine::Drawable> drum;
    std::vector<Ref<engine::Drawable>> letters; // of the front
    Ref<engine::Drawable> hitArea;
    Ref<engine::DrawableButton> next;
    Ref<engine::DrawableButton> previous;
    engine::SimpleTween tween;
    std::int32_t turned = 0; // characters since the first one; counts on beyond the last, so that it never turns back
    float rotation = 0; // the same while it turns
    bool pulled = false;
    float pointerY = 0;
};

}
