/*
 * The preprocessor can't loop or branch, so FOR_EACH repeats by having its result read again and
 * again, and IF_BRACKETED chooses by pasting a 0 or 1 onto a macro name.
 */
#pragma once
// Applies a macro to each argument: FOR_EACH(M, context, a, b) gives M(context, a) M(context, b)

#define CORE_PARENS ()
// Each expansion reads the whole result again, so it takes eight arguments at once. Up to 248 fit.
#define CORE_EXPAND(...) CORE_EXPAND1(CORE_EXPAND1(CORE_EXPAND1(CORE_EXPAND1(CORE_EXPAND1(__VA_ARGS__)))))
#define CORE_EXPAND1(...) CORE_EXPAND0(CORE_EXPAND0(CORE_EXPAND0(CORE_EXPAND0(CORE_EXPAND0(__VA_ARGS__)))))
#define CORE_EXPAND0(...) __VA_ARGS__
#define CORE_EACH1(macro, context, first, ...) macro(context, first) __VA_OPT__(CORE_EACH2(macro, context, __VA_ARGS__))
#define CORE_EACH2(macro, context, first, ...) macro(context, first) __VA_OPT__(CORE_EACH3(macro, context, __VA_ARGS__))
#define CORE_EACH3(macro, context, first, ...) macro(context, first) __VA_OPT__(CORE_EACH4(macro, context, __VA_ARGS__))
#define CORE_EACH4(macro, context, first, ...) macro(context, first) __VA_OPT__(CORE_EACH5(macro, context, __VA_ARGS__))
#define CORE_EACH5(macro, context, first, ...) macro(context, first) __VA_OPT__(CORE_EACH6(macro, context, __VA_ARGS__))
#define CORE_EACH6(macro, context, first, ...) macro(context, first) __VA_OPT__(CORE_EACH7(macro, context, __VA_ARGS__))
#define CORE_EACH7(macro, context, first, ...) macro(context, first) __VA_OPT__(CORE_EACH8(macro, context, __VA_ARGS__))
// A macro isn't expanded within itself. Keeping CORE_AGAIN apart from its brackets puts the call
// off until the next reading, when CORE_EACH1 is free again.
#define CORE_EACH8(macro, context, first, ...)                                                                                   \
    macro(context, first) __VA_OPT__(CORE_AGAIN CORE_PARENS(macro, context, __VA_ARGS__))
#define CORE_AGAIN() CORE_EACH1
// Without arguments nothing comes out at all.
#define FOR_EACH(macro, context, ...) __VA_OPT__(CORE_EXPAND(CORE_EACH1(macro, context, __VA_ARGS__)))

// IF_BRACKETED(x)(then)(otherwise), where x may be (x)
#define CORE_SECOND(a, b, ...) b
// For (int) the probe becomes "~, 1", so the second argument is 1. For int it stays unexpanded,
// and the added 0 is second.
#define CORE_IS(...) CORE_SECOND(__VA_ARGS__, 0, )
#define CORE_PROBE(...) ~, 1
// The detour expands the arguments before ## joins them.
#define CORE_JOIN(a, b) CORE_JOIN_(a, b)
#define CORE_JOIN_(a, b) a##b
// Drops the first branch and leaves CORE_ELSE_0 to take the second; CORE_IF_1 does the reverse.
#define CORE_IF_0(...) CORE_ELSE_0
#define CORE_IF_1(...) __VA_ARGS__ CORE_ELSE_1
#define CORE_ELSE_0(...) __VA_ARGS__
#define CORE_ELSE_1(...)
#define IF_BRACKETED(x) CORE_JOIN(CORE_IF_, CORE_IS(CORE_PROBE x))
#define CORE_STRIP(...) __VA_ARGS__
