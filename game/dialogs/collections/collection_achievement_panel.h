#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class AchievementRow;
class ListFrame;

// The achievements that the player may see, by category: those of events come last. Categories open and close, all of
// them at once too, and a filter tells what is listed.
class CollectionAchievementPanel : public engine::Drawable
{
public:
    CollectionAchievementPanel();
    static bool IsListed(const AchievementDef& achievement); // hidden ones only once they are unlocked
    void Refresh();
    void Layout(std::int32_t width, std::int32_t height);

private:
    struct Entry {
        Symbol category;
        AchievementDef* achievement = nullptr; // null: the category's header
        float progress = 0; // of the whole category
        bool operator==(const Entry&) const = default;
    };
    struct Category;

    std::vector<Category> FindCategories() const;
    bool PassesFilter(const AchievementDef& achievement) const;
    void SetAllOpen(bool open);
    void Toggle(Symbol category);
    Ref<AchievementRow> LendRow(const Entry& entry);

    Ref<engine::ConsoleScrollWindow<Entry, AchievementRow>> list;
    Ref<ListFrame> frame;
    Ref<engine::DrawableButton> collapseButton;
    Ref<engine::DrawableButton> expandButton;
    Ref<engine::FilterPanel> filter;
    Set<Symbol> open;
    Vector2 boxSize;
};

}
