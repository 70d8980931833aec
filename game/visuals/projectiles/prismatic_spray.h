#pragma once

#include "game/names.h"
#include "game/visuals/projectiles/channelled_projectile.h"

namespace game
{

// Eight rays in all colours that spread to the right, wherever the target stands.
class PrismaticSpray : public ChannelledProjectile
{
public:
    PrismaticSpray();
    void SetDetails(const Json&) override;

protected:
    void Show() override;
    void Hide() override;
    void UpdateMove(float) override { }
    void Arrived() override;

private:
    struct Ray {
        Ref<SegmentedLine> Line;
        Ref<ParticleSystem> Sparks; // all along it
    };
    std::vector<Ray> rays; // of this flight; none in headless parties
    std::vector<std::string> segments;
};

}
