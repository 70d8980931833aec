/*
 * Lines up a value box, an operator box and a number field, and reports them together. A change in
 * any of the three ends in Changed(), which reads the current operator and number and passes them
 * on with the stored value. The callback tell is also the switch: while it is null, changes are
 * taken in silently, so Init can set its defaults without a report.
 */
#pragma once

#include "engine/ui/lists/dropdown_box.h"
#include "engine/ui/lists/list_filter.h"
#include "engine/ui/widgets/numeric_text_field.h"

namespace engine
{

// Compares one of several values with a number: whenever one of the three changes, it tells them all.
template <class T>
class ComparisonFilter : public ListFilter
{
public:
    ComparisonFilter()
        : values(New<DropdownBox<T>>()),
          operators(New<DropdownBox<std::string>>()),
          field(New<NumericTextField>())
    {
        addChild(values);
        addChild(operators);
        addChild(field);
        values->OnItemSelected.Add(Bind<&ComparisonFilter::ValueChosen>(this));
        operators->OnItemSelected.Add(Bind<&ComparisonFilter::Changed>(this));
        field->OnValueChanged.Add(Bind<&ComparisonFilter::Changed>(this));
    }

    // The operators are "==", "!=", ">", ">=", "<", "<=".
    void Init(std::string_view title, DropdownDataSource<T> source, std::int32_t width, std::int32_t height,
        Callback<void(const T&, std::string_view op, std::int32_t number)> onSelection)
    {
        tell = nullptr; // until the player changes something
        SetTitle(title);
        SetBoxSize(width, height);
        // Read before source is moved from below. An empty list leaves a default T to compare.
        value = source.Data.empty() ? T() : source.Data.front();
        const bool hasValues = !source.Data.empty();
        // A width of 300 gives this box 170; with 60 for the operators and 50 for the field, 20
        // remain for the space around them.
        values->Init(std::move(source), width - 130, height - 20);
        if (hasValues)
            values->SetSelectedItem(value);
        operators->Init(
            {{"==", "!=", ">", ">=", "<", "<="}, [](const std::string& sign) { return sign; }}, 60, height - 20);
        operators->SetSelectedItem("==");
        field->Init([](NumericTextField& made) { made.SetTextFieldType(NumericTextFieldType::Int); });
        field->SetInt(10);
        field->Layout(50, float(height - 20));
        PlaceControls({values, operators, field});
        tell = std::move(onSelection);
    }
    void Clear() override
    {
        tell = nullptr;
        SetTitle("");
        values->Clear();
        operators->Clear();
        field->Clear();
    }

private:
    void ValueChosen(const T& to)
    {
        value = to;
        Changed();
    }
    void Changed()
    {
        // The operator goes out as a view of the box's own string, so a receiver that keeps it
        // needs a copy.
        if (tell)
            tell(value, operators->SelectedItem(), field->GetInt());
    }

    Ref<DropdownBox<T>> values;
    Ref<DropdownBox<std::string>> operators;
    Ref<NumericTextField> field;
    T value = {}; // the box keeps its own when it is given an empty list
    Callback<void(const T&, std::string_view, std::int32_t)> tell;
};

}
