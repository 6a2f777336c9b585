#pragma once
// Applies a macro to each argument: FOR_EACH(M, context, a, b) gives M(context, a) M(context, b)

#define CORE_PARENS ()
#define CORE_EXPAND(...) CORE_EXPAND3(CORE_EXPAND3(CORE_EXPAND3(CORE_EXPAND3(__VA_ARGS__))))
#define CORE_EXPAND3(...) CORE_EXPAND2(CORE_EXPAND2(CORE_EXPAND2(CORE_EXPAND2(__VA_ARGS__))))
#define CORE_EXPAND2(...) CORE_EXPAND1(CORE_EXPAND1(CORE_EXPAND1(CORE_EXPAND1(__VA_ARGS__))))
#define CORE_EXPAND1(...) CORE_EXPAND0(CORE_EXPAND0(CORE_EXPAND0(CORE_EXPAND0(__VA_ARGS__))))
#define CORE_EXPAND0(...) __VA_ARGS__
#define CORE_NEXT(macro, context, first, ...) macro(context, first) __VA_OPT__(CORE_AGAIN CORE_PARENS (macro, context, __VA_ARGS__))
#define CORE_AGAIN() CORE_NEXT
#define FOR_EACH(macro, context, ...) __VA_OPT__(CORE_EXPAND(CORE_NEXT(macro, context, __VA_ARGS__)))

// IF_BRACKETED(x)(then)(otherwise), where x may be (x)
#define CORE_SECOND(a, b, ...) b
#define CORE_IS(...) CORE_SECOND(__VA_ARGS__, 0, )
#define CORE_PROBE(...) ~, 1
#define CORE_JOIN(a, b) CORE_JOIN_(a, b)
#define CORE_JOIN_(a, b) a##b
#define CORE_IF_0(...) CORE_ELSE_0
#define CORE_IF_1(...) __VA_ARGS__ CORE_ELSE_1
#define CORE_ELSE_0(...) __VA_ARGS__
#define CORE_ELSE_1(...)
#define IF_BRACKETED(x) CORE_JOIN(CORE_IF_, CORE_IS(CORE_PROBE x))
#define CORE_STRIP(...) __VA_ARGS__
