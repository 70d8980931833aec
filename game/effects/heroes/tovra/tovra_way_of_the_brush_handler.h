#pragma once

#include "game/effects/heroes/tovra/tovra_brush.h"

namespace game
{

// So many painted monsters make a layer, and each layer strengthens him. After the last one each monster counts.
class TovraWayOfTheBrushHandler : public TovraBrush
{
public:
    TovraWayOfTheBrushHandler() : TovraBrush(6220) { }
    void AddPaintedMonsters(std::int32_t) override;

    static std::string GetPaintLayerTable(Hero*);
    static Quad GetAdditionalDamageBonus(Hero*);
    static Quad GetCurrentDamageBonus(Hero*);
    static std::int32_t GetCurrentPaintLayer(Hero*);
    static std::int64_t GetEnemiesForNextPaintLayer(Hero*); // 0: there is none
    static std::int64_t GetNumOfLifetimePaintedMonsters(Hero*);

protected:
    void AddEffect() override;
    Quad Bonus() const override;

private:
    std::vector<std::int32_t> Layers() const; // from how many monsters on
    std::int32_t Layer() const;
    Quad BonusOfLastLayer() const;
    void RememberLayer();
};

}
