/*
 * Wraps a text field so that it yields only whole numbers within limits. The text is judged when
 * the field is left, not at each key, so half-typed numbers do no harm.
 */
#include "game/dialogs/automation/settings/area_field.h"

#include "base/number.h"
#include "base/text.h"
#include "engine/ui/widgets/gamepad_text_field.h"

namespace game
{

AreaField::AreaField(std::int32_t digits) : field(engine::MakeTextField(digits, "", 4))
{
    IsGamepadTraversible = true;
    addChild(field);
    field->OnExit = Bind<&AreaField::Typed>(this);
}

void AreaField::Init(std::int32_t shown, std::int32_t from, std::int32_t to)
{
    area = shown;
    least = from;
    most = to;
    field->SetText(base::Concat(area));
}

void AreaField::Layout(float width, float height)
{
    field->Layout(width, height);
}

void AreaField::StopTyping()
{
    field->Deactivate();
}

void AreaField::Typed()
{
    const auto typed = base::ParseInteger(field->Text());
    // Both limits count as valid. With 1 to 50 and a present area of 7, typing 60 or letters
    // brings back 7 and reports nothing, while 12 is kept and reported.
    const bool isArea = typed && *typed >= least && *typed <= most;
    const std::int32_t before = std::exchange(area, isArea ? std::int32_t(*typed) : area);
    field->SetText(base::Concat(area));
    if (area != before)
        OnChanged(area);
}

}
