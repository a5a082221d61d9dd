/*
 * Limits the time, memory and stack that a call from the game into its scripts can use.
 *
 * A call that exceeds its limits is stopped by a hook that runs on every instruction. The hook stays active until the
 * outermost call ends, so a script that catches the error is stopped again immediately. Scripts within their limits are not
 * slowed down, because another thread measures their time (gate_watch) and memory is only counted when the interpreter
 * allocates it.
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

enum { GAME_SHARE = 10 }; /* CPU time for game functions called by a script, as a multiple of the script's own limit. */

static const char too_long[] = "the script ran for too long and was stopped";
static const char too_much[] = "the script used too much memory and was stopped";

static void *allocate(void *gate, void *block, size_t old_size, size_t size);

/* Returns whether script code is running, and not a game function called by a script. */
static int in_script(const Gate *gate) { return gate->calls > gate->depth; }

/* Restores a debugger's hook after a script was stopped. A hook that caused the stop itself is not restored. */
static void restore_hook(const Budget *budget, lua_State *L) { lua_sethook(L, budget->hook, budget->hook_mask, budget->hook_count); }

/* Collects garbage. Returns whether that freed enough memory to continue. */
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
  if (budget->stopped != gate->call) { /* There is enough memory again, or the call ended before the hook was set. */
    restore_hook(budget, L);
    return;
  }
  hook_leave(G(L)); /* Lets this hook also stop the script's error handler, which runs inside luaL_error. */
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
  hook_leave(G(gate->L)); /* Needed if the script is running a hook of its own. */
  lua_sethook(gate->L, stop, LUA_MASKCOUNT, 1);
}

/* Compiled code does not call hooks. Each compiled trace therefore starts with a check for the hook and returns to the
   interpreter if it is set. The check is added to the first instructions that the compiler records. Traces of loops
   over pairs cannot start with extra instructions, so they have no check, but these loops always end. */
void __real_lj_record_setup(jit_State *J);
void __wrap_lj_record_setup(jit_State *J) {
#define ADD(type, left, right) (lj_ir_set(J, type, left, right), lj_opt_fold(J))
  __real_lj_record_setup(J);
  if (J->state != LJ_TRACE_RECORD) return;
  TRef mask = ADD(IRT(IR_XLOAD, IRT_U8), lj_ir_kptr(J, &J2G(J)->hookmask), IRXLOAD_VOLATILE);
  ADD(IRTGI(IR_EQ), ADD(IRTI(IR_BAND), mask, lj_ir_kint(J, LUA_MASKCOUNT)), lj_ir_kint(J, 0));
#undef ADD
}

/* Returns the thread's CPU time in milliseconds. Real time would stop scripts when the machine is busy or suspended. */
static int64_t thread_time(const Budget *budget) {
  struct timespec time;
  return clock_gettime(budget->clock, &time) == 0 ? time.tv_sec * INT64_C(1000) + time.tv_nsec / 1000000 : 0;
}

/* Measures the time of the current call. Another thread calls this repeatedly. */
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

/* Allocates memory for scripts. Stops a call that reaches the limit, and refuses blocks far beyond it. Neither happens while
   a game function is running, because an error there would end the process. */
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

/* Called by the interpreter's pattern matching (see build.sh), which can run forever without calling a hook. */
void gate_check_time(lua_State *L);
void gate_check_time(lua_State *L) {
  const Gate *gate = G(L)->allocd;
  if (gate->budget.stopped == gate->call && gate->budget.reason == too_long) luaL_error(L, "%s", too_long);
}

/* Replaces the interpreter's plain-text search, which can be very slow because it compares the whole search text at
   every position. */
const char *__wrap_lj_str_find(const char *text, const char *part, MSize length, MSize part_length);
const char *__wrap_lj_str_find(const char *text, const char *part, MSize length, MSize part_length) {
  return memmem(text, length, part, part_length);
}

/* Called after an outermost call has been stopped. Data that it left in the scripts' tables can stay in memory, so the
   memory limit rises, up to four times the budget. If the call ran out of time, later calls are given less time, so
   that the game stays playable even if a script fails in every frame. */
void gate_end_stopped(Gate *gate, lua_State *L) {
  enum { LEAST_TIME = 200 };
  Budget *budget = &gate->budget;
  restore_hook(budget, L);
  lua_gc(L, LUA_GCCOLLECT, 0);
  size_t left = G(L)->gc.total;
  budget->memory_limit = left < 3 * budget->memory ? left + budget->memory : 4 * budget->memory;
  if (budget->reason == too_long && budget->time >= 2 * LEAST_TIME) budget->time /= 2;
}

/* Raises an error before the thread's stack overflows. Nested coroutines and interpreter functions that call scripts both
   use this stack. A quarter of it is reserved for game functions, and error handlers can use half of that reserve. */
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

/* The linker redirects all calls to lj_vm_call to this function. */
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
  lua_register(gate->L, "check_stack", check_stack_for_script); /* Base.lua removes it from the globals. */
}

void gate_close_budget(Gate *gate) { lua_setallocf(gate->L, gate->budget.allocate, gate->budget.heap); }
