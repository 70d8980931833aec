/*
 * Holds one saved layout and hands it to the callback that fits the click: the background selects
 * it, the buttons overwrite or delete it. The mode given to Init decides whether the buttons are
 * visible, and that visibility steers the rest: Layout keeps room for them, and selecting is
 * refused while they show. Init therefore comes before Layout, which also needs the cells that
 * Init builds in the preview.
 */
#include "game/dialogs/automation/tikkor_layout_save_list_item.h"

#include "base/text.h"
#include "engine/core/util/utils_font.h"
#include "engine/display/drawable_button.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/ui/kit.h"
#include "game/dialogs/automation/tikkor_layout_manager_dialog.h"
#include "game/dialogs/automation/tikkor_layout_preview.h"
#include "game/game_text.h"
#include "game/user/features/tikkor_layout_save_def.h"

namespace game
{

namespace
{

constexpr float edge = 5, nameHeight = 24;
constexpr Vector2 buttonSize{84, 28};

}

TikkorLayoutSaveListItem::TikkorLayoutSaveListItem()
    : background(engine::AddPanel(*this, "BGThin")),
      preview(New<TikkorLayoutPreview>()),
      name(engine::AddLabel(*this, "", "Zhavarr14", {.width = 1, .align = "center", .outlined = true})),
      overwriteButton(
          engine::AddButton(*this, "Button_SimpleGreen", game::Text("OVERWRITE_TEXT"_sym, "Overwrite"), buttonSize)),
      deleteButton(engine::AddButton(*this, "Button_SimpleRed", game::Text("DELETE_TEXT"_sym, "Delete"), buttonSize))
{
    IsGamepadTraversible = true;
    // Directly above the background, which was added first, and below the name and the buttons.
    addChildAt(preview, 1);
    // The picture ignores the pointer, so that a click on it still counts for the background.
    preview->SetMouseEnabled(false);
    preview->SetMouseChildren(false);
    background->Events().MouseClick.Add(Bind<&TikkorLayoutSaveListItem::Clicked>(this));
    // The layout is read at the click, so the buttons stay right when Init gives the item another
    // one.
    overwriteButton->OnClick = Bind(this, [this] { OnUpdateClicked(layout); });
    deleteButton->OnClick = Bind(this, [this] { OnDeleteClicked(layout); });
}

void TikkorLayoutSaveListItem::Init(Ref<TikkorLayoutSaveDef> shown, TikkorLayoutManagerMode mode)
{
    layout = std::move(shown);
    preview->Init(TikkorLayoutPreview::PreviewStyle::Minimal, *layout);
    engine::ChangeText(*name, engine::Drawable::WithoutMarkup(layout->Name));
    const bool saves = mode == TikkorLayoutManagerMode::SAVE;
    overwriteButton->SetName(base::Concat("overwrite ", layout->Name));
    deleteButton->SetName(base::Concat("delete ", layout->Name));
    overwriteButton->SetVisible(saves);
    deleteButton->SetVisible(saves);
    // An item that is filled again must not keep the highlight of its former layout.
    SetEnableHighlight(false);
}

void TikkorLayoutSaveListItem::SetEnableHighlight(bool on)
{
    background->SetTint(on ? Color{0, 1, 0, 1} : Color::White);
}

void TikkorLayoutSaveListItem::Layout(float side)
{
    background->SetPosition({edge, edge});
    background->SetWidth(side - 2 * edge);
    background->SetHeight(side - 2 * edge);
    const Rect inner{2 * edge, 2 * edge, side - 4 * edge, side - 4 * edge};
    name->SetPosition({inner.x, inner.y});
    name->SetTextAreaWidth(inner.width);
    // Fitting needs the width set just before.
    name->FitTextOnLines(1, engine::Utils::GetFontList("Zhavarr14"));
    // With a side of 200 the inner square is 180; the name takes 24 and the buttons 28 + 5, which
    // leaves 123 for the picture, or 156 without buttons.
    const float below = overwriteButton->Visible() ? buttonSize.y + edge : 0;
    preview->SetPosition({inner.x, inner.y + nameHeight});
    preview->Layout(inner.width, inner.height - nameHeight - below);
    engine::Spread({overwriteButton, deleteButton})
        .PlaceIn({inner.x, inner.Bottom() - buttonSize.y, inner.width, buttonSize.y});
}

void TikkorLayoutSaveListItem::Clicked()
{
    if (CanBeSelected())
        OnSelectClicked(layout);
}

bool TikkorLayoutSaveListItem::OnGamepadSelectionChanged(bool selected)
{
    // Reaching the item with the gamepad already chooses it, with no further press.
    if (selected)
        Clicked();
    return true;
}

bool TikkorLayoutSaveListItem::CanBeSelected() const
{
    return !overwriteButton->Visible();
}

}
