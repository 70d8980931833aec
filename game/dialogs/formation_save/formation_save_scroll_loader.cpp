/*
 * Shows saved formations in a scrolling list with three columns and carries out what the player
 * does in a row. Init() stores the controller, mode and callback that later clicks need, then
 * fills the list through UpdateSaves(), which filters, sorts and counts. FillItem() ties each
 * row's callbacks to this object. After a deletion or a change of favourite, ShowCurrentSaves()
 * reads the handler's saves again and rebuilds the rows. The gamepad's selection is held as a save
 * id, not as a row, so it survives such a rebuild.
 */
#include "game/dialogs/formation_save/formation_save_scroll_loader.h"

#include "base/sort_key.h"
#include "base/text.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/formation_def.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_instance_formation_save_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t columns = 3, maskLayer = 30;
constexpr float edge = 6, gap = 6;

}

FormationSaveScrollLoader::FormationSaveScrollLoader()
    : frame(engine::AddPanel(*this, "ContainerBox3")),
      list(New<engine::ScrollWindow<Ref<FormationSaveV2Def>, Item>>(maskLayer)),
      noSaves(engine::AddLabel(*this, game::Text("FORMATIONSAVESCROLLLOADER_NO_SAVE_TEXT"_sym, "No Save Data Found.\n"),
          "Zhavarr26", {.width = 500, .align = "center"})),
      capacity(engine::AddLabel(*this, "", "Verdana10", {.width = 200, .align = "center"}))
{
    IsGamepadTraversible = true;
    list->LendFromPool(Bind<&FormationSaveScrollLoader::FillItem>(this), [](Item& item) { item.Clear(); });
    addChild(list);
}

// The list is inset by 6 on each side, so a width of 600 leaves it 588. The capacity label goes 2
// below the given height, outside the box, and the caller has to leave room for it there.
void FormationSaveScrollLoader::Layout(std::int32_t width, std::int32_t height)
{
    const Vector2 size{float(width), float(height)};
    frame->SetWidth(size.x);
    frame->SetHeight(size.y);
    list->SetPosition({edge, edge});
    list->Layout(width - std::int32_t(2 * edge), height - std::int32_t(2 * edge), columns, {gap, gap});
    engine::Arrangement(noSaves).PlaceInMiddleOf({0, 0, size.x, size.y});
    capacity->SetPosition({std::floor((size.x - 200) / 2), size.y + 2});
}

void FormationSaveScrollLoader::Init(OstvarsGameController* of, const Saves& saves, FormationSaveMode inMode,
    Callback<void(FormationSaveV2Def&)> take, FormationDef* with)
{
    controller = of;
    mode = inMode;
    takeSave = std::move(take);
    formation = with;
    // Drops the selection of an earlier use before UpdateSaves() looks for it. The controller has
    // to be set by then, too, as the limit is read through it.
    selectedSave = 0;
    UpdateSaves(saves);
    list->SetScrollPercent(0, true);
}

// Takes the saves by value because it removes from them and sorts them.
void FormationSaveScrollLoader::UpdateSaves(Saves saves)
{
    // Counted before the filter: of 10 saves with one Favorite of -1, 9 get a row, but the label
    // still counts 10.
    count = std::int32_t(saves.size());
    std::erase_if(saves, [](const Ref<FormationSaveV2Def>& save) { return save->Favorite < 0; });
    // The first part of the key puts favourites before the rest, and the second orders them by
    // number: favourites 3 and 1 and an unnumbered save come out as 1, 3, unnumbered. Saves with
    // equal keys keep the order they came in.
    std::ranges::stable_sort(saves, {}, [](const Ref<FormationSaveV2Def>& save) {
        return save->Favorite > 0 ? std::tuple(0, save->Favorite, std::string())
                                  : std::tuple(1, 0, base::SortKey(save->Name));
    });
    list->SetItems(saves, Item::FullWidth, Item::FullHeight);
    noSaves->SetVisible(saves.empty());
    // A limit of 0 or less leaves just the count: 4 saves give "4 / 30" with a limit of 30, and
    // "4" with none.
    const std::int32_t most = controller->GameInstance().FormationSaveHandler().FormationSaveMax();
    engine::ChangeText(*capacity, most > 0 ? base::Concat(count, " / ", most) : base::Concat(count));
    const auto selected = std::ranges::find_if(
        saves, [this](const Ref<FormationSaveV2Def>& save) { return save->SaveID == selectedSave; });
    if (selected != saves.end())
        list->CenterItem(*selected, true); // it may have another place
    engine::GamepadManager::Instance().RefreshOwner(); // the rows are others now
}

