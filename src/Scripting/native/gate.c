/*
 * The interface between the game and its scripts.
 *
 * A script error unwinds the stack with a long jump, and a jump across a managed frame ends the process. Everything here
 * that can raise an error therefore runs either below a script (member, drop) or in a protected call. Functions that the
 * game calls directly only push and read values.
 */
#include "gate.h"

#include <stdlib.h>
#include <string.h>
#include <sys/random.h>

#include "lj_obj.h"
#include "lualib.h"

enum {
  MAX_DEPTH = 150, /* Maximum depth of calls between game and scripts. Each takes a few KB of the thread's stack. */
  ROOM = 64,       /* Stack slots that a game function can use without checking. */
};

/* Runs a member of a bound class. Returns the number of results, or -1 with the error message on top of the stack. */
typedef int (*Dispatch)(lua_State *L, int state, int member);

static Dispatch dispatch;
uint64_t gate_seal;

int luaopen_cjson(lua_State *L);
int luaopen_cjson_safe(lua_State *L);
int luaopen_socket_core(lua_State *L);
int luaopen_mime_core(lua_State *L);

/* Makes room for n more values. Growing the stack can raise an error, so this runs in a protected call. */
static int grow(lua_State *L) {
  luaL_checkstack(L, *(int *)lua_touserdata(L, 1), "too many values");
  return 0;
}

EXPORT int gate_room(lua_State *L, int n) {
  return (char *)mref(L->maxstack, TValue) - (char *)L->top >= (ptrdiff_t)(n * sizeof(TValue)) || lua_cpcall(L, grow, &n) == 0 ||
         (lua_pop(L, 1), 0);
}

/* Objects and values */

Box *gate_box(lua_State *L, int index) {
  Box *box = lua_type(L, index) == LUA_TUSERDATA ? lua_touserdata(L, index) : NULL;
  return box && lua_objlen(L, index) >= sizeof(Box) && box->seal == gate_seal ? box : NULL;
}

static void set_class(Gate *gate, lua_State *L, int kind) {
  lua_rawgeti(L, LUA_REGISTRYINDEX, gate->classes);
  lua_rawgeti(L, -1, kind);
  if (lua_isnil(L, -1)) {
    lua_pop(L, 1);
    lua_rawgeti(L, -1, KIND_OBJECT);
  }
  lua_setmetatable(L, -3);
  lua_pop(L, 1);
}

Box *gate_new_value(Gate *gate, lua_State *L, int kind, const void *value, size_t size) {
  Box *box = lua_newuserdata(L, sizeof(Box) + size);
  box->seal = gate_seal;
  box->kind = kind;
  box->handle = 0;
  memcpy(box + 1, value, size);
  set_class(gate, L, kind);
  return box;
}

EXPORT void gate_push_value(Gate *gate, lua_State *L, int kind, const void *value, int size) {
  gate_new_value(gate, L, kind, value, size);
}

/* Pushes the userdata of an object. Returns 1 if a new userdata was created. The game counts these for each handle. */
EXPORT int gate_push_object(Gate *gate, lua_State *L, int kind, int handle) {
  lua_rawgeti(L, LUA_REGISTRYINDEX, gate->objects);
  lua_rawgeti(L, -1, handle);
  int made = lua_isnil(L, -1);
  if (made) {
    lua_pop(L, 1);
    Box *box = gate_new_value(gate, L, kind, NULL, 0);
    box->handle = handle;
    lua_pushvalue(L, -1);
    lua_rawseti(L, -3, handle);
  }
  lua_remove(L, -2);
  return made;
}

/* Returns the box at an index, or NULL. If the box has no object handle, its value follows it in memory. */
EXPORT Box *gate_peek(lua_State *L, int index) { return gate_box(L, index); }

