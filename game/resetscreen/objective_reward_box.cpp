#include "game/resetscreen/objective_reward_box.h"

#include "base/text.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/defs/campaigns/adventure_reward_data.h"

namespace game
{

namespace
{

constexpr float iconSize = 64, nameWidth = 110, padding = 10;

}

ObjectiveRewardBox::ObjectiveRewardBox() : frame(engine::AddPanel(*this, "ContainerBox1")) { }

void ObjectiveRewardBox::Show(std::span<const Ref<AdventureRewardData>> rewards, QuellaneGameInstance& party)
{
    for (const Ref<engine::Drawable>& old : items)
        old->RemoveFromParent();
    items.clear();
    std::vector<engine::Arrangement> columns;
    for (const Ref<AdventureRewardData>& reward : rewards) {
        if (!reward->ShowInDisplay)
            continue;
        const auto icon = engine::AddIcon(*this, "", {iconSize, iconSize});
        icon->SetGraphicByID(reward->GraphicID);
        const Quad amount = reward->GetAmount(&party);
        const auto name = engine::AddLabel(*this,
            amount > 1 ? base::Concat(engine::Utils::FormatBigNumber(amount, true), " ", reward->Description)
                       : reward->Description,
            "Verdana12", {.width = nameWidth, .align = "center"});
        items.push_back(icon);
        items.push_back(name);
        columns.push_back(engine::Column(4, {icon, name}, engine::Across::Middle));
    }
    size = engine::Framed(frame, padding, engine::Row(padding, columns, engine::Across::Start)).PlaceAt({});
}

}
