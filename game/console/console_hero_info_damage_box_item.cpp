/*
 * Shows a hero's base attack in a bordered box: name, damage types, damage, its percentage of the
 * party's damage, cooldown and description. Init reads the hero and fills the labels and icons,
 * then Layout picks fonts for the screen and places them from top to bottom. Layout must follow
 * Init, since Init makes new type icons and changes texts whose measured sizes decide the rows.
 * The box listens for attack changes and then repeats both steps with the size it was last given.
 */
#include "game/console/console_hero_info_damage_box_item.h"

#include "base/text.h"
#include "engine/core/util/utils_font.h"
#include "engine/core/util/utils_text.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/attack_def.h"
#include "game/dialogs/hero/attack_texts.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr float border = 4, padding = 5;
constexpr Color gold{1, 0.78431374f, 0, 1};

// A screen height of exactly 1080 already counts as large.
bool HasLargeFonts()
{
    return engine::EngineSettings::Instance().ScreenHeight >= 1080;
}

// The damage types of an attack and of those that follow it, each once.
std::vector<std::string> DamageTypesOf(const AttackDef* attack)
{
    std::vector<std::string> types;
    std::vector<const AttackDef*> seen; // chained attacks may form a loop
    // For a chain A, B, A the walk ends on meeting A again; a null attack gives an empty list.
    for (; attack && std::ranges::find(seen, attack) == seen.end(); attack = attack->GetChainedAttackDef()) {
        seen.push_back(attack);
        for (const Symbol type : attack->DamageTypes)
            types.emplace_back(type.Text());
    }
    // std::ranges::unique drops only neighbouring repeats, so the names are sorted first: Melee,
    // Magic, Melee becomes Magic, Melee.
    std::ranges::sort(types);
    const auto repeated = std::ranges::unique(types);
    types.erase(repeated.begin(), repeated.end());
    return types;
}

}

// Members are initialised in the order of their declaration and each adds itself to this box, so
// reordering them in the class also changes the order of the children.
ConsoleHeroInfoDamageBoxItem::ConsoleHeroInfoDamageBoxItem()
    : background(engine::AddPanel(*this, "ConsoleBorder")),
      separators{engine::AddGraphic(*this, "ConsoleSeperatorLine"), engine::AddGraphic(*this, "ConsoleSeperatorLine")},
      name(engine::AddLabel(*this, "", "Zhavarr12", {.align = "center", .color = {1, 1, 0.6f, 1}})),
      stats(engine::AddLabel(*this, "", "Verdana9", {.color = gold})),
      part(engine::AddLabel(*this, "", "Verdana9", {.color = Color::White})),
      cooldown(engine::AddLabel(*this, "", "Verdana9", {.color = gold})),
      description(engine::AddLabel(*this, "", "Verdana9", {.color = Color::White})),
      cooldownIcon(engine::AddIcon(*this, "ConsoleUltimateCooldownIcon", {1, 1}))
{
}

void ConsoleHeroInfoDamageBoxItem::Init(OstvarsGameController& of, Hero& whose)
{
    // The controller is null until the first Init, so later calls don't subscribe again and an
    // event isn't handled twice.
    if (!controller)
        of.ActiveCampaign().EventDispatcher().HeroAttackChanged.Add(
            Bind<&ConsoleHeroInfoDamageBoxItem::HeroAttackChanged>(this));
    // PartOfDamage() reads both pointers, so they are set before the texts are made.
    controller = &of;
    hero = &whose;
    AttackDef* const attack = hero->BaseAttack();
    // Comes before the early return, so that a hero without an attack loses the icons of the
    // previous one.
    ShowDamageTypes(attack);
    for (engine::Drawable* const each : {name.Get(), stats.Get(), part.Get(), description.Get()})
        each->SetVisible(attack);
    const bool hasCooldown = attack && attack->ShowCooldown;
    cooldown->SetVisible(hasCooldown);
    cooldownIcon->SetVisible(hasCooldown);
    if (!attack)
        return;
    engine::ChangeText(*name, base::ToUpper(attack->Name));
    engine::ChangeText(*stats, AttackTexts::Damage(*hero, *attack));
    engine::ChangeText(*part,
        base::Concat("(",
            game::Text("amount_percent_of_dps"_sym, "$amount% of DPS",
                {{"$amount", engine::Utils::FormatBigNumber(PartOfDamage(), true)}}),
            ")"));
    if (hasCooldown)
        engine::ChangeText(*cooldown, AttackTexts::Cooldown(*attack));
    engine::ChangeText(*description, AttackTexts::Description(*controller, *hero, *attack));
}

