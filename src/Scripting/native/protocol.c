/*
 * Protocol Buffers for scripts. Messages are tables, with the names and fields of the game's message definitions.
 *
 *   local protocol = require("protocol")
 *   local bytes = protocol.encode("CG_CHAT", { chatType = 3, chatInfo = text })
 *   local chat = protocol.decode("GC_CHAT", bytes)
 *   protocol.id("CG_CHAT"), protocol.name(63)
 *
 * The game loads the definitions once, as a standard FileDescriptorSet. Its bytes stay in memory because the names point
 * into them.
 */
#include <string.h>

#include "gate.h"

enum { ID_OPTION = 50001, MAX_DEPTH = 32 };
enum { REQUIRED = 2, REPEATED = 3 };
enum { INT64 = 3, UINT64 = 4, MESSAGE = 11, BINARY = 12, UINT32 = 13 }; /* All other types are signed 32-bit integers. */
enum { VARINT = 0, FIXED64 = 1, BYTES = 2, FIXED32 = 5 };

typedef struct Text {
  const char *start;
  size_t length;
} Text;

typedef struct Field {
  Text name;
  Text type_name;
  int number, label, type, message;
} Field;

typedef struct Message {
  Text name;
  int id, first, count;
} Message;

typedef struct Schema {
  int message_count;
  Message *messages;
  Field *fields;
} Schema;

/* The upvalues of all functions: the gate, the table that holds the schema, and the table from names and IDs to message
   indexes. */
enum { GATE = 1, SCHEMA = 2, INDEX = 3 };

/* Reading */

typedef struct Reader {
  lua_State *L;
  const uint8_t *at, *end;
} Reader;

typedef struct Item {
  int number, wire;
  uint64_t value;
  Text bytes;
} Item;

static uint64_t read_varint(Reader *reader) {
  uint64_t value = 0;
  for (int shift = 0; shift < 64; shift += 7) {
    if (reader->at == reader->end) break;
    uint8_t byte = *reader->at++;
    value |= (uint64_t)(byte & 127) << shift;
    if (byte < 128) return value;
  }
  return luaL_error(reader->L, "the message is incomplete or damaged");
}

static const void *take(Reader *reader, uint64_t length) {
  if (length > (uint64_t)(reader->end - reader->at)) luaL_error(reader->L, "the message is incomplete or damaged");
  const void *start = reader->at;
  reader->at += length;
  return start;
}

static int next_item(Reader *reader, Item *item) {
  if (reader->at == reader->end) return 0;
  uint64_t tag = read_varint(reader);
  *item = (Item){.number = (int)(tag >> 3), .wire = (int)(tag & 7)};
  switch (item->wire) {
    case VARINT: item->value = read_varint(reader); break;
    case FIXED64: memcpy(&item->value, take(reader, 8), 8); break;
    case FIXED32: memcpy(&item->value, take(reader, 4), 4); break;
    case BYTES:
      item->bytes.length = read_varint(reader);
      item->bytes.start = take(reader, item->bytes.length);
      break;
    default: luaL_error(reader->L, "the message is damaged: wire type %d", item->wire);
  }
  return 1;
}

static Reader reader_of(lua_State *L, Text text) {
  return (Reader){L, (const uint8_t *)text.start, (const uint8_t *)text.start + text.length};
}

/* Declarations */

static Field read_field_declaration(lua_State *L, Text text) {
  Field field = {.message = -1};
  Reader reader = reader_of(L, text);
  for (Item item; next_item(&reader, &item);) switch (item.number) {
      case 1: field.name = item.bytes; break;
      case 3: field.number = (int)item.value; break;
      case 4: field.label = (int)item.value; break;
      case 5: field.type = (int)item.value; break;
      case 6: /* Skip the leading dot. */
        if (item.bytes.length) field.type_name = (Text){item.bytes.start + 1, item.bytes.length - 1};
        break;
    }
  return field;
}

static int read_id(lua_State *L, Text options) {
  Reader reader = reader_of(L, options);
  for (Item item; next_item(&reader, &item);)
    if (item.number == ID_OPTION) return (int)item.value;
  return 0;
}

/* Reads the definitions. Called twice: first to count them, then to store them. */
static void read_declarations(lua_State *L, Text set, Schema *schema, int *messages, int *fields) {
  *messages = *fields = 0;
  Reader files = reader_of(L, set);
  for (Item file; next_item(&files, &file);) {
    Reader parts = reader_of(L, file.bytes);
    for (Item part; next_item(&parts, &part);) {
      if (part.number != 4) continue;
      Message message = {.first = *fields};
      Reader reader = reader_of(L, part.bytes);
      for (Item item; next_item(&reader, &item);) {
        if (item.number == 1) message.name = item.bytes;
        if (item.number == 7) message.id = read_id(L, item.bytes);
        if (item.number != 2) continue;
        if (schema) schema->fields[*fields] = read_field_declaration(L, item.bytes);
        ++*fields;
      }
      message.count = *fields - message.first;
      if (schema) schema->messages[*messages] = message;
      ++*messages;
    }
  }
}

