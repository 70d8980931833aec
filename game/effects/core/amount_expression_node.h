#pragma once

#include "game/names.h"

namespace game
{

// A part of an AmountExpressionHandler's formula.
class AmountExpressionNode : public base::Object
{
public:
    virtual Quad GetValue() const = 0;
    virtual void Add() { } // begins to listen to what the value depends on
    virtual void Remove() { }
};

}