EXPORT int gate_number(lua_State *L, int index, double *number) {
  int type = lua_type(L, index);
  if (type == LUA_TNUMBER || (type == LUA_TSTRING && lua_isnumber(L, index))) {
    *number = lua_tonumber(L, index);
    return 1;
  }
  Box *box = type == LUA_TUSERDATA ? gate_box(L, index) : NULL;
  if (!box || (box->kind != KIND_LONG && box->kind != KIND_ULONG)) return 0;
  *number = box->kind == KIND_LONG ? (double)*(int64_t *)(box + 1) : (double)*(uint64_t *)(box + 1);
  return 1;
}

/* The garbage collector can call this at any time, so it only stores the handle. The game releases the object once per
   frame. */
static int drop(lua_State *L) {
  Gate *gate = lua_touserdata(L, lua_upvalueindex(1));
  Box *box = gate_box(L, 1);
  if (!box || !box->handle) return 0;
  if (gate->dropped_count == gate->dropped_room) {
    int room = gate->dropped_room ? gate->dropped_room * 2 : 256;
    int *grown = realloc(gate->dropped, room * sizeof(int));
    if (!grown) return 0;
    gate->dropped = grown;
    gate->dropped_room = room;
  }
  gate->dropped[gate->dropped_count++] = box->handle;
  box->handle = 0;
  return 0;
}

EXPORT int gate_take_dropped(Gate *gate, const int **handles) {
  int count = gate->dropped_count;
  *handles = gate->dropped;
  gate->dropped_count = 0;
  return count;
}

/* From scripts to the game */

static int member(lua_State *L) {
  Gate *gate = lua_touserdata(L, lua_upvalueindex(1));
  luaL_checkstack(L, ROOM, "too many arguments");
  if (gate->depth >= MAX_DEPTH) return luaL_error(L, "too many nested calls between game and scripts");
  gate->depth++;
  int results = dispatch(L, gate->id, (int)lua_tointeger(L, lua_upvalueindex(2)));
  gate->depth--;
  if (results >= 0) return results;
  luaL_where(L, 1);
  lua_insert(L, -2);
  lua_concat(L, 2);
  return lua_error(L);
}

typedef struct ClassText {
  int kind;
  int base;
  const char *name;    /* "Games.Scene.ActiveScene" */
  const char *members; /* For each member, a letter for its type and its name, ending with a zero byte. See bind_class. */
  int length;
} ClassText;

/* Pushes the table at a dotted path from the globals, creating missing tables. Dots inside <...> are part of the name. */
static void make_path(lua_State *L, const char *path) {
  lua_pushvalue(L, LUA_GLOBALSINDEX);
  while (*path) {
    const char *end = path;
    for (int inner = 0; *end && (*end != '.' || inner); end++) inner += *end == '<' ? 1 : *end == '>' ? -1 : 0;
    lua_pushlstring(L, path, end - path);
    lua_pushvalue(L, -1);
    lua_rawget(L, -3);
    if (!lua_istable(L, -1)) {
      lua_pop(L, 1);
      lua_newtable(L);
      lua_pushvalue(L, -2);
      lua_pushvalue(L, -2);
      lua_rawset(L, -5);
    }
    lua_replace(L, -3);
    lua_pop(L, 1);
    path = *end ? end + 1 : end;
  }
}

static int bind_class(lua_State *L) {
  Gate *gate = lua_touserdata(L, lua_upvalueindex(1));
  const ClassText *text = lua_touserdata(L, 1);
  luaL_checkstack(L, ROOM, NULL);
  lua_settop(L, 0);
  lua_rawgeti(L, LUA_REGISTRYINDEX, gate->shape);
  make_path(L, text->name);
  int sorts[128] = {['m'] = lua_gettop(L)}; /* Stack index of the table for each type of member. */
  for (const char *sort = "gsGSo"; *sort; sort++) {
    lua_newtable(L);
    sorts[(int)*sort] = lua_gettop(L);
  }
  int number = 0;
  for (const char *at = text->members, *end = at + text->length; at < end; number++) {
    int sort = sorts[*at++ & 127];
    size_t length = strlen(at);
    if (sort) {
      lua_pushlstring(L, at, length);
      lua_pushlightuserdata(L, gate);
      lua_pushinteger(L, (lua_Integer)text->kind << 12 | number);
      lua_pushcclosure(L, member, 2);
      lua_rawset(L, sort);
    }
    at += length + 1;
  }
  lua_pushlightuserdata(L, gate);
  lua_pushcclosure(L, drop, 1);
  lua_pushinteger(L, text->kind);
  lua_pushinteger(L, text->base);
  lua_pushstring(L, text->name);
  lua_call(L, lua_gettop(L) - 1, 1);
  lua_rawgeti(L, LUA_REGISTRYINDEX, gate->classes);
  lua_insert(L, -2);
  lua_rawseti(L, -2, text->kind);
  return 0;
}

