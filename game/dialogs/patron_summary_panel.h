#pragma once

#include "game/dialogs/forward.h"
#include "game/dialogs/patrons/patron_dialog_panel.h"
#include "game/names.h"

namespace game
{

class PatronInfoDisplay;

// A patron and his restrictions; on the right how the account stands with him, or how he is won.
class PatronSummaryPanel : public PatronDialogPanel
{
public:
    PatronSummaryPanel();
    void Show() override;
    void Layout(std::int32_t width, std::int32_t height) override;

private:
    void Unlock();
    void Unlocked();

    Ref<engine::Drawable> portrait;
    Ref<engine::Drawable> descriptionFrame;
    Ref<engine::Drawable> name;
    Ref<engine::Drawable> description;
    Ref<engine::Drawable> restrictionsHeader;
    Ref<engine::Drawable> restrictionsFrame;
    Ref<BulletList> restrictions;
    Ref<PatronLockedDisplay> locked;
    Ref<PatronInfoDisplay> info;
    std::int32_t width = 0;
    std::int32_t height = 0;
};

}
