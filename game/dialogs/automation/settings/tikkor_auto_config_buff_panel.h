#pragma once

#include "engine/ui/forward.h"
#include "game/dialogs/automation/settings/tikkor_auto_config_panel.h"

namespace game
{

class BuffSelector;
class TikkorBuffItem;

// The potions that the party uses by itself, each at its area. Others are chosen beside the column.
class TikkorAutoConfigBuffPanel : public TikkorAutoConfigPanel
{
public:
    TikkorAutoConfigBuffPanel();
    void Close() override;
    void RemoveSelected() override;
    bool CanRemove(const engine::IGamepadElement* selected) const override;

private:
    void Show() override;
    void Place(const Rect& room) override;
    void ShowPotions();
    void FillItem(TikkorBuffItem& item, const std::int32_t& buffID);
    void AddPotion(std::int32_t buffID);
    void RemovePotion(std::int32_t buffID);
    void ShowSelector(bool show);

    std::vector<std::int32_t> potions; // as listed: new ones come last
    Ref<engine::ScrollWindow<std::int32_t, TikkorBuffItem>> list;
    Ref<engine::DrawableButton> addButton;
    Ref<BuffSelector> selector;
};

}
