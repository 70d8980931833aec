#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "engine/ui/scroll/scroll_window.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/journal/play_history_list_item.h"
#include "game/names.h"

namespace engine
{
class ConsoleButton;
class TabBar;
}

namespace game
{

class TitledCheckbox;

// The journal: what was said on the way of the running adventure, and what the account gained and spent. The server
// tells the latter page by page: the newest when the panel opens, older ones when somebody scrolls to the top.
//
// Consoles show it inside their menu and hand the gamepad on; there, prompts stand for tabs and checkbox.
class PlayHistoryPanel : public engine::Drawable, public engine::IGamepadElementOwner
{
public:
    PlayHistoryPanel();
    base::Object& AsObject() override { return *this; }
    void Init(OstvarsGameController* controller); // starts over
    void Layout(std::int32_t width, std::int32_t height);
    void Update(float elapsed); // keys, and pages that failed

    engine::GamepadElements GetAllGamepadElements() const override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override;
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;

private:
    using Row = PlayHistoryListItem;
    using List = engine::ScrollWindow<Row*, Row>;
    struct Page {
        std::vector<Ref<Row>> rows; // the oldest first
        float scroll = 1; // while the other page is shown
        Weak<Row> selected; // by the gamepad
    };
    enum class Tab : std::int32_t { Story, Loot };
    enum class Waiting : std::uint8_t { Seen, Unseen };

    void StartOver(Tab first);
    void ShowTab(Tab to);
    Page& ShownPage() { return pages[std::size_t(tab)]; }
    const Page& ShownPage() const { return pages[std::size_t(tab)]; }
    void ShowRows(float scroll);
    Ref<Row> Lend(Row* row);
    void TakeBack(Row*) { }
    Ref<Row> MakeRow(const PlayHistoryDef& entry);

    void FillStory();
    void AddDialogue(CinematicSequence* spoken);
    void AddToStory(PlayHistoryDef& entry);

    void RequestOlder(Waiting waiting);
    void Answered(const Json& answer);
    void ReadOnIfShort();
    void AddEntries(const Json& entries);
    void Scrolled();
    void ToggleGems();

    void ScrollRows(std::int32_t by);
    void MakePrompts();
    void ShowPrompts();
    void RowSelected(Row& row) { ShownPage().selected = &row; }
    void EnterCards(bool enter);

    OstvarsGameController* controller = nullptr;
    std::int32_t width = 0;
    std::int32_t height = 0;

    Ref<engine::Drawable> listFrame;
    Ref<List> list;
    Ref<engine::TabBar> tabs;
    Ref<TitledCheckbox> gemsBox;
    Ref<engine::Drawable> loadingFrame;
    Ref<engine::Drawable> loadingText;
    Ref<engine::Drawable> emptyText; // where the story hasn't begun

    Tab tab{};
    std::array<Page, 2> pages; // by tab
    bool includeGems = true;
    std::int32_t pagesRead = 0;
    bool hasOlder = true;
    bool isLoading = false;
    float sinceAnswer = 0; // seconds
    std::int32_t opening = 0; // answers to questions of an earlier one don't count
    float lastScroll = 1;
    bool isFilling = false; // the list, which scrolls it
    float keyHeld = 0; // seconds

    // On consoles
    Ref<engine::ConsoleButton> tabPrompt;
    Ref<engine::ConsoleButton> gemsPrompt;
    Ref<engine::ConsoleButton> cardsPrompt;
    bool isAmongCards = false; // the gamepad moves between the loot of the selected row
};

}
