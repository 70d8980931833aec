/*
 * Decides which upgrades a hero has and keeps their effects applied. AddUpgradesInLevelRange buys
 * level by level until it meets a choice; UpgradeSpecializationSelected records the answer, buys
 * it and calls it again for the remaining levels. BuyUpgrade updates purchasedUpgradeIDs and the
 * lists of each party before AddUpgrade creates the effects. The lists are a cache that
 * UpdateUpgrades rebuilds, together with the IsPurchased flags. Changes to the amounts of applied
 * upgrades go through ChangeUpgradeBaseAmount, which can also take them back.
 */
#include "base/scoped.h"
#include "engine/core/sound_player.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/sim_context.h"
#include "game/defs/battle/formation_save_v2_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/game_dialogs.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/tutorial/tutorial_events.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_instance_formation_save_handler.h"
#include "game/user/features/tikkor_core_data.h"
#include "game/user/features/user_tikkor_handler.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

// The upgrades of a hero. Several upgrades of one level are a choice: the hero can have only one of them.

namespace
{

constexpr std::int32_t purchaseSound = 23;

// The amounts of upgrades while other effects change them.
struct OwnUpgradeAmounts : base::Object {
    // The amount a handler had before its first change. The weak key doesn't keep a removed
    // handler alive.
    Dictionary<Weak<EffectKeyHandler>, Quad> byHandler;
};

std::map<std::int32_t, std::vector<UpgradeDef*>> ByLevel(const std::vector<UpgradeDef*>& upgrades)
{
    // Sorted by level, which the callers rely on when they stop at the first level that is too
    // high or still undecided. Within a level the given order stays.
    std::map<std::int32_t, std::vector<UpgradeDef*>> groups;
    for (UpgradeDef* upgrade : upgrades)
        groups[upgrade->RequiredLevel].push_back(upgrade);
    return groups;
}

}

// --- Lists of a party

Hero::PartyUpgrades& Hero::UpdateUpgrades(QuellaneGameInstance& party) const
{
    PartyUpgrades& upgrades = upgradesByParty[&party];
    upgrades = {};
    for (const auto& [id, upgrade] : allUpgrades) {
        // The flag sits on the definition itself and is set for all of the hero's upgrades, also
        // those this party can't have.
        upgrade->IsPurchased = purchasedUpgradeIDs.Contains(id);
        if (party.HeroHandler().CanPurchaseUpgrade(id))
            upgrades.Ordered.push_back(upgrade);
    }
    // Stable, so that the options of one level keep their order.
    std::ranges::stable_sort(upgrades.Ordered, {}, &UpgradeDef::RequiredLevel);
    for (UpgradeDef* upgrade : upgrades.Ordered)
        if (!upgrade->IsPurchased)
            upgrades.Available.push_back(upgrade);
    return upgrades;
}

Hero::PartyUpgrades& Hero::UpgradesOf(QuellaneGameInstance& party) const
{
    PartyUpgrades* known = upgradesByParty.Find(&party);
    // A known list is returned as it is. Who needs the present rules of the party has to call
    // UpdateUpgrades.
    return known ? *known : UpdateUpgrades(party);
}

std::vector<UpgradeDef*> Hero::GetAllUpgradesOrdered(QuellaneGameInstance& party) const
{
    return UpgradesOf(party).Ordered;
}

std::vector<UpgradeDef*> Hero::GetAvailableUpgrades(QuellaneGameInstance& party) const
{
    return UpgradesOf(party).Available;
}

std::vector<UpgradeDef*> Hero::GetPurchasedUpgrades(QuellaneGameInstance& party) const
{
    std::vector<UpgradeDef*> found = GetAllUpgradesOrdered(party);
    // Being purchased isn't enough: one whose required level the campaign doesn't meet is left
    // out.
    std::erase_if(
        found, [this](UpgradeDef* upgrade) { return !upgrade->IsPurchased || !upgrade->MeetsRequiredLevel(campaign); });
    return found;
}

