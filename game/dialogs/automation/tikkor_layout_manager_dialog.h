#pragma once

#include "engine/ui/forward.h"
#include "game/dialogs/framed_dialog.h"
#include "game/user/forward.h"

namespace engine
{
class TextField;
}

namespace game
{

class TikkorLayoutPreview;
class TikkorLayoutSaveDef;
class TikkorLayoutSaveListItem;

enum class TikkorLayoutManagerMode { SAVE, LOAD };

// The arrangements of pieces that the server keeps for a core: names and saves the present one, or hands back another.
class TikkorLayoutManagerDialog : public FramedDialog
{
public:
    explicit TikkorLayoutManagerDialog(engine::Drawable* parentClip);
    void Show(TikkorLayoutManagerMode mode, std::int32_t coreID);
    void Hide(bool instant = false) override;

    // Whoever opens the dialog sets it after Show.
    Callback<void(const std::vector<std::vector<std::int32_t>>& grid)> OnLoadSave; // as TikkorCoreData::GridSave

private:
    using Saved = Ref<TikkorLayoutSaveDef>;

    void NameGamepadButtons();
    void Place();
    void Reload();
    void ShowSaves(const std::vector<Saved>& loaded);
    void FillItem(TikkorLayoutSaveListItem& item, const Saved& layout);
    void ShowLayout(const Saved& layout);
    void Select(const Saved& layout);
    void Save();
    void Overwrite(const Saved& target);
    void Delete(const Saved& target);
    void Load();

    TikkorLayoutManagerMode mode{};
    Saved present; // the core's grid, with the name of its last save
    Saved selected; // in the preview
    std::vector<Saved> saves;
    Ref<engine::ScrollWindow<Saved, TikkorLayoutSaveListItem>> list;
    Ref<engine::Drawable> listFrame;
    Ref<engine::Drawable> noSaves;
    Ref<engine::Drawable> previewFrame;
    Ref<TikkorLayoutPreview> preview;
    Ref<engine::Drawable> saveAs;
    Ref<engine::TextField> nameField;
    Ref<engine::DrawableButton> saveButton;
    Ref<engine::DrawableButton> loadButton;
};

}
