/* The gate between the game and its scripts. See gate.c. */
#ifndef GATE_H
#define GATE_H

#include <stdint.h>
#include <time.h>
#include "lauxlib.h"
#include "lua.h"

#define EXPORT __attribute__((visibility("default")))

/* What every userdata of ours begins with. The seal is random for each process, so that memory of another
   library's userdata is never taken for one of ours, whatever a script does to metatables. */
typedef struct Box {
  uint64_t seal;
  int32_t kind;   /* number of the bound class */
  int32_t handle; /* an object of the game; 0 when the value itself follows */
} Box;

/* What a call into the scripts may use; see budget.c. */
typedef struct Budget {
  int64_t time; /* milliseconds */
  int64_t used;
  int64_t used_below; /* by the game, for the script */
  size_t memory;       /* bytes */
  size_t memory_limit; /* of all that scripts hold */
  unsigned watched;    /* the call whose time is counted */
  int64_t watched_at;
  clockid_t clock;
  volatile unsigned stopped; /* the call that has used too much */
  const char *reason;        /* none yet when its memory may be garbage */
  lua_Hook hook; /* what a stop has replaced */
  int hook_mask;
  int hook_count;
  lua_Alloc allocate; /* the interpreter's own */
  void *heap;
} Budget;

/* One script state, as the game holds it. */
typedef struct Gate {
  lua_State *L;
  int id;               /* the game's number for this state */
  volatile int depth;   /* calls from scripts into the game that are under way */
  int objects; /* registry references: handle -> userdata, weak */
  int classes; /* kind -> metatable */
  int on_error;
  int find;
  int read;
  int write;
  int shape; /* builds the look-ups of one class, see Base.lua */
  int *dropped;
  int dropped_count;
  int dropped_room;
  volatile int calls;     /* from the game into scripts that are under way */
  volatile unsigned call; /* number of the outermost one */
  Budget budget;
} Gate;

extern uint64_t gate_seal;

/* The fixed kinds; bound classes follow. The game counts them the same way. */
enum { KIND_OBJECT = 1, KIND_LONG = 2, KIND_ULONG = 3 };

Box *gate_box(lua_State *L, int index);
Box *gate_new_value(Gate *gate, lua_State *L, int kind, const void *value, size_t size);

/* The bits of a 64-bit value, or a plain number cut to a whole one. */
int64_t gate_whole(lua_State *L, int index);

void gate_open_budget(Gate *gate);
void gate_close_budget(Gate *gate);
void gate_end_stopped(Gate *gate, lua_State *L);

int open_long(lua_State *L);     /* long.c: fills the metatables of both 64-bit kinds */
int open_protocol(lua_State *L); /* protocol.c */

#endif