std::vector<UpgradeDef*> Hero::GetUpgradesWithTips(QuellaneGameInstance& party) const
{
    std::vector<UpgradeDef*> found = GetAllUpgradesOrdered(party);
    std::erase_if(found, [](const UpgradeDef* upgrade) { return upgrade->TipText.empty(); });
    return found;
}

UpgradeDef* Hero::UpgradeById(QuellaneGameInstance& party, std::int32_t id) const
{
    // Null for an ID that isn't this hero's and for one the party may not have.
    return allUpgrades.Contains(id) && party.HeroHandler().CanPurchaseUpgrade(id) ? allUpgrades.Get(id).Get() : nullptr;
}

bool Hero::IsUpgradePurchased(std::int32_t id) const
{
    return purchasedUpgradeIDs.Contains(id);
}

const Set<std::int32_t>& Hero::PurchasedUpgradeIDs() const
{
    return purchasedUpgradeIDs;
}

std::int32_t Hero::NumPurchasedUpgrades() const
{
    return static_cast<std::int32_t>(purchasedUpgradeIDs.Count());
}

bool Hero::IsAnyUpgradePositional() const
{
    return isAnyUpgradePositional;
}

bool Hero::CanPurchaseUpgrade(QuellaneGameInstance& party, std::int32_t id) const
{
    // Level and gold are measured in the given party, which need not be the one the hero is in.
    ActiveCampaignData& data = party.GetActiveCampaignData();
    UpgradeDef* const upgrade = UpgradeById(party, id);
    return upgrade && !IsUpgradePurchased(id) && upgrade->MeetsRequiredLevel(&data)
        && data.Gold() >= upgrade->GetFinalCost(&data);
}

// --- Buying

// Follows from the level and the specialization choices. The saved list of upgrades is ignored.
void Hero::ValidateUnlockedUpgrades()
{
    const std::span<UpgradeDef* const> all = def.Upgrades();
    // Built anew from nothing. Say he is at level 30 and chose B: he gets the upgrade of level 10,
    // B out of A and B at 20, and at 30 the one that requires B. Only the IDs change here; the
    // IsPurchased flags follow in UpdateUpgrades.
    purchasedUpgradeIDs.Clear();
    for (auto& [required, group] : ByLevel({all.begin(), all.end()})) {
        if (required > level)
            return;
        // Options that belong to another branch go first. A level with one upgrade for each branch
        // then has a single one left and isn't taken for a choice.
        std::erase_if(group, [this](const UpgradeDef* upgrade) {
            return upgrade->RequiredUpgradeID > 0 && !purchasedUpgradeIDs.Contains(upgrade->RequiredUpgradeID);
        });
        if (group.size() > 1) {
            // The latest choice counts: an earlier one had no definition when the player chose again.
            const auto chosen = std::find_if(specializationChoices.rbegin(), specializationChoices.rend(),
                [&](std::int32_t id) { return std::ranges::find(group, id, &UpgradeDef::ID) != group.end(); });
            // An open choice ends the walk: higher levels count only once it is made.
            if (chosen == specializationChoices.rend())
                return;
            purchasedUpgradeIDs.Add(*chosen);
        } else if (!group.empty())
            purchasedUpgradeIDs.Add(group.front()->ID);
    }
}

