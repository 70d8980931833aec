#pragma once

#include "base/callback.h"
#include "base/dictionary.h"
#include "engine/foundation/mini_value.h"

namespace engine
{

// Arguments of a function call in an expression, read by index and type. Nothing if the argument is missing or has
// another type. Valid during the call.
class MiniParamList
{
public:
    MiniParamList(std::span<const MiniValue> data) : data(data) { }

    std::size_t Count() const { return data.size(); }

    std::optional<base::Symbol> GetStringAt(std::size_t index) const { return At<base::Symbol>(index); }
    std::optional<double> GetDoubleAt(std::size_t index) const { return At<double>(index); }
    std::optional<bool> GetBoolAt(std::size_t index) const { return At<bool>(index); }
    std::optional<std::int32_t> GetIntAt(std::size_t index) const // truncates numbers
    {
        const auto number = At<double>(index);
        return number ? std::optional(MiniValue::CutToInt32(*number)) : std::nullopt;
    }

    base::Symbol GetStringAtOrDefault(std::size_t index, base::Symbol fallback) const
    {
        return GetStringAt(index).value_or(fallback);
    }
    double GetDoubleAtOrDefault(std::size_t index, double fallback) const
    {
        return GetDoubleAt(index).value_or(fallback);
    }
    bool GetBoolAtOrDefault(std::size_t index, bool fallback) const { return GetBoolAt(index).value_or(fallback); }
    std::int32_t GetIntAtOrDefault(std::size_t index, std::int32_t fallback) const
    {
        return GetIntAt(index).value_or(fallback);
    }

private:
    template <class T>
    std::optional<T> At(std::size_t index) const
    {
        return index < data.size() ? data[index].TryCast<T>() : std::nullopt;
    }

    std::span<const MiniValue> data;
};

// A function for expressions: Bind<&Hero::HasTagInExpression>(hero). Bound methods don't allocate, closures do.
using MiniFunc = base::Callback<MiniValue(MiniParamList)>;

// Fields and functions available to an expression. Keep and reuse it for frequent evaluation: then it doesn't allocate.
// A field and a function may have the same name.
class MiniContext
{
public:
    bool Has(base::Symbol id) const { return fields.Contains(id) || functions.Contains(id); }
    void Write(base::Symbol id, MiniValue value) { fields[id] = value; }
    void Write(base::Symbol id, MiniFunc function) { functions[id] = std::move(function); }
    const MiniValue* FindField(base::Symbol id) const { return fields.Find(id); }
    const MiniFunc* FindFunction(base::Symbol id) const { return functions.Find(id); }
    void Clear()
    {
        fields.Clear();
        functions.Clear();
    }

private:
    base::Dictionary<base::Symbol, MiniValue> fields;
    base::Dictionary<base::Symbol, MiniFunc> functions;
};

}
