#pragma once

#include "engine/display/node/display_tree.h"
#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace engine
{
struct SkeletalAnimationPieceSequenceData;
}

namespace game
{

class Familiar : public engine::Drawable
{
public:
    FamiliarDef& Def() const;
    // Set writes the definition's, none: its own looks.
    FamiliarSkinDef* SkinDef() const;
    void SetSkinDef(FamiliarSkinDef* to);
    void Init(QuellaneGameInstance*, FamiliarDef&);
    void Update(float elapsed);
    void Click();
    bool Clicking() const;
    FamiliarSlot* CurrentSlot() const;
    engine::Drawable* Hat() const;
    const engine::SkeletalAnimationPieceSequenceData* TryGetCurrentHeadPiece();
};

}