void Hero::AddUpgrade(UpgradeDef& upgrade, bool firstTimePurchased)
{
    // Effects from an earlier call are taken out of the dictionary and undone, so adding an
    // upgrade again doesn't apply it twice.
    for (const Ref<Effect>& before : std::exchange(effectsByUpgradeID[upgrade.ID], {}))
        before->UnApplyDestroy();
    for (const Ref<EffectDef>& effectDef : upgrade.EffectDefs) {
        const Ref<Effect> effect = New<Effect>(controller, &upgrade, effectDef, this, true);
        if (!effectDef->Properties.Has("effect_name"_sym))
            effect->SetName(upgrade.Name());
        effect->SetOwner(this);
        effectsByUpgradeID[upgrade.ID].push_back(effect);
        // The effect is created and stored even if it isn't applied now, so it can be found by the
        // upgrade's ID.
        if (!ShouldApplyUpgrades())
            continue;
        effect->CheckRequirementsAndApply();
        if (firstTimePurchased && ultimateAttack && effect->GetEffectKeyByKey("set_ultimate_attack"_sym)) {
            // A newly bought ultimate attack is ready at once. When upgrades are merely added
            // again its timer stays as it is.
            ultimateAttack->SetCooldownTimer(0);
            campaign->EventDispatcher().FireHeroUltimateAttackTimerChanged(*this, ultimateAttack);
        }
    }
    // Also fires when an upgrade is added again; what follows is for a real purchase only.
    campaign->EventDispatcher().FireUpgradePurchased(upgrade);
    if (!firstTimePurchased)
        return;
    controller->GetTutorialEvents().ResetTutorialFlagTime("non_spec_upgrade_available"_sym);
    controller->GetTutorialEvents().ResetTutorialFlagTime("spec_available"_sym);
    if (IsInForeground())
        engine::SoundPlayer::Instance().PlaySound(purchaseSound);
}

void Hero::BuyUpgrade(UpgradeDef& upgrade)
{
    // Flag, lists and IDs are settled before AddUpgrade, whose effects and events may ask for
    // them. Nothing is checked here, so callers have to rule out an upgrade he already has.
    upgrade.IsPurchased = true;
    // The flag is shared by all parties, so the upgrade leaves the available list of each. The
    // ordered lists keep it.
    for (auto& [party, upgrades] : upgradesByParty)
        std::erase(upgrades.Available, &upgrade);
    purchasedUpgradeIDs.Add(upgrade.ID);
    MarkAsDirty();
    AddUpgrade(upgrade, true);
}

void Hero::UnlockUpgradesInLevelRange(std::int32_t startingLevel, std::int32_t levels)
{
    if (!controller)
        return ReportNoParty("UnlockUpgradesInLevelRange");
    for (UpgradeDef* upgrade : GetAllUpgradesOrdered(controller->GameInstance()))
        if (upgrade->RequiredLevel >= startingLevel && upgrade->RequiredLevel < startingLevel + levels)
            campaign->EventDispatcher().FireUpgradeUnlocked(*upgrade);
}

bool Hero::AddUpgradesInLevelRange(std::int32_t startingLevel, std::int32_t levels, bool ignoreAutoChoice)
{
    // True only if this call reached the end of the range. It is false without a party, for an
    // empty range, and when a choice came up, even if that was settled at once.
    if (!controller) {
        ReportNoParty("AddUpgradesInLevelRange");
        return false;
    }
    if (levels <= 0)
        return false;
    QuellaneGameInstance& party = controller->GameInstance();
    // A level counts as done with one purchase, so the options he didn't take aren't offered
    // again.
    Set<std::int32_t> taken; // levels with a purchased upgrade
    for (const std::int32_t id : purchasedUpgradeIDs)
        if (const UpgradeDef* upgrade = OstvarsGameDataSet::Instance().GetUpgradeDefByID(id))
            taken.Add(upgrade->RequiredLevel);
    const std::int32_t end = startingLevel + levels;
    // A copy, since BuyUpgrade changes the party's lists during the loop below.
    std::vector<UpgradeDef*> candidates = GetAllUpgradesOrdered(party);
    // What requires an option of a coming choice drops out here; the call that follows the choice
    // finds it.
    std::erase_if(candidates, [&](const UpgradeDef* upgrade) {
        return upgrade->RequiredLevel < startingLevel || upgrade->RequiredLevel >= end
            || taken.Contains(upgrade->RequiredLevel)
            || (upgrade->RequiredUpgradeID > 0 && !IsUpgradePurchased(upgrade->RequiredUpgradeID));
    });
    for (const auto& [atLevel, group] : ByLevel(candidates)) {
        if (group.size() == 1) {
            BuyUpgrade(*group.front());
            campaign->EventDispatcher().FireHeroUpgradeAdded(*this, *group.front());
            continue;
        }
        // Upgrades of higher levels follow after the choice.
        lastSpecializationLevelShown = atLevel;
        UpgradeDef* previous = nullptr;
        // His earlier answer to this question, if there is one. It serves as the automatic answer
        // offline and is passed to the dialog.
        for (UpgradeDef* upgrade : group)
            if (std::ranges::find(specializationChoices, upgrade->ID) != specializationChoices.end())
                previous = upgrade;
        if (!ignoreAutoChoice) {
            const TikkorCoreData* core
                = UserData::Instance().TikkorHandler().GetTikkorCoreDataByInstance(party.GameInstanceId());
            // The rest of the range starts at this level again: 100 levels from 1 end before 101,
            // so a choice at 30 hands on 71 levels, 30 to 100. False is returned because the
            // nested call has already gone on from here.
            if (core && core->CanLoadFormation() && ChooseSpecializationFromSave(group, atLevel, end - atLevel))
                return false;
            // An offline party repeats the earlier answer instead of asking.
            if (previous && party.InOfflineMode()) {
                UpgradeSpecializationSelected(*previous, group, atLevel, end - atLevel, false);
                return false;
            }
        }
        // The levels above wait for the answer, which resumes the walk.
        ShowSpecDialog(group, previous, atLevel, ignoreAutoChoice);
        return false;
    }
    return true;
}

