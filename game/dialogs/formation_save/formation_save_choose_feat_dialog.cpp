#include "game/dialogs/formation_save/formation_save_choose_feat_dialog.h"

#include "base/text.h"
#include "engine/display/drawable_button.h"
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
constexpr float margin = 18, gap = 8, iconSize = 40;
constexpr std::int32_t itemWidth = width - std::int32_t(2 * margin) - 20; // beside the scroll bar

}

FormationSaveChooseFeatDialog::FormationSaveChooseFeatDialog(engine::Drawable* parentClip)
    : FramedDialog(
          parentClip, game::Text("formation_save_choose_feat_dialog_title"_sym, "Choose Feat"), {width, height}),
      list(New<engine::ScrollWindow<HeroFeatDef*, Item>>())
{
    currentIcon = engine::AddIcon(*this, "", {iconSize, iconSize});
    currentName = engine::AddLabel(*this, "", "Zhavarr14", {.width = 260});
    clearButton = engine::AddButton(*this, "Button_SimpleRed", game::Text("clear"_sym, "Clear"), {80, 34});
    clearButton->OnClick = Bind(this, [this] { Choose(nullptr); });
    caption = engine::AddLabel(*this, "", "Verdana14");
    list->DisplayItemSource = Bind<&FormationSaveChooseFeatDialog::MakeItem>(this);
    addChild(list);
}

void FormationSaveChooseFeatDialog::Show(std::int32_t heroID, std::span<const std::int32_t> hidden,
    Callback<void(HeroFeatDef*)> chosen, HeroFeatDef* current)
{
    onChosen = std::move(chosen);
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{currentIcon, currentName, clearButton})
        part->SetVisible(current);
    if (current) {
        currentIcon->SetGraphicByID(current->GraphicID);
        engine::ChangeText(
            *currentName, base::Concat(game::Text("current_feat"_sym, "Current Feat"), "\n", current->Name));
    }
    std::vector<HeroFeatDef*> offered = UserData::Instance().FeatHandler().GetHeroUnlockedFeats(heroID);
    std::erase_if(
        offered, [&](const HeroFeatDef* feat) { return std::ranges::find(hidden, feat->ID) != hidden.end(); });
    engine::ChangeText(*caption,
        offered.empty() ? game::Text("no_available_feats"_sym, "No available feats")
                        : game::Text("available_feats"_sym, "Available Feats"));
    Layout(offered);
    ShowDialog();
}

void FormationSaveChooseFeatDialog::Layout(std::span<HeroFeatDef* const> feats)
{
    float y = Frame().BottomOfTitleBar() + gap;
    if (clearButton->Visible()) {
        engine::Row(gap, {currentIcon, currentName, engine::Spring(), clearButton})
            .PlaceIn({margin, y, width - 2 * margin, iconSize});
        y += iconSize + gap;
    }
    caption->SetPosition({margin, y});
    y += std::ceil(caption->TextHeight()) + gap;
    list->Clear();
    for (HeroFeatDef* const feat : feats) // as high as its description
        list->AddItem(feat, itemWidth, std::int32_t(std::ceil(MakeItem(feat)->Height())));
    list->SetPosition({margin, y});
    list->Layout(width - std::int32_t(2 * margin), std::int32_t(height - y - margin), 1, {0, 7});
    list->SetScrollPercent(0, true);
}

Ref<HeroFeatDisplayItem> FormationSaveChooseFeatDialog::MakeItem(HeroFeatDef* const& feat)
{
    const auto item = New<Item>();
    const QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    item->InitSlotSelect(party ? party->Controller() : nullptr, *feat, game::Text("SELECT_TEXT"_sym, "Select"),
        Bind(this, [this, chosen = feat] { Choose(chosen); }));
    item->Layout(itemWidth, itemHeight, 1);
    return item;
}

void FormationSaveChooseFeatDialog::Choose(HeroFeatDef* feat)
{
    const Callback<void(HeroFeatDef*)> chosen = std::exchange(onChosen, {});
    Hide();
    chosen(feat);
}

}
