/*
 * Draws a hero's card: his texts on top, his figure in a masked window and a health bar along the
 * bottom. Init stores the hero, fills the card and then subscribes to his signals, whose handlers
 * read him again through the stored pointer. Event dialogs use his base definition and start no
 * effects. Layout measures the texts to place the rest, and Init does not call it, so positions
 * follow the texts of the last layout.
 */
#include "game/console/panels/heroes/console_hero_display_box.h"

#include "base/text.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/console_split_progress_bar.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/console/menu/console_look.h"
#include "game/defs/heroes/hero_def.h"
#include "game/dialogs/portrait_handler.h"
#include "game/game_text.h"
#include "game/rules/game_rules.h"

namespace game
{

namespace
{

constexpr float rim = 5, gap = 10, barHeight = 34;
constexpr float feetAboveFloor = 40, figureScale = 2.2f, overlayScale = 2.5f, itemLevelAboveFloor = 32;
constexpr Vector2 featIconAt{48, -58}, shadeOffset{16, 0};
constexpr std::int32_t maskLayer = 61; // none of a list or of a bar in it

}

// Members are created in the order in which the class declares them, so figure and overlays exist
// by the time effects takes references to them.
ConsoleHeroDisplayBox::ConsoleHeroDisplayBox()
    : nameGround(engine::AddBox(*this, {}, Color::Clear)),
      ground(engine::AddBox(*this, {}, Color::Clear)),
      blush(engine::AddBox(*this, {}, Color::Clear)),
      window(engine::AddBox(*this, {}, Color::Clear)),
      shade(engine::AddGraphic(*this, "ConsoleHeroShade")),
      figure(engine::AddGraphic(*this, "")),
      overlays(engine::AddGraphic(*this, "")),
      frame(engine::AddPanel(*this, "ConsoleHeroWindow")),
      name(
          engine::AddLabel(*this, "", "Zhavarr28", {.align = "center", .outlined = true, .color = ConsoleLook::Title})),
      calling(engine::AddLabel(*this, "", "Zhavarr20", {.align = "center"})),
      alignment(engine::AddLabel(*this, "", "Zhavarr20", {.align = "center", .color = ConsoleLook::Pale})),
      itemLevel(engine::AddLabel(*this, "", "Verdana18", {.align = "center", .outlined = true})),
      health(New<engine::ConsoleSplitProgressBar>(
          "MainScreen_AreaBorder", "MainScreen_AreaBG", "ConsoleHealthBarRed", "MainScreen_ProgressBar_Yellow")),
      effects(New<PortraitHandler>(*figure, *overlays, Callback<void(engine::Drawable&)>(),
          Callback<void(Hero&, engine::GraphicDef*)>(), [](engine::Drawable& icon) { icon.SetPosition(featIconAt); }))
{
    overlays->SetScale(overlayScale);
    addChild(health);
    // Layout gives window the same area as ground and blush together, so the figure is cut off
    // before it reaches the name or the health bar. The overlays are not masked.
    window->SetMask(maskLayer);
    figure->SetMaskedBy(window);
    figure->UseRealTime = true;
    figure->SetScale(figureScale);
}

void ConsoleHeroDisplayBox::Init(Hero& shown, bool isEvent)
{
    // Both fields must be set before ShownDef, which reads them to choose the definition.
    hero = &shown;
    inEventDialog = isEvent;
    const HeroDef& def = ShownDef();
    const CharacterSheetDetails& details = def.CharacterDetails;
    engine::ChangeText(*name, def.Name());
    // A race "Elf" and a class "Wizard" give "Elf Wizard"; with TellsGenderAndAge the tags take
    // that place and the age follows the alignment after a comma.
    engine::ChangeText(*calling, TellsGenderAndAge ? def.TagText() : base::Concat(details.Race, " ", details.Class));
    engine::ChangeText(
        *alignment, TellsGenderAndAge ? base::Concat(details.Alignment, ", ", AgeOf(*hero)) : details.Alignment);
    ShowFigure();
    ShowHealth();

    // A hero may have no controller; the rules are then null and the item level stays hidden.
    const GameRules* const rules = hero->Controller() ? hero->Controller()->CurrentRules() : nullptr;
    itemLevel->SetVisible(rules && rules->ContainsBlockingRule("by_i_levels"_sym));
    engine::ChangeText(*itemLevel,
        game::Text("average_item_level"_sym, "Avg Item Lvl $i_levels", {{"$i_levels", hero->GetAverageILevels()}}));

    // Drops what the previous Init subscribed to. Without it the box would still react to the
    // former hero, or twice to the same one.
    Clear();
    listen(hero->TempHPChanged, Bind<&ConsoleHeroDisplayBox::ShowHealth>(this));
    if (inEventDialog)
        return;
    effects->Init(hero->Controller() ? &hero->Controller()->GameInstance() : nullptr, hero);
    listen(hero->HealthChanged, Bind<&ConsoleHeroDisplayBox::ShowHealth>(this));
    listen(hero->OnMaxHealthUpdated, Bind<&ConsoleHeroDisplayBox::ShowHealth>(this));
    listen(hero->OnHeroGraphicChanged, Bind<&ConsoleHeroDisplayBox::ShowFigure>(this));
}

// Compares the age's text with its number. For "25" and 25 they agree and the result is "25 years
// old"; a text such as "Ancient" differs from its number and is returned as it is.
std::string ConsoleHeroDisplayBox::AgeOf(const Hero& hero)
{
    const std::string age = hero.StatStringFromString("age"_sym, DefQueryType::Current);
    if (age != base::Concat(hero.StatFromString("age"_sym))) // some ages are written in words
        return age;
    return game::Text("age_years_old"_sym, "$age years old", {{"$age", age}});
}

// The one choice between base and current data, so that the texts, the event graphic and the
// health below level 1 agree.
const HeroDef& ConsoleHeroDisplayBox::ShownDef() const
{
    return hero->Def().GetQueryHeroDef(inEventDialog ? DefQueryType::Base : DefQueryType::Current);
}

void ConsoleHeroDisplayBox::ShowFigure()
{
    const std::int32_t graphic = inEventDialog ? ShownDef().GraphicLarge() : hero->GraphicLarge();
    // Loading the same graphic again would start its animation over from the first frame.
    if (figure->GraphicID() == graphic)
        return;
    figure->LoadFromGraphicID(graphic);
    figure->gotoAndPlay(0);
}

// Ends the following only: the texts, the figure and the hero pointer stay as they were.
void ConsoleHeroDisplayBox::Clear()
{
    listen.Clear();
    effects->ClearHero();
}

void ConsoleHeroDisplayBox::ShowHealth()
{
    // A hero below level 1 gets a full bar of his base health: BaseHealth 20 shows as 20 of 20.
    // Otherwise negative health counts as 0, so -5 shows an empty bar.
    if (hero->Level() < 1) {
        const double most = ShownDef().BaseHealth;
        health->Init(most, most, 0);
    } else
        health->Init(std::max(0., hero->Health()), hero->MaxHealth(), hero->TemporaryHP());
}

void ConsoleHeroDisplayBox::Layout(std::int32_t width, std::int32_t height, float scale)
{
    SetScale(scale);
    // The size in units before scaling, since SetScale enlarges all that is placed here: a width
    // of 600 at scale 1.5 is 400 units.
    const Vector2 size{std::floor(float(width) / scale), std::floor(float(height) / scale)};
    health->Layout(size.x, barHeight);
    health->SetY(size.y - barHeight);
    // The lower edge of the frame, one gap above the health bar. With a height of 500 the bar
    // starts at 466 and the frame ends at 456.
    const float floor = size.y - barHeight - gap;
    frame->SetWidth(size.x);
    frame->SetHeight(floor);

    // The widths come before the column is measured, because they decide where the texts wrap and
    // so how high they are.
    for (engine::Drawable* const text : {name.Get(), calling.Get(), alignment.Get(), itemLevel.Get()})
        text->SetTextAreaWidth(size.x - 2 * rim);
    const float textsHeight = engine::Column(0, {name, calling, alignment}).PlaceAt({rim, rim + 6}).y;
    itemLevel->SetPosition({rim, floor - itemLevelAboveFloor});

    const auto fill = [&](engine::Drawable& box, float top, float bottom, const Color& lower, const Color& upper) {
        box.Sprite().SetAsBox(std::int32_t(size.x - 2 * rim), std::int32_t(bottom - top), lower, upper);
        box.SetPosition({rim, top});
    };
    // The window takes what the texts leave. With textsHeight 70 and floor 456, top is 90, end is
    // 451 and middle is 270, where ground gives way to blush.
    const float top = std::floor(textsHeight) + 2 * rim + 10, end = floor - rim, middle = std::floor((top + end) / 2);
    fill(*nameGround, rim, top, Color::FromHex(0x1d1430), Color::FromHex(0x1d1430));
    fill(*ground, top, middle, Color::White, Color::White);
    fill(*blush, middle, end, Color::FromHex(0xffafaf), Color::White);
    fill(*window, top, end, Color::White, Color::White);
    figure->SetPosition({std::floor(size.x / 2), floor - feetAboveFloor});
    shade->SetPosition(figure->Position() + shadeOffset);
    overlays->SetPosition({std::floor(size.x / 2), middle});
}

}