void Hero::UnlockUpgrade(std::int32_t id, QuellaneGameInstance& party)
{
    if (!controller)
        return ReportNoParty("UnlockUpgrade");
    UpgradeDef* const upgrade = UpgradeById(party, id);
    // Neither level nor gold is looked at. An upgrade that is unknown, not allowed in this party
    // or already his is ignored.
    if (!upgrade || IsUpgradePurchased(id))
        return;
    BuyUpgrade(*upgrade);
    UserData::Instance().EventDispatcher().FireHeroChanged(*this);
    campaign->EventDispatcher().FireHeroUpgradeAdded(*this, *upgrade);
    campaign->DisplayValuesUpdated(AnimateDPSMode::Default, false, true);
}

// --- Specializations

bool Hero::WaitingOnSpecializationChoice(std::int32_t atLevel) const
{
    if (!controller)
        return false;
    // The upgrades are narrowed to specializations up to this level. One level among them without
    // a purchase means that a choice is open.
    std::vector<UpgradeDef*> specializations = GetAllUpgradesOrdered(controller->GameInstance());
    std::erase_if(specializations, [atLevel](const UpgradeDef* upgrade) {
        return !upgrade->IsSpecialization() || upgrade->RequiredLevel > atLevel;
    });
    return std::ranges::any_of(ByLevel(specializations),
        [](const auto& group) { return std::ranges::none_of(group.second, &UpgradeDef::IsPurchased); });
}

bool Hero::ChooseSpecializationFromSave(
    const std::vector<UpgradeDef*>& choices, std::int32_t startingLevel, std::int32_t levels)
{
    QuellaneGameInstance& party = controller->GameInstance();
    const FormationSaveV2Def* save = UserData::Instance().TikkorHandler().GetFormationSaveFromCoreSave(
        party.FormationSaveHandler().FormationCampaignID(), party);
    const std::vector<std::int32_t>* ids = save ? save->Specializations.Find(def.ID) : nullptr;
    if (!ids)
        return false;
    // The first option that the save names and that is valid now. If there is none, false leaves
    // the decision to the caller.
    const auto saved = std::ranges::find_if(choices, [&](const UpgradeDef* upgrade) {
        return std::ranges::find(*ids, upgrade->ID) != ids->end() && upgrade->IsValidSpecialization(*controller, true);
    });
    if (saved == choices.end())
        return false;
    // ignoreAutoChoice is false, so choices at higher levels can be taken from the save as well.
    UpgradeSpecializationSelected(**saved, choices, startingLevel, levels, false);
    return true;
}

