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
    clickRegion = engine::AddBox(*this, {0, 0, ItemWidth, ItemHeight}, Color::Clear);
    clickRegion->Events().MouseClick.Add(Bind<&FamiliarSkinSelectorItem::Clicked>(this));
    name = engine::AddLabel(*this, "", "Verdana14", {.at = {0, ItemHeight + 4}, .width = ItemWidth, .align = "center"});
}

void FamiliarSkinSelectorItem::Init(FamiliarSkinDef& shown)
{
    skin = &shown;
    SetName("skin " + skin->Name);
    preview->SetGraphicByID(skin->GraphicID);
    engine::ChangeText(*name, skin->Name);
}

}
