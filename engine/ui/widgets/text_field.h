#pragma once

#include "engine/display/node/drawable.h"
#include "engine/names.h"
#include "engine/ui/forward.h"

namespace engine
{

// A line that the player can type into. A click begins it; Enter, Tab, a click elsewhere or a gamepad that
// goes elsewhere ends it.
class TextField : public Drawable
{
public:
    // At most so many UTF-16 units, 0 for any number. Anchor 4 centres the text, others begin at the left.
    TextField(std::int32_t maxCharacters, std::string_view placeholder, std::int32_t textAnchor);
    virtual void Init() { Deactivate(); }
    void Clear() { Deactivate(); }
    virtual void Layout(float width, float height);
    void SetRoomAtLeft(float to) { roomAtLeft = to; } // kept free of text from the next layout on
    void SetRoomAtRight(float to); // the text moves aside as far as it has to

    // While nothing is typed this is the placeholder: compare before use.
    const std::string& Text() const override { return value; }
    void SetText(std::string_view to); // OnTextChanged isn't called
    bool Password = false; // shows a star for each character
    bool NeedsText = false; // Enter does nothing while there is none
    bool TellsEachEnter = false; // also with the text of the last time

    virtual void Activate();
    virtual void Deactivate();
    // Call when what is selected disappears for this field: typing ends when the gamepad goes elsewhere.
    void SelectWithGamepad();
    bool InFocus() const { return inFocus; }
    Drawable& Holder() const { return *holder; } // takes the pointer

    Callback<void()> OnEnterPressed; // with another text than the last time, see TellsEachEnter
    Callback<void()> OnTabPressed;
    Callback<void()> OnTextChanged; // by the player
    Callback<void()> OnEnter; // typing can begin
    Callback<void()> OnExit;

protected:
    void PointerCame();
    void PointerLeft();
    bool IsActive() const { return active; }

    const std::int32_t maxCharacters;

private:
    void ShowText();
    void PlaceText();
    float LeastOffset() const; // between an edge and the text
    void HandleGuiEvent();
    bool EndedByKey();
    void StartFocus();
    void StopFocus();
    void ClickedAnywhere(Vector2 position);
    bool IsPartOf(base::Object* whole) const;
    void FocusChanged(IGamepadElementOwner* owner);
    void SelectionChanged(IGamepadElementOwner*, IGamepadElement* from, IGamepadElement* to);

    Ref<Drawable> holder;
    Ref<Drawable> shownText;
    std::string value;
    std::string placeholder;
    std::string lastEntered;
    std::int32_t textAnchor;
    float roomAtLeft = 0;
    float roomAtRight = 0;
    bool active = false;
    bool inFocus = false;
};

}
