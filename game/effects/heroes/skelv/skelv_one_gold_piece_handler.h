#pragma once

#include "game/effects/core/active_effect_key_handler.h"

namespace game
{

class SkelvOneGoldPieceHandler : public ActiveEffectKeyHandler
{
public:
    bool HasShinyGoldPiece() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;
};

}
