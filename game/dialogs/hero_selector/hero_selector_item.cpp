/*
 * Builds and drives one clickable hero card: a panel with picture and name, and on request seat,
 * average level, a row of equipment and a row of specialization icons. The constructor creates the
 * lasting parts and subscribes to mouse and account events; Init then binds a hero, sets the size
 * and fills and places everything. When loot or specializations of the bound hero change, Init
 * runs again with the stored options, so first display and refresh share one path. Clicks on
 * background, equipment or icons and the gamepad's A button meet in Clicked, which hands the hero
 * to OnHeroSelected.
 */
#include "game/dialogs/hero_selector/hero_selector_item.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/items/loot_def.h"
#include "game/dialogs/dialog_types.h"
#include "game/dialogs/features/specialization_option.h"
#include "game/game_text.h"
#include "game/hud/notices/hero_equipment_compact_display.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/widgets/hover_tip.h"
#include "game/widgets/tool_tip_data.h"

namespace game
{

namespace
{

constexpr Vector2 portraitCard{126, 140}, largeCard{150, 190};
constexpr float edge = 6, nameHeight = 24, rowHeight = 34;
constexpr std::int32_t promptSize = 24;
constexpr Color lit{1, 1, 1, 0.15f};

}

// Members are initialized in the order the class declares them, so the declarations also decide
// the order in which these parts are added to the card.
HeroSelectorItem::HeroSelectorItem()
    : background(engine::AddPanel(*this, "ContainerBox1")),
      picture(engine::AddIcon(*this, "", {1, 1})),
      highlight(engine::AddBox(*this, {}, lit)),
      name(engine::AddLabel(*this, "", "Zhavarr14", {.align = "center", .outlined = true})),
      seat(engine::AddLabel(*this, "", "Verdana10", {.align = "center", .outlined = true})),
      level(engine::AddLabel(*this, "", "Verdana11", {.align = "center", .outlined = true})),
      equipment(New<HeroEquipmentCompactDisplay>())
{
    addChild(equipment);
    if (engine::IsConsole()) {
        prompt = New<engine::ConsoleButton>();
        prompt->Init(engine::ConsoleButtonData(engine::GamepadButton::A, "$", "Zhavarr20", promptSize));
        prompt->Layout();
        prompt->SetVisible(false);
        addChild(prompt);
    }
    // Picture and highlight lie over the background and give up the mouse, so that entering,
    // leaving and clicking still reach the background there.
    picture->SetMouseEnabled(false);
    picture->SetMouseChildren(false);
    highlight->SetMouseEnabled(false);
    highlight->SetVisible(false);
    background->Events().MouseEnter.Add(Bind<&HeroSelectorItem::Entered>(this));
    background->Events().MouseExit.Add(Bind<&HeroSelectorItem::Left>(this));
    background->Events().MouseClick.Add(Bind<&HeroSelectorItem::Clicked>(this));
    equipment->Events().ContainerMouseClick.Add(Bind<&HeroSelectorItem::Clicked>(this)); // covers a part of the card
    // These events can arrive before Init has set a hero, which is why both handlers test for
    // null.
    UserEventDispatcher& account = UserData::Instance().EventDispatcher();
    account.LootChanged.Add(Bind<&HeroSelectorItem::LootChanged>(this));
    account.HeroSpecApplied.Add(Bind<&HeroSelectorItem::SpecializationChanged>(this));
}

Vector2 HeroSelectorItem::SizeFor(const HeroSelectorShown& shown)
{
    const Vector2 card = shown.mode == HeroSelectorDisplayType::Portrait ? portraitCard : largeCard;
    // The bools count as 0 or 1: a portrait card with both rows is 126 wide and 140 + 2 * 34 = 208
    // high.
    return card + Vector2{0, rowHeight * float(shown.loot + shown.specializations)};
}

void HeroSelectorItem::Init(Hero& to, const HeroSelectorShown& what)
{
    // On a refresh both arguments refer to this item's own members, so neither may be cleared
    // before it is read.
    hero = &to;
    shown = what;
    size = SizeFor(shown);
    background->SetWidth(size.x);
    background->SetHeight(size.y);
    // Takes the rows off again, so that picture, highlight and level stay in the upper part: 208 -
    // 68 = 140 for a portrait card with both rows, which leaves the picture 114 by 104.
    const float cardHeight = size.y - rowHeight * float(shown.loot + shown.specializations);
    const Vector2 room{size.x - 2 * edge, cardHeight - nameHeight - 2 * edge};
    picture->SetGraphicByID(
        shown.mode == HeroSelectorDisplayType::Portrait ? hero->Def().PortraitGraphic : hero->GraphicLarge());
    picture->SetSize(room.x, room.y, 2);
    picture->SetPosition({edge, nameHeight + edge});
    highlight->Sprite().SetAsBox(std::int32_t(size.x - 8), std::int32_t(cardHeight - 8), lit);
    highlight->SetPosition({4, 4});
    if (prompt)
        prompt->SetPosition({size.x - edge - promptSize, nameHeight + edge});

    for (engine::Drawable* const label : {name.Get(), seat.Get(), level.Get()})
        label->SetTextAreaWidth(size.x - 2 * edge);
    name->SetText(hero->Def().Name(), {}, nameHeight, {"Zhavarr14", "Zhavarr12", "Zhavarr10"}, "center");
    name->SetPosition({edge, edge - 2});
    engine::ChangeText(*seat, game::Text("slot_x"_sym, "Slot $value", {{"$value", hero->Def().SeatID}}));
    seat->SetVisible(shown.seat);
    seat->SetPosition({edge, nameHeight + edge});
    level->SetVisible(shown.loot);
    engine::ChangeText(*level, AverageLevel());
    // Stands on the lower edge of the upper part, so it needs the height of the text set just
    // before.
    level->SetPosition({edge, cardHeight - edge - std::ceil(level->TextHeight())});

    equipment->SetVisible(shown.loot);
    if (shown.loot) {
        equipment->Init(hero->Loot());
        equipment->SetDisplayPigments(shown.pigments);
        equipment->Layout(size.x - 2 * edge, -1, 2);
        equipment->SetPosition({edge, cardHeight + 2});
    }
    // Without the loot row the icons move up into its place: on a portrait card they start at 140
    // instead of 174.
    ShowSpecializations(cardHeight + rowHeight * float(shown.loot));
}

void HeroSelectorItem::ShowSpecializations(float top)
{
    // The exchange empties the member at once and keeps the old entries alive until the loop has
    // removed their icons.
    for (const Specialization& old : std::exchange(specializations, {}))
        removeChild(old.icon);
    if (!shown.specializations)
        return;
    const std::vector<UpgradeDef*> chosen = hero->GetChosenSpecializationUpgrades();
    const float room = size.x - 2 * edge, count = float(std::max<std::size_t>(chosen.size(), 1));
    // Icons stand 34 apart and move closer when the row gets tight. In a portrait card's room of
    // 114, two get step 34, size 29 and a start at x = 29; five get step 22.8, size 20.8 and a
    // start at the edge, x = 6.
    const float step = std::min(room / count, rowHeight), icon = std::min(step - 2, rowHeight - 5);
    float x = edge + (room - step * float(chosen.size())) / 2;
    for (UpgradeDef* const upgrade : chosen) {
        const Ref<engine::UniformScaledGraphic> shownIcon = engine::AddIcon(*this, "", {icon, icon}, {x, top});
        shownIcon->SetGraphicByID(upgrade->SpecializationGraphic());
        const auto tip = New<HoverTip>(*shownIcon);
        // The tip's card is built only when the tip shows, so the lambda holds its own Ref to the
        // upgrade until then.
        tip->OnShow = Bind(this, [upgrade = Ref<UpgradeDef>(upgrade)](ToolTipData& data) {
            const auto card = New<SpecializationOption>();
            card->Init(*upgrade, {}, nullptr);
            data.BuildFrom(*card);
        });
        shownIcon->Events().MouseClick.Add(
            Bind<&HeroSelectorItem::Clicked>(this)); // the icon covers the background, which takes the other clicks
        specializations.push_back({shownIcon, tip});
        x += step;
    }
}

std::string HeroSelectorItem::AverageLevel() const
{
    double sum = 0;
    // An item without an enchant adds 0 but still counts in the divisor: enchants 4 and 9 and one
    // item without give (5 + 10 + 0) / 3 = 5.
    for (const LootDef* const item : hero->Loot())
        sum += item->Enchant ? *item->Enchant + 1 : 0;
    const double average = hero->Loot().empty() ? 0 : sum / double(hero->Loot().size());
    return base::Concat(
        game::Text("HEROSELECTORITEM_AVG_ILVLS_TEXT"_sym, "Avg iLvls:"), " ", std::int64_t(std::nearbyint(average)));
}

// --- What changes it

void HeroSelectorItem::LootChanged(LootDef& loot)
{
    // Loot of other heroes is ignored. A full Init is needed because both the level text and the
    // equipment row depend on the loot.
    if (hero && loot.HeroID == hero->Def().ID)
        Init(*hero, shown);
}

void HeroSelectorItem::SpecializationChanged(UpgradeDef&, HeroDef& of)
{
    if (hero && of.ID == hero->Def().ID)
        Init(*hero, shown);
}

void HeroSelectorItem::Entered()
{
    highlight->SetVisible(true);
}

void HeroSelectorItem::Left()
{
    highlight->SetVisible(false);
}

void HeroSelectorItem::Clicked()
{
    // Dereferences the hero, so Init has to come before the first click.
    OnHeroSelected(*hero);
}

bool HeroSelectorItem::OnGamepadSelectionChanged(bool selected)
{
    if (prompt)
        prompt->SetVisible(selected);
    return true;
}

bool HeroSelectorItem::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // Only pressing A chooses; its release and other buttons are reported as not handled.
    if (button != engine::GamepadButton::A || mode != engine::GamepadButtonMode::Down)
        return false;
    Clicked();
    return true;
}

}
