#pragma once

#include "engine/display/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Monsters may drop one shiny gold piece. While Skelv has it the effect's "buff_upgrades" is on; he may lose it when he
// strikes with his sword or is shot from his cannon. The party remembers whether he has it.
class SkelvOneGoldPieceHandler : public BaseActiveEffectKeyHandler
{
public:
    static SkelvOneGoldPieceHandler* Of(Hero*); // also while he is benched or dead; or none
    static bool GetHasOneGoldPiece(Hero*);
    static double GetUltLossChance(Hero*); // 0 to 1
    bool HasShinyGoldPiece() const { return piece == Piece::PickedUp; }
    static Event<void(ActiveCampaignData&, Hero&, bool has)>& OnGoldPieceChanged() // in any party
    {
        static Event<void(ActiveCampaignData&, Hero&, bool)> event;
        return event;
    }
    void CannonLaunched(); // for his ultimate

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    enum class Piece { Lost, Dropped, PickedUp };

    void SetPiece(Piece);
    void PieceChanged();
    static void Remember(QuellaneGameInstance&, bool has);
    void MonsterKilled(ActiveCampaignData&, Monster&);
    // The ability may have ended since the piece dropped, or begun anew, also in another party.
    static void PickUp(QuellaneGameInstance&, Hero*);
    void AttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void PerhapsLose(double chance);
    void ShowLoss();
    void HideLoss();
    double UltLossChance() const;

    Piece piece = Piece::Lost;
    engine::SimpleTimer afterLoss;
    Weak<engine::Drawable> lost; // the piece while it falls
};

}
