/*
 * Lists the effect groups of one hero, first those he gives and then those he receives, in a
 * scroll list with pooled rows. Init points the generator at the hero and registers Update for
 * every frame; Update rebuilds the list when the generator is dirty or a shown row has changed its
 * height. AddRows takes the heights from two hidden displays, and the list borrows the visible
 * ones through GetRow and gives them back through ReturnRow. Rows read hero, controller and width,
 * so these must be set before the list asks for one.
 */
#include "game/dialogs/hero/formation_description_box.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/foundation/object_pool.h"
#include "engine/ui/kit.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/game_text.h"

namespace game
{

namespace
{

using Rows = engine::SharedPool<FormationDescription>;
using Headers = engine::SharedPool<FormationDescriptionHeader>;
using Category = FormationDescription::CategoryType;

constexpr float nothingWidth = 200, nothingY = 100;
constexpr Vector2 rowGap{0, 20};

}

FormationDescriptionBox::FormationDescriptionBox()
    : scrollWindow(New<engine::ScrollWindow<Row>>()),
      nothing(engine::AddLabel(*this, game::Text("hero_info_no_formation_buffs"_sym, "No formation buffs."),
          "Zhavarr20", {.width = nothingWidth, .align = "center"})),
      measured(New<FormationDescription>()),
      measuredHeader(New<FormationDescriptionHeader>())
{
    addChild(scrollWindow);
    scrollWindow->DisplayItemSource = Bind<&FormationDescriptionBox::GetRow>(this);
    scrollWindow->DisplayItemReturn = Bind<&FormationDescriptionBox::ReturnRow>(this);
}

void FormationDescriptionBox::Init(Hero& to, OstvarsGameController& party, std::int32_t toWidth, std::int32_t height)
{
    // Empties the list and stops the former hero's updates before the pointers and the width
    // change under them.
    Hide();
    hero = &to;
    controller = &party;
    generator.Init(party, to);
    scrollWindow->Layout(toWidth, height, 1, rowGap);
    width = toWidth - scrollWindow->ScrollBarWidth();
    scrollWindow->SetEnabled(true);
    // Centres the label on a whole pixel: a box 501 wide gives (501 - 200) / 2 = 150.5, so x is
    // 150.
    nothing->SetPosition({std::floor((float(toWidth) - nothingWidth) / 2), nothingY});
    nothing->SetVisible(false);
    engine::EnterFrameManager::Instance().Add(this, Bind<&FormationDescriptionBox::Update>(this));
    // Run at once rather than at the next frame, so that the rows are there before the list is
    // scrolled to its top.
    Update();
    scrollWindow->SetScrollPercent(0, true);
}

void FormationDescriptionBox::Hide()
{
    engine::EnterFrameManager::Instance().Remove(this);
    generator.Clear();
    scrollWindow->Clear();
    hero = nullptr;
}

void FormationDescriptionBox::Update()
{
    // A row that grows just sets heightsChanged. The rebuild waits for this call, so the list is
    // not emptied from inside that row's own callback.
    if (!generator.AreItemsDirty() && !std::exchange(heightsChanged, false))
        return;
    generator.GenerateItems();
    scrollWindow->Clear();
    AddRows(Category::Outgoing);
    AddRows(Category::Incoming);
    // A header comes with at least one group, so no items means no effects in either direction.
    const bool isEmpty = scrollWindow->ItemCount() == 0;
    nothing->SetVisible(isEmpty);
    scrollWindow->SetVisible(!isEmpty);
    scrollWindow->Refresh();
    scrollWindow->ScrollPane().EnsureScrollPositionValid(); // the list may have become shorter
}

void FormationDescriptionBox::AddRows(Category category)
{
    const std::vector<FormationDescription::EffectGroup>& groups = generator.GetSortedItems(category);
    if (groups.empty())
        return;
    measuredHeader->Init(width, category);
    scrollWindow->AddItem({category, {}}, width, std::int32_t(measuredHeader->BoxHeight()));
    for (const FormationDescription::EffectGroup& group : groups) {
        // Measured at the width that GetRow uses, because the height depends on it. The cast drops
        // the fraction: a box 57.8 high gets 57 + 4 = 61.
        measured->Init(group, category, *controller, *hero, width, nullptr);
        scrollWindow->AddItem({category, group}, width, std::int32_t(measured->BoxHeight()) + 4);
    }
    measured->Clear();
}

Ref<engine::Drawable> FormationDescriptionBox::GetRow(const Row& row)
{
    if (row.effects.empty()) {
        const Ref<FormationDescriptionHeader> header = Headers::Instance().GetNextObject();
        header->Init(width, row.category);
        return header;
    }
    const Ref<FormationDescription> description = Rows::Instance().GetNextObject();
    description->Init(
        row.effects, row.category, *controller, *hero, width, Bind<&FormationDescriptionBox::HeightChanged>(this));
    return description;
}

void FormationDescriptionBox::ReturnRow(engine::Drawable* lent)
{
    // GetRow lends two types, so whatever is not a description is a header. Clear comes first, or
    // a pooled description could still call back into this box.
    if (auto* const description = dynamic_cast<FormationDescription*>(lent)) {
        description->Clear();
        Rows::Instance().ReturnObject(description);
    } else
        Headers::Instance().ReturnObject(static_cast<FormationDescriptionHeader*>(lent));
}

}
