/* What a call of the game into its scripts may use: time, memory, and the thread's stack.
 *
 * A call that uses too much is stopped by a hook on every instruction. The hook stays until the outermost call is over, so
 * that a script which catches the error meets it again at once. Scripts that keep to their budget pay nothing: another thread
 * looks at their time (gate_watch), and memory is counted where the interpreter asks for more.
 */
#define _GNU_SOURCE /* pthread_getattr_np, memmem */
#include "gate.h"

#include <pthread.h>
#include <string.h>

#include "lj_obj.h"
#include "lj_dispatch.h"
#include "lj_ir.h"
#include "lj_jit.h"
#include "lj_iropt.h"

enum { GAME_SHARE = 10 }; /* what the game may take below a script, as a multiple of the script's own time */

static const char too_long[] = "the script ran for too long and was stopped";
static const char too_much[] = "the script took too much memory and was stopped";

static void *allocate(void *gate, void *block, size_t old_size, size_t size);

/* Whether a script runs, not the game below one. */
static int in_script(const Gate *gate) { return gate->calls > gate->depth; }

/* A debugger's hook comes back after a stop, unless it was the one that took too long. */
static void restore_hook(const Budget *budget, lua_State *L) { lua_sethook(L, budget->hook, budget->hook_mask, budget->hook_count); }

/* Whether most of the memory was only waiting for its collection. */
static int collect(Budget *budget, lua_State *L) {
  lua_gc(L, LUA_GCCOLLECT, 0);
  return G(L)->gc.total < budget->memory_limit / 4 * 3;
}

static void stop(lua_State *L, lua_Debug *at) {
  (void)at;
  Gate *gate = G(L)->allocd;
  Budget *budget = &gate->budget;
  if (budget->stopped == gate->call && !budget->reason) {
    if (collect(budget, L)) budget->stopped = 0;
    else budget->reason = too_much;
  }
  if (budget->stopped != gate->call) { /* or that call was over before the hook was set */
    restore_hook(budget, L);
    return;
  }
  hook_leave(G(L)); /* the script's own error handler runs below this, and must not escape */
  luaL_error(L, "%s", budget->reason);
}

static void set_stop(Gate *gate, unsigned call, const char *reason) {
  Budget *budget = &gate->budget;
  if (lua_gethook(gate->L) != stop) {
    budget->hook = hook_active(G(gate->L)) ? NULL : lua_gethook(gate->L);
    budget->hook_mask = lua_gethookmask(gate->L);
    budget->hook_count = lua_gethookcount(gate->L);
  }
  budget->reason = reason;
  budget->stopped = call;
  hook_leave(G(gate->L)); /* the script may be in a hook of its own */
  lua_sethook(gate->L, stop, LUA_MASKCOUNT, 1);
}

/* Compiled code passes by hooks. So each piece of it begins by asking for one, and goes back to the interpreter: this is added
   to what the interpreter records at first. Loops over pairs can't begin with anything else; they end by themselves. */
void __real_lj_record_setup(jit_State *J);
void __wrap_lj_record_setup(jit_State *J) {
#define ADD(type, left, right) (lj_ir_set(J, type, left, right), lj_opt_fold(J))
  __real_lj_record_setup(J);
  if (J->state != LJ_TRACE_RECORD) return;
  TRef mask = ADD(IRT(IR_XLOAD, IRT_U8), lj_ir_kptr(J, &J2G(J)->hookmask), IRXLOAD_VOLATILE);
  ADD(IRTGI(IR_EQ), ADD(IRTI(IR_BAND), mask, lj_ir_kint(J, LUA_MASKCOUNT)), lj_ir_kint(J, 0));
#undef ADD
}

/* Time is that of the processor, in milliseconds: a busy or sleeping machine stops no script. */
static int64_t thread_time(const Budget *budget) {
  struct timespec time;
  return clock_gettime(budget->clock, &time) == 0 ? time.tv_sec * INT64_C(1000) + time.tv_nsec / 1000000 : 0;
}

