/*
 * Works out the flow through one grid cell. AddInput sums what the neighbours send,
 * CalculateOutFlow then splits the total among the outputs, and CurrentRateClass grades it. A
 * neighbour's OutFlow must be final before it is passed to AddInput.
 */
#include "game/user/features/simulated_tile.h"

#include "game/app/game_settings.h"
#include "game/defs/features/tikkor_piece_def.h"
#include "game/user/features/user_tikkor_handler.h"

namespace game
{

SimulatedTile::SimulatedTile() : def(New<TikkorPieceDef>()) { }

SimulatedTile::SimulatedTile(TikkorPieceDef& piece, std::int32_t x, std::int32_t y)
    : GridX(x),
      GridY(y),
      def(&piece) { }

std::int32_t SimulatedTile::ActiveInputCount() const
{
    return std::int32_t(std::ranges::count(InputDirections, true));
}

bool SimulatedTile::IsOutput() const
{
    return def->PortCount == 1 && def->InputPortsCount() == 1;
}

RateClass SimulatedTile::CurrentRateClass() const
{
    // Tested first, because such a flow would otherwise end as Epic.
    if (InFlow >= 500 && def->Superchargeable && GameSettings::Instance().SuperchargeEnabled)
        return RateClass::Supercharged;
    return InFlow > 4 ? RateClass::Epic
        : InFlow > 3  ? RateClass::Rare
        : InFlow > 2  ? RateClass::Uncommon
        : InFlow > 0  ? RateClass::Common
                      : RateClass::Inactive;
}

void SimulatedTile::CalculateOutFlow()
{
    const std::int32_t inputs = ActiveInputCount();
    CurrentBonus = 0;
    // Two inputs take the first bonus, three the second; counts past the end of the list take the
    // last.
    if (def->IsOneWay() && inputs > 1 && !def->MultiBonuses.empty())
        CurrentBonus = def->MultiBonuses[std::min(std::size_t(inputs) - 2, def->MultiBonuses.size() - 1)];
    // Unless the piece is one-way, each port without incoming flow is an output.
    const std::int32_t outputs = def->PortCount - (def->IsOneWay() ? def->InputPortsCount() : inputs);
    // An InFlow of 6 with Modifier 0.25, bonus 0.25 and two outputs gives 6 * 1.5 / 2 = 4.5 each.
    OutFlow = outputs > 0 ? InFlow * (1 + def->Modifier + CurrentBonus) / float(outputs) : 0;
}

void SimulatedTile::AddInput(const SimulatedTile& from)
{
    const PipeDir side = from.GridX < GridX ? PipeDir::Left
        : from.GridY < GridY                ? PipeDir::Up
        : from.GridX > GridX                ? PipeDir::Right
                                            : PipeDir::Down;
    InFlow += from.OutFlow;
    // With several inputs, the one added last sets the depth.
    BFSDepth = from.BFSDepth + 1;
    InputDirections[std::size_t(side)] = true;
    InputColors[std::size_t(side)] = UserTikkorHandler::GetPipeColor(from.OutFlow);
}

}