void FormationSaveScrollLoader::ShowCurrentSaves()
{
    UpdateSaves(controller->GameInstance().FormationSaveHandler().FormationSaves());
}

void FormationSaveScrollLoader::FillItem(Item& item, const Ref<FormationSaveV2Def>& save)
{
    // The callbacks are set anew on each fill, before Init(), so a reused row keeps none from its
    // last save.
    item.OnSelected = Bind<&FormationSaveScrollLoader::Selected>(this);
    item.OnRemove = Bind<&FormationSaveScrollLoader::Remove>(this);
    item.OnFavorite = Bind<&FormationSaveScrollLoader::FavouriteChanged>(this);
    item.OnRename = Bind(this, [this] {
        if (mode != FormationSaveMode::Select) // when selecting, the saves may be of another campaign
            ShowCurrentSaves();
    });
    item.OnGamepadSelected = Bind(this, [this](FormationSaveV2Def& selected) { selectedSave = selected.SaveID; });
    item.Init(controller, save, mode, formation);
}

engine::IGamepadElement* FormationSaveScrollLoader::GetDefaultGamepadElement() const
{
    const std::vector<Item*> rows = list->ShownRows();
    const auto found
        = std::ranges::find_if(rows, [this](const Item* row) { return row->Def()->SaveID == selectedSave; });
    return found != rows.end() ? *found : rows.empty() ? nullptr : rows.front();
}

// --- What the player does with a save

void FormationSaveScrollLoader::Selected(FormationSaveV2Def& save, bool withFeats)
{
    UserInstanceFormationSaveHandler& saves = controller->GameInstance().FormationSaveHandler();
    if (mode == FormationSaveMode::Save) {
        // Id, favourite number and name go back unchanged. The Ref holds on to the definition
        // until the handler answers, and OnDone waits for that answer, hence the early return.
        saves.SaveFormation(save.SaveID, save.Favorite, save.Name,
            Bind(this,
                [this, changed = Ref(&save)] {
                    UserData::Instance().EventDispatcher().FireFormationSaveChanged(changed);
                    OnDone();
                }),
            true, withFeats);
        return;
    }
    if (mode == FormationSaveMode::Select)
        takeSave(save);
    else if (saves.RefuseUnderAttack())
        return;
    else
        saves.LoadFormationSave(save.SaveID, true);
    OnDone();
}

// The next one, or the one before the last.
void FormationSaveScrollLoader::SelectBeside(const FormationSaveV2Def& save)
{
    const auto& entries = list->ScrollPane().Items();
    const auto place = std::ranges::find(entries, &save, [](const auto* entry) { return entry->Data().Get(); });
    // A lone save has no neighbour, so selectedSave keeps its id.
    if (place == entries.end() || entries.size() < 2)
        return;
    const auto beside = std::next(place) != entries.end() ? std::next(place) : std::prev(place);
    selectedSave = (*beside)->Data()->SaveID;
}

void FormationSaveScrollLoader::Remove(FormationSaveV2Def& save)
{
    controller->GameInstance().FormationSaveHandler().DeleteFormation(
        save.SaveID, Bind(this, [this, removed = Ref(&save)] {
            // The neighbour is found by the removed save's place in the old entries, so this has
            // to come before ShowCurrentSaves() replaces them. With A, B, C, removing B selects C,
            // and removing C selects B.
            if (selectedSave == removed->SaveID)
                SelectBeside(*removed);
            ShowCurrentSaves();
            UserData::Instance().EventDispatcher().FireFormationSaveChanged(removed);
        }));
}

void FormationSaveScrollLoader::FavouriteChanged(FormationSaveV2Def& save)
{
    // Scrolls up first, because UpdateSaves() may then center the selected save, which should have
    // the last word.
    list->SetScrollPercent(0, false);
    ShowCurrentSaves();
    UserData::Instance().EventDispatcher().FireFormationSaveChanged(&save);
}

}
