/*
 * Runs compiled expressions on a stack machine, whose steps take their operands from the top of
 * the stack and leave their result there. Invoke limits the nesting, provides the stack and passes
 * the steps to Run, which stops at the first failure; Tell then logs it. The parser calls Run,
 * too, without a context, to compute constant parts in advance. The nesting count, the circle flag
 * and the spare contexts are shared by all evaluations.
 */
#include "engine/foundation/mini_expr.h"

#include "base/log.h"
#include "base/number.h"
#include "base/random.h"
#include "base/text.h"

namespace engine
{

namespace
{

// A function of the context may evaluate further expressions. Definitions that refer to each other in a circle would do
// so for ever: at a depth that no sound ones reach, all evaluations that are under way end without a value.
constexpr int mostNested = 50;
int nested = 0;
// Set when the limit is reached. Until the outermost evaluation ends, each further Invoke returns
// nothing at once.
bool inCircle = false;

struct Nested {
    Nested() { ++nested; }
    Nested(const Nested&) = delete;
    ~Nested()
    {
        if (--nested == 0)
            inCircle = false;
    }
};

// Most expressions get by with this room; it lies on the stack of the call.
constexpr std::size_t usualStack = 24;

// Contexts that aren't lent at the moment. There are as many as were ever lent at the same time.
std::vector<MiniContext>& SpareContexts()
{
    static std::vector<MiniContext> spare;
    return spare;
}

const char* NameOf(MiniValue::Type type)
{
    static constexpr const char* names[] = {"nothing", "Double", "Boolean", "String"};
    return names[static_cast<int>(type)];
}

double Smaller(double a, double b)
{
    // NaN on either side gives NaN: if only b is NaN, the comparison is false and b is returned.
    return a < b || std::isnan(a) ? a : b;
}

double Larger(double a, double b)
{
    return a > b || std::isnan(a) ? a : b;
}

}

MiniValue MiniExpr::Invoke(const MiniContext& context) const
{
    if (code.empty() || inCircle)
        return {};
    // With 50 evaluations under way this would be the 51st. None of its steps has run, so the
    // first one serves to remember that the circle was logged.
    if (nested == mostNested) {
        inCircle = true;
        Tell({Failure::Reason::Circle, code.data()});
        return {};
    }
    const Nested running;
    Failure failure;
    // stackSize is the greatest height that the parser counted, so Run can push without checking
    // for room.
    if (stackSize <= usualStack) {
        alignas(MiniValue) std::byte room[usualStack * sizeof(MiniValue)]; // each place is written before it is read
        auto* stack = reinterpret_cast<MiniValue*>(room);
        if (Run(code, &context, stack, failure))
            return stack[0];
    } else {
        std::vector<MiniValue> stack(stackSize);
        if (Run(code, &context, stack.data(), failure))
            return stack[0];
    }
    if (!inCircle) // a circle is in the log already
        Tell(failure);
    return {};
}

// Operands lie on the stack in the order of the text, the last one at top[-1]. After a failure the
// stack holds no usable result.
bool MiniExpr::Run(std::span<const Step> code, const MiniContext* context, MiniValue* stack, Failure& failure)
{
    using Reason = Failure::Reason;
    MiniValue* top = stack; // the next free place
    const Step* step = code.data();

    // Returns false so that callers can record the error and pass it on in one expression. The
    // capture by reference makes it name the current step.
    const auto fail = [&](Reason reason, MiniValue::Type type = MiniValue::Type::None) {
        failure = {reason, step, type};
        return false;
    };
    const auto toNumber = [&](const MiniValue& value, double& number) {
        if (value.type == MiniValue::Type::Number) {
            number = value.number;
            return true;
        }
        const auto converted = value.ConvertToDouble();
        number = converted.value_or(0);
        return converted || fail(Reason::NoNumber, value.GetType());
    };
    const auto toBool = [&](const MiniValue& value, bool& truth) {
        if (value.type == MiniValue::Type::Bool) {
            truth = value.truth;
            return true;
        }
        const auto converted = value.ConvertToBool();
        truth = converted.value_or(false);
        return converted || fail(Reason::NoBool, value.GetType());
    };
    const auto ofOne = [&](auto function) {
        double a;
        if (!toNumber(top[-1], a))
            return false;
        top[-1] = function(a);
        return true;
    };
    // For 5 - 3 the stack holds 5 and 3: a is 5, b is 3, and the result 2 takes the place of the
    // 5.
    const auto ofTwo = [&](auto function) {
        double a, b;
        if (!toNumber(top[-2], a) || !toNumber(top[-1], b))
            return false;
        --top;
        top[-1] = function(a, b);
        return true;
    };

    for (const Step* const end = step + code.size(); step != end; ++step) {
        bool fine = true;
        switch (step->code) {
        case Code::Value:
            *top++ = step->value;
            break;
        case Code::Field:
            if (const MiniValue* field = context ? context->FindField(step->name) : nullptr)
                *top++ = *field;
            else
                fine = fail(Reason::Field);
            break;
        case Code::Call:
            if (const MiniFunc* function = context ? context->FindFunction(step->name) : nullptr) {
                // The arguments already lie side by side, so the function reads them in place. For
                // f(1, 2) top goes back to the 1, which the result then overwrites. Without
                // arguments the result takes a new place.
                top -= step->count;
                *top = (*function)(MiniParamList({top, step->count}));
                ++top;
            } else
                fine = fail(Reason::Function);
            break;
        case Code::And:
        case Code::Or: {
            bool left;
            if (!toBool(top[-1], left))
                return false;
            // For false && x the value false stays, and the skip passes over the right side with
            // its closing AsBool; the loop's own increment then reaches the step behind them. For
            // true && x the left value is dropped and the right side takes its place. Storing left
            // as a bool makes 5 || x true, not 5.
            if (left == (step->code == Code::Or)) { // the left side decides the result
                top[-1] = left;
                step += step->count;
            } else
                --top;
            break;
        }
        case Code::AsBool: {
            // Also ends the right side of && and ||, so that they give a bool whichever side
            // decides.
            bool truth;
            fine = toBool(top[-1], truth);
            top[-1] = truth;
            break;
        }
        case Code::Not: {
            bool truth;
            fine = toBool(top[-1], truth);
            top[-1] = !truth;
            break;
        }
        // Compares the values as they are, whereas the comparisons by size convert both sides to
        // numbers and can fail.
        case Code::Equal:
            --top;
            top[-1] = top[-1] == top[0];
            break;
        case Code::NotEqual:
            --top;
            top[-1] = !(top[-1] == top[0]);
            break;
        case Code::Greater:
            fine = ofTwo([](double a, double b) { return a > b; });
            break;
        case Code::GreaterOrEqual:
            fine = ofTwo([](double a, double b) { return a >= b; });
            break;
        case Code::Less:
            fine = ofTwo([](double a, double b) { return a < b; });
            break;
        case Code::LessOrEqual:
            fine = ofTwo([](double a, double b) { return a <= b; });
            break;
        case Code::Add:
            fine = ofTwo([](double a, double b) { return a + b; });
            break;
        case Code::Subtract:
            fine = ofTwo([](double a, double b) { return a - b; });
            break;
        case Code::Multiply:
            fine = ofTwo([](double a, double b) { return a * b; });
            break;
        case Code::Divide:
            // Division by zero is no error: 1 / 0 is infinity and 0 / 0 is NaN.
            fine = ofTwo([](double a, double b) { return a / b; });
            break;
        case Code::Negate:
            fine = ofOne([](double a) { return -std::abs(a); }); // of a negative number, too: -(-2) is -2
            break;
        case Code::Abs:
            fine = ofOne([](double a) { return std::abs(a); });
            break;
        case Code::Sign:
            // The function can't report an error itself, so it lets NaN through for the check
            // behind it. If the conversion has failed already, its reason is kept.
            if (fine = ofOne([](double a) { return std::isnan(a) ? a : (a > 0) - (a < 0); });
                fine && std::isnan(static_cast<double>(top[-1])))
                fine = fail(Reason::SignOfNaN);
            break;
        case Code::Round:
            fine = ofOne(base::RoundEven);
            break;
        case Code::Ceil:
            fine = ofOne([](double a) { return std::ceil(a); });
            break;
        case Code::Floor:
            fine = ofOne([](double a) { return std::floor(a); });
            break;
        case Code::Sqrt:
            fine = ofOne([](double a) { return std::sqrt(a); });
            break;
        case Code::Sin:
            fine = ofOne([](double a) { return std::sin(a); });
            break;
        case Code::Cos:
            fine = ofOne([](double a) { return std::cos(a); });
            break;
        case Code::Tan:
            fine = ofOne([](double a) { return std::tan(a); });
            break;
        case Code::AsInt:
            fine = ofOne(MiniValue::CutToInt32);
            break;
        case Code::AsFloat:
            fine = ofOne([](double a) { return static_cast<float>(a); });
            break;
        case Code::Pow:
            fine = ofTwo([](double a, double b) { return std::pow(a, b); });
            break;
        case Code::Min:
            fine = ofTwo(Smaller);
            break;
        case Code::Max:
            fine = ofTwo(Larger);
            break;
        case Code::Rand:
            // This leaves failure unfilled. Only the parser runs steps without a context, and it
            // ignores the failure.
            if (!context)
                return false; // each evaluation draws anew
            fine = ofTwo([](double a, double b) {
                return base::EngineRandom().NextFloat(static_cast<float>(a), static_cast<float>(b));
            });
            break;
        case Code::Clamp: {
            double value, low, high;
            if (!toNumber(top[-3], value) || !toNumber(top[-2], low) || !toNumber(top[-1], high))
                return false;
            top -= 2;
            // The upper bound is applied last and wins if the bounds are swapped: clamp(3, 8, 5)
            // is 5.
            top[-1] = Smaller(Larger(value, low), high);
            break;
        }
        case Code::MissingArgument:
            // Fails only when it is reached: in false && pow(2) it is skipped.
            fine = fail(Reason::Argument);
            break;
        }
        if (!fine)
            return false;
    }
    return true;
}

void MiniExpr::Tell(const Failure& failure) const
{
    // The mark belongs to the step of the shared expression, so a second failure there stays
    // silent, even with another context or reason.
    if (std::exchange(failure.step->told, true))
        return;
    using base::Concat;
    std::string message;
    switch (failure.reason) {
    case Failure::Reason::None:
        break;
    case Failure::Reason::Field:
        message = Concat("Error: A field with the id: ", failure.step->name, " was not found in the context.");
        break;
    case Failure::Reason::Function:
        message = Concat("Error: A function with the id: ", failure.step->name, " was not found in the context.");
        break;
    case Failure::Reason::NoNumber:
        message = Concat("Error: Cannot cast ", NameOf(failure.type), " to Double.");
        break;
    case Failure::Reason::NoBool:
        message = Concat("Error: Cannot cast ", NameOf(failure.type), " to Boolean.");
        break;
    case Failure::Reason::SignOfNaN:
        message = "Error: NaN has no sign.";
        break;
    case Failure::Reason::Argument:
        message = "Error: A function has too few arguments.";
        break;
    case Failure::Reason::Circle:
        message = "Error: Expressions evaluate one another in a circle.";
        break;
    }
    base::Log::Warning(Concat("Expression '", originalExpr, "': ", message));
}

MiniExpr::LentContext::LentContext()
{
    std::vector<MiniContext>& spare = SpareContexts();
    // Each nested call takes a context of its own; a new one is used only when none is spare.
    if (!spare.empty()) {
        context = std::move(spare.back());
        spare.pop_back();
    }
}

MiniExpr::LentContext::~LentContext()
{
    // Cleared before it goes back, so that the next user doesn't find fields and functions of this
    // one.
    context.Clear();
    SpareContexts().push_back(std::move(context));
}

}
