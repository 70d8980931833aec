/*
 * Shows one hero's upgrades and ultimate as icons and the base attack as text. The constructor
 * builds the labels, the row and the ultimate's box once. Init empties them and fills them from
 * the hero's definition; Layout then measures what was filled, centres it and stores the height
 * that Height returns. Layout must follow Init, because it decides by the filled content which
 * groups get room. The boxes of the abilities are lent: Init takes them and Clear gives them back.
 */
#include "game/dialogs/shop3/abilities_attacks_display.h"

#include "base/text.h"
#include "engine/display/scaling_text.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/shop3/box.h"
#include "game/effects/descriptions/effect_description.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

// The labels ignore the mouse, so they can't take the pointer from the icons. The constructor
// calls this in its initializer list, so the labels become children before the row and the
// ultimate's box, which its body adds.
Ref<engine::ScalingText> AddText(engine::Drawable& to, std::string_view text)
{
    const auto label = New<engine::ScalingText>();
    label->SetText(text, "Verdana14");
    label->SetTint(UIConstants::LighterGrey);
    label->SetMouseEnabled(false);
    label->SetMouseChildren(false);
    to.addChild(label);
    return label;
}

}

AbilitiesAttacksDisplay::AbilitiesAttacksDisplay()
    : abilitiesTitle(AddText(*this, game::Text("shop_abilities"_sym, "Abilities") + ":")),
      abilityRow(New<MultiItemDisplay<Box>>()),
      ultimateTitle(AddText(*this, game::Text("ultimate"_sym, "Ultimate") + ":")),
      ultimate(New<Box>()),
      baseAttackTitle(AddText(*this, game::Text("base_attack"_sym, "Base Attack") + ":")),
      baseAttack(AddText(*this, ""))
{
    addChild(abilityRow);
    addChild(ultimate);
}

void AbilitiesAttacksDisplay::Init(std::int32_t heroID)
{
    // Without this the icons of the previous hero would stay beside the new ones. It comes before
    // the lookup, so an unknown ID leaves the icons and the attack's text empty.
    Clear();
    const HeroDef* const hero = OstvarsGameDataSet::Instance().GetHeroDefByID(heroID);
    if (!hero)
        return;
    // Hoverable but not clickable: such a box shows its tooltip and doesn't become the chosen box
    // of the shop. The hover flag must be set each time, because Box::Clear resets it.
    const auto show = [](Box& box, std::int32_t graphicID, std::string_view name, std::string_view description) {
        box.SetBackgroundGraphicByName("ShopBorder2px");
        box.SetHoverable(true);
        box.DefaultHoverActions = true;
        box.SetUniformGraphicByID(graphicID);
        box.TooltipData.BuildFrom(name, description);
    };
    // One index reads three lists, so the names and descriptions must be at least as many as the
    // graphics.
    for (std::size_t i = 0; i < hero->EventUpgradeGraphicIDs.size(); ++i)
        show(abilities.Add(), hero->EventUpgradeGraphicIDs[i], hero->EventUpgradeNames[i],
            hero->EventUpgradeDescriptions[i]);
    abilityRow->Init(abilities.All());
    if (const AttackDef* const attack = hero->UltimateAttack())
        show(*ultimate, attack->AttackIconId, attack->Name, attack->BaseDescription);
    // The description is worked out from the user's own hero. Without one the text stays empty,
    // and Layout hides its title.
    Hero* const owned = UserData::Instance().HeroHandler().GetHeroByID(heroID);
    if (AttackDef* const attack = owned ? owned->Def().BaseAttack() : nullptr) {
        EffectDescription text(
            Game::Instance().ActiveValdrunsInstance()->Controller(), attack->GetDescriptionSource(owned));
        text.InitFromDescriptionString(attack->Description());
        baseAttack->SetTint(UIConstants::Orange);
        baseAttack->SetText(base::Concat(attack->Name, ": ", text.GetDescription()), "Verdana14", "center");
    }
}

// The width and the item size are used as they come, already in final units; the gaps are what
// gets multiplied by the scale here.
void AbilitiesAttacksDisplay::Layout(float width, float itemSize, float scale)
{
    const float gap = 4 * scale, between = 24 * scale;
    const bool hasAbilities = !abilities.All().empty(), hasAttack = !baseAttack->Text().empty();
    for (const Ref<Box>& box : abilities.All())
        box->Layout(itemSize, itemSize, scale);
    abilityRow->LayoutSize(gap, 0);
    ultimate->Layout(itemSize, itemSize, scale);
    for (engine::ScalingText* const title : {abilitiesTitle.Get(), ultimateTitle.Get(), baseAttackTitle.Get()})
        title->LayoutLine(0, scale, 1);
    abilitiesTitle->SetVisible(hasAbilities);
    baseAttackTitle->SetVisible(hasAttack);

    // Each group as wide as its title or its icons.
    const float abilitiesWidth = hasAbilities ? std::max(abilitiesTitle->TextWidth(), abilityRow->Width()) : 0;
    const float ultimateWidth = std::max(ultimateTitle->TextWidth(), itemSize);
    // Centres both groups together. With a width of 600, a scale of 1, abilities 200 wide and an
    // ultimate 64 wide, x starts at (600 - 200 - 64 - 24) / 2 = 156; the second group starts at
    // 380 and ends at 444, which leaves 156 on the right too.
    float x = (width - abilitiesWidth - ultimateWidth - (hasAbilities ? between : 0)) / 2;
    const float iconY = ultimateTitle->TextHeight() + gap;
    // Centres a title and its icons within their group, then moves x on to the next group, so the
    // calls must go from left to right.
    const auto place = [&](engine::ScalingText& title, engine::Drawable& icons, float group) {
        title.SetPosition({x + (group - title.TextWidth()) / 2, 0});
        icons.SetPosition({x + (group - icons.Width()) / 2, iconY});
        x += group + between;
    };
    if (hasAbilities)
        place(*abilitiesTitle, *abilityRow, abilitiesWidth);
    place(*ultimateTitle, *ultimate, ultimateWidth);
    height = iconY + itemSize;
    if (!hasAttack)
        return;
    baseAttackTitle->SetPosition({(width - baseAttackTitle->TextWidth()) / 2, height + gap});
    baseAttack->LayoutLine(width, scale, 2, "center");
    baseAttack->SetPosition({0, baseAttackTitle->Y() + baseAttackTitle->TextHeight()});
    height = baseAttack->Y() + baseAttack->TextHeight();
}

// The row is emptied before its boxes go back, so it doesn't hold on to boxes that are lent out
// again.
void AbilitiesAttacksDisplay::Clear()
{
    abilityRow->Clear();
    abilities.Return();
    ultimate->Clear();
    baseAttack->Clear();
}

}
