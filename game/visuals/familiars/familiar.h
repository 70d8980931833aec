#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/node/drawable.h"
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

// A small creature that clicks, levels or drinks for the party. Lent by the pool of FamiliarDisplay; a slot holds and
// places it. Its graphic has an idle sequence and one for a click.
class Familiar : public engine::Drawable
{
public:
    Familiar();
    FamiliarDef& Def() const { return *def; }
    // Set writes the definition's, none: its own looks.
    FamiliarSkinDef* SkinDef() const;
    void SetSkinDef(FamiliarSkinDef* to);

    void Init(QuellaneGameInstance*, FamiliarDef&);
    void Clear();
    void Update(float elapsed);
    void Click(); // the familiar acts
    void Clicked(); // by the player
    bool Clicking() const { return clicking; } // without an animation
    QuellaneGameInstance* GameInstance() const { return party; }

    FamiliarSlot* CurrentSlot() const { return slot; }
    void SetCurrentSlot(FamiliarSlot* to);
    engine::Drawable* Hat() const { return hat; }
    const engine::SkeletalAnimationPieceSequenceData* TryGetCurrentHeadPiece();

private:
    void LoadGraphic();
    void PutOnHats();
    void RealTimeOptionChanged();
    void Idle();
    void ActivateAlternateGraphic();
    void UpdateHatPositions();
    void PlaceSecondHat();

    const Ref<engine::Drawable> graphic;
    Ref<engine::Drawable> hat;
    Ref<engine::Drawable> secondHat; // a smaller one on it, on some days
    FamiliarDef* def = nullptr;
    QuellaneGameInstance* party = nullptr;
    Weak<FamiliarSlot> slot;
    engine::SimpleTimer clickTimer;
    bool clicking = false;
    float seriesLeft = 0; // seconds in which another click of the player counts with the last
    std::int32_t clicksInSeries = 0;
    float alternateGraphicLeft = 0;
    Dictionary<std::int32_t, const engine::SkeletalAnimationPieceSequenceData*> heads; // by sequence
};

}
