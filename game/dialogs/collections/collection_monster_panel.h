#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class ListFrame;
class MonsterSummaryHandler;
class ProgressRings;
class SimpleMonsterHolder;

// All monsters, with how many the player has seen and a filter, or just those of one adventure.
class CollectionMonsterPanel : public engine::Drawable
{
public:
    explicit CollectionMonsterPanel(AdventureDef* adventure = nullptr);
    void ShowProgress(const MonsterSummaryHandler& monsters);
    void Layout(std::int32_t width, std::int32_t height);

private:
    void AddFilter();
    void Refresh();
    std::vector<MonsterDef*> FindShown() const;
    void FillTile(SimpleMonsterHolder& tile, MonsterDef* const& monster);

    Ref<AdventureDef> adventure; // none: all
    Ref<ProgressRings> rings; // none for an adventure
    Ref<engine::ConsoleScrollWindow<MonsterDef*, SimpleMonsterHolder>> list;
    Ref<ListFrame> frame;
    Ref<engine::FilterPanel> filter; // none for an adventure
    Vector2 tileSize;
};

}