/* Binds enumerations and constants. Each value has the form "name=number" and ends with a zero byte. */
static int bind_numbers(lua_State *L) {
  const ClassText *text = lua_touserdata(L, 1);
  lua_settop(L, 0);
  make_path(L, text->name);
  for (const char *at = text->members, *end = at + text->length; at < end; at += strlen(at) + 1) {
    const char *equals = strchr(at, '=');
    lua_pushlstring(L, at, equals - at);
    lua_pushnumber(L, strtod(equals + 1, NULL));
    lua_rawset(L, 1);
  }
  return 0;
}

/* From the game to scripts */

static int on_error(lua_State *L) {
  if (!lua_isstring(L, 1) && !luaL_callmeta(L, 1, "__tostring")) lua_pushfstring(L, "(error object is a %s value)", luaL_typename(L, 1));
  luaL_traceback(L, L, lua_tostring(L, -1), 1);
  return 1;
}

static int find(lua_State *L) {
  const char *path = luaL_checkstring(L, 1);
  lua_pushvalue(L, LUA_GLOBALSINDEX);
  while (path) {
    if (!lua_istable(L, -1) && !lua_isuserdata(L, -1)) return 0;
    const char *dot = strchr(path, '.');
    lua_pushlstring(L, path, dot ? (size_t)(dot - path) : strlen(path));
    lua_gettable(L, -2);
    path = dot ? dot + 1 : NULL;
  }
  return 1;
}

static int read_field(lua_State *L) {
  lua_gettable(L, 1);
  return 1;
}

static int write_field(lua_State *L) {
  lua_settable(L, 1);
  return 0;
}

/* Starts a protected call by pushing the error handler and the referenced function. Returns the handler's index, or 0 if the
   stack is full. */
EXPORT int gate_begin(Gate *gate, lua_State *L, int reference) {
  if (!gate_room(L, ROOM)) return 0;
  lua_rawgeti(L, LUA_REGISTRYINDEX, gate->on_error);
  lua_rawgeti(L, LUA_REGISTRYINDEX, reference);
  return lua_gettop(L) - 1;
}

/* Runs a started call. Everything above the function is an argument. */
EXPORT int gate_call(Gate *gate, lua_State *L, int handler, int results) {
  if (gate->calls++ == 0) gate->call++;
  int result = lua_pcall(L, lua_gettop(L) - handler - 1, results, handler);
  if (--gate->calls == 0 && gate->budget.stopped == gate->call) gate_end_stopped(gate, L);
  return result;
}

EXPORT int gate_reference(lua_State *L, int index) {
  lua_pushvalue(L, index);
  return luaL_ref(L, LUA_REGISTRYINDEX);
}

EXPORT void gate_release(lua_State *L, int reference) { luaL_unref(L, LUA_REGISTRYINDEX, reference); }

/* Only loads source code, because compiled bytecode could access any memory. */
EXPORT int gate_load(lua_State *L, const char *text, size_t length, const char *name) {
  return luaL_loadbufferx(L, text, length, name, "t");
}

/* Opening and closing */

static int refer(lua_State *L) { return luaL_ref(L, LUA_REGISTRYINDEX); }

static int refer_function(Gate *gate, lua_CFunction function) {
  lua_pushlightuserdata(gate->L, gate);
  lua_pushcclosure(gate->L, function, 1);
  return refer(gate->L);
}

