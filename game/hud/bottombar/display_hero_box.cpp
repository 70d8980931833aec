/*
 * Shows a single hero across the whole bar by reusing HeroBox for state and events while replacing
 * much of what it draws. The constructor takes the base's parts off the display and adds console
 * widgets, two of them stored in the base's own members. Init and UpdateHero pass through HeroBox,
 * whose UpdateHero calls the virtual Layout once a size is known. Layout derives a scale from the
 * bar's height, and PlaceTexts then both writes and positions the texts. A change of hero or
 * upgrade therefore reaches the screen by way of a layout.
 */
#include "game/hud/bottombar/display_hero_box.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/core/util/utils_font.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/console_progress_bar.h"
#include "engine/ui/widgets/cropped_console_portrait.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/console/console_hero_effect_display.h"
#include "game/console/console_hero_equipment_display.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/dialogs/portrait_handler.h"
#include "game/game_text.h"
#include "game/hud/bottombar/hero_box_effects.h"
#include "game/hud/bottombar/hero_box_level_up_button.h"
#include "game/hud/bottombar/hero_box_upgrade_button.h"
#include "game/hud/bottombar/magnification_banner.h"
#include "game/hud/bottombar/multi_party_banner.h"
#include "game/hud/bottombar/swap_hero_icon.h"

namespace game
{

namespace
{

// Measures for a bar 292 units high; Layout multiplies them by the actual height divided by
// designHeight.
constexpr float designHeight = 292, portraitSize = 260, textsHeight = 180, columnWidth = 360, rowHeight = 56, gap = 20;

void Fit(engine::Drawable& text, std::string_view to, Vector2 area, std::string_view align = "left")
{
    text.SetTextAreaWidth(area.x);
    text.SetText(to, {}, area.y, engine::Utils::GetFontList("Zhavarr36"), align);
}

}

DisplayHeroBox::DisplayHeroBox(OstvarsGameController* controller)
    : HeroBox(controller),
      heroName(New<engine::DropShadowText>()),
      detailsHint(New<engine::ConsoleButton>()),
      swordIcon(New<engine::Drawable>("MainScreen_Icon_SelfDamage")),
      upgradeTitle(New<engine::DropShadowText>(1, Color(1, 0.78431374f, 0))),
      upgradeText(New<engine::DropShadowText>()),
      effects(New<ConsoleHeroEffectDisplay>())
{
    // The base's parts leave the display but stay alive, because HeroBox goes on writing to
    // members such as levelUpButton and nameText. This has to come before progressBar and
    // equipmentDisplay are reassigned, since afterwards those members no longer lead to the base's
    // children.
    for (engine::Drawable* const part :
        std::initializer_list<engine::Drawable*>{background, levelUpButton, equipmentDisplay, equipmentDisplayShadow,
            progressBar, progressBarMouseArea, upgradeButton, boxEffects, magBanner, swapIcon, nameText})
        part->RemoveFromParent();
    // Stored in the base's member, so that HeroBox::ShowLevel writes the level into this bar. The
    // handlers that HeroBox's constructor attached stay with the old bar.
    progressBar = New<engine::ConsoleProgressBar>(
        "MainScreen_AreaBG", "MainScreen_ProgressBar_Yellow", "MainScreen_AreaBorder");
    // HeroBox::ShowEquipment fills this display through the same member, so no override is needed
    // here.
    equipmentDisplay = New<ConsoleHeroEquipmentDisplay>();
    detailsHint->Init(engine::ConsoleButtonData(
        engine::GamepadButton::Select, base::Concat('$', game::Text("DETAILS_TEXT"_sym, "Details")), "Zhavarr18", 18));
    detailsHint->Layout();
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{
             progressBar, heroName, detailsHint, swordIcon, upgradeTitle, upgradeText, equipmentDisplay, effects})
        addChild(part);
}

// --- Its hero

void DisplayHeroBox::Init(OstvarsGameController* of, Hero& to, Quad gold)
{
    // The same hero needs just a refresh; the listeners and the familiar's assignment from the
    // earlier Init still hold.
    if (&to == hero)
        return UpdateHero(hero, gold);
    // The base sets controller and hero and then calls the virtual UpdateHero, so effects is
    // already filled when this returns.
    HeroBox::Init(of, to, gold);
    HideTooltip();
    swapIcon->RemoveFromParent();
    // The base's Init may just have added the banner as a child, so it is taken off after that
    // call, not before.
    multiPartyBanner->RemoveFromParent();
    auto& upgradeAdded = of->ActiveCampaign().EventDispatcher().HeroUpgradeAdded;
    // Removing before adding leaves one registration, however often the box changes its hero.
    upgradeAdded.Remove(Bind<&DisplayHeroBox::HeroUpgradeAdded>(this));
    upgradeAdded.Add(Bind<&DisplayHeroBox::HeroUpgradeAdded>(this));
}

