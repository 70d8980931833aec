#pragma once

#include "engine/display/node/drawable.h"
#include "engine/names.h"
#include "engine/ui/forward.h"

namespace engine
{

// Holds dialogs, and one blocker for each colour that they ask for: directly behind the topmost dialog with that
// colour.
class DialogLayer : public Drawable
{
public:
    explicit DialogLayer(std::string name) { SetName(std::move(name)); }

    void addChild(Drawable* child) override;
    void addChildAt(Drawable* child, std::int32_t index) override;
    void removeChild(Drawable* child) override;

    void UpdateBlockers(); // call it after changing the BlockerInfo of a dialog that is shown
    void ResolutionChanged();
    std::int32_t ActiveBlockers() const { return std::int32_t(blockers.size()); }
    Dialog* GetTopDialog() const;

private:
    void ChildrenChanged(const Drawable* child);
    DialogBlocker& AddBlocker(const DialogBlockerInfo& info, std::int32_t index);

    std::vector<Ref<DialogBlocker>> blockers;
};

}
