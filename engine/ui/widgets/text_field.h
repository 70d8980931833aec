#pragma once

#include "engine/display/node/display_tree.h"
#include "engine/names.h"

namespace engine
{

class TextField : public Drawable
{
public:
    // 0: no limit; anchor 4 centres.
    TextField(std::int32_t maxCharacters, std::string_view placeholder, std::int32_t textAnchor);
    const std::string& Text() const override;
    // doesn't tell. Holds the placeholder while nothing is typed: compare before use.
    void SetText(std::string_view);
    void Layout(float width, float height);
    void Init();
    void Clear(); // end editing, the text stays
    void Activate();
    void Deactivate();
    bool InFocus() const;
    bool Password = false;
    Callback<void()> OnEnterPressed;
    Callback<void()> OnTabPressed;
    Callback<void()> OnTextChanged;
    Callback<void()> OnEnter;
    Callback<void()> OnExit; // enter tells only of a text that differs from the last
};

}
