/*
 * Offers the feats that a hero has unlocked, less those the caller hides, and passes the picked
 * one to a callback. Show stores the callback, builds the item for the current feat, filters the
 * offer and lays everything out before the dialog opens. The Select buttons of the list and the
 * Clear button of the current feat all end in Choose, which hides the dialog and then reports,
 * with null for a cleared slot.
 */
#include "game/dialogs/formation_save/formation_save_choose_feat_dialog.h"

#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/heroes/hero_feat_def.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_feat_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t width = 490, height = 460, itemHeight = 62;
constexpr float margin = 18, gap = 8;
// 490 - 36 - 20 = 434, while the list itself is 454 wide.
constexpr std::int32_t itemWidth = width - std::int32_t(2 * margin) - 20; // beside the scroll bar

// Null while no instance is active; the items are then set up with a null controller.
OstvarsGameController* Controller()
{
    const QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    return party ? party->Controller() : nullptr;
}

}

FormationSaveChooseFeatDialog::FormationSaveChooseFeatDialog(engine::Drawable* parentClip)
    : FramedDialog(
          parentClip, game::Text("formation_save_choose_feat_dialog_title"_sym, "Choose Feat"), {width, height}),
      list(New<engine::ScrollWindow<HeroFeatDef*, Item>>())
{
    currentCaption = engine::AddLabel(*this, game::Text("current_feat"_sym, "Current Feat"), "Verdana14");
    caption = engine::AddLabel(*this, game::Text("available_feats"_sym, "Available Feats"), "Verdana14");
    nothingText = engine::AddLabel(*this, game::Text("no_available_feats"_sym, "No available feats"), "Zhavarr22",
        {.width = width - 2 * margin, .align = "center"});
    list->DisplayItemSource = Bind<&FormationSaveChooseFeatDialog::MakeItem>(this);
    addChild(list);
}

void FormationSaveChooseFeatDialog::Show(std::int32_t heroID, std::span<const std::int32_t> hidden,
    Callback<void(HeroFeatDef*)> chosen, HeroFeatDef* current)
{
    onChosen = std::move(chosen);
    ShowCurrent(current);
    std::vector<HeroFeatDef*> offered = UserData::Instance().FeatHandler().GetHeroUnlockedFeats(heroID);
    // The hidden feats are dropped from a vector of its own, so the handler's data stays as it is.
    std::erase_if(
        offered, [&](const HeroFeatDef* feat) { return std::ranges::find(hidden, feat->ID) != hidden.end(); });
    Layout(offered);
    ShowDialog();
}

void FormationSaveChooseFeatDialog::ShowCurrent(HeroFeatDef* feat)
{
    // The item of an earlier showing has to leave the dialog first, or it would stay among the
    // children beneath the new one.
    if (currentItem)
        currentItem->RemoveFromParent();
    currentItem = feat ? New<Item>() : nullptr;
    currentCaption->SetVisible(feat);
    if (!feat)
        return;
    currentItem->IsGamepadTraversible = true;
    currentItem->InitSlotSelect(Controller(), *feat, game::Text("clear"_sym, "Clear"),
        Bind(this, [this] { Choose(nullptr); }), "Button_SimpleRed");
    addChild(currentItem);
}

// Stacks the parts downwards from the title bar. ShowCurrent must have run before, because
// currentItem decides whether the upper part takes room.
void FormationSaveChooseFeatDialog::Layout(std::span<HeroFeatDef* const> feats)
{
    float y = Frame().BottomOfTitleBar() + gap;
    if (currentItem) {
        currentCaption->SetPosition({margin, y});
        y += std::ceil(currentCaption->TextHeight()) + gap;
        currentItem->Layout(itemWidth, itemHeight, 1);
        currentItem->SetPosition({margin, y});
        y += currentItem->Height() + gap;
    }
    caption->SetVisible(!feats.empty());
    nothingText->SetVisible(feats.empty());
    // Centres the text in what is left: with y at 100 and a text 22 high, 100 + (460 - 18 - 100 -
    // 22) / 2 = 260.
    nothingText->SetPosition({margin, y + (height - margin - y - nothingText->TextHeight()) / 2});
    caption->SetPosition({margin, y});
    y += std::ceil(caption->TextHeight()) + gap;
    list->Clear();
    // An item is made here just to be measured, as its height is known only after its own layout.
    for (HeroFeatDef* const feat : feats) // as high as its description
        list->AddItem(feat, itemWidth, std::int32_t(std::ceil(MakeItem(feat)->Height())));
    list->SetPosition({margin, y});
    list->Layout(width - std::int32_t(2 * margin), std::int32_t(height - y - margin), 1, {0, 7});
    list->SetScrollPercent(0, true);
}

Ref<HeroFeatDisplayItem> FormationSaveChooseFeatDialog::MakeItem(HeroFeatDef* const& feat)
{
    const auto item = New<Item>();
    item->IsGamepadTraversible = true;
    // The capture copies the pointer, so the button doesn't depend on the reference passed in.
    item->InitSlotSelect(Controller(), *feat, game::Text("SELECT_TEXT"_sym, "Select"),
        Bind(this, [this, chosen = feat] { Choose(chosen); }));
    item->Layout(itemWidth, itemHeight, 1);
    return item;
}

void FormationSaveChooseFeatDialog::Choose(HeroFeatDef* feat)
{
    // Taken out of the member before anything else runs, so a callback that shows this dialog
    // again doesn't lose the new callback it sets.
    const Callback<void(HeroFeatDef*)> chosen = std::exchange(onChosen, {});
    Hide();
    chosen(feat);
}

}
