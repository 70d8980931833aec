#pragma once

#include "engine/ui/forward.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/framed_dialog.h"

namespace engine
{
template <class T>
class BasicFilter;
template <class T>
class ComparisonFilter;
}

namespace game
{

class PortraitItem;

// For administrators: how each hero's portrait stands in its round frame. The list shows the heroes for whom a typed
// expression holds; three filters write such expressions.
class CenterPortraitDialog : public FramedDialog
{
public:
    explicit CenterPortraitDialog(engine::Drawable* parentClip);
    void Show(OstvarsGameController*);
    void Hide(bool = false) override { FramedDialog::Hide(true); } // it comes and goes at once
    void FinishHide() override;

private:
    using Tag = std::pair<Symbol, std::string>; // tag and name

    std::vector<Tag> Affiliations() const;
    std::vector<Tag> Classes() const;
    void InitFilters();
    void SetClause(std::size_t filter, std::string clause);
    void RefreshWithFilter();

    Ref<engine::TextField> filterExprField;
    Ref<engine::ScrollWindow<HeroDef*, PortraitItem>> portraitItemScrollWindow;
    Ref<engine::BasicFilter<Tag>> affiliationFilter;
    Ref<engine::BasicFilter<Tag>> classFilter;
    Ref<engine::ComparisonFilter<Symbol>> statFilter;
    std::array<std::string, 3> clauses; // of the filters
    OstvarsGameController* controller = nullptr;
};

}
