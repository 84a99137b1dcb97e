// FOR_EACH(WITH, data, a, b, c) gives WITH(data, a) WITH(data, b) WITH(data, c), for up to 340
// entries. An entry may stand in brackets.
#pragma once

#define FOR_EACH_SCAN(...) \
  FOR_EACH_SCAN3(FOR_EACH_SCAN3(FOR_EACH_SCAN3(FOR_EACH_SCAN3(__VA_ARGS__))))
#define FOR_EACH_SCAN3(...) \
  FOR_EACH_SCAN2(FOR_EACH_SCAN2(FOR_EACH_SCAN2(FOR_EACH_SCAN2(__VA_ARGS__))))
#define FOR_EACH_SCAN2(...) \
  FOR_EACH_SCAN1(FOR_EACH_SCAN1(FOR_EACH_SCAN1(FOR_EACH_SCAN1(__VA_ARGS__))))
#define FOR_EACH_SCAN1(...) \
  FOR_EACH_SCAN0(FOR_EACH_SCAN0(FOR_EACH_SCAN0(FOR_EACH_SCAN0(__VA_ARGS__))))
#define FOR_EACH_SCAN0(...) __VA_ARGS__
#define FOR_EACH_BRACKETS ()

#define FOR_EACH(WITH, data, ...) __VA_OPT__(FOR_EACH_SCAN(FOR_EACH_STEP(WITH, data, __VA_ARGS__)))
#define FOR_EACH_STEP(WITH, data, entry, ...) \
  WITH(data, entry)                           \
  __VA_OPT__(FOR_EACH_AGAIN FOR_EACH_BRACKETS(WITH, data, __VA_ARGS__))
#define FOR_EACH_AGAIN() FOR_EACH_STEP
