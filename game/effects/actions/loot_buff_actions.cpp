#include "base/text.h"
#include "engine/core/text_defines.h"
#include "engine/core/util/utils_text.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/legendary_loot_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/items/rarity.h"
#include "game/dialogs/card_upgrade/card_upgrade_dialog.h"
#include "game/dialogs/dialog_types.h"
#include "game/dialogs/game_dialogs.h"
#include "game/effects/actions/instant_actions.h"
#include "game/effects/actions/reset_specializations_buff_action.h"
#include "game/effects/actions/server_side_buff_loot_action.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/features/user_loot_handler.h"

namespace game::InstantActions
{

namespace
{

std::string Define(Symbol key, std::string_view fallback = "Text Not Found")
{
    return engine::TextDefines::Instance().GetTextDefineByKey(key, fallback);
}

void ShowMessage(std::string_view message)
{
    GameDialogs::Instance().ShowPrettyMessageBox(message, "", Define("OK_TEXT"_sym, "OK"));
}

BuffDef* SourceBuff(const ActionCall& call)
{
    return OstvarsObjects::GetThisAs<BuffDef>(call.Source());
}

struct LootBuff {
    std::string NobodyText; // when no hero qualifies
    std::string ChooseText;
    std::string UseText;
    std::string ConfirmText;
    std::string AgainText;
    Callback<bool(LootDef&)> LootFilter;
    Callback<bool(Hero&)> HeroFilter; // none: owned, with an item that passes
    std::uint32_t Pigment = 0;
};

void UseOnLoot(const ActionCall& call, BuffDef& buff, const LootBuff& use)
{
    UserHeroHandler& heroes = call.Controller.GetUserData().HeroHandler();
    const auto suits = Bind(&heroes, [use](Hero& hero) {
        if (!hero.Owned || (use.HeroFilter && !use.HeroFilter(hero)))
            return false;
        return !use.LootFilter
            || std::ranges::any_of(hero.Loot(), [&](LootDef* item) { return item && use.LootFilter(*item); });
    });
    const Callback<bool(Hero&)> filter = suits;
    if (std::ranges::none_of(heroes.Heroes(), [&](Hero* hero) { return filter(*hero); }))
        return ShowMessage(use.NobodyText);
    New<ServerSideBuffLootAction>(buff.ID,
        ChooseHero{.Desc = use.ChooseText,
            .Filter = filter,
            .HeroDisplay = HeroSelectorDisplayType::Portrait,
            .ShowLoot = true,
            .ShowPigmentFlags = use.Pigment},
        buff.Name, use.UseText, use.ConfirmText, CardUpgradeBGMode::Hero, use.AgainText, use.LootFilter)
        ->Execute(call.Controller, call.IsUserAction);
}

bool IsEpicOrBetter(const LootDef& item)
{
    return item.RarityValue() >= Rarity::Epic;
}

}

void ResetSpecializations(const ActionCall& call)
{
    if (BuffDef* const buff = SourceBuff(call))
        New<ResetSpecializationsBuffAction>(*buff)->Execute(call.Controller, call.IsUserAction);
}

void LevelUpLoot(const ActionCall& call)
{
    BuffDef* const buff = SourceBuff(call);
    if (!buff || !call.Has(1))
        return;
    const std::int32_t levels = call.Whole(1);
    UseOnLoot(call, *buff,
        {.NobodyText = Define("no_valdruns_with_full_loot_slots"_sym,
             "You have no Valdruns with full loot slots, so you can't use this item!"),
            .ChooseText = levels == 1
                ? Define("item_will_gain_additional_level"_sym,
                    "Select a Valdrun with full loot slots. A random one of their items will gain an additional Level.")
                : engine::Utils::Replace(Define("item_will_gain_additional_levels"_sym,
                                             "Select a Valdrun with full loot slots. A random set of their items will "
                                             "gain an additional $numLevels Levels in total."),
                    "$numLevels", levels),
            .UseText = Define("use_amount_buff_to_gain_levels"_sym,
                "Use $amount $buffName to gain levels on random loot for $heroName"),
            .ConfirmText = Define("level_up"_sym, "Level Up"),
            .AgainText = Define("use_amount_more"_sym, "Use $amount more"),
            .HeroFilter = Bind(buff, [](Hero& hero) { return hero.IsFullyEquipped(); })});
}

void MakeLootShiny(const ActionCall& call)
{
    BuffDef* const buff = SourceBuff(call);
    if (buff && call.Has(1))
        UseOnLoot(call, *buff,
            {.NobodyText = Define("no_valdruns_for_shiny"_sym),
                .ChooseText = Define("item_shiny_select_description"_sym),
                .UseText = Define("item_shiny_use_description"_sym),
                .LootFilter = Bind(buff, [](LootDef& item) { return item.Gild == Shininess::Bronze; })});
}

void MakeLootGolden(const ActionCall& call)
{
    BuffDef* const buff = SourceBuff(call);
    if (buff && call.Has(1))
        UseOnLoot(call, *buff,
            {.NobodyText = Define("no_valdruns_for_golden"_sym),
                .ChooseText = Define("item_golden_select_description"_sym),
                .UseText = Define("item_golden_use_description"_sym),
                .LootFilter = Bind(buff, [](LootDef& item) { return item.Gild != Shininess::Gold && item.AllowGE; })});
}

void SetLegendaryLevel(const ActionCall& call)
{
    BuffDef* const buff = SourceBuff(call);
    if (!buff || !call.Has(1))
        return;
    const std::int32_t level = call.Whole(1);
    UseOnLoot(call, *buff,
        {.NobodyText = Define("no_valdrun_for_legendary"_sym),
            .ChooseText = Define("item_legendary_select_description"_sym),
            .UseText = engine::Utils::Replace(Define("item_legendary_use_description"_sym), "$level", level),
            .LootFilter = Bind(buff, [level](LootDef& item) {
                return IsEpicOrBetter(item) && (!item.Legendary || item.Legendary->Level < level);
            })});
}

void ApplyPigment(const ActionCall& call)
{
    BuffDef* const buff = SourceBuff(call);
    if (!buff)
        return;
    const Symbol tag = SafeRead::GetSymbol(buff->Properties, "tag"_sym, "missing_tag"_sym);
    const std::uint32_t pigment = 1u << ((static_cast<std::int32_t>(buff->BaseEffectAmount()) - 1) & 31);
    const std::string effect = buff->GetPigmentEffectDesc(&call.Controller, nullptr);
    std::string choose
        = engine::Utils::Replace(Define("pigment_select_valdrun_description"_sym), "$pigment_name", buff->Name);
    choose = engine::Utils::Replace(choose, "$tag", Define(Symbol(base::Concat("tag_", tag)), "Missing"));
    UseOnLoot(call, *buff,
        {.NobodyText = Define("no_legendary_for_pigment"_sym),
            .ChooseText = engine::Utils::Replace(choose, "$pigment_effect_desc", effect),
            .UseText
            = engine::Utils::Replace(Define("item_pigment_use_description"_sym), "$pigment_effect_desc", effect),
            .LootFilter = Bind(
                buff, [pigment](LootDef& item) { return IsEpicOrBetter(item) && !item.HasPigmentsApplied(pigment); }),
            .HeroFilter = Bind(buff, [tag](Hero& hero) { return hero.Def().HasTag(tag); }),
            .Pigment = pigment});
}

void MakeRandomLootShiny(const ActionCall& call)
{
    if (std::ranges::none_of(call.Controller.GetUserData().LootHandler().CurrentLoot(),
            [](const Ref<LootDef>& item) { return item->Gild == Shininess::Bronze; }))
        return ShowMessage(
            Define("you_have_no_non_shiny_loot"_sym, "You have no non-Shiny loot, so you can't use this item!"));
    BuffDef* const buff = SourceBuff(call);
    if (!buff || !call.Has(1))
        return;
    const std::string use
        = engine::Utils::Replace(Define("use_buff_to_turn_into_shiny"_sym,
                                     "Use a $buffName to turn one random piece of loot into its Shiny version"),
            "$buffName", buff->Name);
    New<ServerSideBuffLootAction>(buff->ID, std::nullopt, buff->Name, use, Define("add_shiny"_sym, "Add Shiny"),
        CardUpgradeBGMode::CardBack, Define("add_another_shiny"_sym, "Add Another Shiny"))
        ->Execute(call.Controller, call.IsUserAction);
}

}