void Hero::ShowSpecDialog(
    const std::vector<UpgradeDef*>& choices, UpgradeDef* previous, std::int32_t startingLevel, bool ignoreAutoChoice)
{
    // Only the party in the foreground gets a dialog. For another one the choice stays open.
    if (ActiveGameInstanceId <= 0 || !controller->GameInstance().IsActiveInstance())
        return;
    const std::vector<Ref<UpgradeDef>> held(
        choices.begin(), choices.end()); // a reset may drop them while the dialog is open
    GameDialogs::Instance().ShowSpecializationDialog(
        controller, choices, previous, Bind(this, [this, held, startingLevel, ignoreAutoChoice](UpgradeDef* chosen) {
            // Compared by address: after a reset the same ID may belong to another object. The
            // dialog may also hand over null.
            const bool isStillMine = chosen && allUpgrades.Get(chosen->ID) == chosen;
            // The question may have been answered in another way while the dialog was open; a
            // second option of the group must not be bought.
            const bool isStillOpen = std::ranges::none_of(
                held, [this](const Ref<UpgradeDef>& choice) { return IsUpgradePurchased(choice->ID); });
            if (isStillMine && isStillOpen)
                UpgradeSpecializationSelected(
                    *chosen, {held.begin(), held.end()}, startingLevel, level - startingLevel + 1, ignoreAutoChoice);
        }));
}

void Hero::UpgradeSpecializationSelected(UpgradeDef& chosen, const std::vector<UpgradeDef*>& choices,
    std::int32_t startingLevel, std::int32_t levels, bool ignoreAutoChoice)
{
    if (!controller)
        return ReportNoParty("UpgradeSpecializationSelected");
    // At most one option of the group stays in the list, and the newest answer stands last, where
    // ValidateUnlockedUpgrades begins its search.
    for (const UpgradeDef* choice : choices)
        std::erase(specializationChoices, choice->ID);
    specializationChoices.push_back(chosen.ID);
    UpdateUpgrades(controller->GameInstance()); // the area's rules may have changed since the question
    BuyUpgrade(chosen);
    UserData::Instance().EventDispatcher().FireHeroChanged(*this);
    campaign->EventDispatcher().FireHeroUpgradeAdded(*this, chosen);
    // Starts at the same level, which now has a purchase and is passed over. It runs on to the
    // next choice, whose answer leads back here.
    AddUpgradesInLevelRange(startingLevel, levels, ignoreAutoChoice);
}

std::vector<UpgradeDef*> Hero::GetChosenSpecializationUpgrades() const
{
    std::vector<UpgradeDef*> chosen;
    for (UpgradeDef* upgrade : OstvarsGameDataSet::Instance().GetUpgradesByHeroId(def.ID)) // sorted by level
        if (upgrade->IsSpecialization() && IsUpgradePurchased(upgrade->ID))
            chosen.push_back(upgrade);
    return chosen;
}

void Hero::RedoSpecializationChoices()
{
    if (!controller)
        return ReportNoParty("RedoSpecializationChoices");
    // Forgotten first, so that no earlier answer is passed to the dialogs as the previous choice.
    specializationChoices.clear();
    // The highest level he has bought up to. It has to be found before the IDs are cleared,
    // because the flags are read from them.
    std::int32_t top = 0;
    for (const UpgradeDef* upgrade : UpdateUpgrades(controller->GameInstance()).Ordered)
        if (upgrade->IsPurchased)
            top = std::max(top, upgrade->RequiredLevel);
    purchasedUpgradeIDs.Clear();
    // The dictionary is emptied before the effects are undone, so nobody finds a destroyed effect
    // in it.
    for (const auto& [id, applied] : std::exchange(effectsByUpgradeID, {}))
        for (const Ref<Effect>& effect : applied)
            effect->UnApplyDestroy();
    // Without their lists the next question rebuilds them, which also resets the IsPurchased
    // flags.
    upgradesByParty.Clear();
    // The end is exclusive, hence one more: a top of 50 covers levels 0 to 50. With true each
    // choice is asked again instead of being taken from a save.
    AddUpgradesInLevelRange(0, top + 1, true);
    MarkAsDirty();
    UserData::Instance().EventDispatcher().FireHeroChanged(*this);
}