static void open_library(lua_State *L, const char *name, lua_CFunction open) {
  lua_pushcfunction(L, open);
  lua_pushstring(L, name);
  lua_call(L, 1, 0);
}

static void open_module(Gate *gate, lua_State *L, const char *name, lua_CFunction open) {
  lua_getfield(L, LUA_REGISTRYINDEX, "_LOADED");
  lua_pushlightuserdata(L, gate);
  lua_pushcclosure(L, open, 1);
  lua_call(L, 0, 1);
  lua_setfield(L, -2, name);
  lua_pop(L, 1);
}

static int open_all(lua_State *L) {
  Gate *gate = lua_touserdata(L, 1);
  lua_settop(L, 0);
  open_library(L, "", luaopen_base);
  open_library(L, LUA_LOADLIBNAME, luaopen_package);
  open_library(L, LUA_TABLIBNAME, luaopen_table);
  open_library(L, LUA_STRLIBNAME, luaopen_string);
  open_library(L, LUA_MATHLIBNAME, luaopen_math);
  open_library(L, LUA_OSLIBNAME, luaopen_os);
  open_library(L, LUA_DBLIBNAME, luaopen_debug);
  open_library(L, LUA_BITLIBNAME, luaopen_bit);
  open_library(L, LUA_JITLIBNAME, luaopen_jit);

  lua_newtable(L);
  lua_newtable(L);
  lua_pushliteral(L, "v");
  lua_setfield(L, -2, "__mode");
  lua_setmetatable(L, -2);
  gate->objects = refer(L);
  lua_newtable(L);
  gate->classes = refer(L);
  gate->on_error = refer_function(gate, on_error);
  gate->find = refer_function(gate, find);
  gate->read = refer_function(gate, read_field);
  gate->write = refer_function(gate, write_field);

  lua_rawgeti(L, LUA_REGISTRYINDEX, gate->classes);
  lua_pushlightuserdata(L, gate);
  lua_pushcclosure(L, open_long, 1);
  lua_pushvalue(L, -2);
  lua_call(L, 1, 0);
  open_module(gate, L, "cjson", luaopen_cjson);
  open_module(gate, L, "cjson.safe", luaopen_cjson_safe);
  open_module(gate, L, "protocol", open_protocol);
  return 0;
}

static int open_sockets(lua_State *L) {
  Gate *gate = lua_touserdata(L, 1);
  open_module(gate, L, "socket.core", luaopen_socket_core);
  open_module(gate, L, "mime.core", luaopen_mime_core);
  return 0;
}

/* Returns NULL if there is not enough memory. */
EXPORT Gate *gate_open(int id, Dispatch to) {
  if (!gate_seal && getrandom(&gate_seal, sizeof gate_seal, 0) != sizeof gate_seal) return NULL;
  dispatch = to;
  Gate *gate = calloc(1, sizeof(Gate));
  if (!gate) return NULL;
  gate->id = id;
  gate->L = luaL_newstate();
  if (gate->L && lua_cpcall(gate->L, open_all, gate) == 0) {
    gate_open_budget(gate);
    return gate;
  }
  if (gate->L) lua_close(gate->L);
  free(gate);
  return NULL;
}

EXPORT int gate_open_sockets(Gate *gate) { return lua_cpcall(gate->L, open_sockets, gate); }

/* Stores the function that creates the lookup tables of a class. It must be on top of the stack. */
EXPORT void gate_set_shape(Gate *gate) { gate->shape = refer(gate->L); }

EXPORT int gate_bind(Gate *gate, const ClassText *text, int numbers) {
  lua_State *L = gate->L;
  if (!gate_room(L, ROOM)) return -1;
  lua_pushlightuserdata(L, gate);
  lua_pushcclosure(L, numbers ? bind_numbers : bind_class, 1);
  lua_pushlightuserdata(L, (void *)text);
  return lua_pcall(L, 1, 0, 0);
}

EXPORT void gate_close(Gate *gate) {
  gate_close_budget(gate);
  lua_close(gate->L);
  free(gate->dropped);
  free(gate);
}
