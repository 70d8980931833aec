#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/dialogs/timegate/time_gate_scroll_panel.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

// The heroes whose time gates can be opened, with buttons at the side that filter and sort them.
class TimeGateValdrunSelect : public engine::Drawable
{
public:
    explicit TimeGateValdrunSelect(Vector2 size);
    void Init(const UserTimeGateHandler& handler); // all heroes, the most popular ones first
    void ShowGates(const UserTimeGateHandler& handler); // call when the gates have changed; keeps what was chosen
    engine::IGamepadElement* FirstItem() const { return panel->FirstItem(); } // or none
    Callback<void(TimeGateData&)> OnSelected;
    Callback<void()> OnBack;
    Callback<void()> OnFAQ;

private:
    struct SortButton {
        Ref<engine::DrawableButton> button;
        Ref<engine::Drawable> arrow;
        TGOrderMode order = TGOrderMode::Descending; // kept while another one is chosen
    };

    void AddHeader(Vector2 size);
    void AddSideBar(float height);
    Ref<engine::DrawableButton> AddSideButton(std::string_view text, float& y);
    void SetFilter(TGFilterMode filter);
    void SetSort(TGSortMode sort);
    void ShowItems();
    void Scrolled();
    void Selected(TimeGateData& gate) { OnSelected(gate); }
    void Back() { OnBack(); }
    void ShowFAQ() { OnFAQ(); }

    std::vector<Ref<TimeGateData>> gates;
    TimeGateListOrder order;
    std::vector<Ref<engine::DrawableButton>> filterButtons; // by TGFilterMode
    std::vector<SortButton> sortButtons; // by TGSortMode
    Ref<engine::Drawable> pieces;
    Ref<engine::ScrollWindow<TimeGateScrollPanel*, TimeGateScrollPanel>> window;
    Ref<TimeGateScrollPanel> panel; // the window's only entry
};

}
