/*
 * Edits one to four numbers, each in a pooled Component with its own text field. Init lets the
 * caller set the type, then takes one component for each letter of that type. Typing, dragging and
 * the setters all go through Component::SetValue, which has the owner validate the number, shows
 * it and reports a change through ComponentChanged to OnValueChanged. Clear gives the components
 * back to the pool.
 */
#include "engine/ui/widgets/numeric_text_field.h"

#include "base/number.h"
#include "base/text.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/mouse_updater.h"
#include "engine/foundation/object_pool.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/text_field.h"

namespace engine
{

namespace
{

struct TypeInfo {
    const char* name;
    std::string_view components; // a letter for each
    float (*validate)(float);
};

float Whole(float value)
{
    // With the default rounding mode a tie goes to the even number: 2.5 gives 2, 3.5 gives 4.
    return std::nearbyint(value);
}

const Color plateColor = Color::FromHex(0x4b3a66), hoveredPlate = Color::FromHex(0x6d5590);

float Part(float value)
{
    return std::clamp(value, 0.f, 1.f);
}

const TypeInfo& InfoOf(NumericTextFieldType type)
{
    // Indexed by the enum's value, so the rows must keep the order of NumericTextFieldType. A lone
    // space still makes one component, whose label is then trimmed to nothing.
    static constexpr TypeInfo infos[]{{"Uninitialized", " ", Whole}, {"Int", " ", Whole}, {"Float", " ", nullptr},
        {"Vector2Int", "XY", Whole}, {"Vector2", "XY", nullptr}, {"Vector3Int", "XYZ", Whole},
        {"Vector3", "XYZ", nullptr}, {"Color", "RGBA", Part}};
    return infos[std::size_t(type)];
}

}

// One number with its letter.
class NumericTextField::Component : public Drawable
{
public:
    using Pool = SharedPool<Component>;

    Component()
        : field(New<TextField>(0, "", 4)),
          plate(AddPanel(*this, "UI_NumberPlate")),
          label(AddLabel(*this, "", "Verdana12", {.align = "center"}))
    {
        // The plate and the label are children already, so the field goes in at 0 to lie behind
        // them.
        addChildAt(field, 0);
        plate->SetTint(plateColor);
        field->Holder().Events().MouseEnter.Add(Bind<&Component::PointerCame>(this));
        field->Holder().Events().MouseExit.Add(Bind<&Component::PointerLeft>(this));
        plate->SetMouseEnabled(false); // one can drag on the letter too
        field->OnEnterPressed = Bind<&Component::Typed>(this);
        field->OnExit = Bind<&Component::Typed>(this);
        field->Holder().Events().MouseDown.Add(Bind<&Component::DragStarted>(this));
    }
    void Init(NumericTextField& of, std::string_view letter)
    {
        owner = &of;
        ChangeText(*label, base::Trim(letter));
        field->Init();
        // Not SetValue: the first number is no change to report, and the value left from an
        // earlier use must not be compared with it.
        Show(of.Validated(0));
    }
    void Clear()
    {
        // Without an owner Typed does nothing; the drag has to stop because DragMoved would need
        // one.
        owner = nullptr;
        StopDrag();
        field->Clear();
    }
    void Layout(float width, float height)
    {
        constexpr float rim = 4, padding = 5; // of the field, of the letter
        const bool hasLetter = !label->Text().empty();
        const float room = hasLetter ? std::ceil(label->TextWidth()) + 2 * padding : 0;
        plate->SetVisible(hasLetter);
        plate->SetWidth(room);
        plate->SetHeight(height - 2 * rim);
        plate->SetPosition({rim, rim});
        label->SetTextAreaWidth(room);
        label->SetPosition({rim, (height - label->TextHeight()) / 2});
        field->SetRoomAtLeft(room);
        field->Layout(width, height);
    }
    const std::string& Letter() const { return label->Text(); }
    float Value() const { return value; }
    void SetValue(float to)
    {
        to = owner->Validated(to);
        // If an Int field holds 3, a typed 3.2 becomes 3 again: the text is put right, but no
        // change is reported.
        if (to == value)
            return field->SetText(base::Concat(value)); // the player may have typed something else
        Show(to);
        owner->ComponentChanged();
    }

private:
    void Show(float to)
    {
        value = to;
        field->SetText(base::Concat(value));
    }
    void Typed()
    {
        // Text that is no number falls back to the present value, which SetValue then writes into
        // the field again.
        if (owner)
            SetValue(float(base::ParseReal(base::Trim(field->Text())).value_or(value)));
    }

    void PointerCame() { plate->SetTint(hoveredPlate); }
    void PointerLeft() { plate->SetTint(plateColor); }

