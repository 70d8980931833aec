/*
 * Shows a box in the bar for as long as the effect lasts and, unless the data says otherwise, its
 * hero is in the formation. ShowBox and RemoveBox can be called at any time and in any order,
 * since box tells whether there is one to add or remove. The key's name decides where the texts
 * come from, and changes to the effect's description or bonuses write them again.
 */
#include "game/effects/generic/fake_buff_display_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/effects/core/effect.h"
#include "game/effects/descriptions/effect_description.h"
#include "game/effects/keys/effect_key.h"
#include "game/hud/topbar/active_buff_box.h"
#include "game/hud/topbar/active_buffs_bar2.h"
#include "game/hud/topbar/top_bar.h"
#include "game/hud/ui_controller.h"

namespace game
{

namespace
{

UIController* InterfaceOf(const QuellaneGameInstance& party)
{
    return party.IsForgroundInstance() && party.Screen() ? party.Screen()->GetUIController() : nullptr;
}

}

void FakeBuffDisplayHandler::AddEffect()
{
    UIController* const ui = InterfaceOf(*gameInstance);
    if (!ui)
        return;
    isWanted = true;
    listen(campaignEvents->HeroSlotChanged, Bind<&FakeBuffDisplayHandler::HeroSlotChanged>(this));
    listen(effect->OnDescriptionUpdated, Bind<&FakeBuffDisplayHandler::UpdateBox>(this));
    listen(effect->OnBonusesChanged, Bind<&FakeBuffDisplayHandler::UpdateBox>(this));
    ui->CallbackOnInited(Bind<&FakeBuffDisplayHandler::ShowBox>(this));
}

void FakeBuffDisplayHandler::RemoveEffect()
{
    // A callback that is still waiting for the interface must not bring the box up after this.
    isWanted = false;
    RemoveBox();
}

void FakeBuffDisplayHandler::ShowBox()
{
    UIController* const ui = InterfaceOf(*gameInstance);
    // A hero who only moves from one slot to another gets here too, and keeps the box he has.
    if (box || !ui || !isWanted || !controller->Inited())
        return;
    const Symbol name
        = SafeRead::GetSymbol(Data(), HasOwnTexts() ? "buff_key"_sym : "show_description_under_buff_key"_sym);
    box = &ui->GetTopBar().ActiveBuffBar().AddBuffBox({BuffBoxType::Effect, name});
    // Without this, box could still name one that the bar has cleared, and ShowBox would then add
    // no new one.
    box->OnCleared = Bind(this, [this] { box = nullptr; }); // the bar starts over
    UpdateBox();
}

void FakeBuffDisplayHandler::RemoveBox()
{
    // box is emptied before the bar is called, so nothing that happens during the removal can
    // update the ended box.
    ActiveBuffBox* const ended = std::exchange(box, nullptr);
    if (UIController* const ui = InterfaceOf(*gameInstance); ui && ended)
        ui->GetTopBar().ActiveBuffBar().RemoveBuffBox(ended);
}

// An ability whose hero rests does nothing.
void FakeBuffDisplayHandler::HeroSlotChanged(ActiveCampaignData&, Hero& moved)
{
    // The event comes for every hero who moves, but only the one who is the source of this effect
    // matters. Other kinds of source match nobody, so their box stays.
    if (&moved != OstvarsObjects::GetThisAs<Hero>(EffectSource())
        || !SafeRead::Bool(Data(), "hide_display_when_benched"_sym, true))
        return;
    if (moved.Benched())
        RemoveBox();
    else
        ShowBox();
}

bool FakeBuffDisplayHandler::HasOwnTexts() const
{
    return effectKey->Key() == "fake_buff_display"_sym;
}

void FakeBuffDisplayHandler::UpdateBox()
{
    if (!box)
        return;
    const Json& data = Data();
    // A key with its own texts fills both places from desc and desc2. For the others the first
    // stays empty and the ability's outgoing description takes the second.
    const std::string first = HasOwnTexts() ? Describe(data["desc"_sym]) : "";
    const std::string second
        = Describe(HasOwnTexts() ? data["desc2"_sym] : effect->GetOutgoingEffectDescription(nullptr, false));
    box->Init(SafeRead::Int(data, "buff_graphic_id"_sym), SafeRead::GetString(data, "buff_name"_sym), first, {}, {},
        second, true);
}

std::string FakeBuffDisplayHandler::Describe(const Json& templateText) const
{
    // A text missing from the data leaves its place empty.
    if (templateText.IsNothing())
        return "";
    EffectDescription text(controller, EffectSource());
    text.InitFromDescriptionString(templateText, Data());
    return text.GetDescription();
}

}
