/*
 * 64-bit integers for scripts. Script numbers are only exact up to 2^53, which is not enough for the IDs of characters and
 * items. 64-bit integers are therefore a separate type. They can be equal to each other, but never to a script number.
 *
 *   int64.New(5), int64.New("1234567890123456789"), int64.Number(value), tostring(value), value + 1, value < other
 */
#include <errno.h>
#include <stdio.h>
#include <stdlib.h>
#include <string.h>

#include "gate.h"

typedef struct Whole {
  int64_t bits;
  int kind; /* 0 for a script number. */
} Whole;

static Whole whole(lua_State *L, int index) {
  Box *box = gate_box(L, index);
  if (box && (box->kind == KIND_LONG || box->kind == KIND_ULONG)) return (Whole){*(int64_t *)(box + 1), box->kind};
  double number = luaL_checknumber(L, index);
  luaL_argcheck(L, number >= -9223372036854775808.0 && number < 9223372036854775808.0, index, "out of the 64-bit range");
  return (Whole){(int64_t)number, 0};
}

int64_t gate_whole(lua_State *L, int index) { return whole(L, index).bits; }

static int push(lua_State *L, int64_t bits, int kind) {
  gate_new_value(lua_touserdata(L, lua_upvalueindex(1)), L, kind, &bits, sizeof bits);
  return 1;
}

static int calculate(lua_State *L) {
  Whole a = whole(L, 1), b = whole(L, 2);
  int kind = a.kind > b.kind ? a.kind : b.kind;
  uint64_t x = a.bits, y = b.bits;
  switch (lua_tointeger(L, lua_upvalueindex(2))) {
    case '+': return push(L, x + y, kind);
    case '-': return push(L, x - y, kind);
    case '*': return push(L, x * y, kind);
  }
  if (y == 0) return luaL_error(L, "division by zero");
  int remainder = lua_tointeger(L, lua_upvalueindex(2)) == '%';
  if (kind == KIND_ULONG) return push(L, remainder ? x % y : x / y, kind);
  if (b.bits == -1) return push(L, remainder ? 0 : 0 - x, kind); /* Dividing the lowest value by -1 would overflow. */
  return push(L, remainder ? a.bits % b.bits : a.bits / b.bits, kind);
}

static int negate(lua_State *L) { return push(L, 0 - (uint64_t)whole(L, 1).bits, KIND_LONG); }

/* Compares two 64-bit integers. Comparing one with a script number is an error, so scripts have to convert one of them
   first. */
static int order(lua_State *L) {
  Whole a = whole(L, 1), b = whole(L, 2);
  if (!a.kind || !b.kind) return luaL_error(L, "attempt to compare a 64-bit value with a number");
  int less = a.kind == KIND_ULONG ? (uint64_t)a.bits < (uint64_t)b.bits : a.bits < b.bits;
  lua_pushboolean(L, less || (lua_toboolean(L, lua_upvalueindex(2)) && a.bits == b.bits));
  return 1;
}

static int equal(lua_State *L) {
  lua_pushboolean(L, whole(L, 1).bits == whole(L, 2).bits);
  return 1;
}

static int to_text(lua_State *L) {
  Whole value = whole(L, 1);
  char text[24];
  sprintf(text, value.kind == KIND_ULONG ? "%llu" : "%lld", (unsigned long long)value.bits);
  lua_pushstring(L, text);
  return 1;
}

static int concat(lua_State *L) {
  for (int i = 1; i <= 2; i++) {
    if (lua_type(L, i) != LUA_TUSERDATA) {
      luaL_checkstring(L, i);
      continue;
    }
    luaL_callmeta(L, i, "__tostring");
    lua_replace(L, i);
  }
  lua_concat(L, 2);
  return 1;
}

static int create(lua_State *L) {
  if (lua_type(L, 1) != LUA_TSTRING) return push(L, whole(L, 1).bits, KIND_LONG);
  const char *text = lua_tostring(L, 1);
  char *end;
  errno = 0;
  int64_t bits = strtoll(text, &end, 0);
  if (*end || end == text || errno) return luaL_error(L, "'%s' is not a 64-bit integer", text);
  return push(L, bits, KIND_LONG);
}

static int to_number(lua_State *L) {
  Whole value = whole(L, 1);
  lua_pushnumber(L, value.kind == KIND_ULONG ? (double)(uint64_t)value.bits : (double)value.bits);
  return 1;
}

static void set(lua_State *L, const char *name, lua_CFunction function, int choice) {
  lua_pushvalue(L, lua_upvalueindex(1));
  lua_pushinteger(L, choice);
  lua_pushcclosure(L, function, 2);
  lua_setfield(L, -2, name);
}

int open_long(lua_State *L) { /* Expects the table of metatables by type. */
  lua_newtable(L);
  set(L, "__add", calculate, '+');
  set(L, "__sub", calculate, '-');
  set(L, "__mul", calculate, '*');
  set(L, "__div", calculate, '/');
  set(L, "__mod", calculate, '%');
  set(L, "__unm", negate, 0);
  set(L, "__eq", equal, 0);
  set(L, "__tostring", to_text, 0);
  set(L, "__concat", concat, 0);
  lua_pushvalue(L, lua_upvalueindex(1));
  lua_pushboolean(L, 0);
  lua_pushcclosure(L, order, 2);
  lua_setfield(L, -2, "__lt");
  lua_pushvalue(L, lua_upvalueindex(1));
  lua_pushboolean(L, 1);
  lua_pushcclosure(L, order, 2);
  lua_setfield(L, -2, "__le");
  lua_pushboolean(L, 0);
  lua_setfield(L, -2, "__metatable");
  lua_pushvalue(L, -1);
  lua_rawseti(L, 1, KIND_LONG);
  lua_rawseti(L, 1, KIND_ULONG);

  lua_newtable(L);
  set(L, "New", create, 0);
  set(L, "Number", to_number, 0);
  lua_setfield(L, LUA_GLOBALSINDEX, "int64");
  return 0;
}