static int load(lua_State *L) {
  Text set;
  lua_rawgeti(L, lua_upvalueindex(SCHEMA), 1);
  if (!lua_isnil(L, -1)) return luaL_error(L, "the message definitions have already been loaded");
  set.start = luaL_checklstring(L, 1, &set.length);
  int messages, fields;
  read_declarations(L, set, NULL, &messages, &fields);
  Schema *schema = lua_newuserdata(L, sizeof(Schema) + messages * sizeof(Message) + fields * sizeof(Field));
  schema->message_count = messages;
  schema->messages = (Message *)(schema + 1);
  schema->fields = (Field *)(schema->messages + messages);
  read_declarations(L, set, schema, &messages, &fields);

  for (int i = 0; i < messages; i++) {
    lua_pushlstring(L, schema->messages[i].name.start, schema->messages[i].name.length);
    lua_pushinteger(L, i);
    lua_rawset(L, lua_upvalueindex(INDEX));
    if (!schema->messages[i].id) continue;
    lua_pushinteger(L, i);
    lua_rawseti(L, lua_upvalueindex(INDEX), schema->messages[i].id);
  }
  for (int i = 0; i < fields; i++) {
    if (schema->fields[i].type != MESSAGE) continue;
    lua_pushlstring(L, schema->fields[i].type_name.start, schema->fields[i].type_name.length);
    lua_rawget(L, lua_upvalueindex(INDEX));
    if (lua_isnil(L, -1)) return luaL_error(L, "a field has an unknown message type");
    schema->fields[i].message = (int)lua_tointeger(L, -1);
    lua_pop(L, 1);
  }
  lua_rawseti(L, lua_upvalueindex(SCHEMA), 1);
  lua_pushvalue(L, 1);
  lua_rawseti(L, lua_upvalueindex(SCHEMA), 2);
  return 0;
}

static const Schema *schema_of(lua_State *L) {
  lua_rawgeti(L, lua_upvalueindex(SCHEMA), 1);
  const Schema *schema = lua_touserdata(L, -1);
  lua_pop(L, 1);
  return schema ? schema : (luaL_error(L, "no message definitions have been loaded"), NULL);
}

/* Returns the index of a message, given its name or ID. */
static int message_number(lua_State *L, int index) {
  lua_pushvalue(L, index);
  lua_rawget(L, lua_upvalueindex(INDEX));
  if (lua_isnil(L, -1)) return luaL_error(L, "there is no message '%s'", lua_tostring(L, index));
  int number = (int)lua_tointeger(L, -1);
  lua_pop(L, 1);
  return number;
}

/* Decodes a message into a table on the stack. */

static void decode_message(lua_State *L, const Schema *schema, int number, Text text, int depth);

static void push_item(lua_State *L, const Schema *schema, const Field *field, const Item *item, int depth) {
  Gate *gate = lua_touserdata(L, lua_upvalueindex(GATE));
  switch (field->type) {
    case INT64: gate_new_value(gate, L, KIND_LONG, &item->value, 8); break;
    case UINT64: gate_new_value(gate, L, KIND_ULONG, &item->value, 8); break;
    case UINT32: lua_pushnumber(L, (uint32_t)item->value); break;
    case MESSAGE: decode_message(L, schema, field->message, item->bytes, depth + 1); break;
    case BINARY: lua_pushlstring(L, item->bytes.start, item->bytes.length); break;
    default: lua_pushnumber(L, (int32_t)item->value);
  }
}

static int wire_of(int type) { return type == MESSAGE || type == BINARY ? BYTES : VARINT; }

static void append(lua_State *L, const Field *field) { /* Appends the value on top of the stack to the list of a repeated field. */
  lua_pushlstring(L, field->name.start, field->name.length);
  lua_rawget(L, -3);
  if (lua_isnil(L, -1)) {
    lua_pop(L, 1);
    lua_newtable(L);
    lua_pushlstring(L, field->name.start, field->name.length);
    lua_pushvalue(L, -2);
    lua_rawset(L, -5);
  }
  lua_insert(L, -2);
  lua_rawseti(L, -2, (int)lua_objlen(L, -2) + 1);
  lua_pop(L, 1);
}

static void decode_message(lua_State *L, const Schema *schema, int number, Text text, int depth) {
  if (depth > MAX_DEPTH) luaL_error(L, "the message is nested too deeply");
  luaL_checkstack(L, 8, NULL);
  const Message *message = &schema->messages[number];
  Reader reader = reader_of(L, text);
  lua_newtable(L);
  for (Item item; next_item(&reader, &item);) {
    const Field *field = schema->fields + message->first, *end = field + message->count;
    while (field < end && field->number != item.number) field++;
    if (field == end) continue; /* Ignore unknown fields, which newer servers can add. */
    if (item.wire != wire_of(field->type)) {
      luaL_error(L, "field %d of the message has the wrong type", field->number);
    } else if (field->label == REPEATED) {
      push_item(L, schema, field, &item, depth);
      append(L, field);
    } else {
      lua_pushlstring(L, field->name.start, field->name.length);
      push_item(L, schema, field, &item, depth);
      lua_rawset(L, -3);
    }
  }
}

