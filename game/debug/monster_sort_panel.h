/*
 * A filter that runs by itself once its owner has set the callback and given it a width: the
 * clicks and mouse events are wired up inside.
 */
#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

// Chooses monsters by their tags.
class MonsterSortPanel : public engine::Drawable
{
public:
    MonsterSortPanel();
    void Layout(std::int32_t width);
    // The list lasts only for the call, so a receiver that needs it later must copy it.
    Callback<void(const std::vector<MonsterDef*>&)> OnClicked; // with those that were found

private:
    void SortClicked();
    // Expects the words without empty ones.
    bool IsWanted(const MonsterDef&, const std::vector<std::string_view>& words) const;
    void ShowTags();
    void HideTags();

    Ref<engine::Drawable> title;
    Ref<TitledCheckbox> sortExclusively;
    Ref<engine::TextField> words;
    Ref<engine::DrawableButton> sort;
    Ref<engine::Drawable> tagsIcon;
    Ref<KeyboardShortcutTooltip> tags;
};

}