    // --- A drag to the right or up raises the number, large ones faster.
    void DragStarted()
    {
        MouseUpdater& mouse = MouseUpdater::Instance();
        dragStart = mouse.MouseDownPos();
        valueAtStart = value;
        mouse.MouseMove.Add(Bind<&Component::DragMoved>(this));
        mouse.MouseUp.Add(Bind<&Component::DragEnded>(this));
    }
    void DragMoved(Vector2 position)
    {
        const Vector2 way = position - dragStart;
        // Up makes way.y negative and so raises the number. From 50, a way of 20 to the right
        // gives 50 + 20 * 50 * 0.001 = 51; from 0, where the factor is at least 1, it gives 0.02.
        // Counting from the start of the drag, not from the last value, keeps small steps from
        // being lost in the rounding.
        const float dragged = valueAtStart + (way.x - way.y) * std::max(std::abs(valueAtStart), 1.f) * 0.001f;
        // A plain click must not round the number to hundredths.
        if (way != Vector2())
            SetValue(std::nearbyint(dragged * 100) / 100);
    }
    void DragEnded(Vector2 position)
    {
        DragMoved(position);
        StopDrag();
    }
    void StopDrag()
    {
        MouseUpdater& mouse = MouseUpdater::Instance();
        mouse.MouseMove.Remove(Bind<&Component::DragMoved>(this));
        mouse.MouseUp.Remove(Bind<&Component::DragEnded>(this));
    }

    Weak<NumericTextField> owner;
    Ref<TextField> field;
    Ref<Drawable> plate; // under the letter
    Ref<Drawable> label;
    float value = 0;
    Vector2 dragStart;
    float valueAtStart = 0;
};

void NumericTextField::Init(Callback<void(NumericTextField&)> onInit)
{
    // Clear resets the type and the validator, so it has to come before onInit sets them.
    Clear();
    onInit(*this);
    const std::string_view letters = InfoOf(type).components;
    for (std::size_t i = 0; i < letters.size(); ++i) {
        const Ref<Component>& made = components.emplace_back(Component::Pool::Instance().GetNextObject());
        made->Init(*this, letters.substr(i, 1));
        addChild(made);
    }
}

void NumericTextField::Clear()
{
    type = NumericTextFieldType::Uninitialized;
    validator = nullptr;
    for (const Ref<Component>& component : std::exchange(components, {})) {
        component->Clear();
        removeChild(component);
        Component::Pool::Instance().ReturnObject(component);
    }
}

void NumericTextField::Layout(float width, float height)
{
    constexpr float gap = 6;
    // Three components in a width of 300 take floor(306 / 3) = 102 each: they start at 0, 102 and
    // 204, are 96 wide, and the last ends at 300.
    const float each = components.empty() ? 0 : std::floor((width + gap) / float(components.size()));
    for (std::size_t i = 0; i < components.size(); ++i) {
        components[i]->SetX(each * float(i));
        components[i]->Layout(each - gap, height);
    }
}

float NumericTextField::Validated(float value) const
{
    if (const auto validate = InfoOf(type).validate)
        value = validate(value);
    // The custom validator has the last word: its result is not rounded or clamped to the type
    // again.
    return validator ? validator(value) : value;
}

void NumericTextField::ComponentChanged()
{
    OnValueChanged(*this);
}

void NumericTextField::CheckType(NumericTextFieldType wanted) const
{
    if (type != wanted)
        throw std::logic_error(base::Concat(
            "Error, NumericTextField type is ", InfoOf(type).name, ", expected ", InfoOf(wanted).name, "."));
}

void NumericTextField::Read(NumericTextFieldType wanted, std::span<float> values) const
{
    CheckType(wanted);
    std::ranges::transform(components, values.begin(), &Component::Value, &Ref<Component>::Get);
}

void NumericTextField::Set(NumericTextFieldType wanted, std::initializer_list<float> values)
{
    CheckType(wanted);
    // Each component that changes reports by itself, so SetVector2 may call OnValueChanged twice,
    // the first time with the old y.
    for (std::size_t i = 0; i < values.size(); ++i)
        components[i]->SetValue(values.begin()[i]);
}

base::Color NumericTextField::GetColor() const
{
    const auto v = Get<4>(NumericTextFieldType::Color);
    return {v[0], v[1], v[2], v[3]};
}

Json NumericTextField::GetAsDict() const
{
    Json::Dictionary values;
    for (const Ref<Component>& component : components)
        values[base::JsonKey(base::ToLower(component->Letter()))] = double(component->Value());
    return values;
}

}
