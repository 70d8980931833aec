#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace engine
{
enum class GamepadButton : std::int32_t;
enum class GamepadButtonMode : std::int32_t;
}

namespace game
{

class HeaderBar;
class SummaryBoxItem;

// The page below the collections' header: all categories, or one of them, which puts its nodes on it and places them.
class StatPanel : public engine::Drawable, public engine::IGamepadElementOwner
{
public:
    explicit StatPanel(HeaderBar& header);
    void Init(UserCompletionHandler& all); // the overview
    void Init(DataSummaryHandler& category); // its page, and one more step in the header's path
    void Layout(std::int32_t width = 0, std::int32_t height = 0); // 0 keeps the last size
    std::int32_t PanelWidth() const;
    std::int32_t PanelHeight() const;
    bool IsPremium() const;
    HeaderBar& Header();
    DataSummaryHandler* Category() const;
    SummaryBoxItem& AddBoxItem(DataSummaryHandler& category); // lent until the panel shows something else
    Ref<SummaryBoxItem> LendBoxItem() const;
    void ReturnBoxItem(SummaryBoxItem* item); // for lists
    Callback<bool(engine::GamepadButton, engine::GamepadButtonMode)> OnPageButton;
    // The shown category's, forgotten with its page.
    Callback<bool(engine::GamepadAxis, engine::GamepadAxisMode, Vector2)> OnPageAxis;
};

}
