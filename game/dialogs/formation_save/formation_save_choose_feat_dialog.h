#pragma once

#include "engine/ui/scroll/scroll_window.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/dialogs/framed_dialog.h"
#include "game/dialogs/hero/hero_feat_display_item.h"
#include "game/names.h"

namespace game
{

// Chooses a feat for a slot of a saved formation among those that the hero has.
class FormationSaveChooseFeatDialog : public FramedDialog
{
public:
    explicit FormationSaveChooseFeatDialog(engine::Drawable* parentClip);
    // No feat empties the slot. Nobody is told when it is only closed.
    void Show(std::int32_t heroID, std::span<const std::int32_t> hidden, Callback<void(HeroFeatDef*)> chosen,
        HeroFeatDef* current);

private:
    using Item = HeroFeatDisplayItem;

    Ref<Item> MakeItem(HeroFeatDef* const& feat);
    void ShowCurrent(HeroFeatDef*);
    void Choose(HeroFeatDef* feat);
    void Layout(std::span<HeroFeatDef* const> feats);

    Ref<engine::Drawable> currentCaption;
    Ref<Item> currentItem; // none for an empty slot
    Ref<engine::Drawable> caption;
    Ref<engine::Drawable> nothingText; // in place of the list
    Ref<engine::ScrollWindow<HeroFeatDef*, Item>> list;
    Callback<void(HeroFeatDef*)> onChosen;
};

}
