#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace engine
{
class ConsoleButton;
class UniformScaledGraphic;
}

namespace game
{

// A speech in a story: a portrait, and a panel with name and words that slides out from behind it.
class PortraitWithText : public engine::Drawable
{
public:
    PortraitWithText();
    // Invisible until Show. On consoles "[A]" in the body is that button's picture.
    virtual void Init(std::int32_t portraitID, std::string_view title, std::string_view titleFont,
        std::string_view body, std::string_view textFont, bool portraitOnLeft, std::optional<Color> highlight = {});
    // Long texts widen the panel as far as the greatest width; −1: not at all.
    virtual void Layout(std::int32_t width, std::int32_t height, std::int32_t maxWidth = -1);
    void Show(bool instant);
    void Fold(); // the panel behind the portrait
    void ExpandOutDialog(); // slides the text out again
    bool IsExpanded() const; // still fading or growing
    float GetContextY() const; // below the panel
    float Height() const override;
    void SetTints(const Color&);
    void AddCloseButton();
    void RemoveCloseButton();
    engine::DrawableButton& CloseButton() const { return *closeButton; }
    Callback<void()> OnClose;

private:
    void WriteBody(std::string_view text, std::string_view font, std::optional<Color> highlight);
    void Expand(float width);
    void PortraitLoaded();
    void Closed() { OnClose(); }

    Ref<engine::Drawable> panel;
    Ref<engine::Drawable> mask; // of what stands on the panel
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> titleLine; // below it, on consoles
    Ref<engine::Drawable> body;
    Ref<engine::ConsoleButton> bodyWithButtons; // replaces the body if that names buttons; made when first needed
    Ref<engine::Drawable> frame;
    Ref<engine::UniformScaledGraphic> portrait;
    std::array<Ref<engine::Drawable>, 4> flairs; // in the frame's corners: above, then below
    Ref<engine::DrawableButton> closeButton;
    engine::SimpleTween stretch;
    engine::SimpleTween fade;
    bool isPortraitOnLeft = true;
    std::int32_t width = 0;
    std::int32_t height = 0;
    std::int32_t maxWidth = -1;
    float fullWidth = 0; // of the panel
    float panelHeight = 0;
    float frameWidth = 0;
    bool isFolded = false;
};

}