void Hero::SetLastHeroSpecializationId()
{
    // Holds a level and not an ID, as IsStillAtSpecialization compares it with one.
    lastHeroSpecializationID = lastSpecializationLevelShown;
}

void Hero::ClearLastHeroSpecializationId()
{
    lastHeroSpecializationID = -1;
}

bool Hero::IsStillAtSpecialization(std::int32_t atLevel) const
{
    return atLevel == lastHeroSpecializationID;
}

// --- For players

std::vector<UpgradeDef*> Hero::FindNextUpgrades(
    QuellaneGameInstance& party, std::int32_t& last, std::int32_t& next) const
{
    // Walks up the sorted list. last is the highest purchased level met so far, next the level of
    // the open upgrades found after it. At level 25 with purchases at 10 and 20 and open upgrades
    // at 30 and 40, last is 20, next is 30, and the result holds those of 30.
    constexpr std::int32_t none = std::numeric_limits<std::int32_t>::max();
    last = 0;
    next = none;
    std::vector<UpgradeDef*> found;
    for (UpgradeDef* upgrade : GetAllUpgradesOrdered(party)) {
        const std::int32_t required = upgrade->RequiredLevel;
        // This also passes over the other options of a level whose chosen one came first in the
        // list.
        if (required <= last || (upgrade->RequiredUpgradeID > 0 && !IsUpgradePurchased(upgrade->RequiredUpgradeID)))
            continue;
        if (upgrade->IsPurchased) {
            last = required;
            // What was found at this level or below has been passed by, such as the options listed
            // before the chosen one, so the search starts again above it.
            if (required >= next) {
                found.clear();
                next = none;
            }
        } else if (required <= next) {
            found.push_back(upgrade);
            // While next is at or below his level, a purchase may still follow higher up, so the
            // walk goes on. Once next is above his level it ends.
            next = required;
        } else if (next > level)
            break;
    }
    return found;
}

std::vector<UpgradeDef*> Hero::GetNextUpgrades(QuellaneGameInstance& party) const
{
    std::int32_t last, next;
    return FindNextUpgrades(party, last, next);
}

std::pair<std::int32_t, std::int32_t> Hero::GetProgressToNextUpgrade(QuellaneGameInstance& party) const
{
    std::int32_t last, next;
    // With nothing left the bar is full: both numbers are his level.
    if (FindNextUpgrades(party, last, next).empty())
        return {level, level};
    // Counted from the last purchase: level 25 between 20 and 30 gives 5 of 10.
    return {level - last, next - last};
}

std::vector<UpgradeDef*> Hero::GetNextXLockedUpgrades(std::int32_t range) const
{
    std::vector<UpgradeDef*> found;
    if (!controller)
        return found;
    // A required upgrade may also be one that is already in the result, since it would be bought
    // before this one.
    const auto isValid = [&](const UpgradeDef* upgrade) {
        const std::int32_t required = upgrade->RequiredUpgradeID;
        if (required > 0 && !IsUpgradePurchased(required)
            && std::ranges::find(found, required, &UpgradeDef::ID) == found.end())
            return false;
        return !upgrade->IsSpecialization() || upgrade->IsValidSpecialization(*controller, false);
    };
    for (const auto& [atLevel, group] : ByLevel(GetAllUpgradesOrdered(controller->GameInstance()))) {
        if (std::ranges::any_of(group, &UpgradeDef::IsPurchased))
            continue;
        for (UpgradeDef* upgrade : group)
            if (isValid(upgrade))
                found.push_back(upgrade);
        // Checked after a whole level, so the result can be longer than range. It ends after a
        // level with several upgrades, because what follows depends on the choice.
        if (std::ssize(found) >= range || group.size() > 1)
            break;
    }
    return found;
}

