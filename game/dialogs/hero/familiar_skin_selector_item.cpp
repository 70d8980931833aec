/*
 * Shows one skin as an animated picture with its name and reports clicks on it. The constructor
 * builds the parts and connects the events once; Init may then be called repeatedly to show other
 * skins.
 */
#include "game/dialogs/hero/familiar_skin_selector_item.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/ui/kit.h"
#include "game/defs/items/familiar_skin_def.h"

namespace game
{

FamiliarSkinSelectorItem::FamiliarSkinSelectorItem() : preview(engine::AddIcon(*this, "", {ItemWidth, ItemHeight}))
{
    preview->SetMouseEnabled(false);
    preview->SetMouseChildren(false);
    preview->Contents().OnGraphicReady.Add(Bind<&FamiliarSkinSelectorItem::Move>(this));
    // An invisible box over the picture takes the clicks, so the whole area reacts whatever the
    // shape of the graphic. The picture itself ignores the mouse.
    clickRegion = engine::AddBox(*this, {0, 0, ItemWidth, ItemHeight}, Color::Clear);
    clickRegion->Events().MouseClick.Add(Bind<&FamiliarSkinSelectorItem::Clicked>(this));
    name = engine::AddLabel(*this, "", "Verdana14", {.at = {0, ItemHeight + 4}, .width = ItemWidth, .align = "center"});
}

void FamiliarSkinSelectorItem::Init(FamiliarSkinDef& shown)
{
    skin = &shown;
    SetName("skin " + skin->Name);
    preview->SetGraphicByID(skin->GraphicID);
    // Starts the animation at once; OnGraphicReady starts it again when a graphic has loaded.
    Move();
    engine::ChangeText(*name, skin->Name);
}

// Icons stand still once they have loaded.
void FamiliarSkinSelectorItem::Move()
{
    preview->Contents().gotoAndPlay(0);
}

}
