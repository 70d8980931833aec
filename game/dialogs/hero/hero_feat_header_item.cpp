#include "game/dialogs/hero/hero_feat_header_item.h"

#include "engine/ui/kit.h"

namespace game
{

HeroFeatHeaderItem::HeroFeatHeaderItem() : headerText(engine::AddLabel(*this, "", "Verdana14"))
{
    headerText->SetX(4); // above the drawn edge of the feats' boxes
}

void HeroFeatHeaderItem::Init(std::string_view text)
{
    engine::ChangeText(*headerText, text);
}

}
