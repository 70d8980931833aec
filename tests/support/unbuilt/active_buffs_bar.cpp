#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/hud/topbar/active_buff_box.h"
#include "game/hud/topbar/active_buffs_bar2.h"
#include "game/hud/topbar/season_buff_tooltip.h"
#include "game/hud/topbar/top_bar.h"
#include "tests/support/unbuilt/account.h"

// Boxes that nobody sees.
namespace game
{

UNBUILT ActiveBuffsBar2& TopBar::ActiveBuffBar()
{
    return UnbuiltAccount::Instance().Part<ActiveBuffsBar2>(
        "buffs"_sym, *Game::Instance().ActiveValdrunsInstance()->Controller());
}
UNBUILT ActiveBuffsBar2::ActiveBuffsBar2(OstvarsGameController& controller) : controller(controller) { }
UNBUILT ActiveBuffBox& ActiveBuffsBar2::AddBuffBox(BuffBoxKey, Callback<void(ActiveBuffBox&)> init, base::Object*)
{
    const auto box = New<ActiveBuffBox>();
    init(*box);
    return *box;
}
UNBUILT void ActiveBuffsBar2::RemoveBuffBox(ActiveBuffBox*, base::Object*) { }
UNBUILT void ActiveBuffsBar2::RemoveBuffBox(BuffBoxKey, base::Object*) { }
UNBUILT ActiveBuffBox* ActiveBuffsBar2::FindBuffBox(BuffBoxKey) const
{
    return nullptr;
}
UNBUILT Vector2 ActiveBuffsBar2::GetBuffTargetPosition(BuffBoxKey) const
{
    return {600, 38};
}

UNBUILT void ActiveBuffBoxInfo::Init(const Json&) { }
UNBUILT void ActiveBuffBox::Init(const ActiveBuffBoxInfo&) { }
UNBUILT void ActiveBuffBox::Init(BuffDef&) { }
UNBUILT void ActiveBuffBox::Init(SpecialEventHandler&) { }
UNBUILT void ActiveBuffBox::Init(TikkorCoreData&) { }
UNBUILT void ActiveBuffBox::Init(std::int32_t, std::string_view, std::string_view, std::optional<std::int32_t>,
    std::optional<Rarity>, std::string_view, bool)
{
}
UNBUILT void ActiveBuffBox::Clear() { }
UNBUILT void ActiveBuffBox::SetTime(float, float) { }
UNBUILT void ActiveBuffBox::SetPercent(float) { }
UNBUILT void ActiveBuffBox::SetGraphicID(std::int32_t) { }
UNBUILT void ActiveBuffBox::SetCount(std::int32_t) { }

UNBUILT void SeasonBuffTooltip::Init(std::span<const std::int32_t>, OstvarsGameController*) { }

}
