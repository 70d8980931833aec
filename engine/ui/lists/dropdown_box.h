/*
 * Keeps the typed items and the selected one, and leaves drawing and input to a DropdownFace,
 * which knows them by index. An index that the face reports through OnChosen becomes an item in
 * SetSelectedItem, which hands index and text back to the face and then tells the listeners. A
 * choice by the player and one by code thus take the same path.
 */
#pragma once

#include "engine/ui/lists/dropdown_face.h"
#include "engine/ui/widgets/base_ui_control.h"

namespace engine
{

template <class T>
struct DropdownDataSource {
    std::vector<T> Data;
    Callback<std::string(const T&)> Transformer; // the text shown
};

// Chooses one of several things from a list that opens under it.
template <class T>
class DropdownBox : public BaseUIControl<DropdownBox<T>>
{
    using Base = BaseUIControl<DropdownBox<T>>;

public:
    DropdownBox() : face(New<DropdownFace>())
    {
        this->addChild(face);
        this->IsGamepadTraversible = true;
        face->OnChosen = Bind(this, [this](std::int32_t index) { SetSelectedItem(source.Data[std::size_t(index)]); });
    }

    using Base::Init;
    void Init(DropdownDataSource<T> to, std::int32_t width, std::int32_t height) // shows the first item, selects none
    {
        source = std::move(to);
        Layout(float(width), float(height));
        // SetChoices asks for the text of item 0 at once, so source has to be in place by now.
        face->SetChoices(std::int32_t(source.Data.size()),
            Bind(this, [this](std::int32_t index) { return source.Transformer(source.Data[std::size_t(index)]); }));
    }
    void Layout(float width, float height) override { face->Layout(width, height); }
    void Clear() override { face->Clear(); }
    void MakeMenu() { face->IsMenu = true; } // see there
    void TurnByStick(DropdownFace::Ends ends) { face->TurnByStick(ends); } // see there
    float Width() const override { return face->Width(); }
    float Height() const override { return face->Height(); }

    const T& SelectedItem() const { return selected; } // outlives Clear and Init
    void SetSelectedItem(const T& to) // always tells
    {
        // Copied first, since the argument may refer into source.Data, which a listener can
        // replace through Init.
        selected = to;
        // Of equal items the first counts. An item that isn't in the list gives -1, but its text
        // is still made and shown.
        const auto found = std::ranges::find(source.Data, selected);
        face->ShowChoice(
            found == source.Data.end() ? -1 : std::int32_t(found - source.Data.begin()), source.Transformer(selected));
        OnItemSelected(selected);
        this->OnValueChanged(*this);
    }
    Event<void(const T&)> OnItemSelected;

private:
    Ref<DropdownFace> face;
    DropdownDataSource<T> source;
    T selected = {};
};

}
