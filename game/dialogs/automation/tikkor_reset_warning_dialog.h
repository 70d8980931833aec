#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/forward.h"
#include "engine/ui/dialogs/dialog.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// Tells that a core has brought its party to the target area and starts it anew. It stops nothing, and leaves by
// itself.
class TikkorResetWarningDialog : public engine::Dialog
{
public:
    explicit TikkorResetWarningDialog(engine::Drawable* parentClip);
    void Show(std::int32_t partyID);

private:
    Ref<engine::Drawable> background;
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::Drawable> notice;
    engine::SimpleTimer leaves;
};

}
