#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

class PortraitWithText : public engine::Drawable
{
public:
    // Invisible until Show(bool instant).
    virtual void Init(std::int32_t portraitID, std::string_view title, std::string_view titleFont,
        std::string_view body, std::string_view textFont, bool portraitOnLeft, std::optional<Color> highlight = {});
    virtual void Layout(std::int32_t width, std::int32_t height, std::int32_t maxWidth = -1);
    bool IsExpanded() const; // still fading or growing
    float GetContextY() const;
    void ExpandOutDialog();
    void SetTints(const Color&);
    void AddCloseButton();
    void RemoveCloseButton();
    engine::DrawableButton& CloseButton();
    Callback<void()> OnClose;
};

}
