#pragma once

#include "engine/ui/dialogs/dialog.h"
#include "game/dialogs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class EventDescriptionBox;
class EventDialogTopBar;
class EventSpotlightPanel;
class EventSummaryPanel;
class EventTab;
class EventValdrunPanel;
class EventYearChoicePanel;
class EventYearLockedPanel;
class EventYearPanel;

// An annual event: the choice of its year, and for each year what there is to do, its hero, and a film about him. It
// opens again where it was closed.
class SpecialEventDialog : public engine::Dialog
{
public:
    explicit SpecialEventDialog(engine::Drawable* parentClip);
    void Show(SpecialEventHandler& event);
    void FinishHide() override;
    void Update(float elapsed) override;

private:
    enum class Page : std::uint8_t { Years, Summary, Valdrun, Spotlight };
    static constexpr std::size_t pageCount = 4;

    void Close() { Hide(); }
    void YearChosen(std::int32_t index);
    void YearAnswered();
    void Open(Page page);
    void ShowTabs();
    void ShowPanel(EventYearPanel& panel);
    void Describe();
    SpecialEventYearData& Year() const;
    bool HasYears() const;
    bool HasPage(Page page) const;

    SpecialEventHandler* event = nullptr;
    std::int32_t yearIndex = 0;
    Page page = Page::Years;

    Ref<engine::Drawable> tabsBehind; // all but the chosen one
    Ref<engine::Drawable> background;
    std::array<Ref<EventTab>, pageCount> tabs;
    Ref<EventDialogTopBar> topBar;
    Ref<EventDescriptionBox> description;
    Ref<EventDescriptionBox> filmDescription;
    Ref<PanelHolder> holder;
    Ref<EventYearChoicePanel> years;
    Ref<EventSummaryPanel> summary;
    Ref<EventYearLockedPanel> locked;
    Ref<EventValdrunPanel> valdrun;
    Ref<EventSpotlightPanel> spotlight;
};

}
