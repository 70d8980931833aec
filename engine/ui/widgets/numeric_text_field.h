/*
 * Offers a group of number fields through getters and setters for each type. The type, chosen in
 * the callback of Init, decides how many components there are; Get and Set check it and then go
 * through the components in the order of their letters. The numbers are kept as float whatever the
 * type, and converted on the way out.
 */
#pragma once

#include "base/vector.h"
#include "engine/ui/widgets/base_ui_control.h"

namespace engine
{

// The values index the table in InfoOf, so a new one needs its row at the same place there.
enum class NumericTextFieldType { Uninitialized, Int, Float, Vector2Int, Vector2, Vector3Int, Vector3, Color };

// Numbers that are typed, or changed by dragging: one field for each component. Typed ones count once Enter is pressed
// or the field is left.
class NumericTextField : public BaseUIControl<NumericTextField>
{
public:
    void Init(Callback<void(NumericTextField&)> onInit) override; // onInit sets the type and the validator
    // This only stores the type. The components are made by Init, so a call outside onInit leaves
    // their number as it was.
    void SetTextFieldType(NumericTextFieldType to) { type = to; }
    void SetCustomFieldValidator(Callback<float(float)> to) { validator = std::move(to); }
    void Layout(float width, float height) override;
    void Clear() override;

    // The getters of another type throw std::logic_error.
    std::int32_t GetInt() const { return std::int32_t(Get<1>(NumericTextFieldType::Int)[0]); }
    // The setters check the type too, and throw before a component changes. A float holds every
    // whole number exactly only up to 16777216.
    void SetInt(std::int32_t to) { Set(NumericTextFieldType::Int, {float(to)}); }
    float GetFloat() const { return Get<1>(NumericTextFieldType::Float)[0]; }
    void SetFloat(float to) { Set(NumericTextFieldType::Float, {to}); }
    base::Vector2 GetVector2Int() const { return ToVector2(Get<2>(NumericTextFieldType::Vector2Int)); }
    void SetVector2Int(base::Vector2 to) { Set(NumericTextFieldType::Vector2Int, {to.x, to.y}); }
    base::Vector2 GetVector2() const { return ToVector2(Get<2>(NumericTextFieldType::Vector2)); }
    void SetVector2(base::Vector2 to) { Set(NumericTextFieldType::Vector2, {to.x, to.y}); }
    base::Vector3 GetVector3Int() const { return ToVector3(Get<3>(NumericTextFieldType::Vector3Int)); }
    void SetVector3Int(base::Vector3 to) { Set(NumericTextFieldType::Vector3Int, {to.x, to.y, to.z}); }
    base::Vector3 GetVector3() const { return ToVector3(Get<3>(NumericTextFieldType::Vector3)); }
    void SetVector3(base::Vector3 to) { Set(NumericTextFieldType::Vector3, {to.x, to.y, to.z}); }
    base::Color GetColor() const;
    void SetColor(const base::Color& to) { Set(NumericTextFieldType::Color, {to.r, to.g, to.b, to.a}); }
    Json GetAsDict() const; // by "x", "y", …, a single number by ""

private:
    class Component;

    // N has to be the number of components of the wanted type, as Read fills one place for each.
    template <std::size_t N>
    std::array<float, N> Get(NumericTextFieldType wanted) const
    {
        std::array<float, N> values;
        Read(wanted, values);
        return values;
    }
    static base::Vector2 ToVector2(const std::array<float, 2>& v) { return {v[0], v[1]}; }
    static base::Vector3 ToVector3(const std::array<float, 3>& v) { return {v[0], v[1], v[2]}; }
    void Read(NumericTextFieldType wanted, std::span<float> values) const;
    void Set(NumericTextFieldType wanted, std::initializer_list<float> values);
    void CheckType(NumericTextFieldType wanted) const;
    float Validated(float value) const;
    void ComponentChanged();

    std::vector<Ref<Component>> components;
    NumericTextFieldType type = NumericTextFieldType::Uninitialized;
    // May be empty; Clear empties it, so each Init has to set it anew.
    Callback<float(float)> validator;
};

}
