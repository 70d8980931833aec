#pragma once

#include "game/dialogs/automation/tikkor_core_select_box.h"

namespace game
{

// Its form in the automation dialog: picture, name and sign in one line. There is always a core.
class TikkorCoreSelectStrip : public TikkorCoreSelectBox
{
public:
    TikkorCoreSelectStrip();
    void Layout(std::int32_t width, std::int32_t height) override; // as wide as its contents
    void UpdateCoreID(std::int32_t coreID) override; // call Layout afterwards
    void SwapClick() override;
    float TotalWidth() const { return totalWidth; }

protected:
    void OpenGrid() override { SwapClick(); } // the dialog shows it already
    void Entered() override;
    void Left() override;

private:
    Ref<engine::Drawable> name;
    float totalWidth = 0;
};

}
