#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class AchievementRow;

// The account's achievements by category. Those of one statistic are a chain: the first one that isn't reached yet ends
// it, and what follows is neither listed nor counted.
class NewAchievementsPanel : public engine::Drawable
{
public:
    enum class Showing { All, Unlocked, Locked, Events }; // Events: only theirs, the others none of them

    NewAchievementsPanel();
    void Layout(std::int32_t width, std::int32_t height); // nothing is listed before
    void Init(OstvarsGameController* controller, Showing showing);
    void SetCollapseAll(bool collapsed); // what is shown now; each Showing has its own
    void SetScrollToTop();
    void Update(float elapsed); // while it is shown
    engine::GamepadElements ShownRows() const; // for owners whose gamepad goes among them at once
    void KeepSelection(); // of a gamepad that leaves the rows; Init forgets it
    void SelectKept(); // when it comes back
    void SelectBeside(bool next); // with a gamepad; from the end of a line it goes on in the next one
    bool SelectInNextLine(bool down); // which may be shorter; false if there is none
    bool ScrollByGamepad(Vector2 stick);
    Callback<void(std::int32_t completed, double bonus)> OnCounted; // the bonus in percent

    static std::int32_t TotalAchievements(); // how many the player may know of
    static double GetDpsBoostFromEffect(std::string_view effect); // percent; 0 for effects on gold or health

private:
    struct Entry {
        std::string category;
        AchievementDef* achievement = nullptr; // none: the category's header
        std::int32_t completed = 0; // of the category's
        std::int32_t total = 0; // 0 where only one kind is listed
        bool operator==(const Entry&) const = default;
    };

    std::vector<AchievementDef*> FindShown();
    void SortEvents(std::vector<AchievementDef*>& events) const;
    void Refresh();
    void AchievementUnlocked();
    std::string KeyOf(std::string_view category) const;
    void Toggle(const std::string& category);
    std::optional<Entry> FindSelected() const; // by a gamepad
    std::int32_t SelectedIndex() const; // in the list, or -1
    void SelectAt(std::int32_t index);
    void Select(const Entry& wanted); // scrolls to it
    Ref<AchievementRow> LendRow(const Entry& entry);

    Ref<engine::ConsoleScrollWindow<Entry, AchievementRow>> list;
    OstvarsGameController* controller = nullptr;
    Showing showing{};
    Set<std::string> collapsedCategories; // by KeyOf
    std::optional<Entry> kept;
    Vector2 boxSize;
    float headerWidth = 0;
    float timeSinceUpdate = 0;
};

}