std::vector<UpgradeDef*> Hero::PathUpgrades(QuellaneGameInstance& party) const
{
    const std::vector<UpgradeDef*> all = UpdateUpgrades(party).Ordered;
    std::vector<UpgradeDef*> path;
    for (std::size_t i = 0; i < all.size(); ++i) {
        UpgradeDef* upgrade = all[i];
        const std::int32_t required = upgrade->RequiredUpgradeID;
        // The required upgrade has to be purchased and also allowed in this party.
        if (required > 0 && !(UpgradeById(party, required) && IsUpgradePurchased(required)))
            continue;
        if (upgrade->IsSpecialization()) {
            // The options before it need what he hasn't chosen.
            const auto first = all.begin() + std::ptrdiff_t(i);
            const auto next = std::find_if(first, all.end(),
                [level = upgrade->RequiredLevel](const UpgradeDef* other) { return other->RequiredLevel != level; });
            // A choice takes one place in the path: the option he bought, or else the first one he
            // could have.
            const auto bought = std::find_if(first, next, [](const UpgradeDef* one) { return one->IsPurchased; });
            upgrade = bought == next ? upgrade : *bought;
            // Goes to the last option of the level, and the loop's step leaves it: with options at
            // 3, 4 and 5 i becomes 5 and the walk continues at 6.
            i = std::size_t(next - all.begin()) - 1;
        }
        path.push_back(upgrade);
    }
    return path;
}

std::vector<UpgradeDef*> Hero::GetTooltipUpgradesInRange(
    QuellaneGameInstance& party, std::int32_t startingLevel, std::int32_t levels) const
{
    std::vector<UpgradeDef*> found = GetAllUpgradesOrdered(party);
    // Here the start is exclusive and the end inclusive, unlike in AddUpgradesInLevelRange: 5
    // levels from 10 are 11 to 15.
    std::erase_if(found, [&](const UpgradeDef* upgrade) {
        return upgrade->IsSpecialization() || upgrade->RequiredLevel <= startingLevel
            || upgrade->RequiredLevel > startingLevel + levels
            || (upgrade->RequiredUpgradeID > 0 && !IsUpgradePurchased(upgrade->RequiredUpgradeID));
    });
    return found;
}

// False if a required upgrade doesn't exist, or if upgrades require each other.
bool Hero::IsUpgradeReachable(const UpgradeDef& asked)
{
    Set<std::int32_t> seen;
    const UpgradeDef* upgrade = &asked;
    // Follows the requirements downwards. If 7 requires 5 and 5 requires 7, the second visit to 7
    // ends the loop with a requirement left, and the answer is false. A missing definition ends it
    // with null.
    while (upgrade && upgrade->RequiredUpgradeID > 0 && seen.Add(upgrade->ID))
        upgrade = OstvarsGameDataSet::Instance().GetUpgradeDefByID(upgrade->RequiredUpgradeID);
    return upgrade && upgrade->RequiredUpgradeID <= 0;
}

// --- Their effects

std::vector<Effect*> Hero::GetEffectsForUpgradeId(std::int32_t id, bool includeInactive) const
{
    const std::vector<Ref<Effect>>* applied = effectsByUpgradeID.Find(id);
    // All or nothing: one active effect is enough to get the whole list, inactive ones included.
    if (!applied || (!includeInactive && std::ranges::none_of(*applied, [](const Ref<Effect>& effect) {
            return effect->EffectActive();
        })))
        return {};
    return {applied->begin(), applied->end()};
}

EffectKeyHandler* Hero::GetUpgradeEffectKeyHandler(std::int32_t id, std::optional<std::int32_t> index) const
{
    const std::vector<Ref<Effect>>* applied = effectsByUpgradeID.Find(id);
    if (!applied || applied->empty())
        return nullptr;
    // With several effects the index picks an effect and its base key. With a single effect, or an
    // index beyond their number, it picks a key within the first effect: index 1 of three effects
    // is the second one, index 1 of a single effect is its second key.
    if (applied->size() > 1 && index && *index >= 0 && *index < std::ssize(*applied))
        return &(*applied)[*index]->BaseEffectKey();
    const Ref<Effect>& first = applied->front();
    return index ? first->GetEffectKeyAtIndex(*index) : &first->BaseEffectKey();
}

