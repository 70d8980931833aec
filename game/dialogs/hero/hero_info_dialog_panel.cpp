#include "game/dialogs/hero/hero_info_dialog_panel.h"

#include "engine/foundation/engine_settings.h"
#include "game/dialogs/hero/hero_info_box.h"

namespace game
{

namespace
{

constexpr std::int32_t height = 735;

}

HeroInfoDialogPanel::HeroInfoDialogPanel(engine::Drawable* parentClip)
    : HeroSheetDialog(parentClip),
      box(New<HeroInfoBox>())
{
    addChild(box);
    DialogWidth = HeroInfoBox::FixedWidth;
    DialogHeight = height;
    box->RefreshCallback = Bind<&HeroInfoDialogPanel::Refresh>(this);
}

HeroInfoTopSelectorBox& HeroInfoDialogPanel::Portraits() const
{
    return box->TopSelectorBox();
}

void HeroInfoDialogPanel::ShowHero()
{
    box->Init(*GetHero(), Controller(), Bind<&HeroInfoDialogPanel::Close>(this));
}

void HeroInfoDialogPanel::Layout()
{
    box->CloseHeroSwap(); // its shade has the screen's old size
    const engine::EngineSettings& screen = engine::EngineSettings::Instance();
    box->SetPosition(
        {float((screen.ScreenWidth - HeroInfoBox::FixedWidth) / 2), float((screen.ScreenHeight - height) / 2)});
}

void HeroInfoDialogPanel::ShowDialog(bool instant, bool underAllSameType)
{
    HeroSheetDialog::ShowDialog(instant, underAllSameType);
    box->AddListeners();
}

void HeroInfoDialogPanel::Hide(bool instant)
{
    HeroSheetDialog::Hide(instant);
    box->CloseHeroSwap();
    box->SaveFeats(); // at once: the game may be about to end
}

void HeroInfoDialogPanel::Leave()
{
    if (!box->CloseHeroSwap())
        Hide();
}

// Not in Hide: without its listeners the list of formation abilities is empty.
void HeroInfoDialogPanel::FinishHide()
{
    box->RemoveListeners(); // before OnHideFinish, which may show the sheet again
    HeroSheetDialog::FinishHide();
}

void HeroInfoDialogPanel::CloseClicked()
{
    box->CloseClicked();
}

}
