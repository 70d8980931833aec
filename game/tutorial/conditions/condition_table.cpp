/*
 * Maps the names of tutorial conditions to factories for their handlers. MakeRows lists the rows,
 * mostly built by four helpers: Asks for questions about the present state, Hears and HearsOf for
 * events just heard, and Remembers for what was seen earlier. Make looks a name up and creates a
 * new handler, and Names lists what can be looked up. The events in a row decide when its handler
 * prompts a new check, so a change that none of them reports goes unnoticed until something else
 * prompts one.
 */
#include "game/tutorial/conditions/condition_table.h"

#include "base/number.h"
#include "base/text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/downloading_box.h"
#include "engine/ui/dialogs/downloading_box_subtle.h"
#include "engine/ui/dialogs/loading_text_box.h"
#include "engine/ui/dialogs/notification.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/monsters/monster.h"
#include "game/console/menu/console_modal_menu_dialog.h"
#include "game/defs/battle/formation_slot_def.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/chests/open_chest_dialog.h"
#include "game/dialogs/features/soft_reset_warning_dialog.h"
#include "game/dialogs/features/specialization_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/inventory/inventory_dialog.h"
#include "game/tutorial/conditions/condition_kinds.h"
#include "game/tutorial/tutorial_state_def.h"
#include "game/user/account/user_ab_test_handler.h"
#include "game/user/features/user_chest_handler.h"
#include "game/user/features/user_familiar_handler.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/user/party/user_instance_reset_handler.h"
#include "game/user/stats/user_stat_handler.h"

