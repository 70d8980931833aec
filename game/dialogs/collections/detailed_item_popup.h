#pragma once

#include "engine/ui/dialogs/dialog.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class SimpleSquare;

// A skin, a monster or a familiar, large and moving.
class DetailedItemPopup : public engine::Dialog
{
public:
    explicit DetailedItemPopup(engine::Drawable* parentClip);
    void Show(HeroSkinDef& skin);
    void Show(MonsterDef& monster);
    void Show(FamiliarDef& familiar);

private:
    void Show(std::string_view title, std::int32_t graphicID, std::int32_t sequence, float largest);
    void Layout();
    void Close() { Hide(); }

    Ref<SimpleSquare> background;
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> picture;
    Ref<engine::DrawableButton> closeButton;
    float largestScale = 1;
    bool isMirrored = false; // monsters look to the left
};

}
