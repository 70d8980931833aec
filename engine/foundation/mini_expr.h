#pragma once

#include "base/object.h"
#include "engine/foundation/mini_context.h"

namespace engine
{

// A condition or formula of the definitions, compiled by MiniEval::Compile: "HasTag(`human`) && level >= 50". It
// never changes, and all who use the same text share it.
//
// Evaluating never throws and allocates nothing. What fails (an unknown name, a text that is no number) yields a value
// of no type, which reads as 0 and false; the log hears of each such place once. Main thread only.
class MiniExpr : public base::Object
{
public:
    // False for a text that no one can read; it then yields nothing at all.
    bool IsValid() const { return !code.empty(); }

    MiniValue Invoke(const MiniContext& context) const;

    // With a context that is lent for the call: binder(context, id) puts in what the expression needs, and is asked
    // once for each name, be it a field or a function.
    template <class Binder>
    MiniValue InvokeWithPooledContext(const Binder& binder) const
    {
        LentContext lent;
        for (const base::Symbol id : ids)
            binder(lent.context, id);
        return Invoke(lent.context);
    }

    // Every field and function that the text names, also where it is never read, in the order of the text.
    const base::Set<base::Symbol>& Ids() const { return ids; }
    const std::string& OriginalExpression() const { return originalExpr; }

    // The arguments of each call of that function, in the order of the text; none when there is no call. An argument
    // that depends on the context has no type here.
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

    // One step of the evaluation, which works on a stack of values.
    struct Step {
        Code code;
        mutable bool told = false; // the log has heard that it fails
        std::uint32_t count = 0; // arguments of a call; steps that And and Or may leave out
        base::Symbol name = {}; // of a field or function
        MiniValue value = {}; // a constant
    };

    struct Failure {
        enum class Reason : std::uint8_t { None, Field, Function, NoNumber, NoBool, SignOfNaN, Argument, Circle };
        Reason reason = Reason::None;
        const Step* step = nullptr;
        MiniValue::Type type = MiniValue::Type::None; // of the value that doesn't convert
    };

    // One of those that InvokeWithPooledContext lends. Calls may nest.
    struct LentContext {
        LentContext();
        LentContext(const LentContext&) = delete;
        ~LentContext();
        MiniContext context;
    };

    // The result stands at the bottom of the stack. Without a context all names fail.
    static bool Run(std::span<const Step> code, const MiniContext* context, MiniValue* stack, Failure& failure);
    void Tell(const Failure& failure) const;

    std::vector<Step> code;
    std::uint32_t stackSize = 0;
    base::Set<base::Symbol> ids;
    base::Dictionary<base::Symbol, ParamLists> paramListsByFuncIds;
    std::string originalExpr;
};

}
