#pragma once

#include "base/subscriptions.h"
#include "game/dialogs/seasons/seasons_dialog_panel.h"
#include "game/names.h"

namespace game
{

class SeasonBuffItem;

// The season's buffs by the level that unlocks them. Those of higher levels are grey.
class SeasonBuffsPanel : public SeasonsDialogPanel
{
public:
    explicit SeasonBuffsPanel(SeasonsDialog& dialog);
    void Show() override;
    void Layout(std::int32_t width, std::int32_t height) override;
    void Hide() override;

private:
    struct Row {
        Ref<engine::Drawable> word; // "Level"
        Ref<engine::Drawable> level;
        Ref<SeasonBuffItem> buff;
    };

    void ShowBuffs();
    void ClearRows();
    void Refresh();

    Ref<engine::Drawable> title;
    std::vector<Row> rows;
    base::Subscriptions account; // while it is shown
};

}
