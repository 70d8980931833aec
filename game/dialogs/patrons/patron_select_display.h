#pragma once

#include "engine/ui/scroll/scroll_window.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class ConsoleButton;
}

namespace game
{

class PatronSelectItem;

// For whom the party on the screen plays, and the other patrons whom it may choose. It counts from its next adventure
// on; during one there is no choice.
class PatronSelectDisplay : public engine::Drawable
{
public:
    PatronSelectDisplay();
    void Init(OstvarsGameController* controller, CampaignDef* campaign); // none: without progress
    void Layout(std::int32_t width, std::int32_t height, float scale = 1);
    void SelectNextPatron(); // for the right trigger
    Callback<bool()> CanSelect; // what isn't set is allowed
    Callback<void()> OnSelected;

private:
    using Choices = engine::ScrollWindow<PatronDef*, PatronSelectItem>;

    bool IsInAdventure() const;
    void ShowPatrons();
    void ShowChoices();
    void Select(PatronDef* patron);
    Ref<PatronSelectItem> GetItem(PatronDef* const& patron);
    void ReturnItem(PatronSelectItem*) { }

    Ref<PatronSelectItem> active;
    Ref<engine::Drawable> frame;
    Ref<engine::Drawable> header;
    Ref<Choices> list;
    Ref<engine::ConsoleButton> swapPrompt; // only on consoles
    OstvarsGameController* controller = nullptr;
    CampaignDef* campaign = nullptr;
    std::vector<PatronDef*> choices; // none among them: no patron
    std::int32_t width = 0;
};

}
