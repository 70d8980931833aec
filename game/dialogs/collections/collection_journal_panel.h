#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class AreaJournalEntryDisplay;

// The scenes of an adventure, area by area.
class CollectionJournalPanel : public engine::Drawable
{
public:
    explicit CollectionJournalPanel(std::string_view adventure);
    void Layout(std::int32_t width, std::int32_t height);
    void Show(const Dictionary<std::int32_t, Ref<CinematicDef>>& scenes); // by area; after Layout

private:
    struct Scene {
        std::int32_t area;
        Ref<CinematicDef> said;
        bool operator==(const Scene&) const = default;
    };
    void FillEntry(AreaJournalEntryDisplay& entry, const Scene& scene) const;

    Ref<engine::Drawable> frame;
    Ref<engine::Drawable> title;
    Ref<engine::ConsoleScrollWindow<Scene, AreaJournalEntryDisplay>> list;
    Ref<AreaJournalEntryDisplay> measured; // measures the height of an entry
    Ref<engine::Drawable> emptyText; // of an adventure without scenes
    std::int32_t entryWidth = 0;
};

}
