#pragma once

#include "engine/ui/scroll/scroll_window.h"
#include "game/battle/forward.h"
#include "game/defs/battle/formation_save_v2_def.h"
#include "game/dialogs/formation_save/formation_save_dialog_item.h"
#include "game/names.h"

namespace game
{

// The saved formations: first the favourites by number, then the others by name.
class FormationSaveScrollLoader : public engine::Drawable
{
public:
    using Saves = std::vector<Ref<FormationSaveV2Def>>;

    FormationSaveScrollLoader();
    Callback<void()> OnDone; // a save was loaded, overwritten or taken
    // With an action the player takes one for it, and nothing is loaded. Without a formation that of the adventure.
    void Init(OstvarsGameController* controller, const Saves& saves, FormationSaveMode mode,
        Callback<void(FormationSaveV2Def&)> take, FormationDef* formation);
    void UpdateSaves(Saves saves);
    void Clear() { list->Clear(); } // also ends what the player was writing into a save
    std::int32_t SaveCount() const { return count; }
    void Layout(std::int32_t width, std::int32_t height);
    // The save that was selected last, wherever it is now; else the first. Null if there is none.
    engine::IGamepadElement* GetDefaultGamepadElement() const;

private:
    using Item = FormationSaveDialogItem;

    void FillItem(Item& item, const Ref<FormationSaveV2Def>& save);
    void Selected(FormationSaveV2Def& save, bool withFeats);
    void SelectBeside(const FormationSaveV2Def& save); // for the gamepad, before this one is deleted
    void Remove(FormationSaveV2Def& save);
    void FavouriteChanged(FormationSaveV2Def& save);
    void ShowCurrentSaves();

    Ref<engine::Drawable> frame;
    Ref<engine::ScrollWindow<Ref<FormationSaveV2Def>, Item>> list;
    Ref<engine::Drawable> noSaves;
    Ref<engine::Drawable> capacity;
    OstvarsGameController* controller = nullptr;
    FormationSaveMode mode = FormationSaveMode::Load;
    Callback<void(FormationSaveV2Def&)> takeSave;
    Ref<FormationDef> formation;
    std::int32_t count = 0;
    std::int32_t selectedSave = 0; // by the gamepad
};

}
