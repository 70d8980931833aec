#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class CostDisplay;
class RequirementsDisplay;

// The requirements of a locked patron, and the button that wins him over. On consoles it must be held.
class PatronLockedDisplay : public engine::Drawable
{
public:
    PatronLockedDisplay();
    void Init(QuellaneGameInstance& party, PatronDef& patron, Callback<void()> onUnlock);
    void Layout(std::int32_t width, std::int32_t height); // after Init

private:
    Ref<engine::Drawable> frame;
    Ref<engine::Drawable> requirementsHeader;
    Ref<engine::Drawable> requirementsLine;
    Ref<RequirementsDisplay> requirements;
    Ref<engine::Drawable> costsHeader;
    Ref<engine::Drawable> costsLine;
    Ref<CostDisplay> costs;
    Ref<engine::DrawableButton> unlockButton;
};

}
