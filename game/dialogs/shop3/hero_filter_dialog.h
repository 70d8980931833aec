#pragma once

#include "engine/ui/forward.h"
#include "game/dialogs/framed_dialog.h"
#include "game/dialogs/shop3/forward.h"

namespace game
{

// Heroes by name, to choose whose packs the shop shows.
class HeroFilterDialog : public FramedDialog
{
public:
    explicit HeroFilterDialog(engine::Drawable* parentClip);
    void Show(std::span<const std::int32_t> heroIDs, Callback<void(std::int32_t heroID)> chosen);
    void Hide(bool = false) override { FramedDialog::Hide(true); } // it goes at once

private:
    void FillTile(HeroNameDisplay& tile, const std::int32_t& heroID);
    void HeroClicked(std::int32_t heroID);

    Ref<engine::ScrollWindow<std::int32_t, HeroNameDisplay>> heroes;
    Callback<void(std::int32_t)> onChosen;
};

}