namespace game::TutorialConditions
{

namespace
{

using engine::DialogManager;
using Account = UserEventDispatcher;
using Battle = ActiveCampaignEventDispatcher;
using Party = OstvarsGameController;
using Condition = NameAndParams;

// --- Asked for by several

Hero* HeroOf(Party& party, std::int32_t id)
{
    return party.GetUserData().HeroHandler().GetHeroByID(id);
}

// Being in a slot isn't enough: the hero must belong to the current game instance too. Accepts
// null, so callers can pass on a failed lookup; a true result proves that neither hero nor its
// Slot() is null.
bool IsFielded(const Party& party, const Hero* hero)
{
    return hero && !hero->Benched() && hero->Slot()
        && hero->ActiveGameInstanceId == party.GameInstance().GameInstanceId();
}

// Tests whether the gold pays a price; without rules nothing has a price.
template <class Price>
bool HasGoldFor(Party& party, const Hero* hero, double times, Price price)
{
    const GameRules* const rules = party.CurrentRules();
    // The price is asked only once hero and rules are known to exist. With a price of 200 and
    // times 1.5 it takes 300 gold; exactly that much is enough.
    return hero && rules && party.ActiveCampaign().Gold() >= price(*hero, *rules) * times;
}

bool CanBuyUpgrade(Party& party, const Condition& condition)
{
    const Hero* const hero = HeroOf(party, condition.Int(0));
    return hero && hero->CanPurchaseUpgrade(party.GameInstance(), condition.Int(1));
}

bool HasUpgrade(Party& party, const Condition& condition)
{
    const Hero* const hero = HeroOf(party, condition.Int(0));
    return hero && hero->PurchasedUpgradeIDs().Contains(condition.Int(1));
}

bool HasLevel(Party& party, const Condition& condition)
{
    const Hero* const hero = HeroOf(party, condition.Int(0));
    // At least this level: "hero_level,1001,5" holds at 5 and at 6. The rows hero_level and
    // hero_min_level share this test and differ only in the event that prompts it.
    return hero && hero->Level() >= condition.Int(1);
}

std::int32_t AreaNumber(const Party& party)
{
    const AreaLevel* const level = party.ActiveCampaign().CurrentArea();
    // No current area counts as 0, so "min_current_area,1" fails then, while "current_area,0"
    // holds.
    return level ? level->Level() : 0;
}

// Parameters are the stat, the operator and the number. For a stat of 10, ">=" with 10 holds and
// ">" with 10 doesn't. An operator outside this list gives false.
bool CompareStat(Party& party, const Condition& condition)
{
    const Quad value = party.GetUserData().StatHandler().GetStatValue(Symbol(condition.Text(0)));
    const Quad other = condition.Number(2);
    const std::string_view how = condition.Text(1);
    return how == "==" ? value == other
        : how == ">"   ? value > other
        : how == "<"   ? value < other
        : how == ">="  ? value >= other
        : how == "<="  ? value <= other
        : how == "!="  ? !(value == other)
                       : false;
}

// Yields null while the dialog is in transition. Rows built on it listen to DialogTransitioned, so
// that the question is put again when that changes.
template <class T>
T* FindIdleDialog()
{
    T* const dialog = DialogManager::Instance().GetActiveDialog<T>();
    return dialog && !dialog->IsTransitioning() ? dialog : nullptr;
}

bool CanOpenChests(Party&, const Condition&)
{
    // On a console the menu's mode decides; elsewhere the chest dialog must itself be idle and no
    // Shop3Dialog may be open.
    if (engine::EngineSettings::Instance().IsConsole) {
        const ConsoleModalMenuDialog* const menu = FindIdleDialog<ConsoleModalMenuDialog>();
        return menu && menu->CurrentMode() == ConsoleMenuMode::Inventory;
    }
    const OpenChestDialog* const dialog = FindIdleDialog<OpenChestDialog>();
    return dialog && dialog->IsIdle() && !DialogManager::Instance().IsOpen("Shop3Dialog"_sym);
}

// Boxes that come and go by themselves don't count.
bool NoDialogs(Party&, const Condition&)
{
    // With no dialogs at all this is true. Another kind of box that shouldn't count has to be
    // added to these casts.
    return std::ranges::all_of(DialogManager::Instance().ActiveDialogs(), [](engine::Dialog* dialog) {
        return dynamic_cast<engine::LoadingTextBox*>(dialog) || dynamic_cast<engine::DownloadingBox*>(dialog)
            || dynamic_cast<engine::DownloadingBoxSubtle*>(dialog) || dynamic_cast<engine::Notification*>(dialog);
    });
}

std::optional<std::int32_t> Anything(const LootDef&)
{
    // 0 stands for any hero in Seen, so a single event satisfies the condition, whatever its
    // parameters, until Forget clears the set.
    return 0;
}

std::optional<std::int32_t> IfNamed(const BuffDef& buff, std::string_view word)
{
    // Only the name is lowered, so word has to be in lower case: "potion" finds "Potion of Speed".
    // A match gives 0, which means any hero; no match gives nothing, and the event is ignored.
    return base::ToLower(buff.Name).find(word) == std::string::npos ? std::nullopt : std::optional(0);
}

// Counts only while somebody waits, and never forgets.
class NewMonstersKilled final : public TutorialConditionHandler
{
public:
    // The count starts at 0, so "new_monsters_killed,3" holds from the third kill heard, and with
    // 0 it holds at once.
    bool CheckCondition(const Condition& condition) override { return killed >= condition.Int(0); }

private:
    void Listen(bool to) override
    {
        ListenTo(Party(), &Battle::MonsterKilled, Bind<&NewMonstersKilled::Count>(this), to);
    }
    void Count()
    {
        ++killed;
        Changed();
    }

