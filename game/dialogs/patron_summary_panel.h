#pragma once

#include "game/dialogs/forward.h"
#include "game/dialogs/patrons/patron_dialog_panel.h"
#include "game/names.h"

namespace game
{

class PatronSummaryPanel : public PatronDialogPanel
{
public:
    PatronLockedDisplay& LockedDisplay();
    void Show() override;
    void Layout(std::int32_t width, std::int32_t height) override;
};

}
