#pragma once

#include "base/vector.h"
#include "engine/names.h"
#include "engine/ui/widgets/base_ui_control.h"

namespace engine
{

enum class NumericTextFieldType { Uninitialized, Int, Float, Vector2Int, Vector2, Vector3Int, Vector3, Color };

class NumericTextField : public BaseUIControl<NumericTextField>
{
public:
    void SetTextFieldType(NumericTextFieldType);
    void SetCustomFieldValidator(Callback<float(float)>); // the caller sets both in the callback of Init
    std::int32_t GetInt() const;
    void SetInt(std::int32_t);
    float GetFloat() const;
    void SetFloat(float);
    Vector2 GetVector2Int() const;
    void SetVector2Int(Vector2);
    Vector2 GetVector2() const;
    void SetVector2(Vector2);
    base::Vector3 GetVector3Int() const;
    void SetVector3Int(base::Vector3);
    base::Vector3 GetVector3() const;
    void SetVector3(base::Vector3);
    Color GetColor() const;
    void SetColor(const Color&); // another type is an assertion
    Json GetAsDict() const;
};

}