static int decode(lua_State *L) {
  const Schema *schema = schema_of(L);
  Text text;
  text.start = luaL_checklstring(L, 2, &text.length);
  decode_message(L, schema, message_number(L, 1), text, 0);
  return 1;
}

/* Encodes a message. The buffer is a userdata at stack index 3, so it is freed even if an error occurs. */

enum { BUFFER = 3 };

typedef struct Writer {
  lua_State *L;
  char *bytes;
  size_t length, room;
} Writer;

static char *extend(Writer *writer, size_t more) {
  if (writer->length + more > writer->room) {
    size_t room = (writer->length + more) * 2;
    char *grown = lua_newuserdata(writer->L, room);
    memcpy(grown, writer->bytes, writer->length);
    lua_replace(writer->L, BUFFER);
    writer->bytes = grown;
    writer->room = room;
  }
  writer->length += more;
  return writer->bytes + writer->length - more;
}

static void write_varint(Writer *writer, uint64_t value) {
  for (; value > 127; value >>= 7) *extend(writer, 1) = (char)(value | 128);
  *extend(writer, 1) = (char)value;
}

static void encode_message(Writer *writer, const Schema *schema, int number, int depth);

static void write_value(Writer *writer, const Schema *schema, const Field *field, int depth) { /* Writes the value on top of the stack. */
  lua_State *L = writer->L;
  write_varint(writer, (uint64_t)field->number << 3 | wire_of(field->type));
  if (field->type == MESSAGE) {
    size_t start = writer->length;
    encode_message(writer, schema, field->message, depth + 1);
    size_t length = writer->length - start, head = 1;
    for (size_t rest = length; rest > 127; rest >>= 7) head++;
    extend(writer, head);
    memmove(writer->bytes + start + head, writer->bytes + start, length);
    writer->length = start;
    write_varint(writer, length);
    writer->length += length;
  } else if (field->type == BINARY) {
    size_t length;
    const char *text = lua_tolstring(L, -1, &length);
    if (!text) luaL_error(L, "string expected, got %s", luaL_typename(L, -1));
    write_varint(writer, length);
    memcpy(extend(writer, length), text, length);
  } else {
    int64_t value = gate_whole(L, lua_gettop(L));
    write_varint(writer, field->type == UINT32 ? (uint32_t)value : (uint64_t)value);
  }
}

static void encode_message(Writer *writer, const Schema *schema, int number, int depth) { /* Writes the table on top of the stack. */
  lua_State *L = writer->L;
  const Message *message = &schema->messages[number];
  if (depth > MAX_DEPTH) luaL_error(L, "the message is nested too deeply");
  if (!lua_istable(L, -1)) luaL_error(L, "table expected, got %s", luaL_typename(L, -1));
  luaL_checkstack(L, 8, NULL);
  for (const Field *field = schema->fields + message->first, *end = field + message->count; field < end; field++) {
    lua_pushlstring(L, field->name.start, field->name.length);
    lua_gettable(L, -2);
    if (lua_isnil(L, -1)) {
      if (field->label == REQUIRED) {
        lua_pushlstring(L, message->name.start, message->name.length);
        lua_pushlstring(L, field->name.start, field->name.length);
        luaL_error(L, "message %s is missing the required field %s", lua_tostring(L, -2), lua_tostring(L, -1));
      }
    } else if (field->label == REPEATED) {
      luaL_checktype(L, lua_gettop(L), LUA_TTABLE);
      for (int i = 1, count = (int)lua_objlen(L, -1); i <= count; i++) {
        lua_rawgeti(L, -1, i);
        write_value(writer, schema, field, depth);
        lua_pop(L, 1);
      }
    } else {
      write_value(writer, schema, field, depth);
    }
    lua_pop(L, 1);
  }
}

static int encode(lua_State *L) {
  const Schema *schema = schema_of(L);
  int number = message_number(L, 1);
  lua_settop(L, 2);
  Writer writer = {L, lua_newuserdata(L, 256), 0, 256};
  lua_pushvalue(L, 2);
  encode_message(&writer, schema, number, 0);
  lua_pushlstring(L, writer.bytes, writer.length);
  return 1;
}

static int id(lua_State *L) {
  lua_pushinteger(L, schema_of(L)->messages[message_number(L, 1)].id);
  return 1;
}

static int name(lua_State *L) {
  Text text = schema_of(L)->messages[message_number(L, 1)].name;
  lua_pushlstring(L, text.start, text.length);
  return 1;
}

int open_protocol(lua_State *L) {
  static const luaL_Reg functions[] = {{"load", load}, {"encode", encode}, {"decode", decode}, {"id", id}, {"name", name}, {NULL, NULL}};
  lua_newtable(L);
  lua_pushvalue(L, lua_upvalueindex(1));
  lua_newtable(L);
  lua_newtable(L);
  luaL_setfuncs(L, functions, 3);
  return 1;
}
