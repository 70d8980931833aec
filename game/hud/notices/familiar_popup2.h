#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

class FamiliarPopupFamiliarItem2;
class TitledCheckbox;

// The panel with all familiars, from which the player drags them onto the battle screen. The owner adds and removes it.
class FamiliarPopup2 : public engine::Drawable
{
public:
    explicit FamiliarPopup2(UIController&);
    void Init(std::int32_t maxWidth, std::int32_t height); // as wide as whole tiles allow
    std::int32_t DialogWidth() const;
    std::int32_t DialogHeight() const;
    void FadeIn();
    void FadeOut(Callback<void()> done);

    // For its tiles
    QuellaneGameInstance& Party() const;
    void BeginDrag(FamiliarDef&);

private:
    Ref<FamiliarPopupFamiliarItem2> MakeTile(FamiliarDef* const&);
    static std::vector<FamiliarDef*> ChooseFamiliars();
    static std::int32_t FittingWidth(std::int32_t most);
    void Layout();
    void PlaceFilters();
    void Refresh();
    void FiltersChanged();
    void Close();
    void EnterPlacementMode();
    void PointerClicked(Vector2);
    void PointerMoved(Vector2);
    void PointerReleased();

    UIController& ui;
    Ref<engine::Drawable> background;
    Ref<engine::Drawable> titleBackground;
    Ref<engine::Drawable> title;
    Ref<engine::DrawableButton> closeButton;
    Ref<engine::DrawableButton> placementButton;
    Ref<engine::Drawable> leftGarnish;
    Ref<engine::Drawable> rightGarnish;
    Ref<engine::Drawable> hint;
    Ref<engine::Drawable> showOnly;
    Ref<TitledCheckbox> owned;
    Ref<TitledCheckbox> unassigned;
    Ref<engine::Drawable> pagesBackground;
    Ref<engine::Carousel<FamiliarDef*, FamiliarPopupFamiliarItem2>> pages;
    std::int32_t maxWidth = 0;
    Vector2 size;
    std::optional<Vector2> dragStart; // while a familiar is dragged out
    std::uint64_t shownInPass = 0; // the click of that pass must not close the popup again
    engine::SimpleTween fade;
};

}