void DisplayHeroBox::UpdateHero(Hero* to, Quad gold)
{
    // Comes before the base call, because that call may run Layout, which sizes and places
    // effects.
    effects->Init(to);
    HeroBox::UpdateHero(to, gold); // places the texts, too
}

void DisplayHeroBox::HeroUpgradeAdded(ActiveCampaignData& campaign, Hero& changed, UpgradeDef&)
{
    // The event reports upgrades of other heroes too. A full update is needed because the next
    // upgrade's title and text are written during layout.
    if (&changed == hero)
        UpdateHero(hero, campaign.Gold());
}

// --- Layout

void DisplayHeroBox::Layout(std::int32_t width, std::int32_t height)
{
    // Kept for HeroBox::UpdateHero, which repeats the layout with the last size.
    layoutWidth = width;
    layoutHeight = height;
    const float scale = float(height) / designHeight;
    // HeroBox::UpdateHero sizes the portrait from these two members, so they must follow the scale
    // as well.
    portraitWidth = portraitHeight = std::int32_t(portraitSize * scale);
    const auto portrait = float(portraitHeight);
    for (engine::UniformScaledGraphic* const picture : {heroPortrait.Get(), heroPortraitDouble.Get()}) {
        picture->SetSize(portrait, portrait, 10);
        picture->SetPosition({16 * scale, float(height) - portrait});
    }
    if (consoleHeroPortrait)
        consoleHeroPortrait->Layout(portraitWidth, portraitHeight, scale);

    // At a height of 146 the scale is 0.5: the column is 180 by 90, starts at x = 10 + 146 = 156
    // and is centred at y = (146 - 90) / 2 = 28.
    const Vector2 column{std::trunc(columnWidth * scale), std::trunc(textsHeight * scale)};
    const Rect texts{
        gap * scale + std::trunc(designHeight * scale), (float(height) - column.y) / 2, column.x, column.y};
    PlaceTexts(texts, scale);
    const float row = std::trunc(rowHeight * scale);
    equipmentDisplay->Layout(column.x, row, 0);
    // With the same numbers the texts end at 336, so the equipment starts at 346 and the effects
    // at 346 + 180 + 10 = 536.
    equipmentDisplay->SetPosition({texts.Right() + gap * scale, texts.y});
    effects->Layout(column.x, row);
    effects->SetPosition({equipmentDisplay->X() + column.x + gap * scale, texts.y});
    portraitHandler->Layout();
}

// Beside the portrait, from above: name, level, next upgrade.
void DisplayHeroBox::PlaceTexts(const Rect& area, float scale)
{
    // A layout may come before the first Init, when there is no hero to describe.
    if (!hero)
        return;
    Fit(*heroName, hero->Def().Name(), {area.width, area.height / 4}, "center");
    heroName->SetPosition(area.Position());
    detailsHint->SetScale(scale);
    detailsHint->SetPosition(
        {area.Right() - detailsHint->Width(), area.y + (heroName->TextHeight() - detailsHint->Height()) / 2});
    const float barHeight = std::trunc(36 * scale);
    progressBar->Layout(std::int32_t(area.width), std::int32_t(barHeight));
    // The bar hangs from the name's measured height, not from the quarter reserved for it, so a
    // lower name leaves no hole.
    progressBar->SetPosition({area.x, area.y + heroName->TextHeight()});
    swordIcon->SetScale(scale);
    swordIcon->SetPosition({area.x, progressBar->Y() + barHeight});

    const std::vector<UpgradeDef*> next = hero->GetNextUpgrades(controller->GameInstance());
    std::string title = base::ToUpper(game::Text("no_more_upgrades"_sym, "NO MORE UPGRADES")), text;
    // With no upgrade left the title keeps its "no more" wording and the text stays empty; front()
    // on an empty vector would be undefined.
    if (!next.empty()) {
        const UpgradeDef& upgrade = *next.front();
        title = base::Concat(
            base::ToUpper(game::Text("next_upgrade"_sym, "NEXT UPGRADE")), " (LVL ", upgrade.RequiredLevel, "):");
        text = upgrade.IsSpecialization() ? game::Text("choose_specialization"_sym, "Choose Specialization")
                                          : upgrade.GetBaseDescription(controller, hero);
    }
    // What remains under name and bar is cut into thirds, one for the title and two for the text.
    // An area 180 high with a name of 42 and a bar of 36 leaves 102, so 34 and 68.
    const Vector2 room{area.width - swordIcon->Width(), (area.height - heroName->TextHeight() - barHeight) / 3};
    Fit(*upgradeTitle, title, room);
    upgradeTitle->SetPosition({swordIcon->X() + swordIcon->Width() + 10 * scale, swordIcon->Y()});
    Fit(*upgradeText, text, {room.x, 2 * room.y});
    upgradeText->SetPosition({upgradeTitle->X(), upgradeTitle->Y() + upgradeTitle->TextHeight()});
}

}