/* Another thread calls this again and again. */
EXPORT void gate_watch(Gate *gate) {
  Budget *budget = &gate->budget;
  int64_t now = thread_time(budget), passed = now - budget->watched_at;
  unsigned call = gate->call;
  budget->watched_at = now;
  if (call != budget->watched) {
    budget->watched = call;
    budget->used = budget->used_below = 0;
  } else if (gate->calls > 0) {
    *(in_script(gate) ? &budget->used : &budget->used_below) += passed;
    if (budget->used > budget->time || budget->used_below > GAME_SHARE * budget->time) set_stop(gate, call, too_long);
  }
}

/* A call is stopped at the limit, and a block far beyond it is refused. Not below the game, where an error ends the process. */
static void *allocate(void *of, void *block, size_t old_size, size_t size) {
  Gate *gate = of;
  Budget *budget = &gate->budget;
  if (size > old_size && in_script(gate)) {
    size_t total = G(gate->L)->gc.total + size - old_size;
    if (total > budget->memory_limit && budget->stopped != gate->call) set_stop(gate, gate->call, NULL);
    if (total > budget->memory_limit + budget->memory / 4) return NULL;
  }
  return budget->allocate(budget->heap, block, old_size, size);
}

EXPORT void gate_set_budget(Gate *gate, int milliseconds, size_t memory) {
  gate->budget.time = milliseconds;
  gate->budget.memory = gate->budget.memory_limit = memory;
}

/* No hook gets into the search for a pattern, which can take for ever: so it asks here itself. */
void gate_check_time(lua_State *L);
void gate_check_time(lua_State *L) {
  const Gate *gate = G(L)->allocd;
  if (gate->budget.stopped == gate->call && gate->budget.reason == too_long) luaL_error(L, "%s", too_long);
}

/* The same for plain texts: the interpreter's own search compares the whole text again at every letter. */
const char *__wrap_lj_str_find(const char *text, const char *part, MSize length, MSize part_length);
const char *__wrap_lj_str_find(const char *text, const char *part, MSize length, MSize part_length) {
  return memmem(text, length, part, part_length);
}

/* After the outermost call. What a stopped one has left in the scripts' tables may stay: the others get as much again, up to
   four times the budget. Where time ran out, the next ones get less, so that a game whose every frame fails can be played. */
void gate_end_stopped(Gate *gate, lua_State *L) {
  enum { LEAST_TIME = 200 };
  Budget *budget = &gate->budget;
  restore_hook(budget, L);
  lua_gc(L, LUA_GCCOLLECT, 0);
  size_t left = G(L)->gc.total;
  budget->memory_limit = left < 3 * budget->memory ? left + budget->memory : 4 * budget->memory;
  if (budget->reason == too_long && budget->time >= 2 * LEAST_TIME) budget->time /= 2;
}

/* The stack: functions of the interpreter that call a script, and coroutines inside each other, take some of the thread's. A
   part is left for the game below, and half of that for error handlers. */
static void check_stack(lua_State *L) {
  static __thread char *end;
  static __thread size_t reserve;
  if (!end) {
    pthread_attr_t attributes;
    void *lowest;
    size_t size;
    if (pthread_getattr_np(pthread_self(), &attributes) != 0) return;
    pthread_attr_getstack(&attributes, &lowest, &size);
    pthread_attr_destroy(&attributes);
    end = lowest;
    reserve = size / 4;
  }
  size_t left = (char *)__builtin_frame_address(0) - end;
  if (left < (L->status == LUA_ERRERR ? reserve / 2 : reserve)) luaL_error(L, "stack overflow");
}

/* The linker leads all calls of lj_vm_call here. */
void __real_lj_vm_call(lua_State *L, TValue *base, int results);
void __wrap_lj_vm_call(lua_State *L, TValue *base, int results) {
  check_stack(L);
  __real_lj_vm_call(L, base, results);
}

static int check_stack_for_script(lua_State *L) {
  check_stack(L);
  return 0;
}

void gate_open_budget(Gate *gate) {
  Budget *budget = &gate->budget;
  pthread_getcpuclockid(pthread_self(), &budget->clock);
  gate_set_budget(gate, 3000, (size_t)256 << 20);
  budget->allocate = lua_getallocf(gate->L, &budget->heap);
  lua_setallocf(gate->L, allocate, gate);
  lua_register(gate->L, "check_stack", check_stack_for_script); /* Base.lua takes it */
}

void gate_close_budget(Gate *gate) { lua_setallocf(gate->L, gate->budget.allocate, gate->budget.heap); }
