#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class HeaderBar;
class SummaryBoxItem;

// The page below the collections' header: all categories, or one of them, which puts its nodes on it and places them.
class StatPanel : public engine::Drawable, public engine::IGamepadElementOwner
{
public:
    explicit StatPanel(HeaderBar& header); // `header` must live as long as the panel
    base::Object& AsObject() override { return *this; }

    // Shows at once what is known already, asks the server for the rest, and then shows the category, or the overview.
    void Open(UserCompletionHandler& all, DataSummaryHandler* openTo = nullptr);
    void Init(UserCompletionHandler& all); // the overview
    void Init(DataSummaryHandler& category); // that category's page, one step further in the header's path
    void BoxClicked(DataSummaryHandler& clicked); // its page; a gamepad that comes back from there is on the box again
    void Refresh(); // the open page, after something was bought from it
    bool CloseFilter(); // whether one was open
    void Layout(std::int32_t width = 0, std::int32_t height = 0); // 0 keeps the last size
    std::int32_t PanelWidth() const { return panelWidth; }
    std::int32_t PanelHeight() const { return panelHeight; }
    bool IsPremium() const;
    HeaderBar& Header() const { return header; }
    DataSummaryHandler* Category() const { return category; } // null: the overview

    // A box that opens this category's page; lent until the panel shows something else.
    SummaryBoxItem& AddBoxItem(DataSummaryHandler& category);
    void ReturnBoxItems(); // for pages that show others after the switch
    // Fills a box that is a row of a list: rows->LendFromPool(…) calls it for each. The category isn't kept alive.
    void FillBoxItem(SummaryBoxItem& box, DataSummaryHandler& category);

    // The shown category's, forgotten with its page.
    Callback<bool(engine::GamepadButton, engine::GamepadButtonMode)> OnPageButton;
    Callback<bool(engine::GamepadAxis, engine::GamepadAxisMode, Vector2)> OnPageAxis;

    engine::GamepadElements GetAllGamepadElements() const override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override;
    // B leads back and Y counts what can be bought, unless the page uses them.
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    void Clear();
    void ShowHead();
    void Switched(bool premium);
    void LayoutOverview();
    bool MovedBelowFilter(Vector2 stick) const;
    bool ScrolledList(Vector2 stick);

    HeaderBar& header;
    UserCompletionHandler* all = nullptr;
    Ref<DataSummaryHandler> category;
    Dictionary<const DataSummaryHandler*, Weak<DataSummaryHandler>> lastChosen; // by page; that of none is the overview
    std::vector<Ref<SummaryBoxItem>> boxes;
    std::int32_t panelWidth = 0;
    std::int32_t panelHeight = 0;
};

}
