#include "gate.h"
int open_protocol(lua_State *L) { lua_newtable(L); return 1; }
