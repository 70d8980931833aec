#pragma once

#include "engine/core/i_gamepad_element.h"
#include "engine/display/node/display_tree.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class TikkorCoreSelectBox : public engine::Drawable, public engine::IGamepadElement
{
public:
    void Init(UserInstanceData& party, engine::Drawable& owner);
    virtual void Layout(std::int32_t width, std::int32_t height);
    virtual void UpdateCoreID(std::int32_t coreID);
    virtual void SwapClick(); // opens the choices
    void SwapEnd();
    bool IsShowingChoices() const;
    Callback<void(std::int32_t partyID, std::int32_t coreID)> OnCoreSwapped;
};

// Its form in the automation dialog.
class TikkorCoreSelectStrip : public TikkorCoreSelectBox
{
public:
    float TotalWidth() const;
};

}
