/*
 * Shows the owned heroes twice: as a strip of portraits and as a scrolling list of their
 * equipment, both filled from the same sorted vector. A click on a portrait scrolls the list, and
 * scrolling the list moves the mark among the portraits, so both ways end in Select. Rows are lent
 * from pools and filled on demand, which is why the selection lives in the dialog and not in the
 * boxes. Show has to set it up before the items are handed over.
 */
#include "game/dialogs/chests/equipment_collection_dialog.h"

#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "engine/ui/scroll/scroll_window.h"
#include "engine/ui/widgets/left_right_buttons.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_def.h"
#include "game/dialogs/chests/equipment_collection_item.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/dialogs/hero/hero_info_top_selector_character_box.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"

namespace game
{

namespace
{

constexpr float width = 950, height = 620, margin = 24, gap = 10;
constexpr float besideCross = 44;
constexpr float portraitSize = 64, portraitStep = 70, arrowWidth = 30;

}

EquipmentCollectionDialog::EquipmentCollectionDialog(engine::Drawable* parentClip)
    : FramedDialog(parentClip, game::Text("COLLECTIONS_TEXT"_sym, "Collections"), {width, height}),
      portraits(New<engine::ScrollWindow<Hero*, HeroInfoTopSelectorCharacterBox>>()),
      arrows(New<engine::LeftRightButtons>()),
      list(New<engine::ScrollWindow<Hero*, EquipmentCollectionItem>>(3)),
      measured(New<EquipmentCollectionItem>())
{
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{arrows, portraits, list})
        addChild(part);
    // With these constants room is 902 and the strip 858. The arrows and their gaps take 40 on
    // each side, which leaves 778 for the portraits.
    const float top = Frame().BottomOfTitleBar() + gap, room = width - 2 * margin, stripWidth = room - besideCross;
    arrows->SetSize(arrowWidth, portraitSize);
    arrows->Layout(stripWidth);
    arrows->SetPosition({margin, top});
    arrows->OnButtonClicked = Bind<&EquipmentCollectionDialog::TurnPortraits>(this);
    portraits->SetHorz(true);
    portraits->RemoveScrollBar();
    portraits->LendFromPool(Bind<&EquipmentCollectionDialog::FillPortrait>(this));
    portraits->Layout(std::int32_t(stripWidth - 2 * (arrowWidth + gap)), std::int32_t(portraitSize));
    portraits->SetPosition({margin + arrowWidth + gap, top});

    const float listTop = top + portraitSize + 2 * gap;
    list->LendFromPool(Bind<&EquipmentCollectionDialog::FillItem>(this));
    list->Layout(std::int32_t(room), std::int32_t(height - listTop - margin));
    list->SetPosition({margin, listTop});
    list->ScrollPane().OnScroll.Add(Bind<&EquipmentCollectionDialog::Scrolled>(this));
    // Known only after Layout, as the scroll bar takes part of the width. The measuring item gets
    // the same width, so that its height holds for the real rows.
    itemWidth = room - float(list->ScrollBarWidth()) - gap / 2;
    measured->Layout(itemWidth);
}

void EquipmentCollectionDialog::Show(OstvarsGameController* of)
{
    controller = of;
    heroes = UserData::Instance().HeroHandler().Heroes();
    std::erase_if(heroes, [](const Hero* hero) { return !hero->Owned; });
    // Stable, so heroes with the same seat keep the order of the handler.
    std::ranges::stable_sort(heroes, {}, [](const Hero* hero) { return hero->Def().SeatID; });
    // Set before SetItems, because FillPortrait compares with it. The old click is forgotten too,
    // or it could decide the mark at the end of the list.
    selected = heroes.empty() ? nullptr : heroes.front();
    clicked = nullptr;
    portraits->SetItems(heroes, std::int32_t(portraitStep), std::int32_t(portraitSize));
    list->SetItems(heroes, std::int32_t(itemWidth), std::int32_t(measured->Height()));
    list->SetScrollPercent(0, true);
    ShowDialog();
}

// --- Heroes

void EquipmentCollectionDialog::FillPortrait(HeroInfoTopSelectorCharacterBox& box, Hero* const& hero)
{
    box.Init(*hero);
    // Set in either case: a box from the pool may still be marked for another hero.
    box.SetSelected(hero == selected);
    box.OnClicked = Bind<&EquipmentCollectionDialog::PortraitClicked>(this);
}

void EquipmentCollectionDialog::FillItem(EquipmentCollectionItem& item, Hero* const& hero)
{
    // The sheet shows this party's heroes only.
    item.Init(*hero,
        hero->Controller() == controller ? Callback<void(Hero&)>(Bind<&EquipmentCollectionDialog::ViewSheet>(this))
                                         : nullptr);
    // A pooled row gets its hero and its layout anew each time. Without a callback, Init hides the
    // button and its text.
    item.Layout(itemWidth);
}

void EquipmentCollectionDialog::Select(Hero& hero)
{
    selected = &hero;
    // Only rows on screen have a box. The others get their mark from FillPortrait when they come
    // into view.
    for (HeroInfoTopSelectorCharacterBox* const box : portraits->ShownRows())
        box->SetSelected(box->GetHero() == selected);
}

void EquipmentCollectionDialog::PortraitClicked(HeroInfoTopSelectorCharacterBox& box)
{
    Hero& hero = *box.GetHero();
    const auto index = std::ranges::find(heroes, &hero) - heroes.begin();
    // At least 1, as nothing is hidden when all heroes fit, and the division below needs a
    // divisor. With rows of 250 and 1500 hidden, the third hero is at 500 / 1500, a third of the
    // way; the eighth would be at 1750 / 1500 and is held at 1.
    const float hidden = float(std::max(list->ScrollPane().GetScrollHeight(), 1));
    clicked = &hero;
    list->SetScrollPercent(std::min(float(index) * measured->Height() / hidden, 1.f), false);
    // Needed besides the scrolling: the list may already be where it should be and then reports
    // nothing.
    Select(hero);
}

// Marks whose equipment is on top. The last heroes don't get there: at the end of the list it is the one that was
// clicked, or else the last.
void EquipmentCollectionDialog::Scrolled()
{
    // Without heroes, size() - 1 would wrap around and there would be nothing to dereference.
    if (heroes.empty())
        return;
    const float scrolled = list->ScrollPane().CurrentScrollAmount(), end = float(list->ScrollPane().GetScrollHeight());
    // Rounds to the nearest row, so the mark moves on when half a row has gone: with rows of 200,
    // 290 still gives index 1 and 310 gives 2.
    const auto onTop = heroes.begin()
        + std::ptrdiff_t(std::clamp(std::nearbyint(scrolled / measured->Height()), 0.f, float(heroes.size() - 1)));
    if (end == 0 || scrolled < end)
        return Select(**onTop);
    // Searches from the top row down, so a click on a hero that has since been scrolled past
    // doesn't count.
    const auto wanted = std::find(onTop, heroes.end(), clicked);
    Select(wanted == heroes.end() ? *heroes.back() : **wanted);
}

void EquipmentCollectionDialog::TurnPortraits(bool right)
{
    // One portrait with its spacing for each click on an arrow.
    portraits->ScrollPixelAmount(std::int32_t(right ? portraitStep : -portraitStep), false);
}

void EquipmentCollectionDialog::ViewSheet(Hero& hero)
{
    Hide();
    const Vector2 middle = engine::EngineSettings::Instance().ScreenSize() * 0.5f;
    GameDialogs::Instance().ShowHeroInfoPanelDialog(&hero, controller, middle.x, middle.y);
}

}