EffectStacks* Hero::GetUpgradeEffectStacks(std::int32_t id, std::optional<std::int32_t> index) const
{
    if (index) {
        const EffectKeyHandler* handler = GetUpgradeEffectKeyHandler(id, index);
        return handler ? handler->Stacks() : nullptr;
    }
    // Without an index the first stacks found are the answer. Each effect is asked before its
    // handlers.
    for (Effect* effect : GetEffectsForUpgradeId(id)) {
        if (EffectStacks* stacks = effect->GetEffectStacks())
            return stacks;
        for (const Ref<EffectKeyHandler>& handler : effect->EffectKeyHandlers())
            if (handler->Stacks())
                return handler->Stacks();
    }
    return nullptr;
}

void Hero::UpdateOutgoingAbilities()
{
    // Updating a key can lead back here. The inner call only leaves a note, and the outer one runs
    // another round, so the work doesn't nest.
    if (inUpdateOutgoingAbilities) {
        redoOutgoingAbilities = true;
        return;
    }
    const base::Scoped updating(inUpdateOutgoingAbilities, true);
    do {
        redoOutgoingAbilities = false;
        // Collected and held first, because an update may change the effects while they are being
        // walked.
        std::vector<Ref<EffectKey>> keys;
        for (const auto& [id, applied] : effectsByUpgradeID)
            for (const Ref<Effect>& effect : applied)
                for (EffectKey* key : effect->AllOwnedEffectKeys())
                    keys.emplace_back(key);
        for (const Ref<EffectKey>& key : keys)
            key->AmountUpdated();
    } while (redoOutgoingAbilities);
}

void Hero::ChangeUpgradeBaseAmount()
{
    if (!controller)
        return ReportNoParty("ChangeUpgradeBaseAmount");
    // Lives in the controller's context, so it can hold handlers that aren't this hero's.
    Dictionary<Weak<EffectKeyHandler>, Quad>& own = controller->GetSimContext().Get<OwnUpgradeAmounts>().byHandler;
    Set<EffectKeyHandler*> changed;
    // His own keys also count while he is dead or on the bench: nobody asks again when he comes back.
    const EffectKeyQueryParams query{.Controller = controller, .AlwaysAllowFrom = this};
    for (EffectKey* key :
        effects->GetEffectsByKey("change_upgrade_base_amount"_sym, ParentMode::IncludeParents, &query)) {
        const std::int32_t index = SafeRead::Int(key->Data(), "optional_effect_index"_sym, -1);
        const std::int32_t id = SafeRead::Int(key->Data(), "id"_sym);
        const bool acts = !GetEffectsForUpgradeId(id).empty();
        for (Effect* effect : GetEffectsForUpgradeId(id, true)) {
            // Without an index in the data the base key is meant.
            EffectKeyHandler* const handler
                = index == -1 ? &effect->BaseEffectKey() : effect->GetEffectKeyAtIndex(index);
            // An upgrade without an active effect is touched only if its amount was changed
            // before, so that an earlier change stays in step.
            if (!handler || effect->BaseEffectKey().Def().StaticDPSOnly || (!acts && !own.Contains(handler)))
                continue;
            // Noted at the first change only. If 100 became 150 and now becomes 200, the entry
            // still says 100.
            if (!own.Contains(handler))
                own.Add(handler, handler->Amount());
            changed.Add(handler);
            // Replaces the amount instead of adding to it, so of two keys for one handler the
            // later one counts.
            handler->SetEffectAmount(SafeRead::Quad(key->Data(), "amount"_sym));
        }
    }
    // Puts back what no key changes any more: a handler with an entry that wasn't touched in the
    // loop above gets its first amount again.
    for (const auto& [id, applied] : effectsByUpgradeID)
        for (const Ref<Effect>& effect : applied)
            for (const Ref<EffectKeyHandler>& handler : effect->EffectKeyHandlers())
                if (const Quad* found = changed.Contains(handler) ? nullptr : own.Find(handler)) {
                    // Copied because found points into the dictionary, and the entry is removed
                    // before the amount is set.
                    const Quad amount = *found;
                    own.Remove(handler);
                    handler->SetEffectAmount(amount);
                }
}

}
