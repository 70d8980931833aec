/*
 * Declares a dialog that puts one question at a time: Show stores the callback, and Select or Hide
 * takes it out again with the answer.
 */
#pragma once

#include "engine/ui/dialogs/dialog.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace game
{

class HeroFeatDisplayItem;

// Asks which of a hero's feats gives way to another one.
class HeroFeatSlotSelectDialog : public engine::Dialog
{
public:
    explicit HeroFeatSlotSelectDialog(engine::Drawable* parentClip);
    // −1: it was closed.
    void Show(OstvarsGameController*, std::span<HeroFeatDef* const> feats, Callback<void(std::int32_t slot)>,
        std::int32_t itemWidth, std::int32_t itemHeight, float itemScale);
    void Hide(bool instant = false) override;

private:
    void Select(std::int32_t slot);
    void Layout(std::int32_t itemWidth, std::int32_t itemHeight, float scale);

    Ref<GenericDialogBackground> frame;
    Ref<engine::Drawable> question;
    // Rows of the latest Show, without the empty slots, so a position here isn't a slot number.
    std::vector<Ref<HeroFeatDisplayItem>> items;
    // Emptied as it is answered, which keeps one question to one answer.
    Callback<void(std::int32_t)> onSelected;
};

}
