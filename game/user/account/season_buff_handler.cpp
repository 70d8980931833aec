/*
 * Keeps the ids of the unlocked season buffs, applies them to parties as effects and shows them in
 * the top bar. The ids are shared by all parties, while the table of effects is kept by party and
 * buff so that Unapply finds what Apply made. Activating a party applies the buffs and waits for
 * GameStarted to add the box; deactivating undoes this, and the end of the season does so for the
 * active party before the ids are cleared. Consoles also get a box for each group of like buffs.
 */
#include "game/user/account/season_buff_handler.h"

#include "base/number.h"
#include "base/text.h"
#include "engine/foundation/engine_settings.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/season_buff_def.h"
#include "game/defs/progress/season_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/hud/topbar/active_buff_box.h"
#include "game/hud/topbar/active_buffs_bar2.h"
#include "game/hud/topbar/season_buff_tooltip.h"
#include "game/hud/topbar/top_bar.h"
#include "game/hud/ui_controller.h"
#include "game/user/account/user_seasons_handler.h"

namespace game
{

namespace
{

SeasonBuffDef* BuffOf(std::int32_t id)
{
    return OstvarsGameDataSet::Instance().GetSeasonBuffDefByID(id);
}

// The bar of buffs on the party's screen, or none without a screen.
ActiveBuffsBar2* BarOf(const OstvarsGameController* controller)
{
    // No controller gives no bar, so a caller who has got a bar may rely on the controller.
    UIController* const ui = controller ? controller->GameScreen().GetUIController() : nullptr;
    return ui ? &ui->GetTopBar().ActiveBuffBar() : nullptr;
}

// "effect,amount,target": some effects belong together only if their targets are the same. "effect_def,ID" has no
// amount, and each ID is an effect of its own.
std::pair<Symbol, std::optional<Quad>> GroupOf(std::string_view effect)
{
    // For example, "buff_upgrade,50,123" gives the key buff_upgrade_123 with the amount 50, so the
    // same upgrade for another target forms its own group.
    const auto parts = base::Split(effect, ",");
    if (parts[0] == "effect_def")
        return {Symbol(effect), std::nullopt};
    // A missing or unreadable amount counts as 0.
    const Quad amount = parts.size() > 1 ? base::ParseReal(parts[1]).value_or(0) : 0;
    if (parts.size() > 2 && (parts[0] == "buff_upgrade" || parts[0] == "target_hero_dps_multiplier_mult"))
        return {Symbol(base::Concat(parts[0], "_", parts[2])), amount};
    return {Symbol(parts[0]), amount};
}

}

SeasonBuffHandler::SeasonBuffHandler(UserSeasonsHandler& seasons) : seasons(seasons)
{
    seasons.OnActiveSeasonEnded.Add(Bind<&SeasonBuffHandler::SeasonEnded>(this));
}

void SeasonBuffHandler::SetActiveSeasonBuffs(std::vector<std::int32_t> ids)
{
    // Effects already applied aren't touched. They have to be taken off beforehand, as UnapplyAll
    // goes through these ids and would miss those that are gone.
    buffIDs = std::move(ids);
}

void SeasonBuffHandler::UnlockAndApplyBuff(SeasonBuffDef& buff)
{
    // Recorded even when no party is active; ApplyAll picks the buff up once one is activated.
    buffIDs.push_back(buff.ID);
    QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    if (!party)
        return;
    Apply(buff, *party);
    // Comes before AddBox because it makes the tooltip that the box is given.
    Refresh(party->Controller());
    // On consoles Refresh has added the boxes already. Elsewhere only the first buff needs a new
    // box; for later ones the refilled tooltip is enough.
    if (!engine::IsConsole() && buffIDs.size() == 1)
        AddBox(party->Controller());
}

// --- Effects

void SeasonBuffHandler::Apply(SeasonBuffDef& buff, QuellaneGameInstance& party)
{
    // Applying a buff twice thus replaces its effect and doesn't stack it. When one of the checks
    // below fails, the buff stays off.
    Unapply(buff, party);
    EffectDef* const def = buff.GetEffectDef();
    if (!def || !party.IsActiveInstance() || !party.Controller() || !party.Controller()->Inited()
        || buff.SeasonID != seasons.ActiveSeasonID)
        return;
    ActiveCampaignData& campaign = party.GetActiveCampaignData();
    const auto effect = New<Effect>(party.Controller(), &buff, def, &campaign, true);
    // Filed under party and buff id, the same keys by which Unapply looks it up.
    effects[&party][buff.ID] = effect;
    effect->CheckRequirementsAndApply();
    campaign.DisplayValuesUpdated(AnimateDPSMode::Default, false, true);
}

void SeasonBuffHandler::Unapply(const SeasonBuffDef& buff, QuellaneGameInstance& party)
{
    auto* const ofParty = effects.Find(&party);
    const Ref<Effect> effect = ofParty ? ofParty->Get(buff.ID) : nullptr;
    if (!effect)
        return;
    // Leaves the table before it is undone, so a further Unapply in the meantime finds nothing and
    // returns.
    ofParty->Remove(buff.ID);
    effect->UnApplyDestroy();
    party.GetActiveCampaignData().DisplayValuesUpdated(AnimateDPSMode::Default, false, true);
}

void SeasonBuffHandler::ApplyAll(QuellaneGameInstance& party)
{
    // Ids without a definition are skipped.
    for (const std::int32_t id : buffIDs)
        if (SeasonBuffDef* const buff = BuffOf(id))
            Apply(*buff, party);
}

void SeasonBuffHandler::UnapplyAll(QuellaneGameInstance& party)
{
    for (const std::int32_t id : buffIDs)
        if (const SeasonBuffDef* const buff = BuffOf(id))
            Unapply(*buff, party);
}

// --- Hooks

void SeasonBuffHandler::InitActive()
{
    // Parties that are inactive or whose controller isn't ready are sorted out by Apply.
    for (QuellaneGameInstance* const party : Game::Instance().GameInstances())
        ApplyAll(*party);
    if (QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance())
        Refresh(party->Controller());
}

void SeasonBuffHandler::ResetActive()
{
    for (QuellaneGameInstance* const party : Game::Instance().GameInstances())
        UnapplyAll(*party);
}

void SeasonBuffHandler::InstanceActivated(QuellaneGameInstance& party)
{
    ApplyAll(party);
    Refresh(party.Controller());
    // The box is added when the game starts; consoles already get theirs from Refresh, and AddBox
    // replaces them then.
    party.Events().GameStarted.Add(Bind<&SeasonBuffHandler::GameStarted>(this));
}

void SeasonBuffHandler::InstanceDeactivated(QuellaneGameInstance& party)
{
    // Balances the Add in InstanceActivated.
    party.Events().GameStarted.Remove(Bind<&SeasonBuffHandler::GameStarted>(this));
    UnapplyAll(party);
    RemoveBoxes(party.Controller());
}

void SeasonBuffHandler::SeasonEnded()
{
    QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    if (party) {
        UnapplyAll(*party);
        RemoveBoxes(party->Controller());
    }
    // Must come last, since UnapplyAll finds the effects through these ids.
    buffIDs.clear();
}

void SeasonBuffHandler::GameStarted(ActiveCampaignData& campaign)
{
    AddBox(campaign.GameController());
}

// --- Boxes

void SeasonBuffHandler::Refresh(OstvarsGameController* controller)
{
    // Console boxes carry the merged amounts in their text, so they are built anew. Elsewhere the
    // tooltip lists the buffs and is refilled instead.
    if (engine::IsConsole()) {
        AddBox(controller);
        return;
    }
    if (buffIDs.empty() || !BarOf(controller))
        return;
    // Made on first use and then kept, so each later refresh fills the same panel.
    if (!tooltip)
        tooltip = New<SeasonBuffTooltip>();
    tooltip->Init(buffIDs, controller);
}

void SeasonBuffHandler::RemoveBoxes(const OstvarsGameController* controller)
{
    if (ActiveBuffsBar2* const bar = BarOf(controller))
        bar->RemoveBuffBoxes(BuffBoxType::Seasons, this);
}

void SeasonBuffHandler::AddBox(OstvarsGameController* controller)
{
    // Clearing first lets this be called repeatedly without piling up boxes. It happens even if
    // there turns out to be nothing to show.
    RemoveBoxes(controller);
    ActiveBuffsBar2* const bar = BarOf(controller);
    const SeasonDef* const season = OstvarsGameDataSet::Instance().GetSeasonDefByID(seasons.ActiveSeasonID);
    if (!bar || !season || buffIDs.empty())
        return;
    if (engine::IsConsole())
        AddGroupBoxes(*controller, *bar, *season);
    ActiveBuffBoxInfo info;
    info.Name = season->Name;
    info.GraphicID = season->BuffBoxGraphicID;
    info.ShowInConsoleActiveBuffs = false;
    info.TooltipPanel = tooltip;
    ActiveBuffBox& box = bar->AddBuffBox({BuffBoxType::Seasons, {}}, {}, this);
    box.Init(info);
    if (!engine::IsConsole()) {
        box.OnClicked = [] { GameDialogs::Instance().ShowSeasonsDialog(false); };
        box.ShowHoverHighlight = true;
    }
}

void SeasonBuffHandler::AddGroupBoxes(OstvarsGameController& controller, ActiveBuffsBar2& bar, const SeasonDef& season)
{
    Dictionary<Symbol, GroupedBuffAmounts> groups;
    GetGroupedBuffAmounts(buffIDs, groups);
    for (const auto& [key, group] : groups) {
        ActiveBuffBoxInfo info;
        info.Name = season.Name;
        info.GraphicID = group.BaseBuffDef->GraphicID;
        info.EffectDescription = group.Describe(&controller);
        // A group whose effect has no description gets no box.
        if (info.EffectDescription.empty())
            continue;
        info.HideInTopBuffsBar = true;
        // The group's key is part of the box's symbol, which keeps the boxes of different groups
        // apart.
        ActiveBuffBox& box = bar.AddBuffBox({BuffBoxType::Seasons, Symbol(base::Concat("season_", key))}, {}, this);
        box.Init(info);
    }
}

void SeasonBuffHandler::GetGroupedBuffAmounts(
    std::span<const std::int32_t> buffIDs, Dictionary<Symbol, GroupedBuffAmounts>& toFill)
{
    // Keys from an earlier call stay, with emptied groups, so a reused dictionary can hold groups
    // without a buff; Describe returns an empty text for those. AddGroupBoxes passes a new
    // dictionary, so each of its groups has one.
    for (auto& [key, group] : toFill)
        group = {};
    for (const std::int32_t id : buffIDs)
        if (SeasonBuffDef* const buff = BuffOf(id)) {
            const auto [key, amount] = GroupOf(buff->EffectString);
            GroupedBuffAmounts& group = toFill[key];
            // The first buff of a group lends it the picture and the description; later ones add
            // only their amounts.
            if (!group.BaseBuffDef)
                group.BaseBuffDef = buff;
            if (amount)
                group.Amounts.push_back(*amount);
        }
}

std::string GroupedBuffAmounts::Describe(OstvarsGameController* controller) const
{
    const EffectDef* const effect = BaseBuffDef ? BaseBuffDef->GetEffectDef() : nullptr;
    if (!effect)
        return {};
    Json values = effect->DescriptionData;
    // Without amounts, as for "effect_def", the description keeps its own data. Otherwise the
    // combined amount of the group takes the place of a single buff's.
    if (!Amounts.empty())
        values.Set("amount"_sym, static_cast<double>(EffectKeyCollection::MultAmounts(Amounts)));
    return effect->GetEffectDescription(controller, BaseBuffDef, {.overrideData = &values});
}

}