void ConsoleHeroInfoDamageBoxItem::HeroAttackChanged(ActiveCampaignData&, Hero& changed)
{
    if (hero != &changed)
        return;
    Init(*controller, *hero);
    // Init has replaced the type icons, and the new ones have no size or place until this runs.
    Layout(std::int32_t(size.x), std::int32_t(size.y));
}

void ConsoleHeroInfoDamageBoxItem::ShowDamageTypes(const AttackDef* attack)
{
    // The list is emptied before the new icons go in; the old ones also have to leave the display
    // tree.
    for (const auto& icon : std::exchange(damageTypes, {}))
        icon->RemoveFromParent();
    for (const std::string& type : DamageTypesOf(attack))
        damageTypes.push_back(
            engine::AddIcon(*this, base::Concat("Icon_DamageType_", engine::Utils::ToCamelCase(type)), {1, 1}));
}

// With the new kind of damage a hero on the bench may have more than the whole party.
double ConsoleHeroInfoDamageBoxItem::PartOfDamage() const
{
    const ActiveCampaignData& campaign = controller->ActiveCampaign();
    const bool isNew = GameSettings::Instance().NewDPS;
    const Quad all = isNew ? campaign.StaticAttackBasedDPS() : campaign.BaseDPS();
    // Without party damage there is nothing to divide by, so the share is 0.
    if (!(all > 0))
        return 0;
    const Quad part = (isNew ? hero->StaticBaseAttackDPS() : hero->DPS()) / all;
    // A hero with 30 of 120 gives 25. With 150 of 100 the new kind gives 150, the old one is
    // capped at 100.
    return static_cast<double>(isNew ? part : Quad::Clamp01(part)) * 100;
}

void ConsoleHeroInfoDamageBoxItem::Layout(std::int32_t width, std::int32_t height)
{
    size = {float(width), float(height)};
    const bool isLarge = HasLargeFonts();
    // A width of 388 gives left 9 and room 370.
    const float left = border + padding, room = size.x - 2 * left;
    background->SetWidth(size.x);
    background->SetHeight(size.y);
    name->SetTextAreaWidth(room);
    // The label gets its own text again just to change the font, which must happen before its
    // height is read below.
    name->SetText(std::string(name->Text()), isLarge ? "Zhavarr18" : "Zhavarr12", "center");
    name->SetPosition({left, border + 2 * padding});
    float y = name->Y() + name->TextHeight() + padding;
    for (engine::Drawable* const line : {separators[0].Get(), separators[1].Get()}) {
        // Both lines span half the box; the lower bound of 1 avoids dividing by a zero width.
        line->SetScaleX(size.x / 2 / std::max(1.f, line->OriginalWidth()));
        line->SetPosition({(size.x - line->Width()) / 2, line == separators[0] ? border + padding : y});
    }
    y += padding;

    for (engine::Drawable* const number : {stats.Get(), part.Get(), cooldown.Get()})
        number->SetText(std::string(number->Text()), isLarge ? "Verdana14" : "Verdana9");
    // Only the English word has a short form. Init writes the long one again. A label shown by
    // Init means there is an attack to dereference.
    if (stats->Visible() && stats->TextWidth() > room && AttackTexts::DamageWord() == "Damage")
        engine::ChangeText(*stats, AttackTexts::Damage(*hero, *hero->BaseAttack(), "Dmg"));
    // Icons are squares as high as a text line, so the font must be set by now.
    const float line = stats->TextHeight();
    std::vector<engine::Arrangement> row;
    for (const Ref<engine::UniformScaledGraphic>& type : damageTypes) {
        type->SetSize(line, line, 4);
        row.emplace_back(type);
    }
    row.emplace_back(stats);
    cooldownIcon->SetSize(line, line, 4);
    std::vector<engine::Arrangement> rows{engine::Row(padding, row)};
    // With room 370, a first row of 250 and a part of 120 need 375 with the gap, so the part gets
    // a row of its own.
    if (rows.front().Size().x + padding + part->TextWidth() <= room)
        rows = {engine::Row(padding, {rows.front(), part})};
    else
        rows.emplace_back(part);
    rows.push_back(engine::Row(padding, {cooldownIcon, cooldown}));
    y += engine::Column(2, rows).PlaceAt({left, y}).y + padding;
    description->SetTextAreaWidth(room);
    // The description gets the height left above the lower border, and may go down to Verdana7 to
    // fit.
    description->ScaleTextToFit(
        {}, size.y - border - y, engine::Utils::GetFontList(isLarge ? "Verdana14" : "Verdana9", "Verdana7"));
    description->SetPosition({left, y});
}

}
