/* The interface between the game and its scripts. See gate.c. */
#ifndef GATE_H
#define GATE_H

#include <stdint.h>
#include <time.h>
#include "lauxlib.h"
#include "lua.h"

#define EXPORT __attribute__((visibility("default")))

/* The header of all userdata created by this library. The seal is a random value per process. It prevents userdata of other
   libraries from being mistaken for one of these, even if a script changes metatables. */
typedef struct Box {
  uint64_t seal;
  int32_t kind;   /* Number of the bound class. */
  int32_t handle; /* Handle of a game object, or 0 if the value itself follows. */
} Box;

/* The limits of a call into scripts and what it has used. See budget.c. */
typedef struct Budget {
  int64_t time; /* In milliseconds. */
  int64_t used;
  int64_t used_below; /* Time used by game functions that the script called. */
  size_t memory;       /* In bytes. */
  size_t memory_limit; /* For all scripts together. */
  unsigned watched;    /* The call whose time is being measured. */
  int64_t watched_at;
  clockid_t clock;
  volatile unsigned stopped; /* The call that exceeded its limits. */
  const char *reason;        /* NULL until a garbage collection shows that too much memory is really in use. */
  lua_Hook hook; /* The hook that was replaced to stop the script. */
  int hook_mask;
  int hook_count;
  lua_Alloc allocate; /* The interpreter's own allocator. */
  void *heap;
} Budget;

/* One script state, as used by the game. */
typedef struct Gate {
  lua_State *L;
  int id;               /* The state's number in the game. */
  volatile int depth;   /* Number of active calls from scripts into the game. */
  int objects; /* Registry references. This one is a weak table from handles to userdata. */
  int classes; /* Metatables, keyed by class number. */
  int on_error;
  int find;
  int read;
  int write;
  int shape; /* Creates the lookup tables of a class, see Base.lua. */
  int *dropped;
  int dropped_count;
  int dropped_room;
  volatile int calls;     /* Number of active calls from the game into scripts. */
  volatile unsigned call; /* Number of the current outermost call. */
  Budget budget;
} Gate;

extern uint64_t gate_seal;

/* The numbers of the built-in types. Bound classes follow. They must match the numbers in ScriptCatalog.cs. */
enum { KIND_OBJECT = 1, KIND_LONG = 2, KIND_ULONG = 3 };

Box *gate_box(lua_State *L, int index);
Box *gate_new_value(Gate *gate, lua_State *L, int kind, const void *value, size_t size);

/* Returns the bits of a 64-bit value, or a script number truncated to an integer. */
int64_t gate_whole(lua_State *L, int index);

void gate_open_budget(Gate *gate);
void gate_close_budget(Gate *gate);
void gate_end_stopped(Gate *gate, lua_State *L);

int open_long(lua_State *L);     /* Fills the metatables of both 64-bit types (long.c). */
int open_protocol(lua_State *L); /* Opens the module "protocol" (protocol.c). */

#endif