    std::int32_t killed = 0;
};

// --- The table

struct Row {
    // Not a copy: the text must outlive the table, as string literals do.
    std::string_view name;
    // A factory rather than a handler, so that handlers made from the same row don't share what
    // they have heard.
    std::function<Ref<TutorialConditionHandler>()> make;
};

// Question is a plain function pointer, so a lambda passed here can't capture; what it needs comes
// from party, condition or a global instance.
template <auto... Events>
Row Asks(std::string_view name, typename Ask<Events...>::Question question)
{
    return {name, [question] { return New<Ask<Events...>>(question); }};
}

// Passes 0 for asked, so parameters don't narrow such a condition; only the filter can turn an
// event away.
template <auto Event>
Row Hears(std::string_view name, typename Once<Event>::Filter filter = nullptr)
{
    return {name, [filter] { return New<Once<Event>>(0, filter); }};
}

// The leading parameters must match what the event told. With asked 2, as for select_buy_chests,
// up to two are compared; a condition that gives fewer matches more events.
template <auto Event>
Row HearsOf(std::string_view name, std::size_t asked = 1) // the condition names which one
{
    return {name, [asked] { return New<Once<Event>>(asked); }};
}

// heroOf decides what is stored: an ID, 0 for any hero, or nothing to ignore the event. The row
// hero_loot_gained turns a HeroID of 0 into nothing, since a stored 0 would satisfy that condition
// for every hero.
template <auto Event, class Def>
Row Remembers(std::string_view name, typename Seen<Event, Def>::HeroOf heroOf)
{
    return {name, [heroOf] { return New<Seen<Event, Def>>(heroOf); }};
}

// Make takes the first row with a matching name, so a name used twice would hide the later row.
// Where a row lists several events, any of them prompts the question.
std::vector<Row> MakeRows()
{
    return {
        // Areas
        Asks<&Battle::AreaCompleted>("specific_area_complete",
            [](Party& party, const Condition& condition) {
                // Reads the level from the area itself, while current_area and min_current_area
                // ask the campaign. Both the number and the completion must fit.
                const AreaLevel* const level = party.GetArea().GetAreaLevel();
                return level && level->Level() == condition.Int(0) && level->IsComplete();
            }),
        Asks<&Battle::AreaCompleted>("current_area_complete",
            [](Party& party, const Condition&) {
                const AreaLevel* const level = party.GetArea().GetAreaLevel();
                return level && level->IsComplete();
            }),
        Asks<&Battle::AreaChanged>("current_area",
            [](Party& party, const Condition& condition) { return AreaNumber(party) == condition.Int(0); }),
        Asks<&Battle::AreaChanged>("min_current_area",
            [](Party& party, const Condition& condition) { return AreaNumber(party) >= condition.Int(0); }),
        Asks<&Battle::AreaChanged>("in_boss_area",
            [](Party& party, const Condition&) {
                const AreaLevel* const level = party.ActiveCampaign().CurrentArea();
                return level && level->IsBossArea();
            }),
        Asks<&Battle::AreaChanged>("changed_area_since_last_ran",
            [](Party&, const Condition& condition) {
                // The parameter names a tutorial state, whose definition holds the flag; an
                // unknown name gives false.
                const TutorialStateDef* const state
                    = OstvarsGameDataSet::Instance().GetTutorialStateDefByName(condition.Text(0));
                return state && state->ChangedAreaSinceLastRan;
            }),
        Asks<&Battle::AreaChanged>("in_repeat_area",
            [](Party& party, const Condition&) {
                const AdventureDef* const adventure = party.GameInstance().ObjectiveHandler().CurrentAdventure();
                // Strictly beyond the adventure's own areas: with BaseNumAreas of 50, area 50
                // gives false and area 51 true.
                return adventure && party.ActiveCampaign().CurrentAreaID() > adventure->BaseNumAreas();
            }),
        Asks<&TutorialEvents::OnAreaOpeningCinematicPlayed>("opening_cinematic_played",
            [](Party& party, const Condition&) { return party.GetArea().OpeningCinematicPlayed(); }),
        Hears<&Battle::AreaChanged>("area_changed"),
        Hears<&Battle::AreaChanged>("area_changed_by_user", [](const auto& told) { return told.back() == "true"; }),
        Hears<&Battle::AreaFailed>("area_failed"),
        Hears<&TutorialEvents::OnNextAreaArrowClicked>("clicked_next_area"),
        HearsOf<&TutorialEvents::OnAreaActivated>("entered_area"),
        Hears<&TutorialEvents::OnAreaActivated>("enter_boss_area",
            [](const auto& told) {
                // told[0] is the first word that OnAreaActivated told. The filter gets text, so
                // the number is parsed back; text that isn't a number is taken as area 0.
                return AreaLevel::IsBossLevel(std::int32_t(base::ParseInteger(told[0]).value_or(0)));
            }),

        // Monsters
        Asks<&TutorialEvents::OnMonsterClicked>("num_monsters_clicked",
            [](Party& party, const Condition& condition) {
                // Compares a count that TutorialEvents keeps, whereas monster_clicked holds only
                // for the round after a click.
                return party.GetTutorialEvents().MonstersClicked >= condition.Int(0);
            }),
        Asks<&TutorialEvents::OnMonsterHalfway>("monster_halfway",
            [](Party& party, const Condition&) { return party.GetTutorialEvents().AnyMonsterHalfway(); }),
        Asks<&Battle::MonsterOnScreen>("monster_on_screen",
            [](Party& party, const Condition&) {
                // A monster still in transition doesn't count, and an area without active monsters
                // gives false.
                return std::ranges::any_of(party.GetArea().ActiveMonsters(),
                    [](const Ref<Monster>& monster) { return !monster->Transitioning(); });
            }),
        Asks<&Battle::MonsterKilled>("monsters_killed",
            [](Party& party, const Condition& condition) {
                // Compares the user's statistic, which this handler neither starts nor resets;
                // new_monsters_killed counts from the moment of waiting instead.
                return party.GetUserData().StatHandler().MonsterKills >= condition.Int(0);
            }),
        {"new_monsters_killed", [] { return New<NewMonstersKilled>(); }},
        Hears<&TutorialEvents::OnMonsterClicked>("monster_clicked"),
        Hears<&TutorialEvents::OnRangedEnemyAttacked>("ranged_enemy_attacked"),
        Hears<&Battle::DistractionClicked>("distraction_clicked"),
        Hears<&Battle::DistractionRemoved>("distraction_removed"),

        // Gold, levels and upgrades
        Asks<&Battle::GoldChanged>("gold",
            [](Party& party, const Condition& condition) {
                // The parameter is converted to Quad for the comparison with the gold; having
                // exactly that much is enough.
                return party.ActiveCampaign().Gold() >= Quad(condition.Number(0));
            }),
        Asks<&Battle::ClickLevelChanged>("click_level",
            [](Party& party, const Condition& condition) {
                // Equality, not a minimum: "click_level,5" is false again at level 6.
                return party.GameInstance().ClickLevel == condition.Int(0);
            }),
        Asks<&Battle::GoldChanged>("enough_gold_for_click_level_mult_by",
            [](Party& party, const Condition& condition) {
                return party.ActiveCampaign().Gold()
                    >= party.ActiveCampaign().FutureClickLevelCost(1) * condition.Number(0);
            }),
        Asks<&Battle::GoldChanged>("enough_gold_for_next_level_mult_by",
            [](Party& party, const Condition& condition) {
                // Parameters are the hero and the factor: with a level cost of 100 and a factor of
                // 3 it takes 300 gold.
                return HasGoldFor(party, HeroOf(party, condition.Int(0)), condition.Number(1),
                    [](const Hero& hero, const GameRules& rules) { return hero.LevelCost(rules); });
            }),
        Asks<&Battle::GoldChanged>("can_recruit_hero",
            [](Party& party, const Condition& condition) {
                const Hero* const hero = HeroOf(party, condition.Int(0));
                // Level 0 marks a hero not yet recruited, so the condition turns false once the
                // hero has a level, however much gold there is.
                return hero && hero->Level() == 0
                    && HasGoldFor(party, hero, 1, [](const Hero& hero, const GameRules& rules) {
                           return hero.GetCostOfLevelUpAtLevel(0, rules);
                       });
            }),
        Asks<&Battle::GoldChanged>("hero_level_available",
            [](Party& party, const Condition& condition) {
                const std::int32_t level = condition.Int(1);
                // Having the level already counts, so the condition stays true after the gold is
                // spent on it.
                return HasLevel(party, condition)
                    || HasGoldFor(
                        party, HeroOf(party, condition.Int(0)), 1, [level](const Hero& hero, const GameRules& rules) {
                            // The cost is asked at the level before: for level 5 it is the step
                            // from 4 to 5, without the steps that lead to 4.
                            return hero.GetCostOfLevelUpAtLevel(level - 1, rules);
                        });
            }),
        Asks<&Battle::GoldChanged>("hero_upgrade_available",
            [](Party& party, const Condition& condition) {
                // An upgrade already bought counts too, so paying for it doesn't undo the
                // condition; hero_upgrade_purchase_available lacks that half.
                return HasUpgrade(party, condition) || CanBuyUpgrade(party, condition);
            }),
        Asks<&Battle::GoldChanged>("hero_upgrade_purchase_available", CanBuyUpgrade),
        Asks<&Battle::UpgradePurchased>("hero_has_upgrade", HasUpgrade),
        Asks<&Account::HeroChanged>("hero_level", HasLevel),
        Asks<&Account::HeroLeveled>("hero_min_level", HasLevel),
        HearsOf<&Account::HeroLeveled>("hero_leveled_up"),
        HearsOf<&Account::HeroPurchased>("hero_recruited"),
        Hears<&Battle::UpgradePurchased>("hero_upgrade_clicked"),

        // The formation
        Asks<&Account::HeroChanged>("hero_in_slot",
            [](Party& party, const Condition& condition) {
                const Hero* const hero = HeroOf(party, condition.Int(0));
                // IsFielded comes first because it rules out a null hero before SlotID is read.
                return IsFielded(party, hero) && hero->SlotID() == condition.Int(1);
            }),
        Asks<&Battle::HeroSlotChanged>("hero_fielded",
            [](Party& party, const Condition& condition) { return IsFielded(party, HeroOf(party, condition.Int(0))); }),
        Asks<&Battle::HeroSlotChanged>("nobody_fielded", // escorts don't count
            [](Party& party, const Condition&) {
                // Without heroes in the list this is true.
                return std::ranges::none_of(party.GameInstance().HeroHandler().HeroesAvailableOrInInstance(),
                    [&party](const Hero* hero) { return IsFielded(party, hero); });
            }),
        Asks<&Battle::HeroSlotChanged>("heroes_adjacent",
            [](Party& party, const Condition& condition) {
                const Hero* const a = HeroOf(party, condition.Int(0));
                const Hero* const b = HeroOf(party, condition.Int(1));
                // IsFielded on both also guarantees that a has a slot to read. Adjacency is looked
                // up in the list of a's slot; b's list plays no part.
                return IsFielded(party, a) && IsFielded(party, b)
                    && std::ranges::count(a->Slot()->SlotDef()->Adjacent, b->SlotID()) > 0;
            }),
        Asks<&Battle::HeroSlotChanged>("hero_before",
            [](Party& party, const Condition& condition) {
                const Hero* const a = HeroOf(party, condition.Int(0));
                const Hero* const b = HeroOf(party, condition.Int(1));
                // Directly before means one column lower: columns 1 and 2 fit, while 1 and 3 or 2
                // and 1 don't.
                return IsFielded(party, a) && IsFielded(party, b) && a->SlotColumn() + 1 == b->SlotColumn();
            }),
        Asks<&Battle::HeroSlotChanged>("formation_not_empty", // true while a place is free, in spite of its name
            [](Party& party, const Condition&) {
                return std::ranges::any_of(
                    party.GetFormation().Slots(), [](const FormationSlot* slot) { return !slot->GetHero(); });
            }),
        Asks<&Battle::HeroSlotChanged, &Battle::AreaChanged>("alive_hero_benched",
            [](Party& party, const Condition&) {
                // One hero that is both alive and benched is enough, except during a reset, when
                // the answer is false.
                QuellaneGameInstance& instance = party.GameInstance();
                return !instance.ResetHandler().Resetting()
                    && std::ranges::any_of(instance.HeroHandler().HeroesAvailableOrInInstance(),
                        [](const Hero* hero) { return hero->Alive() && hero->Benched(); });
            }),
        Asks<&Formation::OnAttackingMonstersChanged>("hero_under_attack",
            [](Party& party, const Condition&) { return party.GetFormation().AttackingMonstersReached(); }),
        Asks<&Battle::HeroSlotChanged>("heroes_held_up", // they will join without the player
            [](Party& party, const Condition&) { return !party.HeldUpHeroes().empty(); }),
        HearsOf<&TutorialEvents::OnHeroUltimateUsed>("hero_ultimate_used"),

        // Seats
        Asks<&Account::HeroClaimed>("seat_has_swap_not_unlocked",
            [](Party& party, const Condition&) {
                return party.GameInstance().HeroHandler().GetFirstSwappableLockedSeat().has_value();
            }),
        Asks<&Account::HeroClaimed, &Battle::GoldGained>("seat_has_swap_unlocked",
            [](Party& party, const Condition&) {
                // Gold gained prompts this too, unlike seat_has_swap_not_unlocked, which listens
                // to HeroClaimed alone.
                return party.GameInstance().HeroHandler().GetFirstSwappableSeat().has_value();
            }),
        Hears<&TutorialEvents::OnSwapClicked>("swap_button_clicked"),
        Hears<&Account::SeatChanged>("ostvar_swapped"),

        // Chests, loot and potions
        Asks<&TutorialEvents::OnBossChestOpened>("boss_chest_this_session",
            [](Party& party, const Condition&) { return party.GetTutorialEvents().BossChestThisSession; }),
        Asks<&Account::ChestsUpdated>("has_any_chests",
            [](Party& party, const Condition&) {
                // The amounts are tested and not just the presence of entries, so an entry with 0
                // chests doesn't make this true.
                return std::ranges::any_of(party.GetUserData().ChestHandler().NonPackChestCounts(),
                    [](const auto& chests) { return chests.second > 0; });
            }),
        Asks<&DialogManager::DialogTransitioned, &DialogManager::DialogAvailableChanged>(
            "chest_open_screen", CanOpenChests),
        Hears<&TutorialEvents::OnChestOpened>("chest_opened"),
        Remembers<&Account::LootEnchantedForTutorial, LootDef>("any_loot_disenchanted", Anything),
        Remembers<&Account::ShinyLootShown, LootDef>("shiny_loot_shown", Anything),
        Remembers<&Account::LootGainedForTutorial, LootDef>("hero_loot_gained",
            [](const LootDef& loot) { return loot.HeroID == 0 ? std::nullopt : std::optional(loot.HeroID); }),
        Remembers<&Account::InventoryBuffGained, BuffDef>(
            "potion_gained", [](const BuffDef& buff) { return IfNamed(buff, "potion"); }),
        Remembers<&Account::InventoryBuffGained, BuffDef>(
            "contract_gained", [](const BuffDef& buff) { return IfNamed(buff, "contract"); }),
        Hears<&TutorialEvents::OnEventTokenDropped>("event_token_dropped"),

        // The shop
        Asks<>("shop_2", [](Party&, const Condition&) { return !GameSettings::Instance().Shop3Enabled; }),
        Asks<>("shop_3", [](Party&, const Condition&) { return GameSettings::Instance().Shop3Enabled; }),
        Asks<&Account::RedRubiesChanged>("min_gems",
            [](Party& party, const Condition& condition) {
                // The gems of the condition's name are RedRubies here, and having exactly that
                // many is enough.
                return party.GetUserData().RedRubies() >= condition.Int(0);
            }),
        Hears<&TutorialEvents::OnStoreClicked>("store_clicked"),
        HearsOf<&TutorialEvents::OnBuyChestsSelected>("select_buy_chests", 2),
        Hears<&TutorialEvents::OnSelectChestButton>("select_chest_button"),

        // Dialogs
        Asks<&DialogManager::DialogTransitioned, &DialogManager::DialogAvailableChanged>(
            "inventory_dialog", [](Party&, const Condition&) { return FindIdleDialog<InventoryDialog>() != nullptr; }),
        Asks<&DialogManager::DialogTransitioned, &DialogManager::DialogAvailableChanged>("soft_reset_warning_dialog",
            [](Party&, const Condition&) { return FindIdleDialog<SoftResetWarningDialog>() != nullptr; }),
        Asks<&DialogManager::ActiveDialogsChanged>("specialization_dialog",
            [](Party&, const Condition&) {
                // Goes to the manager directly, so unlike the rows with FindIdleDialog it doesn't
                // turn false during a transition.
                return DialogManager::Instance().GetActiveDialog<SpecializationDialog>() != nullptr;
            }),
        Asks<&DialogManager::ActiveDialogsChanged>("no_game_dialogs", NoDialogs),
        Asks<&DialogManager::ActiveDialogsChanged>("dialog_open", // one of those named
            [](Party&, const Condition& condition) {
                // A condition that names no dialog is false, since any_of finds nothing in an
                // empty list.
                return std::ranges::any_of(condition.Params,
                    [](const std::string& name) { return DialogManager::Instance().IsOpen(Symbol(name)); });
            }),
        Hears<&TutorialEvents::OnOpenInventory>("open_inventory"),
        Hears<&TutorialEvents::OnOpenFamiliars>("open_familiars"),

        // The account
        Asks<>("has_familiar",
            [](Party& party, const Condition&) {
                // No event belongs to this row, so a familiar gained while somebody waits is
                // noticed only at a check that something else prompts.
                return !party.GetUserData().FamiliarHandler().FamiliarsByID().IsEmpty();
            }),
        Asks<>("has_resets",
            [](Party& party, const Condition& condition) {
                return party.GetUserData().StatHandler().Resets >= condition.Int(0);
            }),
        Asks<>("in_ab_test_group",
            [](Party& party, const Condition& condition) {
                return party.GetUserData().ABTestHandler().InTestGroup(condition.Text(0), condition.Text(1));
            }),
        Asks<>("adventure",
            [](Party& party, const Condition& condition) {
                const AdventureDef* const adventure = party.GameInstance().ObjectiveHandler().CurrentAdventure();
                // False when there is no current adventure; otherwise the ID must match exactly.
                return adventure && adventure->ID == condition.Int(0);
            }),
        Asks<&Account::StatChanged>("stat_value", CompareStat),
        Asks<&Account::StatChanged>("ever_set_autoprogress",
            [](Party& party, const Condition&) { return party.GetUserData().StatHandler().EverSetAutoprogress; }),
        Asks<&UserOptions::OnAutoProgressChanged>("auto_progress",
            [](Party& party, const Condition&) {
                return UserOptions::Instance().ShouldAutoProgress(&party.GameInstance());
            }),
        Asks<&UserOptions::OnAutoProgressManuallyChanged>("auto_progress_manual_toggle_this_session",
            [](Party&, const Condition&) { return UserOptions::Instance().AutoProgressManuallyChangedThisSession; }),
        Asks<&TutorialEvents::OnResetReminderDismissed>("reset_reminder_dismissed",
            [](Party& party, const Condition&) { return party.GetTutorialEvents().WasResetReminderDismissed; }),
        Hears<&Battle::AdventureReset>("confirm_reset"),

        // The tutorial itself
        Asks<&TutorialEvents::OnTutorialStateComplete>("tutorial_state_complete",
            [](Party& party, const Condition& condition) {
                // The user data's own set of completed states is asked here;
                // tutorial_state_complete_this_session asks TutorialEvents instead, and
                // tutorial_state_just_completed holds only for the round after the event.
                return party.GetUserData().CompletedProtipTutorialStates.Contains(Symbol(condition.Text(0)));
            }),
        Asks<&TutorialEvents::OnTutorialStateComplete>("tutorial_state_complete_this_session",
            [](Party& party, const Condition& condition) {
                return party.GetTutorialEvents().WasTutorialStateCompletedThisSession(condition.Text(0));
            }),
        Asks<>("state_not_started_before",
            [](Party&, const Condition& condition) {
                const TutorialStateDef* const state
                    = OstvarsGameDataSet::Instance().GetTutorialStateDefByName(condition.Text(0));
                // An unknown state name gives false, so a misspelt name never passes as a state
                // that wasn't started.
                return state && !state->HasEverBeenStarted;
            }),
        HearsOf<&TutorialEvents::OnTutorialStateComplete>("tutorial_state_just_completed"),
        Hears<&engine::DrawableEventDispatcher::ContainerMouseClick>("blocker_clicked"),
    };
}

const std::vector<Row>& Rows()
{
    // Built at the first call and kept for the rest of the run; the language makes this happen
    // once even with several threads. As each call returns the same vector, Make may compare
    // iterators from separate calls.
    static const std::vector<Row> rows = MakeRows();
    return rows;
}

}

// Gives a new handler at each call, or null for a name that isn't in the table, which the caller
// has to test for.
Ref<TutorialConditionHandler> Make(Symbol name)
{
    const auto row = std::ranges::find(Rows(), name.Text(), &Row::name);
    return row == Rows().end() ? nullptr : row->make();
}

std::vector<Symbol> Names()
{
    std::vector<Symbol> names;
    // The names come in the order of the table, and no handler is created, since the factories
    // aren't called.
    for (const Row& row : Rows())
        names.push_back(Symbol(row.name));
    return names;
}

}
