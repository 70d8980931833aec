#pragma once

#include "engine/ui/dialogs/dialog.h"
#include "engine/ui/forward.h"
#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace game
{

class CampaignObjectiveDetailsPanel;
class LocationAdventureListItem;

// The adventures at a place, with all about the selected one; here it begins. On consoles a derived class.
class LocationAdventuresDialog : public engine::Dialog
{
public:
    explicit LocationAdventuresDialog(engine::Drawable* parentClip);
    // Without a list it shows the first adventure only.
    virtual void Show(QuellaneGameInstance&, LocationDef*, std::span<AdventureDef* const>, bool showScroll);
    void Hide(bool instant = false) override;
    void FinishSlide() override;

    void SelectFirstAvailable(); // the first that can be started
    // Forced: also when the opener allows no other.
    virtual void AdventureItemSelected(AdventureDef*, bool force);
    LocationDef* Location() const { return location; }
    AdventureDef* SelectedAdventure() const { return selectedAdventure; }

    // Set by the opener after Show. Everything is allowed while they aren't set.
    Callback<void()> OnNewObjectiveStarted; // the server has answered, whatever it said
    Callback<bool()> CanStartAdventure;
    Callback<bool(bool force)> CanSelectItem;
    Callback<bool()> CanClose;
    Callback<bool()> MustStart; // on consoles: the player may do nothing else
    Callback<bool()> CloseSpeech; // on consoles: of the tutorial, before B does anything else; false if there is none
    Callback<void()> OnClose;
    Callback<void(LocationAdventuresDialog&)> OnFinishSlide;

protected:
    using Window = engine::ScrollWindow<Ref<AdventureDef>, LocationAdventureListItem>;

    virtual void SetDetails(AdventureDef*);
    virtual void Layout(std::int32_t width, std::int32_t height);
    virtual void SetScrollItemSizes();
    void StartSelectedAdventure();
    void CloseClicked();
    void SetAdventures();

    Ref<engine::Drawable> background;
    Ref<CampaignObjectiveDetailsPanel> detailsPanel;
    Ref<engine::Drawable> scrollPanel; // all left of the details
    Ref<Window> scrollPane;
    Ref<engine::Drawable> noAdventuresText;
    Ref<engine::Drawable> divider;
    Ref<engine::Drawable> horzDivider;
    Ref<TitledCheckbox> hideCompleteVariants;
    Ref<TitledCheckbox> hideLockedVariants;
    Ref<engine::DrawableButton> close;

    std::int32_t FixedWidth = 820;
    std::int32_t FixedHeight = 680;
    std::int32_t scrollBoxWidth = 320;
    QuellaneGameInstance* party = nullptr;
    std::vector<Ref<AdventureDef>> allAdventures;
    std::vector<Ref<AdventureDef>> availableAdventures; // in the list, in its order
    Ref<AdventureDef> selectedAdventure; // also of the last showing

private:
    Ref<TitledCheckbox> AddFilter(std::string_view title);
    void SortAdventures();
    Ref<AdventureDef> ChooseSelection() const;
    void FillItem(LocationAdventureListItem& item, const Ref<AdventureDef>& adventure);
    static void ClearItem(LocationAdventureListItem& item);
    std::int32_t ItemWidth() const;
    void ItemClicked(AdventureDef&);
    void HideCompleteClicked();
    void HideLockedClicked();
    void AdventureStarted();

    LocationDef* location = nullptr;
    Set<std::int32_t> subsequentVariants; // by id: not the first ones below their adventure
};

}
