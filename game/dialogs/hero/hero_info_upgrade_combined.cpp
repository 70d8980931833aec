/*
 * Fills one row for a group of upgrades: a name, a description and a bar that counts owned against
 * unlocked ones. Init sets the texts and the bar, and Layout then stacks them and works out the
 * height that Height returns. Since the texts decide that height, Layout has to follow each Init.
 */
#include "game/dialogs/hero/hero_info_upgrade_combined.h"

#include "base/text.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/progress_bar.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/dialogs/hero/console/valdrun_info_group_upgrade.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr float padding = 5;
const Color gilt = Color::FromHex(0xffdf7e);

// Gives a general title for a type. Types without one yield an empty string, and so does a value
// outside the list.
std::string TitleOf(UpgradeType type)
{
    switch (type) {
    case UpgradeType::SelfDPS:
        return game::Text("self_dps_upgrade"_sym, "Self DPS Upgrade");
    case UpgradeType::GlobalDPS:
        return game::Text("global_dps_upgrade"_sym, "Global DPS Upgrade");
    case UpgradeType::UnlockUltimate:
        return game::Text("ULTIMATE_TEXT"_sym, "Ultimate");
    case UpgradeType::UnlockAbility:
        return game::Text("ability_unlock"_sym, "Ability Unlock");
    case UpgradeType::UpgradeAbility:
        return game::Text("ability_upgrade"_sym, "Ability Upgrade");
    case UpgradeType::GoldFind:
        return game::Text("gold_find_upgrade"_sym, "Gold Find Upgrade");
    case UpgradeType::Specialization:
        return game::Text("specialization"_sym, "Specialization");
    case UpgradeType::IncreaseHealth:
        return game::Text("health_upgrade"_sym, "Health Upgrade");
    case UpgradeType::Taunt:
        return game::Text("taunt_upgrade"_sym, "Taunt Upgrade");
    case UpgradeType::DamageReduction:
    case UpgradeType::None:
        break;
    }
    return {};
}

// An upgrade that is still to be chosen stands for all of its choices.
std::string NameOf(const UpgradeDef& upgrade)
{
    if (upgrade.IsSpecialization())
        return upgrade.IsPurchased ? upgrade.SpecializationName() : TitleOf(UpgradeType::Specialization);
    // An upgrade without a name of its own falls back to the title of its type, which can be empty
    // too.
    const std::string name = upgrade.Name();
    return name.empty() ? TitleOf(upgrade.Type()) : name;
}

}

HeroInfoUpgradeCombined::HeroInfoUpgradeCombined()
    : name(engine::AddLabel(*this, "", "Zhavarr14", {.at = {padding, 0}, .width = 1})),
      description(engine::AddLabel(*this, "", "Verdana11", {.at = {padding, 0}, .width = 1, .color = gilt})),
      bar(New<engine::ProgressBar>("QuestBar_QuestProgressBorder", "QuestBar_QuestProgressBar"))
{
    // The labels were attached as they were made; the bar was made on its own and still needs a
    // parent.
    addChild(bar);
    bar->Init(0.2f, 0.6f, 0.5f, false);
}

void HeroInfoUpgradeCombined::Init(OstvarsGameController& controller, Hero& hero, const ValdrunInfoGroupUpgrade& group)
{
    // The group's base upgrade supplies the name and description for the whole row, so it must not
    // be null.
    const UpgradeDef& first = *group.BaseUpgradeDef;
    engine::ChangeText(*name, NameOf(first));
    engine::ChangeText(*description,
        first.IsSpecialization() && !first.IsPurchased
            ? game::Text("unlocks_additional_upgrades"_sym, "Unlocks additional upgrades")
            : std::string(base::Trim(first.GetCustomDescription(&controller, group.DescriptionData, &hero))));
    // With SaysMax, 3 of 5 shows the bar's own text, 5 of 5 shows "Max", and 5 of 5 with a total
    // of 8 shows the longer text. Without it, the row reads "Unlocked 3/5", and "Unlocked 5/5"
    // when full. UnoverrideText matters for a reused row, which may still carry the text of
    // another group.
    if (!SaysMax)
        bar->OverrideText(
            base::Concat(game::Text("hero_list_item_unlocked"_sym, "Unlocked"), " ", group.Owned, "/", group.Unlocked),
            "Zhavarr12");
    else if (group.Owned < group.Unlocked)
        bar->UnoverrideText();
    else
        bar->OverrideText(group.Unlocked < group.Total
                ? game::Text("max_specialization_unlocks"_sym, "Max (specialization unlocks additional upgrades)")
                : game::Text("max"_sym, "Max"),
            "Zhavarr12");
    bar->UpdateBar(Quad(group.Owned), Quad(group.Unlocked), false);
}

void HeroInfoUpgradeCombined::Layout(float width, float barHeight)
{
    const float inner = width - 2 * padding - 15;
    // Widths come first, because wrapping decides the text heights read below.
    for (engine::Drawable* const text : {name.Get(), description.Get()})
        text->SetTextAreaWidth(inner);
    description->SetY(std::ceil(name->TextHeight()));
    bar->Layout(std::int32_t(inner), std::int32_t(barHeight));
    // With a name 17.4 high and a description 30 high, the description starts at 18 and the bar at
    // 18 + 30 + 5 = 53. A bar of 20 then makes the row 73 high.
    bar->SetPosition({padding, description->Y() + std::ceil(description->TextHeight()) + padding});
    height = bar->Y() + barHeight;
}

}
