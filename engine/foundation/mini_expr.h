#pragma once

#include "base/object.h"
#include "engine/foundation/mini_context.h"

namespace engine
{

// A condition or formula compiled by MiniEval::Compile: "HasTag(`human`) && level >= 50". Immutable and shared by all
// users of the same text.
//
// Evaluation never throws or allocates. Errors, such as unknown names, give a value without type, which reads as 0 and
// false; each is logged once. Main thread only.
class MiniExpr : public base::Object
{
public:
    // False for invalid texts, which evaluate to nothing.
    bool IsValid() const { return !code.empty(); }

    MiniValue Invoke(const MiniContext& context) const;

    // Evaluates with a temporary context. binder(context, id) is called once for each name in the expression and adds
    // the field or function.
    template <class Binder>
    MiniValue InvokeWithPooledContext(const Binder& binder) const
    {
        LentContext lent;
        for (const base::Symbol id : ids)
            binder(lent.context, id);
        return Invoke(lent.context);
    }

    // Names of all fields and functions in the text, in order.
    const base::Set<base::Symbol>& Ids() const { return ids; }
    const std::string& OriginalExpression() const { return originalExpr; }

    // Arguments of each call of that function, in order. Arguments that depend on the context have no type.
    using ParamLists = std::vector<std::vector<MiniValue>>;
    const ParamLists* GetParamsListsForFunctionIdentifier(base::Symbol function) const
    {
        return paramListsByFuncIds.Find(function);
    }

private:
    friend class MiniEval;
    friend class MiniParser;

    enum class Code : std::uint8_t {
        Value,
        Field,
        Call,
        AsBool,
        And,
        Or,
        Greater,
        GreaterOrEqual,
        Less,
        LessOrEqual,
        Equal,
        NotEqual,
        Add,
        Subtract,
        Multiply,
        Divide,
        Negate,
        Not,
        Abs,
        Sign,
        Round,
        Ceil,
        Floor,
        Sqrt,
        Sin,
        Cos,
        Tan,
        Pow,
        Min,
        Max,
        Rand,
        Clamp,
        AsInt,
        AsFloat,
        MissingArgument
    };

    // An instruction for the stack machine.
    struct Step {
        Code code;
        mutable bool told = false; // the error was logged
        std::uint32_t count = 0; // number of arguments, or of instructions that And and Or may skip
        base::Symbol name = {}; // name of the field or function
        MiniValue value = {}; // a constant
    };

    struct Failure {
        enum class Reason : std::uint8_t { None, Field, Function, NoNumber, NoBool, SignOfNaN, Argument, Circle };
        Reason reason = Reason::None;
        const Step* step = nullptr;
        MiniValue::Type type = MiniValue::Type::None; // type of a value that can't be converted
    };

    // A context lent by InvokeWithPooledContext. Calls may be nested.
    struct LentContext {
        LentContext();
        LentContext(const LentContext&) = delete;
        ~LentContext();
        MiniContext context;
    };

    // Leaves the result at the bottom of the stack. Without a context all names are errors.
    static bool Run(std::span<const Step> code, const MiniContext* context, MiniValue* stack, Failure& failure);
    void Tell(const Failure& failure) const;

    std::vector<Step> code;
    std::uint32_t stackSize = 0;
    base::Set<base::Symbol> ids;
    base::Dictionary<base::Symbol, ParamLists> paramListsByFuncIds;
    std::string originalExpr;
};

}
