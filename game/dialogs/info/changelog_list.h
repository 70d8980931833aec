#pragma once

#include "engine/ui/scroll/scroll_window.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class ChangelogEntry;

// The changes of each version, the newest first.
class ChangelogList : public engine::ScrollWindow<const ChangeLogDef*, ChangelogEntry>
{
public:
    ChangelogList();
    void Layout(std::int32_t width, std::int32_t height); // reads the definitions anew

protected:
    Ref<ChangelogEntry> GetItem(const ChangeLogDef* const& def) override;
    void ReturnItem(ChangelogEntry* lent) override;

private:
    std::int32_t entryWidth = 0;
};

}
