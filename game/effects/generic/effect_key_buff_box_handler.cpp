/*
 * Adds a box to the bar once the interface is ready and fills it again whenever the effect's
 * description or bonuses change. Without a foreground party and its screen, it shows nothing.
 * Handlers with keep_reference_count and the same box name share one box, with their number
 * counted in the simulation's context, and the last of them to end removes it.
 */
#include "game/effects/generic/effect_key_buff_box_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/battle/sim_context.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/hud/topbar/active_buff_box.h"
#include "game/hud/topbar/active_buffs_bar2.h"
#include "game/hud/topbar/top_bar.h"
#include "game/hud/ui_controller.h"

namespace game
{

namespace
{

// The number of handlers that show each of a party's shared boxes.
struct SharedBoxes : base::Object {
    Dictionary<Symbol, std::int32_t> Users;
};

UIController* InterfaceOf(const QuellaneGameInstance& party)
{
    return party.IsForgroundInstance() && party.Screen() ? party.Screen()->GetUIController() : nullptr;
}

}

void EffectKeyBuffBoxHandler::AddEffect()
{
    UIController* const ui = InterfaceOf(*gameInstance);
    if (!ui)
        return;
    isWanted = true;
    listen(effect->OnDescriptionUpdated, Bind<&EffectKeyBuffBoxHandler::UpdateBox>(this));
    listen(effect->OnBonusesChanged, Bind<&EffectKeyBuffBoxHandler::UpdateBox>(this));
    // The interface may be ready only after the effect has ended, which is why AddBox tests
    // isWanted again.
    ui->CallbackOnInited(Bind<&EffectKeyBuffBoxHandler::AddBox>(this));
}

Symbol EffectKeyBuffBoxHandler::BoxName() const
{
    // Without a name in the data, the key's own name serves, so counted handlers of the same key
    // share a box by default.
    return SafeRead::GetSymbol(Data()["buff_box"_sym], "key"_sym, effectKey->Key());
}

bool EffectKeyBuffBoxHandler::IsShared() const
{
    return SafeRead::Bool(Data()["buff_box"_sym], "keep_reference_count"_sym);
}

void EffectKeyBuffBoxHandler::AddBox()
{
    UIController* const ui = InterfaceOf(*gameInstance);
    if (!isWanted || box || !ui)
        return;
    ActiveBuffsBar2& bar = ui->GetTopBar().ActiveBuffBar();
    const BuffBoxKey place = {BuffBoxType::Effect, BoxName()};
    isCounted = IsShared();
    // The first user finds 0 and adds the box, the second finds 1 and looks for it. If the bar no
    // longer has it, the next step adds a new one, and the count stays right.
    if (isCounted && controller->GetSimContext().Get<SharedBoxes>().Users[BoxName()]++ > 0)
        box = bar.FindBuffBox(place);
    if (!box)
        box = &bar.AddBuffBox(place);
    UpdateBox();
}

void EffectKeyBuffBoxHandler::UpdateBox()
{
    if (!box)
        return;
    const Json& data = Data()["buff_box"_sym];
    // The parts keep this order, with a line break between them, and those not asked for aren't
    // computed. Users of a shared box each write the whole of it, so the latest update shows.
    std::string text;
    const auto add = [&](Symbol wanted, const auto& part) {
        if (SafeRead::Bool(data, wanted))
            text += (text.empty() ? "" : "\n") + part();
    };
    add("show_effect_description"_sym, [this] { return effect->GetDescription(); });
    add("show_bonus"_sym,
        [this] { return effectKey->GetBonusString(controller, true, HeroMultipliers::Included, false, true); });
    add("show_stacks"_sym, [this] { return effectKey->GetStacksString(); });
    ActiveBuffBoxInfo info;
    info.Init(data);
    info.EffectDescription = text;
    box->Init(info);
}

void EffectKeyBuffBoxHandler::RemoveEffect()
{
    isWanted = false;
    listen.Clear();
    ActiveBuffBox* const ended = std::exchange(box, nullptr);
    // Only a handler that has counted itself takes itself off again. With two users, the first to
    // end brings 2 down to 1 and leaves the box, the second reaches 0 and removes it.
    const bool othersShowIt
        = std::exchange(isCounted, false) && --controller->GetSimContext().Get<SharedBoxes>().Users[BoxName()] > 0;
    UIController* const ui = InterfaceOf(*gameInstance);
    if (ended && !othersShowIt && ui)
        ui->GetTopBar().ActiveBuffBar().RemoveBuffBox(ended);
}

}
