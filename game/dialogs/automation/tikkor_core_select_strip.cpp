/*
 * Recasts the core box as a single line with a picture, a name and a swap sign. It keeps the
 * base's choosing and assigning but hides its frame, wheels, glow and level bar, and drops its
 * choices below instead of above. The name decides the width, so after UpdateCoreID the owner
 * calls Layout and then reads TotalWidth.
 */
#include "game/dialogs/automation/tikkor_core_select_strip.h"

#include "base/text.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/progress_bar.h"
#include "game/defs/features/tikkor_core_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr float iconSize = 25, gap = 10, hoverScale = 1.2f;

}

TikkorCoreSelectStrip::TikkorCoreSelectStrip()
    : name(engine::AddLabel(*this, "", "Zhavarr18", {.color = Color::FromHex(0xffc845)}))
{
    for (const Ref<engine::Drawable>& wheel : wheels)
        wheel->SetVisible(false);
    // Made transparent and not hidden: ShowChoices still measures the container to place the
    // choices.
    container->SetAlpha(0);
    icon->SetSize(iconSize, iconSize);
    swapSign->SetSize(22, 22);
}

void TikkorCoreSelectStrip::UpdateCoreID(std::int32_t coreID)
{
    TikkorCoreSelectBox::UpdateCoreID(coreID);
    tip.SetText("");
    // The base has just set these parts' visibility from whether there is a core, so hiding them
    // once in the constructor wouldn't last.
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{glow, noCore, levelBar})
        part->SetVisible(false);
    const TikkorCoreDef* const core = OstvarsGameDataSet::Instance().GetTikkorCoreDefByID(currentCoreID);
    engine::ChangeText(*name,
        core && !core->Name.empty()
            ? core->Name
            : base::Concat(game::Text("OBJECTIVEREWARDITEM_TIKKOR_CORE_TEXT"_sym, "Tikkor Core"), " ", currentCoreID));
}

void TikkorCoreSelectStrip::Layout(std::int32_t, std::int32_t height)
{
    const engine::Arrangement line = engine::Row(gap, {icon, name, swapSign});
    // Leaves a gap of 10 at either end. With a name 100 wide, 25 + 100 + 22 and two gaps make 167,
    // and the total is 187. The width passed in isn't used.
    totalWidth = line.Size().x + 2 * gap;
    PlaceBox(totalWidth, float(height));
    line.PlaceInMiddleOf({0, 0, totalWidth, float(height)});
}

void TikkorCoreSelectStrip::SwapClick()
{
    std::vector<TikkorCoreDef*> others = OwnedCores();
    // The shown core is left out and null isn't added, so the core can be exchanged here but not
    // taken away. If no other is owned, ShowChoices gets an empty list and opens nothing.
    std::erase_if(others, [this](const TikkorCoreDef* core) { return core->ID == currentCoreID; });
    ShowChoices(others, true);
}

void TikkorCoreSelectStrip::Entered()
{
    // Doesn't call the base, whose hover look is meant for the box and wheels that are hidden
    // here.
    icon->SetScale(hoverScale);
    swapSign->SetScale(hoverScale);
}

void TikkorCoreSelectStrip::Left()
{
    icon->SetScale(1);
    swapSign->SetScale(1);
}

}
